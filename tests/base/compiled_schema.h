/*
 * Turns .proto text into a serialized FileDescriptorSet in memory, so a test can keep its schema
 * beside its cases.
 */
#pragma once

#include <google/protobuf/compiler/parser.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>

#include <string>
#include <string_view>

// What the schema compiler makes of a .proto text.
inline std::string compiledSchema(std::string_view source) {
    namespace pb = google::protobuf;
    pb::io::ArrayInputStream stream(source.data(), static_cast<int>(source.size()));
    pb::io::Tokenizer tokenizer(&stream, nullptr);
    pb::FileDescriptorSet files;
    pb::FileDescriptorProto* file = files.add_file();
    // The text doesn't contain a file name, and a descriptor pool needs one to build the file.
    file->set_name("test.proto");
    pb::compiler::Parser().Parse(&tokenizer, file);
    return files.SerializeAsString();
}

/*
 * Parses a JSON text with simdjson and copies the resulting tree into Values, with valueOf(),
 * listOf() and mapOf() calling each other for nested parts. Only a refused text is read a second
 * time, by rapidjson, to find the offset that errorIn() turns into a line and column. The tree
 * lives in the parser's buffers, so the copy must be finished before that parser is used again or
 * destroyed.
 */
#include "engine/codec/json.h"

#include <simdjson.h>

// The library counts from a null pointer while its stack is empty, which the sanitizer would report.
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#include <rapidjson/reader.h>
#pragma clang attribute pop

#include "engine/codec/json_limits.h"

namespace eng {
namespace {

namespace dom = simdjson::dom;

Value valueOf(const dom::element& element);

Value listOf(const dom::array& array) {
    Value list = Value::list();
    list.reserve(array.size());
    // A null stays in the list as a none, so the later items keep their places.
    for (const dom::element& item : array) list.push(valueOf(item));
    return list;
}

Value mapOf(const dom::object& object) {
    Value map = Value::map();
    map.reserve(object.size());
    // Of a repeated key the last value wins, at the place of the first; a last null removes the
    // key.
    for (const auto& [key, value] : object) map.set(key, valueOf(value));
    return map;
}

Value valueOf(const dom::element& element) {
    switch (element.type()) {
        case dom::element_type::ARRAY:
            return listOf(dom::array(element));
        case dom::element_type::OBJECT:
            return mapOf(dom::object(element));
        case dom::element_type::INT64:
            return std::int64_t(element);
        // simdjson reports this type only for numbers above the int64 range, so the Value becomes
        // a real number.
        case dom::element_type::UINT64:
            return std::uint64_t(element);
        case dom::element_type::DOUBLE:
            return double(element);
        case dom::element_type::STRING:
            // The view points into the parser's buffer; the Value takes its own copy of the
            // characters.
            return std::string_view(element);
        case dom::element_type::BOOL:
            return bool(element);
        case dom::element_type::NULL_VALUE:
            break;
    }
    return {};
}

struct DepthLimit : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, DepthLimit> {
    int depth = 0;
    // Returning false stops the reader, so the opening bracket that goes one level too deep is
    // reported as the mistake.
    bool StartArray() { return ++depth <= DEEPEST_JSON; }
    bool StartObject() { return StartArray(); }
    // Gives the depth before the decrement, at least 1 here, and so never stops the reader.
    bool EndArray(rapidjson::SizeType) { return depth--; }
    bool EndObject(rapidjson::SizeType) { return depth--; }
};

// The fast parser refuses a broken text without saying where it breaks the rules.
std::size_t mistakeIn(std::string_view text) {
    constexpr unsigned flags = rapidjson::kParseIterativeFlag | rapidjson::kParseValidateEncodingFlag;
    rapidjson::MemoryStream stream(text.data(), text.size());
    DepthLimit depth;
    // The offset is 0 if this reader finds nothing wrong; the report then says 1:1.
    return rapidjson::Reader().Parse<flags>(stream, depth).Offset();
}

Error errorIn(std::string_view text, std::string_view source, simdjson::error_code error) {
    std::string_view before = text.substr(0, mistakeIn(text));
    auto line = std::count(before.begin(), before.end(), '\n') + 1;
    // Columns count bytes from 1. With "{\n  x" and the mistake at byte 4, the line is 2 and the
    // column 4 - 2 + 1 = 3.
    auto column = before.size() - (before.rfind('\n') + 1) + 1;  // npos + 1 is 0
    return Error{std::string(source) + ":" + std::to_string(line) + ":" + std::to_string(column) + ": " +
                 simdjson::error_message(error)};
}

}  // namespace

Expected<Value> parseJson(std::string_view text, std::string_view source) {
    // Its buffers, a dozen bytes for each of the text, are used again; those of a giant are given back.
    constexpr std::size_t GIANT = 4 << 20;
    static dom::parser shared;
    dom::parser own;
    dom::parser& parser = text.size() < GIANT ? shared : own;

    dom::element root;
    // Asks for no less than the present capacity, so that a short text does not shrink the buffers
    // a longer one needed.
    auto error = parser.allocate(std::max(text.size(), parser.capacity()), DEEPEST_JSON);
    if (!error) error = parser.parse(text.data(), text.size()).get(root);
    if (error) return errorIn(text, source, error);
    return valueOf(root);
}

}  // namespace eng

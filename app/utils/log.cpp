#include "app/utils/log.h"

#include <algorithm>
#include <cctype>
#include <ctime>
#include <iostream>

#include "app/build_settings.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/format.h"

namespace app {

void GameLog::add(std::string line) {
    if (m_lines.size() == CAPACITY) m_lines.pop_front();
    m_lines.push_back(std::move(line));
}

namespace log {

namespace {

void write(const std::string& line) {
    std::cout << line << '\n';
    if (game_log) game_log->add(line + '\t');
}

void tagged(std::string_view tag, std::string_view pattern, std::initializer_list<Value> arguments) {
    auto now = static_cast<std::int64_t>(eng::context().clock ? eng::context().clock->device() : 0);
    write("[" + std::to_string(now) + "][" + std::string(tag) + "] " + eng::formatText(pattern, arguments));
}

void dumpInto(std::string_view label, const Value& value, int depth, const std::string& indent) {
    bool nested = value.isMap() || value.isList();
    if (!nested)
        return write(indent + "\"" + std::string(label) + "\" = " + value.text(value.isNone() ? "nil" : ""));
    if (depth == 0) return write(indent + "\"" + std::string(label) + "\" = *MAX NESTING*");
    write(indent + "\"" + std::string(label) + "\" = {");
    int index = 0;
    for (const Value& item : value.items())
        dumpInto(std::to_string(index++), item, depth - 1, indent + "    ");
    for (const auto& [key, item] : value.entries()) dumpInto(key.toText(), item, depth - 1, indent + "    ");
    write(indent + "}");
}

}  // namespace

void print(std::initializer_list<Value> values) {
    std::string line;
    for (const Value& value : values) {
        if (value.isNone()) continue;
        if (!line.empty()) line += '\t';
        line += value.text();
    }
    write(line.empty() ? "nil" : line);
}

void error(std::string_view pattern, std::initializer_list<Value> arguments) {
    if (build_settings().DEBUG < 1) return;
    tagged("ERR", pattern, arguments);
    write(eng::Fault("").trace());
}

void warning(std::string_view pattern, std::initializer_list<Value> arguments) {
    if (build_settings().DEBUG >= 1) tagged("WARNING", pattern, arguments);
}

void info(std::string_view pattern, std::initializer_list<Value> arguments) {
    if (build_settings().DEBUG >= 2) tagged("INFO", pattern, arguments);
}

void dump(std::string_view label, const Value& value, int depth) {
    if (build_settings().DEBUG >= 2) dumpInto(label, value, depth, "");
}

void BLog(std::string_view tag, std::string_view pattern, std::initializer_list<Value> arguments) {
    std::string upper(tag);
    std::transform(upper.begin(), upper.end(), upper.begin(),
                   [](unsigned char c) { return std::toupper(c); });
    if (upper == "BUFF" || upper == "EFFECT" || upper == "STEP")
        write("[" + upper + "] " + eng::formatText(pattern, arguments));
}

}  // namespace log
}  // namespace app

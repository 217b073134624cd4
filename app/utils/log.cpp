/*
 * Turns patterns and values into lines of text and hands each line to the console and to the
 * buffer in game_log. All printing ends in write(); error(), warning() and info() reach it through
 * tagged(), which puts a time and a tag in front. These three and dump() ask for the DEBUG level
 * at each call and format nothing when it is too low, while print() and BLog() don't ask for it.
 */
#include "app/utils/log.h"

#include <algorithm>
#include <cctype>
#include <iostream>

#include "app/utils/build_settings.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/codec/json.h"

namespace app {

void GameLog::add(std::string line) {
    // The oldest line goes before the new one comes, so the buffer never exceeds CAPACITY. Testing
    // with == is enough because lines are added here alone, one at a time.
    if (m_lines.size() == CAPACITY) m_lines.pop_front();
    m_lines.push_back(std::move(line));
}

namespace log {

namespace {

// The console gets `line`, the buffer the same with a tab behind each value.
void write(const std::string& line) {
    std::cout << line << '\n';
    // Without a game_log the line still reaches the console.
    if (game_log) game_log->add(line + '\t');
}

void tagged(std::string_view tag, std::string_view pattern, std::initializer_list<Value> arguments) {
    const eng::Clock* clock = eng::context().clock;  // none before the engine has started
    auto now = static_cast<std::int64_t>(clock ? clock->device() : 0);
    write("[" + std::to_string(now) + "][" + std::string(tag) + "] " + eng::formatText(pattern, arguments));
}

std::string textOf(const Value& value) {
    switch (value.type()) {
        case Value::Type::Number:
        case Value::Type::Text:
            return value.text();
        case Value::Type::Function:
            return "function";
        case Value::Type::Object:
            return "object";
        default:
            return eng::writeJson(value);
    }
}

// Finds the words anywhere in the name and in any case, so "accessToken" counts as well as
// "PASSWORD". The key is a copy because it is lowered in place.
bool isSecret(std::string key) {
    std::transform(key.begin(), key.end(), key.begin(), [](unsigned char c) { return std::tolower(c); });
    return key.find("token") != key.npos || key.find("password") != key.npos;
}

// `depth` is how many levels of braces may still be opened, which also ends a record that holds
// itself. With 3, a record inside the third braces is written as *MAX NESTING*.
void dumpInto(const std::string& label, const Value& value, int depth, const std::string& indent) {
    const std::string head = indent + "\"" + label + "\" = ";
    // Comes before the look at the type, so a whole record under such a name is hidden with
    // everything in it.
    if (isSecret(label)) return write(head + "***");
    if (!value.isMap() && !value.isList()) return write(head + textOf(value));
    if (depth == 0) return write(head + "*MAX NESTING*");
    write(head + "{");
    int place = 0;
    for (const Value& item : value.items())
        dumpInto(std::to_string(place++), item, depth - 1, indent + "    ");
    for (const auto& [key, item] : value.entries()) dumpInto(key.toText(), item, depth - 1, indent + "    ");
    write(indent + "}");
}

}  // namespace

void print(std::initializer_list<Value> values) {
    std::vector<std::string> texts;
    for (const Value& value : values)
        if (!value.isNone()) texts.push_back(textOf(value));
    // A call with nothing but none values still gives a line, "nil".
    write(texts.empty() ? "nil" : eng::join(texts, "\t"));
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
    if (build_settings().DEBUG >= 2) dumpInto(std::string(label), value, depth, "");
}

void BLog(std::string_view tag, std::string_view pattern, std::initializer_list<Value> arguments) {
    // The tag is compared in capitals: "buff" passes and is printed as [BUFF].
    std::string upper(tag);
    std::transform(upper.begin(), upper.end(), upper.begin(),
                   [](unsigned char c) { return std::toupper(c); });
    if (upper == "BUFF" || upper == "EFFECT" || upper == "STEP")
        write("[" + upper + "] " + eng::formatText(pattern, arguments));
}

}  // namespace log
}  // namespace app

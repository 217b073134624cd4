#include "tools/drive/screen_cases.h"

#include "engine/codec/json.h"
#include "engine/store/folder.h"

namespace drive {

using eng::Value;

Value casesOf(const std::string& screen) {
    const auto text = eng::readFile("tests/screens/cases/" + screen + ".json");
    if (!text) return Value::map({{"usual", Value::map()}});
    const auto cases = eng::parseJson(*text, screen + ".json");
    return cases ? *cases : Value::map({{cases.error(), Value()}});
}

}  // namespace drive

#pragma once

#include <ctime>
#include <string>
#include <string_view>
#include <vector>

#include "engine/codec/json.h"

// Faces and red envelopes by the names that stand in older messages.
namespace app::ui::chat::chat_config {

struct Face {
    std::string icon, name;
};
const std::vector<Face>& faces();

struct RedEnvelope {
    int coinNum;
    const char* name;
};
inline constexpr RedEnvelope redEnvs[] = {{200, "3_1"}, {400, "3_2"}, {600, "3_3"},
                                          {800, "3_4"}, {900, "3_5"}, {1000, "3_6"}};

// A message that only this device knows.
struct chat_msg {
    eng::Value sender;
    bool bSelf = true, bTxt = true;
    std::time_t createTime = std::time(nullptr);
    eng::Value content = "";

    std::string toString() const { return eng::writeJson(content); }
};

std::string getIconByName(std::string_view name);  // of a face; "" for any other name

}  // namespace app::ui::chat::chat_config

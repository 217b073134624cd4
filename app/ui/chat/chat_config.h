#pragma once

#include <string>
#include <string_view>
#include <vector>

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

std::string getIconByName(std::string_view name);  // of a face; "" for any other name

}  // namespace app::ui::chat::chat_config

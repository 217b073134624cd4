/*
 * Builds the list of faces on first use and looks up a face's picture by its name.
 */
#include "app/ui/chat/chat_config.h"

#include <algorithm>

namespace app::ui::chat::chat_config {

const std::vector<Face>& faces() {
    static const std::vector<Face> all = [] {
        constexpr int COUNT = 53;
        std::vector<Face> faces{{"face/face_1_1.png", "1_1"}};
        for (int n = 1; n <= COUNT; ++n) {
            // Two digits: 7 gives the picture face/comui_emoji_e07.png and the name 1_07, apart
            // from the 1_1 above.
            const std::string number = (n < 10 ? "0" : "") + std::to_string(n);
            faces.push_back({"face/comui_emoji_e" + number + ".png", "1_" + number});
        }
        return faces;
    }();
    return all;
}

std::string getIconByName(std::string_view name) {
    const auto face = std::ranges::find(faces(), name, &Face::name);
    return face == faces().end() ? "" : face->icon;
}

}  // namespace app::ui::chat::chat_config

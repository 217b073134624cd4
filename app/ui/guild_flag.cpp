/*
 * Turns an alliance's flag code into scene nodes. The code is parsed into ground and emblem, these
 * numbers pick the picture files, and cloth, emblem and top are hung in that order on one node.
 * The framed variant takes the same node, replaces its scale and place, and puts it into a holder.
 */
#include "app/ui/guild_flag.h"

#include <optional>

#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/scene/sprite.h"

namespace app {

namespace {

// A negative number counts as unreadable, so "-1_3" is no flag code.
std::optional<std::int64_t> number(std::string_view text) {
    auto whole = eng::parseWhole(text);
    return whole && *whole >= 0 ? whole : std::nullopt;
}

eng::Ref<eng::Node> hang(eng::Node& flag, const char* name, const std::string& picture, float y,
                         float scale = 1) {
    auto part = eng::make<eng::Sprite>(picture);
    part->setName(name);
    part->setAnchor({0.5f, 1});
    part->setPosition(0, y);
    part->setScale(scale);
    flag.add(part);
    return part;
}

}  // namespace

std::optional<FlagCode> readFlagCode(std::string_view code) {
    if (code.empty()) return FlagCode();
    const auto parts = eng::split(code, "_");
    if (parts.size() < 2) return {};
    const auto ground = number(parts[0]), emblem = number(parts[1]);
    if (!ground || !emblem) return {};
    return FlagCode{*ground, *emblem};
}

eng::Ref<eng::Node> getFlagNode(std::string_view code) {
    constexpr std::int64_t MONSTERS = 13;
    const auto flag = readFlagCode(code);
    const std::string emblem = flag ? std::to_string(flag->emblem) : "monster";
    auto node = eng::make<eng::Node>();
    // Ground 7 picks "..._bg_07.png". Without a valid code the ground is 13 and the emblem
    // "monster", so the two change together.
    const std::string ground =
        eng::formatText("res/textures/mine/mine_guild_flag_bg_%02d.png", {flag ? flag->ground : MONSTERS});
    auto cloth = hang(*node, "FlagBg", ground, 0);
    hang(*node, "GuildIcon", "res/icon/mine_alliance_icon_" + emblem + ".png", -10, 0.55f);
    hang(*node, "FlagHat", "res/textures/mine/mine_guild_flag_top.png", 8)->setAnchor({0.5f, 0.5f});
    node->setScale(0.62f);
    node->setPosition(cloth->size().width / 2, cloth->size().height / 2);
    return node;
}

eng::Ref<eng::Node> getFramedFlag(std::string_view code, float height) {
    constexpr float wholeHeight = 108;
    auto flag = getFlagNode(code);
    // Replaces the scale that getFlagNode set, it does not multiply it: a height of 54 gives 0.5.
    flag->setScale(height / wholeHeight);
    flag->setPosition(0, height / 2);  // it hangs down from its own place
    auto holder = eng::make<eng::Node>();
    holder->add(flag);
    return holder;
}

}  // namespace app

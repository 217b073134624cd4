/*
 * Builds paths from short names and asks the engine's files whether they exist before choosing
 * between the path, a substitute and an empty text. Icons and images pass through withEnding(), so
 * their names may come with or without an ending; the other functions add a fixed ending or take
 * the name as it is. Prices and currencies come from a table that is indexed with the language
 * code of string_config, which must exist before those are asked for.
 */
#include "app/utils/res_utils.h"

#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/store/files.h"

namespace app::res_utils {

namespace {

constexpr const char* PLACEHOLDER = "icon/new_item_001.png";
constexpr std::size_t LONGEST_ENDING = 5;  // with its dot

struct Locale {
    const char* priceKey;
    const char* currency;
};
// The order is that of the language codes: code 1 gives "price_CN" and "CNY". A new language must
// have its row at the place of its code.
constexpr Locale LOCALES[] = {{"price_EN", "USD"}, {"price_CN", "CNY"}, {"price_TW", "USD"},
                              {"price_TH", "THB"}, {"price_VN", "VND"}, {"price_ID", "IDR"}};

const Locale& locale() { return LOCALES[string_config->getLanguageCode()]; }

bool exists(const std::string& path) { return eng::context().files->exists(path); }

std::string withEnding(std::string_view name) {
    const std::size_t dot = name.rfind('.');
    // A dot counts as the start of an ending only if at most five characters are left from it on.
    // "a.json" stays as it is, while "hero.special" becomes "hero.special.png".
    const bool hasEnding = dot != name.npos && name.size() - dot <= LONGEST_ENDING;
    return std::string(name) + (hasEnding ? "" : ".png");
}

}  // namespace

std::string getIcon(std::string_view name, std::optional<std::string_view> fallback) {
    const std::string path = "icon/" + withEnding(name);
    if (exists(path)) return path;
    log::warning("path not exsit:%s, will use the default or icon/new_item_001.png", {path});
    // No fallback and an empty one differ: the first gives the placeholder, the second an empty
    // path. Any other is a file name within icon/ and needs its ending.
    if (!fallback) return PLACEHOLDER;
    return fallback->empty() ? "" : "icon/" + std::string(*fallback);
}

std::string getHeadIcon(std::string_view name) { return getIcon(name, "new_head_chushinv.png"); }

std::string getImage(std::string_view name, std::optional<std::string_view> fallback) {
    const std::string path = "img/" + withEnding(name);
    return exists(path) ? path : std::string(fallback.value_or(PLACEHOLDER));
}

std::string getHeroImage(std::string_view name, bool bigHalf) {
    // The number at the end picks the half: "hero" gives img/hero_1.png for the big one and
    // img/hero_2.png for the other.
    return getImage(std::string(name) + (bigHalf ? "_1" : "_2"), "img/new_half_default.png");
}

std::string getStoryBg(std::string_view name) {
    const std::string path = "res/story/bg/" + std::string(name);
    // A JPG wins where both exist. The PNG path is returned even if that file is missing too.
    if (exists(path + ".jpg")) return path + ".jpg";
    if (!exists(path + ".png")) log::error("Error:Story bg path:%s not found!", {path + ".png"});
    return path + ".png";
}

std::string getChatFrame(std::string_view name) {
    const std::string path = "icon/" + std::string(name) + ".png";
    return exists(path) ? path : "";
}

std::string getSkeletonRes(std::string_view name, std::string_view folder) {
    const std::string path = std::string(folder) + std::string(name);
    // Looks for the .json file but returns the path without that ending.
    return exists(path + ".json") ? path : "";
}

std::string getLocaleFile(std::string_view name) {
    const std::string path = "ui/locale/" + string_config->getLanguageName() + "/" + std::string(name);
    // A file in the folder of the language goes before the one that all languages share.
    return exists(path) ? path : "ui/locale/" + std::string(name);
}

std::string getLocalePriceKey() { return locale().priceKey; }
std::string getLocaleCurrency() { return locale().currency; }

}  // namespace app::res_utils

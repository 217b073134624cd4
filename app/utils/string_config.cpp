/*
 * Loads all texts of one language into memory and answers look-ups by key. Choosing a language
 * empties the table and fills it from each JSON file in that language's folder. The free functions
 * _() and texts() read it through string_config, so that must be set before they are called, and
 * they turn a missing key into a visible text and an error report. Currency and region mostly
 * follow the build's GAME_REGION and not the language.
 */
#include "app/utils/string_config.h"

#include <array>

#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/store/files.h"

namespace app {

namespace {

struct Language {
    const char* name;
    const char* currencySymbol;
};
constexpr std::array<Language, 3> LANGUAGES{{{"en", "$"}, {"zh-Hans", "¥"}, {"zh-Hant", "NT$"}}};

}  // namespace

// Reads files at once, so the engine's context must have its files before this object is made.
StringConfig::StringConfig() { setLanguageCode(1); }

void StringConfig::setLanguageCode(int code) {
    // A code out of range leaves m_code alone, and the line below then loads the current language
    // anew. With 1 in effect, 7 loads zh-Hans again.
    if (code >= 0 && code < static_cast<int>(LANGUAGES.size())) m_code = code;
    setLanguage(LANGUAGES[m_code].name);
}

void StringConfig::setLanguage(const std::string& name) {
    m_name = name;
    // Ends the life of every text list that find() has given out, so its pointers mustn't be kept
    // across a change of language.
    m_texts.clear();
    const std::string folder = "locale/" + name + "/";
    for (const std::string& file : eng::context().files->list(folder))
        if (file.ends_with(".json")) load(folder + file);
    if (m_texts.empty()) eng::warnOnce("there are no texts of the language " + name);
    log::info("set Language %s: %d texts", {name, static_cast<int>(m_texts.size())});
}

void StringConfig::load(const std::string& file) {
    auto texts = eng::context().files->readJson(file);
    // A file that can't be read is told and passed over; the others still load.
    if (!texts) return eng::warnOnce(texts.error());
    for (const auto& [key, text] : texts->entries()) {
        auto& kept = m_texts[key.toText()];
        // A key that stands in two files keeps only the texts of the file loaded last; they aren't
        // joined.
        kept.clear();
        if (text.isText()) kept.push_back(text.text());
        for (const Value& item : text.items()) kept.push_back(item.text());
    }
}

std::string StringConfig::getLocaleCurrencySymbol() const {
    const std::string& region = build_settings().GAME_REGION;
    if (region == "cn") return "¥";
    if (region == "tw") return "NT$";
    if (region == "en") return "$";
    // The language decides only for a region that isn't named above.
    return LANGUAGES[m_code].currencySymbol;
}

const std::vector<std::string>* StringConfig::find(std::string_view key) const {
    auto found = m_texts.find(key);
    return found == m_texts.end() ? nullptr : &found->second;
}

std::string StringConfig::getLocaleCurrency() {
    const std::string& region = build_settings().GAME_REGION;
    return region == "cn" ? "RMB" : region == "tw" ? "TWD" : "USD";
}

bool StringConfig::getRegionIsTW() { return build_settings().GAME_REGION == "tw"; }

std::string StringConfig::getDay(int weekday) const {
    // The range is tested first, so that a wrong day gives an empty text and no report of a
    // missing key.
    return weekday >= 1 && weekday <= 7 ? _("week_" + std::to_string(weekday)) : "";
}

// In one pass: what a value brings in is not looked at again.
std::string StringConfig::getTextByKeyAndReplace(std::string_view key, const Replacements& pairs) const {
    std::string text = _(key), replaced;
    for (std::size_t at = 0; at < text.size();) {
        // The first pair that fits at this place wins, so a placeholder that begins like a longer
        // one must stand behind it. An empty placeholder is left out because it would fit
        // everywhere and never move `at` on.
        auto found = std::ranges::find_if(pairs, [&](const auto& pair) {
            return !pair.first.empty() && text.compare(at, pair.first.size(), pair.first) == 0;
        });
        // With a to b and b to c as pairs, "ab" becomes "bc": the b that was put in is not
        // replaced again.
        replaced += found == pairs.end() ? text.substr(at, 1) : found->second;
        at += found == pairs.end() ? 1 : found->first.size();
    }
    return replaced;
}

std::string StringConfig::getGuildName(const Value& record, std::string_view fallback) {
    std::string name = record.text("guild_name"_k);
    // The name alone decides whether there is an alliance; the short name isn't tested.
    return name.empty() ? std::string(fallback) : "[" + record.text("guild_short_name"_k) + "]" + name;
}

namespace {

// Easy to see on a screen, and told, so that tests find a key that is built from a number and doesn't exist.
std::string missing(std::string_view key) {
    eng::reportError("texts", "there is no text of the key " + std::string(key));
    return "nokey_" + std::string(key);
}

}  // namespace

std::vector<std::string> texts(std::string_view key) {
    const auto* found = string_config->find(key);
    return found ? *found : std::vector{missing(key)};
}

std::string _(std::string_view key) {
    const auto* found = string_config->find(key);
    // A key may be there with an empty list, which counts as missing here, while texts() returns
    // that list as it is.
    return found && !found->empty() ? found->front() : missing(key);
}

std::string _(std::string_view key, std::initializer_list<Value> arguments) {
    return eng::formatText(_(key), arguments);
}

}  // namespace app

#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "app/game_context.h"

namespace app {

// The language in effect and its texts.
class StringConfig {
  public:
    StringConfig();  // Simplified Chinese

    void setLanguageCode(int code);  // 0 en, 1 zh-Hans, 2 zh-Hant; another code loads the current one again
    int getLanguageCode() const { return m_code; }
    const std::string& getLanguageName() const { return m_name; }
    static int getDefaultLanguageCode() { return 0; }
    static std::string getDefaultLanguageName() { return "en"; }
    std::string getLocaleCurrencySymbol() const;
    static std::string getLocaleCurrency();  // by the build's region: "USD"
    static bool getRegionIsTW();

    // All texts of a key, one for most; none where the key is missing.
    const std::vector<std::string>* find(std::string_view key) const;

    std::string getDay(int weekday) const;  // 1 to 7; empty for any other
    // The text of a key with every placeholder replaced by its value.
    using Replacements = std::vector<std::pair<std::string, std::string>>;
    std::string getTextByKeyAndReplace(std::string_view key, const Replacements& pairs) const;

    // "[short]name" of a record with an alliance, else the given text.
    static std::string getGuildName(const Value& record, std::string_view fallback = {});

  private:
    void setLanguage(const std::string& name);
    void load(const std::string& file);

    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    int m_code = 2;
    std::string m_name;
    std::unordered_map<std::string, std::vector<std::string>, Hash, std::equal_to<>> m_texts;
};

// The player-visible text of a key; one that is missing shows as "nokey_" and the key. With arguments they
// fill its %s and %d; the text is never a format of the C library.
std::string _(std::string_view key);
std::string _(std::string_view key, std::initializer_list<Value> arguments);

// The texts of a key that stands for several, such as the titles of tabs.
std::vector<std::string> texts(std::string_view key);

}  // namespace app

#pragma once

#include <string>
#include <string_view>

#include "app/game_context.h"

namespace app {

// Small values that the device keeps between runs: choices of screens, muted dialogs, chat lists. Lists and
// maps are stored as JSON text. Values of one player are not found under another.
class CacheData {
  public:
    // Texts, written at once; "" where nothing is stored. A number is stored as its text.
    void set(std::string_view key, const Value& value);
    std::string get(std::string_view key) const;
    void setUserCache(std::string_view key, const Value& value) { set(userKey(key), value); }
    std::string getUserCache(std::string_view key) const { return get(userKey(key)); }

    // Written with the next text.
    void setBool(std::string_view key, bool flag);
    bool getBool(std::string_view key) const;

  private:
    static std::string userKey(std::string_view key);
};

}  // namespace app

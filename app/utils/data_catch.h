#pragma once

#include <map>
#include <string>
#include <string_view>

#include "app/game_context.h"

namespace app {

// Named data that outlives the screen that fetched it, and tells whether newer data brought a change.
class dataCatch {
  public:
    void createCatch(const std::string& name, Value data) { m_data.insert_or_assign(name, std::move(data)); }
    Value get(std::string_view name) const;  // of the caller's own
    // Maps are merged, keys that only the old one has stay; anything else is replaced. True for a change.
    bool save(std::string_view name, const Value& data);
    void release(std::string_view name);
    void releaseAll() { m_data.clear(); }

  private:
    std::map<std::string, Value, std::less<>> m_data;
};

}  // namespace app

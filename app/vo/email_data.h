#pragma once

#include <map>
#include <string>

#include "app/game_context.h"

namespace app {

// Mails by category (ui_const::EMSG_CAT); category 0 is the full list. No message of the server fills it yet.
class EmailData {
  public:
    void reset() { *this = {}; }
    void setCatList(int category, const Value& mails);  // the full list also fills the other categories
    void del(const Value& eid);
    Value getCatList(int category) const;  // the stored list; an empty one where there is none
    bool isInited() const { return inited; }

  private:
    bool inited = false;
    std::map<int, Value> email_cats;
    std::map<std::string, Value> email_maps;  // by eid
};

}  // namespace app

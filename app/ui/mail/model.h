#pragma once

#include <array>

#include "app/services/data_base.h"
#include "app/ui/mail/records.h"

namespace app::ui::mail {

// All mail by category. The sent ones are asked for each time they are shown, all of them when new mail
// comes.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    static constexpr int CATEGORIES = 6;
    static Value everything() { return Value::map({{"category", 0}, {"limit", 1000}}); }  // of "list_email"

    const Value& getMailList(int category) const { return mailList[category - 1]; }
    void setMailList(const Value& list, int category) {
        mailList[category - 1] = list.isList() ? list : Value::list();
    }
    void cleanMailList(int category);  // keeps what has not been read, or waits to be claimed
    void remove(const Value& item);
    const Value& find(const Value& item) const;  // the same mail as the lists have it now
    void take(const Value& answer);              // of "list_email" for all categories

    int getNewMsgCat() const;                                         // the tab to begin with
    const std::string& myGuildFlag() const { return my_guild_flag; }  // the emblem of the player's alliance

  private:
    void onCreate() override;
    void onEnter() override;

    std::array<Value, CATEGORIES> mailList;
    std::string my_guild_flag;
};

}  // namespace app::ui::mail

#pragma once

#include <array>

#include "app/services/data_base.h"
#include "app/ui/mail/records.h"

namespace app::ui::mail {

// All mail by category, as it was when the box was opened; only the sent ones are asked for again.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    static constexpr int CATEGORIES = 6;

    const Value& getMailList(int category) const { return mailList[category - 1]; }
    void setMailList(const Value& list, int category) {
        mailList[category - 1] = list.isList() ? list : Value::list();
    }
    void cleanMailList(int category);  // keeps what has not been read
    void remove(const Value& item);

    int getNewMsgCat() const;                                         // the tab to begin with
    const std::string& myGuildFlag() const { return my_guild_flag; }  // the emblem of the player's alliance

  private:
    void onCreate() override;
    void onEnter() override;

    std::array<Value, CATEGORIES> mailList;
    std::string my_guild_flag;
};

}  // namespace app::ui::mail

#pragma once

#include <string>
#include <vector>

#include "app/services/data_base.h"
#include "app/ui/card/roster.h"

namespace app::ui::card {

// The roster and the character that is shown. Opened with `selectedCardID`, and by a link with `callback` and
// `skip_type`, what it points at.
class CardModel : public dataBase {
  public:
    const std::vector<Entry>& cardList() const { return m_cardList; }
    void refreshCardList() { m_cardList = getCardList(); }
    std::size_t owned() const;

    const std::string& selectedCardID() const { return m_selected; }
    void select(const std::string& id) { m_selected = id; }
    const Entry* selected() const { return find(m_selected); }
    const Entry* find(const std::string& id) const;
    int indexOf(const std::string& id) const;
    // The character before or behind the shown one, past the divider; none at the ends.
    const Entry* neighbour(int step) const;

    struct Pointing {
        Value callback;
        int skip_type = 0;
    };
    Pointing takePointing();  // once: a screen that is built again points at nothing

    void summonCharacter(const std::string& id, std::function<void()> called);

  private:
    void onEnter() override;

    std::vector<Entry> m_cardList;
    std::string m_selected;
};

}  // namespace app::ui::card

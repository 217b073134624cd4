#pragma once

#include <functional>
#include <memory>
#include <set>

#include "app/frame/view_base.h"
#include "app/ui/card/art.h"
#include "app/ui/card/model.h"
#include "app/ui/card/panel.h"

namespace app::ui::card {

enum class Msg {
    Select = 1,  // a character's id
    Equip,
    Detail,
    Sort,
    Summon,
    LevelUp,
    Talents,
    Expand,
    Vigour,
    Source,
    Skill,
    StarUp = 61
};

// The roster at the left, the art of the shown character in the middle, and the panel about it at the right.
class CardView : public PopOf<CardModel> {
  public:
    void showRoster();
    // `step`: on which side of the former one the character stands.
    void showCard(const Entry& card, int step);
    void showTalents() { m_panel->showTalents(); }

    // While a character comes in or is summoned nothing else happens.
    bool busy() const { return m_summoning || (m_art && m_art->switching()); }
    void playSummon(const std::string& id, std::function<void()> ended);

    // Makes room for a pop-up about the character, and takes it back.
    void leaveRoom(const char* transition) { u_view->transition(transition).play(); }
    void comeBack(const char* transition) { u_view->transition(transition).playBackwards(); }

    const eng::Ref<eng::Component>& artHolder() const { return m_art->holder(); }
    eng::Ref<eng::Component> roster() const { return get<eng::Component>("roster"); }
    eng::Ref<eng::Widget> button(const char* name) const { return get<eng::Widget>(name); }

  private:
    void onCreate() override;
    void onEnter() override;
    void createRoster();
    void createArtMode();
    void placeArt();
    void showCell(int index, eng::Component& cell);

    std::unique_ptr<Panel> m_panel;
    std::unique_ptr<Art> m_art;
    std::unique_ptr<Fighter> m_fighter;
    eng::Ref<eng::List> m_cards;
    std::set<std::string> m_away;  // who is out with a team
    bool m_summoning = false;
};

}  // namespace app::ui::card

#pragma once

#include <string>

#include "app/frame/view_base.h"
#include "engine/ui/ui.h"

namespace app::ui::idol {

// The window of a rally or a garrison: its target, the members with their teams, and the races that are
// wished for among those who join. It posts "Join" when the player wants to send a team, and
// "SuggestCountryChanged".
class GaAndSupportParentView : public popBase {
  protected:
    void onCreate() override;

    // The members, with a row before them by which the player joins.
    void setMembers(int count, bool joins);
    virtual void renderMember(int index, eng::Component& row) = 0;

    // The four switches, and the tags beside the target, which everybody sees. `flags`: "0110".
    void setGroupSuggest(bool visible, const std::string& flags);
    void setTip(bool visible);

    eng::Ref<eng::Component> ga_info_item;
    eng::Ref<eng::List> list;
    bool extraJoinNum = false;

  private:
    bool isSuggestCnt(int race) const { return m_suggested[race - 1] == '1'; }
    void changeOneSuggestCountry(int race, bool on);
    void updateSuggestCountry();
    void arrange();

    std::string m_suggested = "0000";
    float m_listTop = 0, m_listBottom = 0;
    bool m_hasSuggest = true, m_hasTip = true;
};

}  // namespace app::ui::idol

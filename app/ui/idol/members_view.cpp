/*
 * Builds the common part of the windows for rallies and garrisons, and leaves the drawing of a
 * member to the derived view. The list may have an extra row for joining at its top, and the
 * callbacks shift their index by it. The wished races live in one string of flags, from which
 * switches and tags are set. Whatever shows or hides a strip ends in arrange(), which places the
 * list anew.
 */
#include "app/ui/idol/members_view.h"

#include "app/rules/effects.h"

namespace app::ui::idol {

namespace {

std::string nameOf(int race) { return "suggest" + std::to_string(race); }
std::string pixelsOf(int race) { return "ui://Common/common_text_cnt_" + std::to_string(race); }

}  // namespace

void GaAndSupportParentView::onCreate() {
    addGrayBg();
    ga_info_item = get<eng::Component>("ga_info_item");
    postOnClick("n0/btn_win_close", MSG_CLOSE);
    for (int race = 1; race <= rules::RACES; ++race) {
        auto button = get<eng::Button>(nameOf(race));
        button->setIcon(pixelsOf(race));
        button->onChange([this, race](bool on) { changeOneSuggestCountry(race, on); });
        ga_info_item->get<eng::Picture>(nameOf(race))->setUrl(pixelsOf(race));
    }

    list = get<eng::List>("list");
    m_listTop = list->y();
    m_listBottom = list->y() + list->height();
    // Row 0 has another layout when the player may join, so the kind is decided by index at the
    // time of asking.
    list->onRowKind([this](int index) {
        return extraJoinNum && index == 0 ? "ui://Idol/btn_ga_join" : "ui://Idol/com_idol_ga_member";
    });
    list->onRender([this](int index, eng::Component& row) {
        // The flag counts as 1: with the extra row, row 3 is member 2; without it, row 3 is member
        // 3.
        if (!extraJoinNum || index > 0) renderMember(index - extraJoinNum, row);
    });
    list->onClickItem([this](int index, eng::Component&) {
        if (extraJoinNum && index == 0) post("Join"_k);
    });
}

void GaAndSupportParentView::setMembers(int count, bool joins) {
    // Comes before the count, because the callbacks that draw the rows read it. Five members and a
    // chance to join give six rows.
    extraJoinNum = joins;
    list->setCount(count + joins);
}

void GaAndSupportParentView::setGroupSuggest(bool visible, const std::string& flags) {
    get<eng::Widget>("groupSuggest")->setVisible(visible);
    m_hasSuggest = visible;
    // A string too short to have a flag for each race, such as an empty one, counts as no wish at
    // all. This keeps the look-up by race within the string.
    m_suggested = flags.size() < rules::RACES ? "0000" : flags;
    for (int race = 1; race <= rules::RACES; ++race)
        get<eng::Button>(nameOf(race))->setSelected(isSuggestCnt(race));
    updateSuggestCountry();
    arrange();
}

void GaAndSupportParentView::setTip(bool visible) {
    get<eng::Widget>("comTip")->setVisible(visible);
    m_hasTip = visible;
    arrange();
}

void GaAndSupportParentView::changeOneSuggestCountry(int race, bool on) {
    // Races count from 1, flags from 0: switching race 1 on turns "0110" into "1110". The whole
    // string is posted, not the change alone.
    m_suggested[race - 1] = on ? '1' : '0';
    updateSuggestCountry();
    post("SuggestCountryChanged"_k, m_suggested);
}

void GaAndSupportParentView::updateSuggestCountry() {
    constexpr float FIRST = 14, APART = 27;
    // Tags that show close up without gaps. For "0110", race 2 stands at 14 and race 3 at 41,
    // while 1 and 4 are hidden.
    float y = FIRST;
    for (int race = 1; race <= rules::RACES; ++race) {
        auto tag = ga_info_item->get<eng::Widget>(nameOf(race));
        tag->setVisible(isSuggestCnt(race));
        if (!isSuggestCnt(race)) continue;
        tag->setY(y);
        y += APART;
    }
}

// The list takes the room that the strips above it leave.
void GaAndSupportParentView::arrange() {
    constexpr float GAP = 8;
    // Starts from the top kept at creation, not from where the list is now, or repeated calls
    // would push it down further. The bottom edge stays, so the height shrinks by what the strips
    // take.
    float y = m_listTop;
    if (m_hasSuggest) y += get<eng::Widget>("suggest1")->height() + 2 * GAP;
    get<eng::Widget>("comTip")->setY(y);
    if (m_hasTip) y += get<eng::Widget>("comTip")->height() + GAP;
    list->setY(y);
    list->setHeight(m_listBottom - y);
}

}  // namespace app::ui::idol

/*
 * Shows teams and scouts in one list, teams first. refresh() stores both, fits the panel's height
 * to their number and sets the list's count; the list then asks showRow() for each row, which
 * reads what was stored. A row's index below the number of teams means a team, and the rest are
 * scouts.
 */
#include "app/ui/widget/team_panel.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/res_utils.h"

namespace app::ui::widget {

namespace {

// With 5 rows the list is 3 * 82 = 246 high and the ground 286; with one row they are 82 and 122.
constexpr std::size_t MOST_ROWS = 3;  // more of them scroll
constexpr float ROW_HEIGHT = 82, GROUND_MORE = 40;

void showStatus(eng::Component& row, int status) {
    row.get<eng::Picture>("status")->setUrl("ui://Common/common_teamlist_status_" + std::to_string(status));
}

}  // namespace

TeamPanel::TeamPanel(const eng::Ref<eng::Component>& panel, std::function<void()> opened,
                     std::function<void(int)> tapped)
    : m_panel(panel),
      m_list(panel->get<eng::List>("list_content")),
      m_ground(panel->get<eng::Widget>("sp_bg")),
      m_number(panel->get<eng::Text>("lb_num")) {
    panel->get<eng::Widget>("btn_open")->onClick(std::move(opened));
    m_list->onRender([this](int index, eng::Component& row) { showRow(index, row); });
    // The list counts from 0, the callback from 1.
    m_list->onClickItem([tapped = std::move(tapped)](int index, eng::Component&) { tapped(index + 1); });
}

void TeamPanel::refresh(const std::shared_ptr<const TeamInfo>& teams, std::vector<int> scoutStates) {
    // This leaves the stored teams and scouts as they were, so hasTeams() still answers from the
    // last full refresh.
    if (!teams) return m_panel->setVisible(false);
    m_teams = teams->existing();
    m_scouts = std::move(scoutStates);
    const std::size_t count = m_teams.size() + m_scouts.size();
    const float height = static_cast<float>(std::min(count, MOST_ROWS)) * ROW_HEIGHT;
    m_ground->setHeight(height + GROUND_MORE);
    m_list->setHeight(height);
    // Teams and scouts must be stored before this, since showRow() indexes them by the list's
    // count.
    m_list->setCount(count);
    m_panel->setVisible(count > 0);
    m_number->setVisible(!m_teams.empty());
    m_number->setText(std::to_string(m_teams.size()) + "/" + std::to_string(teams->maxnum));
}

void TeamPanel::showRow(int index, eng::Component& row) const {
    const int teams = static_cast<int>(m_teams.size());
    row.get<eng::Widget>("quality")->setVisible(index < teams);
    // The line stands on the first scout's row: with 2 teams and 3 scouts that is index 2. Without
    // scouts there is no such row and no line.
    row.get<eng::Widget>("sp_cutline")->setVisible(index == teams);
    if (index < teams)
        showTeam(m_teams[index], row);
    else
        showScout(index - teams, row);
}

void TeamPanel::showTeam(const Team& team, eng::Component& row) const {
    Row leader = getTableConfig("character_detail")[team.cpt()];
    row.setIcon(res_utils::getIcon(leader["small_img"_k].text()));
    // A leader without a quality in the table gets the frame of quality 1.
    row.get<eng::Picture>("quality")->setUrl("ui://Common/form_mul_head_fq" +
                                             leader["quality"_k].textOr("1"));
    showStatus(row, team.status);
}

void TeamPanel::showScout(int index, eng::Component& row) const {
    // The icons are numbered from 1, so index 0 takes the picture ending in "_1".
    row.setIcon("res/icon/character_explore_team_" + std::to_string(index + 1) + ".png");
    showStatus(row, scoutPicture(m_scouts[index]));
}

}  // namespace app::ui::widget

/*
 * Sorts an alliance's record into a leader and four groups by official level, and draws them.
 * Reading replaces the members and titles but keeps which groups are open, so a screen can read a
 * new record and redraw without closing anything. The drawing functions take all they show from a
 * Members object and keep no state between calls; after a change they have to be called again.
 * Titles are kept apart from the members, by role id, and can be replaced alone.
 */
#include "app/ui/alliance/members.h"

#include "app/ui/portraits.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance {

void Members::readTitles(const Value& titles) {
    // Cleared first, so that a title taken away doesn't linger. Entries with role id 0 are
    // skipped, and of two entries for one role the later counts.
    title.clear();
    for (const Value& entry : titles.items())
        if (entry.integer("role_id"_k) != 0) title[entry.text("role_id"_k)] = entry.integer("title_id"_k);
}

void Members::read(const Value& alliance) {
    readTitles(alliance["guild_titles"_k]);
    leader_data = {};
    // Only the members go; `isopen` survives the new record.
    for (Group& group : m_groups) group.members.clear();
    for (const Value& member : alliance["members"_k].items()) {
        if (eng::sameId(member["role_id"_k], alliance["leader"_k])) {
            leader_data = member;
            continue;
        }
        const std::int64_t level = alliance["official"_k][member.text("role_id"_k)].integer();
        // Also guards the index below: level 4 goes to group 1 at index 0, level 1 to group 4 at
        // index 3. A member of another level appears in no group.
        if (level < 1 || level >= LEADER) continue;
        m_groups[groupOfLevel(static_cast<int>(level)) - 1].members.push_back(member);
    }
}

int Members::titleOf(const Value& member) const {
    const auto found = title.find(member.text("role_id"_k));
    return found == title.end() ? 0 : found->second;
}

void Members::toggle(int group) {
    if (group < 1 || group > GROUPS) return;
    bool& open = m_groups[group - 1].isopen;
    open = !open;
}

namespace {

void showMember(const Value& member, int title, eng::Component& cell) {
    updateAvatar(*cell.get<eng::Component>("avatar"), member);
    cell.get<eng::Text>("lb_name")->setText(member.text("nickname"_k));
    cell.get<eng::Text>("lb_fight")->setText(util::shortNumberCombat(member["fight"_k]));
    cell.get<eng::Picture>("sp_title")
        ->setUrl(title > 0 ? "ui://Alliance/alliance_sp_official_" + std::to_string(title) : "");
}

}  // namespace

void showLeader(const Members& members, eng::Component& card) {
    const Value& leader = members.leader();
    card.setVisible(!leader.isNone());
    if (!leader.isNone()) showMember(leader, members.titleOf(leader), card);
}

void showGroup(const Members& members, int group, eng::Component& row) {
    const std::vector<Value>& all = members.group(group);
    const std::string number = std::to_string(group - 1), count = std::to_string(all.size());
    const bool highest = group == 1, open = members.isOpen(group);
    row.controller("state").select(open ? "open" : "closed");
    row.get<eng::Picture>("icon")->setUrl("ui://Alliance/localealliance_sp_L" + number);
    row.get<eng::Text>("lb_title")->setText(_("alliance_member_offtitle_" + number));
    row.get<eng::Text>("lb_num")->setText(highest ? count + "/" + std::to_string(rules::MOST_OFFICIALS)
                                                  : count);

    auto list = row.get<eng::List>("list_members");
    // The list's y is negative here: at -60 with a height of 200 the row becomes 260 high.
    const float heading = -list->position().y;
    list->setRow(highest ? "ui://Alliance/Main_R_2_item2" : "ui://Alliance/Main_R_2_item3");
    list->setPerLine(highest ? 4 : 2);
    // Captures a copy of the members, so later changes show only after another call.
    list->onRender([members, group](int index, eng::Component& cell) {
        const Value& member = members.group(group)[index];
        showMember(member, members.titleOf(member), cell);
    });
    // A closed group has no rows. The count must be set before the list is fitted, and the list
    // fitted before the row takes its height.
    list->setCount(open ? static_cast<std::ptrdiff_t>(all.size()) : 0);
    list->sizeToContent();
    row.setHeight(heading + list->height());
}

// Names and pictures begin with the highest level.
void showLevel(int level, eng::Component& cell) {
    // Counts against the level: 5 gives 1, and 1 gives 5.
    cell.setTitle(_("alliance_member_offtitle__" + std::to_string(LEADER + 1 - level)));
    cell.setIcon(level == LEADER ? "ui://Alliance/allianceCom_sp_L0"
                                 : "ui://Alliance/localealliance_sp_L" + std::to_string(OFFICIAL - level));
}

}  // namespace app::ui::alliance

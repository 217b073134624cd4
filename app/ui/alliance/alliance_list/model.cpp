/*
 * Turns the server's alliance records into rows and keeps two lists of them: the one on show and
 * the full one, to which an emptied search returns. The choice is stored as an id, and its
 * position is looked up when needed, so it survives a reordered list. Showing a list chooses its
 * first row; readAll alone restores the earlier choice afterwards.
 */
#include "app/ui/alliance/alliance_list/model.h"

#include <algorithm>

#include "app/ui/guild_flag.h"

namespace app::ui::alliance::alliance_list {

Alliance Alliance::read(const Value& record) {
    std::string code = record.text("icon"_k);
    // A code such as "3-7" becomes "3_7" before it is read. One that still cannot be read gives
    // the default flag, so both picture addresses can be built.
    if (code.find('_') == std::string::npos) std::ranges::replace(code, '-', '_');  // older alliances
    const FlagCode flag = readFlagCode(code).value_or(FlagCode());
    const Value& request = record["request"_k];
    return {.id = record["id"_k],
            .name = record.text("name"_k),
            .sname = record.text("sname"_k),
            .notice = record.text("desc"_k),
            .combat = record["combat"_k],
            .leader = record["leader"_k],
            .num = record.integer("num"_k),
            .max_num = record.integer("max_num"_k),
            .cond = record.integer("cond"_k, 1),
            .request = !request.isNone() && request != Value(false),
            .icon_bg = "ui://Alliance/alliance_iconbg_" + std::to_string(flag.ground),
            .icon = "ui://Alliance/alliance_icon_" + std::to_string(flag.emblem)};
}

// "ABC" and "Wolves" give "[ABC]Wolves"; without a short name there are no brackets.
std::string Alliance::title() const { return sname.empty() ? name : "[" + sname + "]" + name; }

void Model::onCreate() { getData("guild_all_list", all()); }

void Model::onEnter() { readAll(data()); }

// What is chosen stays so; when it has gone, nothing is.
void Model::readAll(const Value& list) {
    // Saved first because show() moves the choice to the first row. On the first reading there is
    // none to restore, and the first row stays chosen.
    const Value chosen = m_selected;
    show(list);
    data_ori_list = date_alliances;
    if (!chosen.isNone()) m_selected = chosen;
}

int Model::selected() const {
    const auto chosen = std::ranges::find_if(
        date_alliances, [this](const Alliance& alliance) { return eng::sameId(alliance.id, m_selected); });
    return chosen == date_alliances.end() ? -1 : static_cast<int>(chosen - date_alliances.begin());
}

// The pointer leads into the list on show and must not be kept across a call that replaces that
// list.
const Alliance* Model::selectedAlliance() const {
    const int position = selected();
    return position < 0 ? nullptr : &date_alliances[position];
}

void Model::select(int position) {
    // A position outside the list leaves the choice as it was.
    if (position >= 0 && position < std::ssize(date_alliances)) m_selected = date_alliances[position].id;
}

void Model::show(const Value& found) {
    std::vector<Alliance> list;
    for (const Value& record : found.items()) list.push_back(Alliance::read(record));
    show(std::move(list));
}

// Takes the list by value, so showAll() passes a copy and the full list stays intact for the next
// time.
void Model::show(std::vector<Alliance> list) {
    date_alliances = std::move(list);
    m_selected = date_alliances.empty() ? Value() : date_alliances.front().id;
}

// Also in the list that comes back after a search: there, too, the player has applied.
void Model::setRequest(const Value& alliance, bool pending) {
    for (auto* list : {&date_alliances, &data_ori_list})
        for (Alliance& row : *list)
            if (eng::sameId(row.id, alliance)) row.request = pending;
}

}  // namespace app::ui::alliance::alliance_list

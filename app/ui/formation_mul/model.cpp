/*
 * Two states of the teams are kept side by side: m_teams as the server last told them, and
 * m_formations as the player plans them, equal in number and order. takeTeams merges news into the
 * plans, setTeams drops the plans, and changes lists where the two differ. Teams are numbered from
 * 1, and 0 stands for none. Strength, bonuses and stamina are reckoned from the plans, so they
 * follow each change before it is sent.
 */
#include "app/ui/formation_mul/model.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/chapter_cfg_util.h"
#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/rules/bonus_kinds.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"

namespace app::ui::formation_mul {

using namespace ui_const;

bool Model::isKeepQueue() const { return m_request.getTeamEvent() != TEAM_EVENT::PVE_MISSION; }

bool Model::isGa() const {
    const int event = m_request.getTeamEvent();
    return event == TEAM_EVENT::GA_TEMPLE_BOSS || event == TEAM_EVENT::SEAL_2 ||
           event == TEAM_EVENT::PVE_MINE || event == TEAM_EVENT::MINE_PVP;
}

// --- opening

void Model::onCreate() {
    m_request = FormationParams::read(params());
    if (!isKeepQueue()) return getData("mission_team_list");
    // Without an idle queue no data is requested; the player gets the tip alone.
    if (!game_data->getQueueData().hasIdleQueue()) return addMoveTips(_("formation_no_idle"));
    // Founding a rally is checked by the server against its aim first. Joining one skips that.
    const bool creates = isGa() && m_request.getTeamAction() != TEAM_ACTION::GA_Join;
    if (creates) return getData("ga_create_check", m_request.getAimInfo());
    getData();
}

void Model::onEnter() {
    // Cards come before teams, because formationOf looks up the leader's stars among them. The
    // team to show is chosen last, once the statuses are known.
    readCards();
    readSealCost();
    if (isKeepQueue())
        takeTeams(game_data->getQueueData().getQueueInfo());
    else
        setTeams(data());
    m_shown = getDefaultSelQueueIndex();
}

void Model::readCards() {
    const Table& rows = getTableConfig("character_detail");
    // Entries are appended, so this must run once for each model.
    for (const auto& [id, record] : game_data->player->getCardList().entries())
        m_cards.push_back({id.toText(), record, rows[record.text("config_id"_k)]});
    sortCards();
}

void Model::readSealCost() {
    const int event = m_request.getTeamEvent();
    if (event != TEAM_EVENT::SEAL_1 && event != TEAM_EVENT::SEAL_2) return;
    if (Row seal = getTableConfig("seal")[m_request.getAimId().text()])
        m_sealCost = seal["cost"_k].integer();
    else
        log::error("not config aimId:%s", {m_request.getAimId()});
}

// --- teams

bool Model::isIdle(int index) const {
    // The range check comes first, so any number may be asked about, 0 included.
    return index >= 1 && index <= count() && team(index).status == TEAM_STATUS::IDLE;
}

int Model::getDefaultSelQueueIndex() const {
    for (int index = 1; index <= count(); ++index)
        if (isIdle(index)) return index;
    return 0;
}

int Model::teamOf(const std::string& card) const {
    for (int index = 1; index <= count(); ++index)
        if (formation(index).slotOf(card) != 0) return index;
    return 0;
}

int Model::formed() const {
    return static_cast<int>(std::ranges::count_if(
        m_formations, [](const rules::Formation& formation) { return formation.leader() != 0; }));
}

rules::Formation Model::formationOf(const Team& team) const {
    std::vector<std::string> cards = team.queue;
    // A closed slot becomes an empty one, so the two do not count as a difference when formations
    // are compared.
    std::ranges::replace(cards, Team::CLOSED_SLOT, "");
    const CardEntry* leader = card(team.cpt());
    return {cards, team.leader, leader ? static_cast<int>(leader->data.integer("star"_k)) : 0};
}

void Model::setTeams(const Value& answer) {
    // With plans and records both cleared, takeTeams has no earlier change to preserve.
    m_formations.clear();
    m_teams = {};
    takeTeams(answer);
}

TeamInfo Model::read(const Value& answer) const {
    if (isKeepQueue()) return TeamInfo::read(answer);
    const int chapter = game_data->player->chapter_data->getCurChapterId();
    // The campaign's answer is completed with the number of teams its chapter allows.
    return TeamInfo::read(Value::map({{"queue", answer["queue"_k]},
                                      {"queue_li", answer["queue_li"_k]},
                                      {"queue_st", answer["queue_st"_k]},
                                      {"maxnum", ChapterCfgUtil(chapter).getMaxQueueNum()}}));
}

void Model::takeTeams(TeamInfo teams) {
    teams.teams.resize(std::min<std::size_t>(teams.teams.size(), rules::MOST_TEAMS));
    m_formations.resize(teams.teams.size());
    for (std::size_t at = 0; at < teams.teams.size(); ++at) {
        // A plan counts as changed if it differs from the old record. If the record held A and the
        // player added B, news that still says A leaves A and B standing. An untouched plan
        // follows the news, and a team that is gone loses its plan either way.
        const Team before = at < m_teams.teams.size() ? m_teams.teams[at] : Team{};
        const bool changedHere = m_formations[at] != formationOf(before);
        const bool gone = before.exists() && !teams.teams[at].exists();
        if (gone || !changedHere) m_formations[at] = formationOf(teams.teams[at]);
    }
    // Only now, since the loop compares with the old records.
    m_teams = std::move(teams);
    if (m_shown > count()) m_shown = 0;
}

Value Model::changes() const {
    Value changed = Value::list();
    for (int index = 1; index <= count(); ++index)
        if (formation(index) != formationOf(team(index)))
            changed.push(Value::map({{"team", formation(index).queue()},
                                     {"team_li", formation(index).leader()},
                                     {"index", index}}));
    return changed;
}

template <class Read>
Value Model::ofAll(Read read) const {
    // Empty teams are included, so the position in the list tells the team; changes leaves some
    // out and therefore sends an index.
    Value all = Value::list();
    for (const rules::Formation& formation : m_formations) all.push(read(formation));
    return all;
}

Value Model::queues() const {
    return ofAll([](const rules::Formation& formation) { return formation.queue(); });
}

Value Model::leaders() const {
    return ofAll([](const rules::Formation& formation) { return formation.leader(); });
}

// --- characters

const CardEntry* Model::card(const std::string& id) const {
    const auto found = std::ranges::find(m_cards, id, &CardEntry::id);
    // The pointer leads into m_cards. After sortCards it may show another character, so keep the
    // id for later use.
    return found == m_cards.end() ? nullptr : &*found;
}

void Model::sortCards() {
    std::ranges::sort(m_cards, [sort = getCardSort()](const CardEntry& one, const CardEntry& other) {
        return comesBefore(one, other, sort);
    });
}

std::vector<const CardEntry*> Model::members(int index) const {
    std::vector<const CardEntry*> members;
    // Empty slots and unknown ids are skipped, so the result can be shorter than the formation.
    for (const std::string& id : formation(index).cards())
        if (const CardEntry* member = card(id)) members.push_back(member);
    return members;
}

Value Model::buffEffects(int index) const {
    std::vector<Value> brought;
    for (const CardEntry* member : members(index)) brought.push_back(member->data["buff_effect"_k]);
    return rules::teamBonuses(m_bonuses, brought);
}

double Model::combat(int index) const {
    double sum = 0;
    for (const CardEntry* member : members(index)) sum += member->data["total_fight"_k].num("total"_k);
    // Rounded down once, after adding: 10.6 and 10.6 give 21, not 20.
    return std::floor(sum);
}

int Model::getFatigueCost(int index) const {
    // A negative cost is returned as it is, untouched by bonuses.
    if (m_sealCost < 0) return m_sealCost;
    return static_cast<int>(rules::changed(rules::Measure::SealStamina, m_sealCost, buffEffects(index)));
}

}  // namespace app::ui::formation_mul

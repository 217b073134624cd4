/*
 * Builds the sorted roster from the character table and the player's own records. For each table
 * row getCardList makes an Entry around a clone of the player's record, or around a fresh one from
 * newRecord, lets complete fill in what is lacking, and then derives ownership and limits. groupOf
 * decides the coarse order and comesBefore the order within a group. The lookups compose their row
 * keys from two parts joined by a dash.
 */
#include "app/ui/card/roster.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/rules/combat_power.h"
#include "app/rules/growth.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::card {

namespace {

// Only the first skill begins open, since `skills` is still empty when its level is worked out:
// three base skills get the levels 1, 0, 0.
Value newSkills(const Row& config) {
    Value skills = Value::list();
    for (const Value& skill : config["base_skill"_k].items())
        skills.push(Value::map({{"config_id", skill}, {"level", skills.empty() ? 1 : 0}}));
    // Pushed last, because complete and SkillEntry::special look for this skill at index
    // rules::SKILLS, behind the base skills.
    if (!config["particular_skill"_k].text().empty())
        skills.push(Value::map({{"config_id", config["particular_skill"_k]}, {"level", 0}}));
    return skills;
}

Value newRecord(const std::string& id, const Row& config) {
    return Value::map({{"config_id", id},
                       {"level", 1},
                       {"level_exp", 0},
                       {"star", 1},
                       {"skillcount", 0},
                       {"propertys", Value::map({{"fatigueVule", 100}})},
                       {"skills", newSkills(config)}});
}

// Without total_fight the sort by combat would have no "total" to compare, so a record that lacks
// it gets its base power as the total.
void complete(Value& data, const Row& config) {
    if (!data.has("total_fight"_k)) {
        const double base = rules::characterPower(config["attr"_k]);
        data.set("total_fight"_k, Value::map({{"base", base},
                                              {"skill", 0},
                                              {"talent", 0},
                                              {"equip", 0},
                                              {"fashion", 0},
                                              {"total", base}}));
    }
    Value special = data["skills"_k][rules::SKILLS];
    if (!special.isNone()) special.set("exchange_id"_k, config["exchange_skill"_k]);
}

double bornVigour(const Row& config) {
    for (const Value& pair : config["attr"_k].items())
        if (pair[0].integer() == rules::VIGOUR) return pair[1].num();
    return 0;
}

int groupOf(const Entry& entry) {
    // Asked before the rest: the divider's `got` is Missing, which would put it in group 1 among
    // the characters it has to precede.
    if (entry.divider()) return 2;
    return entry.got == Entry::Got::Summonable ? 4 : entry.owned() ? 3 : 1;
}

}  // namespace

// Strictly more: at exactly SKILL_UPGRADES the upgrades are done, but the character is not
// awakened yet.
bool Entry::awakened() const { return owned() && data.integer("skillcount"_k) > rules::SKILL_UPGRADES; }

bool Entry::canRaiseSkill() const {
    // 0 means that no upgrade is left; without the test for it, any number of fragments held would
    // be enough.
    const std::int64_t needed = fragmentsForSkill(conf, data.integer("skillcount"_k));
    return owned() && needed > 0 && fragment.held >= needed;
}

Row Entry::levelRow(std::int64_t level) const {
    return getTableConfig("character_lv")[conf["quality"_k].text() + "-" + std::to_string(level)];
}

int getMaxLevel(std::int64_t star, const std::string& quality) {
    // The star comes first in this key, while the keys of levelRow and fragmentsForSkill begin
    // with the quality.
    const Row row = getTableConfig("character_star")[std::to_string(star) + "-" + quality];
    return row["level_max"_k].integer();
}

std::int64_t fragmentsForSkill(const Row& character, std::int64_t skillcount) {
    if (skillcount >= rules::SKILL_UPGRADES) return 0;
    // Rows are numbered by the upgrade to be reached: with skillcount 2 and quality 4 the key is
    // "4-3".
    const std::string key = character["quality"_k].text() + "-" + std::to_string(skillcount + 1);
    return getTableConfig("character_skills_lv")[key]["need_exchange"_k].integer();
}

std::vector<Entry> getCardList() {
    std::vector<Entry> cardList(1);  // the divider
    for (const Row row : getTableConfig("character_detail")) {
        Entry entry;
        entry.id = row.key().toText();
        entry.conf = row;
        entry.fragment = {game_data->player->countItemForId(row["exchange_id"_k]),
                          row["need_exchange_num"_k].integer()};
        const Value& owned = game_data->player->getCardByID(entry.id);
        // Cloned because complete writes into the record, and the player's own must stay as it is.
        entry.data = owned.isNone() ? newRecord(entry.id, row) : owned.clone();
        complete(entry.data, row);
        if (!owned.isNone())
            entry.got = Entry::Got::Owned;
        else if (entry.fragment.held >= entry.fragment.needed)
            entry.got = Entry::Got::Summonable;
        // Both limits read the star and level out of entry.data, so they come after it is set.
        entry.maxLevel = getMaxLevel(entry.star(), row["quality"_k].text());
        entry.maxFatigue = bornVigour(row) + entry.levelRow(entry.level())["fatiguevalue"_k].num();
        cardList.push_back(std::move(entry));
    }
    // The sort is read once, so that all comparisons of one run follow the same rule.
    std::ranges::sort(cardList, [sort = getCardSort()](const Entry& one, const Entry& other) {
        return groupOf(one) != groupOf(other) ? groupOf(one) > groupOf(other) : comesBefore(one, other, sort);
    });
    return cardList;
}

}  // namespace app::ui::card

/*
 * Holds what the fight report and its two pop-ups share in drawing a side. A team's slot is first
 * judged by getFightCardStatus, then showFightCard turns that into a head or an icon with a hint
 * and returns the card, so that callers can add their own details. The functions keep no state and
 * work only on the records and components passed in.
 */
#include "app/ui/mail/fight_sides.h"

#include <array>

#include "app/ui/card/skills.h"
#include "app/ui/portraits.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::mail {

// The leader in the first place is tested before the slot itself, so without one each slot reports
// NoLeader.
FightCardStatus getFightCardStatus(const Value& team, int slot) {
    constexpr std::int64_t opensSecond = 3, opensThird = 4;
    const Value& leader = team[0];
    if (!leader.isMap()) return {SlotStatus::NoLeader, "email_fight_card_st3"};
    if (team[slot - 1].isMap()) return {};
    const std::int64_t stars = leader.integer("star_lv"_k);  // 0: the report doesn't tell
    // Only slots 2 and 3 get here, as a present leader has already filled slot 1. A leader of 3
    // stars opens slot 2 but leaves slot 3 locked.
    if (stars == 0 || stars >= (slot == 2 ? opensSecond : opensThird))
        return {SlotStatus::Open, "email_fight_card_st1"};
    return {SlotStatus::Locked, slot == 2 ? "email_fight_card_st2_1" : "email_fight_card_st2_2"};
}

Value showFightCard(eng::Component& place, const Value& team, int slot) {
    // Indexed by SlotStatus, so the order must follow that enum: filled, open, locked, no leader.
    static constexpr std::array icons{"", "ui://Mail/mail_fight_none_card", "ui://Mail/mail_fight_none_lock",
                                      "ui://Mail/mail_fight_none_zero"};
    const Value card = team[slot - 1];
    const auto [status, tip] = getFightCardStatus(team, slot);
    const bool filled = card.isMap();
    const bool blank = filled || (status == SlotStatus::NoLeader && slot > 1);  // said once, by the first
    auto head = place.get<eng::Component>("pfbHead");
    head->setVisible(filled);
    place.get<eng::Picture>("ld_none")->setUrl(blank ? "" : icons.at(static_cast<std::size_t>(status)));
    std::string name = blank ? "" : _(tip);
    if (filled) {
        const Row character = setPfbHead(*head, card.text("cid"_k));
        // The level is written in front of the name below, so the one on the head is cleared.
        head->get<eng::Text>("lb_level")->setText("");
        name = _("common_level", {card["lv"_k]}) + character["name"_k].text();
    }
    place.get<eng::Text>("name")->setText(name);
    return filled ? card : Value();
}

void showSkills(eng::List& list, const Value& skills, Key id) {
    // Reports differ in what they call a skill's id; here all get the same "config_id" before
    // getSkillList sees them.
    Value known = Value::list();
    for (const Value& skill : skills.items())
        known.push(Value::map({{"config_id", skill[id]}, {"level", skill["level"_k]}}));
    list.onRender([entries = card::getSkillList(known)](int index, eng::Component& row) {
        card::showSkill(row, entries[index]);
    });
    constexpr std::size_t most = 5;
    // Of seven skills five are shown; of two, both.
    list.setCount(static_cast<std::ptrdiff_t>(std::min(most, known.size())));
}

std::string namedWithAlliance(const Value& record, const std::string& name) {
    const std::string alliance = record.text("guild_short_name"_k);
    return alliance.empty() ? name : "[" + alliance + "]" + name;
}

// A record on the side itself goes first. Otherwise "_side" decides, and anything but "def", even
// no mark, reads the attackers'.
const Value& fatigueRecordOf(const Value& side) {
    if (const Value& record = side["fatigue_record"_k]; record.isMap()) return record;
    return side[side.text("_side"_k) == "def" ? "def_fatigue_record"_k : "atk_fatigue_record"_k];
}

}  // namespace app::ui::mail

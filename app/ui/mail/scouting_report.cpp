/*
 * Fills the row that shows a scouting report. renderScoutItem brings the report's info_level into
 * range and uses it both as the page of the row's controller and to choose between a plain and a
 * detailed card list. The helpers then fill the target, the cards and the table of strata from the
 * same body.
 */
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/guild_flag.h"
#include "app/ui/mail/fight_sides.h"
#include "app/ui/mail/reports.h"
#include "app/ui/portraits.h"
#include "engine/ui/ui.h"

namespace app::ui::mail {

using namespace eng;

namespace {

// How much a bird has seen.
constexpr std::int64_t NAMES = 1, STRATA = 5;

void setScoutTargetInfo(const Notice& notice, Component& target) {
    const std::string flag = notice.body.text("guild_icon"_k);
    auto icon = target.get<Picture>("buildIcon");
    // Visibility is set in both cases, so it doesn't depend on what the row showed before.
    icon->setVisible(!flag.empty());
    if (!flag.empty()) icon->setContent(getFramedFlag(flag, 60));
    showArea(notice, target, notice.body["district_id"_k], notice.body["map_id"_k]);
    target.get<Text>("name")->setText(namedWithAlliance(notice.body, notice.body.text("subject"_k)));
}

void setScoutCardSimple(const Value& card, Component& cell) {
    auto head = cell.get<Component>("cardItem");
    const Row character = setPfbHead(*head, card.text("cid"_k));
    head->get<Text>("lb_level")->setText(card["lv"_k].text());  // nothing when it wasn't seen
    cell.get<Text>("lbCardName")->setText(character["name"_k].text());
}

void setScoutCardDetail(const Value& card, Component& cell) {
    setScoutCardSimple(card, cell);
    auto stars = cell.get<Component>("comStar");
    stars->setVisible(card.has("star_lv"_k));
    // The star count serves as the page number, so it is held within 0 to 6: a star_lv of 8
    // selects page 6.
    stars->controller("stars").select(
        static_cast<int>(std::clamp<std::int64_t>(card.integer("star_lv"_k), 0, 6)));
    showSkills(*cell.get<List>("skills"), card["skills"_k], "skill_id"_k);
}

void showCards(List& list, const Value& cards, void (*show)(const Value&, Component&)) {
    // The list keeps this renderer, so it captures its own Value; a reference would point into a
    // Notice that the callers build as a temporary.
    list.onRender([cards, show](int index, Component& cell) { show(cards[index], cell); });
    list.setCount(static_cast<std::ptrdiff_t>(cards.size()));
    list.sizeToContent();
}

// How many of each people stand in each stratum.
void setScoutStratum(const Value& strata, Component& row) {
    constexpr int PEOPLES = 4, STEPS = 5;
    for (int step = 1; step <= STEPS; ++step) {
        const std::string column = "/num" + std::to_string(step);
        // The column headings come from the "1_" rows alone and stand for all four peoples.
        row.get<Text>("steps" + column)
            ->setText(getTableConfig("stratum")["1_" + std::to_string(step)]["name"_k].text());
        // The list is flat, five steps for one people after another. People 2 at step 3 is entry 2
        // * 5 + 3 - 1 = 12 and goes to "numitem3/num3", as the widgets count from 1.
        for (int people = 0; people < PEOPLES; ++people)
            row.get<Text>("numitem" + std::to_string(people + 1) + column)
                ->setText(strata[people * STEPS + step - 1].text());
    }
}

}  // namespace

void renderScoutItem(const Notice& notice, Component& row) {
    const Value &body = notice.body, &cards = body["card_info"_k];
    // A missing level counts as NAMES; 0 becomes 1 and 9 becomes 5.
    const std::int64_t level = std::clamp(body.integer("info_level"_k, NAMES), NAMES, STRATA);
    row.controller("c1").select(static_cast<int>(level));
    row.get<Text>("lbContent")->setText(textOf(notice.record));
    setScoutTargetInfo(notice, *row.get<Component>("comTargetInfo"));
    if (level == NAMES)
        showCards(*row.get<List>("cardListLv0"), cards, setScoutCardSimple);
    else
        showCards(*row.get<List>("cardListLv1"), cards, setScoutCardDetail);
    setScoutStratum(body["stratum"_k], row);
    row.get<Text>("lbCardNum")->setVar("num", body.text("character_num"_k));
    row.get<Text>("lbTeamFatigue")->setVar("num", body.text("team_fatigue"_k));
}

}  // namespace app::ui::mail

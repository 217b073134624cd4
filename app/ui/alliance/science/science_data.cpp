/*
 * Turns the server's answers about alliance technologies and gifts into state for the screens, and
 * holds helpers that they share. Seconds left in an answer become an end on the server's clock as
 * soon as it arrives, so leftUntil can count down later without another request; an end of 0 means
 * that nothing is awaited. ScienceData::read starts afresh and passes the records to take, which
 * fits them to the config tables, and the queries then work on the resulting map. The free
 * functions compare the bonuses of two levels, open the level table and handle recommendations.
 */
#include "app/ui/alliance/science/science_data.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/frame/control_base.h"
#include "app/frame/toast.h"
#include "app/services/data_base.h"
#include "app/ui/build_info/build_lvs/level_table.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science {

namespace {

// The seconds count from now, so this has to run when the answer arrives: 90 at server time 1000
// gives 1090. Zero or less gives 0.
std::int64_t endAfter(const Value& seconds) {
    return seconds.integer() > 0 ? static_cast<std::int64_t>(game_data->getServerTime()) + seconds.integer()
                                 : 0;
}

}  // namespace

void Giving::read(const Value& answer) {
    today_donate = answer.integer("today_donate"_k, today_donate);
    donate_price = answer.integer("donate_price"_k, donate_price);
    donate_count = answer.integer("donate_count"_k, donate_count);
    recommend = answer.text("recommend"_k, recommend);
    // Without this check, an answer that doesn't mention the time would overwrite the one already
    // known.
    if (answer.has("next_fresh_left"_k)) fresh = endAfter(answer["next_fresh_left"_k]);
}

void ScienceData::read(const Value& answer) {
    m_technologies.clear();
    // Giving::read keeps whatever an answer doesn't name, so without this reset values of an
    // earlier answer would survive.
    giving = {};
    giving.read(answer);
    for (const auto& [id, record] : answer["tech_res"_k].entries()) take(record);
}

void ScienceData::take(const Value& record) {
    // A newer server may know technologies and levels that the tables here lack.
    const int id = idOf(record["config_id"_k]), highest = technology::highestAllianceLevel(id);
    // No entry is made for an unknown technology, and of() then reports level 0 for it.
    if (highest == 0) return;
    // With 10 as the highest level in the tables, a 12 from the server is kept as 10.
    const auto level = std::clamp<std::int64_t>(record.integer("level"_k), 0, highest);
    // Replaces the whole entry: unlike in Giving::read, a field that the record lacks doesn't keep
    // its earlier value.
    m_technologies[id] = {.level = static_cast<int>(level),
                          .donate_point = record.integer("donate_point"_k),
                          .end = endAfter(record["research_left_time"_k])};
}

const ScienceData::Technology& ScienceData::of(int tech) const {
    // Lets an unknown technology be returned by reference without adding it to the map.
    static const Technology none;
    const auto found = m_technologies.find(tech);
    return found == m_technologies.end() ? none : found->second;
}

bool ScienceData::endFinished() {
    bool any = false;
    for (auto& [id, technology] : m_technologies)
        if (technology.end && leftUntil(technology.end) == 0) {
            // Clearing the end makes a finished research count once. The level stays as it was
            // until take stores a new record.
            technology.end = 0;
            any = true;
        }
    return any;
}

std::vector<technology::Gate> ScienceData::unmet(int tech) const {
    std::vector<technology::Gate> gates;
    const auto* next = technology::allianceLevel(tech, of(tech).level + 1);
    // With no next level the loop gets an empty list, so nothing is unmet. The conditional yields
    // a temporary vector, which the loop keeps alive.
    for (int number : next ? next->pre_id : std::vector<int>()) {
        const auto gate = technology::Gate::read(number);
        // A gate with technology 0 is skipped. A technology without an entry counts as level 0 and
        // so fails a gate that asks for 1.
        if (gate.tech != 0 && of(gate.tech).level < gate.level) gates.push_back(gate);
    }
    return gates;
}

std::int64_t leftUntil(std::int64_t end) {
    return std::max<std::int64_t>(0, end - static_cast<std::int64_t>(game_data->getServerTime()));
}

std::string timeText(std::int64_t seconds) {
    return time_util::convertSecondToString(static_cast<double>(seconds),
                                            time_util::DurationStyle::SpacedDaysClock);
}

// Four characters make the id and the rest is dropped: "100305" gives 1003. An id of five digits
// would be cut short.
int idOf(const Value& tech) { return Value(tech.text().substr(0, 4)).integer(); }

// Matches bonuses by effect id and race. If now has A at 5 and next has A at 8 and B at 2, the
// result is A: 5 with a gain of 3, then B: 0 with a gain of 2.
std::vector<ui::science::EffectValue> compareEffects(const Value& now, const Value& next, Units units) {
    struct Pair {
        rules::Effect effect;
        std::optional<double> now, next;
    };
    std::vector<Pair> pairs;
    // The member pointer says which half of the pair to fill, so one lambda serves both lists. If
    // a list names the same bonus twice, the later value wins.
    auto collect = [&pairs](const Value& effects, std::optional<double> Pair::*place) {
        for (const Value& entry : effects.items()) {
            const auto effect = rules::Effect::read(entry);
            auto same = std::ranges::find_if(pairs, [&](const Pair& pair) {
                return pair.effect.id == effect.id && pair.effect.race == effect.race;
            });
            // insert returns the place of the new pair; the old iterator may not be used after the
            // vector has grown.
            if (same == pairs.end()) same = pairs.insert(pairs.end(), Pair{effect, {}, {}});
            (*same).*place = effect.value;
        }
    };
    collect(now, &Pair::now);
    collect(next, &Pair::next);

    std::vector<ui::science::EffectValue> values;
    for (const Pair& pair : pairs) {
        const Row config = getTableConfig("effect")[pair.effect.id];
        std::string unit = effectUnit(config);
        if (unit.empty() && units == Units::All && config["istime"_k].num() != 0)
            unit = _("common_time_second");
        // A bonus that next doesn't name counts as unchanged: 5 now and nothing next gives a gain
        // of 0, not -5.
        const double value = pair.now.value_or(0), gain = pair.next.value_or(value) - value;
        values.push_back({effectName(pair.effect, config), ui::science::gainText(value, gain, unit)});
    }
    return values;
}

void openLevelTable(controlBase& screen, int tech) {
    const auto* row = technology::allianceLevel(tech, 1);
    if (!row) return;
    screen.openView(
        "build_info.build_lvs",
        LevelTable{.of = LevelTable::Of::GuildTech, .config_id = tech, .name = row->name}.params());
}

void recommend(dataBase& model, const Giving& giving, const std::string& wanted,
               std::function<void(const std::string&)> done) {
    // Nothing is sent and `done` isn't called when the wish already stands.
    if (giving.recommend == wanted) return addMoveTips(_("alliance_science_sign2"));
    // `giving` isn't touched here: the caller has to store the new recommendation in `done`.
    model.getNetData("official_set_recommend_tech", Value::map({{"tech_id", wanted}}),
                     [done = std::move(done)](const Value& answer) {
                         addMoveTips(_("alliance_science_recommend_success"));
                         done(answer.text());
                     });
}

void showRecommended(eng::Component& window, bool recommended) {
    window.get<eng::Widget>("sp_star")->setVisible(recommended);
    auto sign = window.get<eng::Component>("btn_sign");
    sign->setVisible(true);
    sign->setTitle(_(recommended ? "alliance_science_sign2" : "alliance_science_sign"));
}

}  // namespace app::ui::alliance::science

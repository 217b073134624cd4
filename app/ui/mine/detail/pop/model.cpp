/*
 * Keeps the record of one block's building and moves it forward between the server's messages.
 * onEnter takes the fetched record, update lays pushed fields over it, and tick adds the seconds
 * passed since then to durability, countdowns and points. All the other answers, such as side,
 * state, costs and unmet conditions, are worked out from that record and from the player's choice
 * between flag and fort. A caller therefore runs tick before it reads values that change with
 * time.
 */
#include "app/ui/mine/detail/pop/model.h"

#include "app/config_utils/build_score.h"
#include "app/config_utils/config_tables.h"
#include "app/rules/common_rows.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "engine/codec/json.h"

namespace app::ui::mine::detail::pop {

using namespace ui_const;

void Model::onEnter() {
    m_building = data();
    m_passed.restart();
    m_building.set("type"_k, "block");
    // Only a record without points of its own takes the server's count; one that has daily_score
    // keeps it.
    if (!m_building.has("daily_score"_k))
        m_building.set("daily_score"_k, m_building.num("daily_building_coin"_k));
    // An alliance with 0 forts starts on the fort, one with 1 or more on the flag.
    m_choice = m_building.integer("guild_forts_num"_k) == 0 ? Choice::Fort : Choice::Flag;
}

// Leaves the model's own record alone: the caller gets a clone and decides what to do with it.
// Here daily_score is overwritten in any case, so that merging the answer replaces the points
// counted locally.
void Model::askAnew(std::function<void(const Value& building)> came) {
    getNetData("list_block_building", Value::map({{"block_id", blockId()}}),
               [came = std::move(came)](const Value& answer) {
                   Value building = answer.clone();
                   building.set("daily_score"_k, building.num("daily_building_coin"_k));
                   came(building);
               });
}

rules::Side Model::side() const {
    // Ownership is tested first, so it wins if both ids belong to the player's alliance.
    if (AllianceData::isOwn(m_building["guild_id"_k])) return rules::Side::Owner;
    return AllianceData::isOwn(m_building["ga_guild_id"_k]) ? rules::Side::Attacker : rules::Side::Other;
}

bool Model::showsFort() const { return status() == BUILD_STATUS::None ? m_choice == Choice::Fort : isFort(); }

rules::PlaceState Model::state() const {
    // The last value turns false by itself once tick has counted ga_complete down to 0, without
    // news from the server.
    return {status(), m_building.integer("is_guild_conflict"_k) == 1, m_building.num("ga_complete"_k) > 0};
}

void Model::update(const Value& fields) {
    m_building.merge(fields);
    // The new fields hold from this moment, so seconds that passed before them must not be counted
    // on top.
    m_passed.restart();
    if (!fields.has("member_data"_k)) m_building.set("member_data"_k, Value::list());  // nobody isn't sent
}

bool Model::tick() {
    const bool builds = status() == BUILD_STATUS::Building;
    const double seconds = m_passed.take();
    const auto countDown = [&](Key left) {
        m_building.set(left, std::max(0.0, m_building.num(left) - seconds));
    };
    // Tested before the countdown: a building with 1 second left drops to 0 and still returns
    // true, and the next tick returns false.
    if (builds && m_building.num("building_left_time"_k) <= 0) return false;
    const double speed = m_building.num("building_speed"_k);
    if (builds) {
        earnScores(seconds);
        // With a speed of 0 nothing is being built, so the time left stands still.
        if (speed != 0) countDown("building_left_time"_k);
    }
    countDown("ga_complete"_k);

    // The alliance's technologies may have made it harder than the table says.
    const double most = std::max(m_building.num("durability_max"_k),
                                 getTableConfig("temple_type")[isFort() ? "9" : "8"]["durability"_k].num());
    // The speed is per second and negative when durability is lost: 5000 at -2 is 4998 after one
    // second. Exactly 0 still counts as standing; below 0 the method leaves before durability is
    // written.
    const double durability = std::min(most, m_building.num("durability"_k) + seconds * speed);
    if (durability < 0) return false;
    m_building.set("durability_max"_k, most);
    m_building.set("durability"_k, durability);
    // The divisor is at least 1, so a maximum of 0 can't cause a division by zero.
    m_building.set("building_process"_k, durability / std::max(1.0, most));
    return true;
}

// The daily points grow with the player's own teams only: at speed 0.5, two teams add 1 point a
// second. A member's score is instead computed from the whole stay: join_time is a length in
// seconds, so 60 at 0.5 gives 30. Both stop at the same maximum.
void Model::earnScores(double seconds) {
    const double most = mostBuildScore(), speed = buildScoreSpeed();
    const auto teams = std::ranges::count_if(m_building["member_data"_k].items(), [](const Value& member) {
        return isMe(member["role_id"_k]);  // who has none there earns nothing
    });
    m_building.set("daily_score"_k, std::min(most, m_building.num("daily_score"_k) +
                                                       seconds * speed * static_cast<double>(teams)));
    m_building.set("daily_score_max"_k, most);
    for (Value member : m_building["member_data"_k].items()) {
        member.set("join_time"_k, member.num("join_time"_k) + seconds);
        member.set("speed"_k, speed);
        member.set("score"_k, std::min(most, member.num("join_time"_k) * speed));
    }
}

// --- building

Value Model::buildingCost() const {
    const Key field = m_choice == Choice::Fort ? "building_fort_cost"_k : "building_block_cost"_k;
    const auto cost = eng::parseJson(m_building.text(field));
    // Text that can't be parsed or isn't a list becomes an empty list, which callers can walk
    // through without a check.
    return cost && cost->isList() ? *cost : Value::list();
}

// What is in the way, once all can be paid.
std::string Model::unmetCondition() const {
    const auto full = [this](Key count, Key most) { return m_building.num(count) >= m_building.num(most); };
    if (m_choice == Choice::Flag)
        return full("guild_blocks_num"_k, "guild_blocks_max_num"_k) ? _("mine_create_block_condition") : "";
    const Value cost = buildingCost();
    // One kind of goods that is short ends the search with no condition, so that the window shows
    // the price instead.
    for (const Value& goods : cost.items())
        if (goods[3].integer() == 0) return "";
    if (full("guild_forts_num"_k, "guild_forts_max_num"_k)) return _("mine_create_fort_conditionc");

    std::string unmet;
    const auto need = [&](Key has, Key demand, const char* text) {
        // A field that isn't in the record counts as fulfilled. With 20 of 30 demanded, the text
        // is followed by "30"; several unmet demands are joined by commas.
        if (!m_building.has(has) || m_building.num(has) >= m_building.num(demand)) return;
        unmet += (unmet.empty() ? "" : ", ") + _(text) + m_building.text(demand);
    };
    need("guild_num"_k, "guild_num_demand"_k, "mine_create_fort_conditiona");
    need("guild_fight"_k, "guild_fight_demand"_k, "mine_create_fort_conditionb");
    return unmet.empty() ? "" : unmet + _("mine_create_fort_condition_complete");
}

// --- texts and prices

rules::Goods Model::repairCost(bool byAlliance) const {
    return rules::Goods::read(allianceList(rules::GUILD_COMMON::REPAIR_COSTS)[byAlliance ? 0 : 1]);
}

double Model::repairCooldown() const {
    // build_repair_cd is a moment on the server's clock, not a length: 1000 at server time 940
    // leaves 60 seconds.
    return std::max(0.0,
                    m_building.num("build_repair_cd"_k) - static_cast<double>(game_data->getServerTime()));
}

int Model::notice() const {
    constexpr int ABOUT_FLAGS = 13, ABOUT_FORTS = 14;
    return isFort() ? ABOUT_FORTS : ABOUT_FLAGS;
}

std::string Model::targetName() const { return _(isFort() ? "mine_type_fort" : "mine_type_flag"); }

}  // namespace app::ui::mine::detail::pop

/*
 * Keeps one character's fatigue and bath as the server last told them and works out the present
 * values from the server's clock. take() merges a new record into the old state, while params()
 * and of() carry a bather from one screen to another as "card_data". The rate num isn't part of a
 * record, so whoever knows it sets it separately.
 */
#include "app/ui/hot_springs/bather.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/ui_effect.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::hot_springs {

namespace {

constexpr float STANDING = 0.8f, BATHING = 0.6f;

eng::Ref<eng::Skeleton> waiting(const std::string& name, float scale) {
    return createAnimation(name, {.action = "wait", .scale = scale});
}

}  // namespace

Bather Bather::read(const std::string& id, const Value& record) {
    Bather bather{.config_id = id};
    bather.take(record);
    return bather;
}

void Bather::take(const Value& record) {
    // The order matters: vigour() and left() must still see the old told and ends. With 40 told at
    // second 100, num 0.5 and a bath until 200, a record without these fields taken at 120 stores
    // 50 and told 120. Had told moved first, the 10 gained would be lost.
    fatigue_value = record.num("fatigue_value"_k, vigour());
    told = record.integer("told"_k, game_data->getServerTime());
    const std::int64_t seconds = record.integer("lefttime"_k, left());
    fatigue_max = record.integer("fatigue_max"_k, fatigue_max);
    fatigue_mid = record.integer("fatigue_mid"_k, fatigue_mid);
    // A bath without time left is stored as 0, not as a moment in the past, since inPool() takes a
    // positive value for a bath; after that fatigue_mid alone decides.
    ends = seconds > 0 ? game_data->getServerTime() + seconds : 0;
    totaltime = record.integer("needtime"_k, totaltime);
    if (record.has("position"_k)) position = record.text("position"_k);
}

Bather Bather::of(const Value& params) {
    const Value& record = params["card_data"_k];
    return read(record.text("config_id"_k), record);
}

Value Bather::params() const {
    return Value::map({{"card_data", Value::map({{"config_id", config_id},
                                                 {"fatigue_max", fatigue_max},
                                                 {"fatigue_value", fatigue_value},
                                                 {"told", told},
                                                 {"fatigue_mid", fatigue_mid},
                                                 {"lefttime", left()},
                                                 {"needtime", totaltime},
                                                 {"position", position}})}});
}

std::int64_t Bather::left() const { return std::max<std::int64_t>(0, ends - game_data->getServerTime()); }

double Bather::vigour() const {
    // Counts up to the end of the bath and no further: told 100, ends 160 and a clock at 200 give
    // 60 seconds. With ends at 0 the difference is negative, and the clamp below turns it into no
    // gain.
    const std::int64_t bathed = std::min(game_data->getServerTime(), ends) - told;
    return fatigue_value + num * static_cast<double>(std::max<std::int64_t>(0, bathed));
}

const Value& Bather::card() const { return game_data->player->getCardByID(config_id); }
Row Bather::row() const { return getTableConfig("character_detail")[config_id]; }

eng::Ref<eng::Skeleton> Bather::standing() const {
    return waiting(row()["avata_animation"_k].text(), STANDING);
}
eng::Ref<eng::Skeleton> Bather::bathing() const { return waiting(row()["hs_animation"_k].text(), BATHING); }

}  // namespace app::ui::hot_springs

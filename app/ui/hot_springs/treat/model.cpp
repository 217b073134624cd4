/*
 * Works out what a recovery costs in goods, time and crystal, and starts it. onCreate() takes the
 * character from the window's params and asks the server for the terms; onEnter() keeps the answer
 * and derives the goods per point from it. costs(), seconds() and priceAtOnce() calculate from
 * these two. askPrice() later replaces the answer alone, so the goods per point stay as onEnter()
 * left them.
 */
#include "app/ui/hot_springs/treat/model.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/crystal_cost.h"
#include "app/rules/hot_spring.h"
#include "app/services/upgrade_mng.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "app/vo/player.h"

namespace app::ui::hot_springs::treat {

void Model::onCreate() {
    m_bather = Bather::of(params());
    getData("hotspring_fast_info", question());
}

Value Model::question() const {
    return Value::map({{"card_id", m_bather.config_id}, {"value", m_bather.missing()}});
}

void Model::askPrice(std::function<void()> came) {
    auto request = std::make_shared<NetParams>("hotspring_fast_info", question(),
                                               [this, came = std::move(came)](const Value& answer) {
                                                   m_answer = answer;
                                                   came();
                                               });
    request->setNoLoading();
    getNetData(request);
}

void Model::onEnter() {
    m_answer = data();
    m_bather.num = m_answer.num("num"_k);
    const Value& vip = game_data->getUserStatusByKey("vip"_k, "level"_k);
    m_pointCosts = rules::pointCosts(rules::readGoodsList(m_answer["need_items"_k]),
                                     getTableConfig("vip")[vip.text()]["treat_resource"_k].integer());
}

std::int64_t Model::missing() const {
    // Rounded up, so that 13 points cover a lack of 12.3; with nothing missing it still gives 1.
    return std::max<std::int64_t>(1, static_cast<std::int64_t>(std::ceil(m_bather.missing())));
}

std::vector<rules::Goods> Model::costs(std::int64_t points) const {
    return rules::times(m_pointCosts, points);
}

std::int64_t Model::seconds(std::int64_t points) const {
    // need_time is for all that is missing: 600 seconds for 50 points make 12 a point. The 1 keeps
    // the divisor above zero.
    const double all = std::max(1.0, m_bather.missing());
    return rules::bathSeconds(m_answer.num("need_time"_k) / all, points);
}

std::int64_t Model::priceAtOnce(std::int64_t points) const {
    // For one who bathes the server's own price counts and `points` plays no part. Before the bath
    // the price covers the goods that the player lacks, and the time.
    if (bathes()) return rules::Goods::read(m_answer["crystal"_k]).count;
    return commonCalcCrystal(missingGoods(costs(points)).goods, seconds(points));
}

bool Model::canPay(std::int64_t points) const {
    return points <= rules::affordablePoints(m_pointCosts, [](const rules::Goods& cost) {
               return game_data->player->countForType(cost.type, cost.id);
           });
}

void Model::soak(std::int64_t points, std::optional<std::int64_t> price, std::function<void()> done,
                 std::function<void()> failed) {
    Value wish = Value::map({{"card_id", m_bather.config_id},
                             {"value", points},
                             {"position", params().text("pos"_k)},
                             {"crystal", price ? 1 : 0}});
    // Without a price the wish says crystal 0 and has no `price` entry.
    if (price) wish.set("price"_k, *price);
    auto request = std::make_shared<NetParams>("hotspring_soak", wish,
                                               [done = std::move(done)](const Value&) { done(); });
    request->failed = std::move(failed);
    getNetData(request);
}

}  // namespace app::ui::hot_springs::treat

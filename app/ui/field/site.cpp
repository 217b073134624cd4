/*
 * Shows on one building of the farm what grows there. Crop::read() turns a building record into a
 * seed, its times and whether it is ripe, and refreshCrop() hands that to the growth bar, the
 * harvest button and the plants. The bar exists on every site, the plants only on plots, and the
 * button only after onHarvest() on a site that bears something, so the last two are checked for
 * null before use.
 */
#include "app/ui/field/site.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/config_utils/seed.h"
#include "app/rules/common_rows.h"
#include "app/rules/farm.h"
#include "app/utils/res_utils.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/action.h"
#include "engine/ui/packages.h"

namespace app::ui::field {

using namespace eng;
using building::BuildingBar;

namespace {

constexpr BuildingBar::Look GROWTH_BAR{"#mainscene_build_pgb_bg2_bg.png", "#mainscene_build_pgb_bar2.png",
                                       "#mainscene_build_lvup3.png", 0.5f};
constexpr int FIRST_CURRENCY = 3;  // of the plots; the grove, the mine and the pool follow
constexpr int LAST_BEARING = 6;    // site

// Two rows that follow the slant of the bed.
constexpr Vec2 PLANTS[] = {{-48, 12}, {22, 12}, {92, 12}, {-88, -34}, {-18, -34}, {52, -34}};

// Plots 31 to 34 share currency 3; for a lower site, the site number is the currency itself, so 4
// gives 4.
int currencyOf(int site) { return site >= FIRST_PLOT ? FIRST_CURRENCY : site; }

std::int64_t waitForHarvest() {
    // Falls back to 30 where the table holds no number.
    return getTableConfig("role_common")[rules::ROLE_COMMON::HARVEST_FROM]["common"_k][0].integerOr(30);
}

}  // namespace

Crop Crop::read(const Value& record) {
    const bool plot = record.integer("config_id"_k) == buildings::KIND_FARM;
    // A start of 1000 and an end of 1600 make a total of 600; the time left is taken from the
    // record, not worked out from these two.
    Crop crop{.seed = record.text("farm_id"_k),
              .left = record.integer("res_left_time"_k),
              .total = record.integer("res_final_time"_k) - record.integer("res_start_time"_k)};
    // Nothing is ripe at level 0. A plot needs a seed with no time left, while the other sites
    // need enough time passed: with a wait of 30, 29 is too early and 30 will do.
    crop.ripe =
        record.integer("level"_k) > 0 &&
        (plot ? !crop.seed.empty() && crop.left <= 0 : record.integer("res_pass_time"_k) >= waitForHarvest());
    return crop;
}

// A harvest brings the record of its own plot only.
std::int64_t growSeconds(const config::ProduceSeed& seed) {
    bool soon = true;
    // One plot whose record doesn't say so is enough to make the answer false, so all four are
    // asked.
    for (int plot = sortOf(FIRST_PLOT); plot <= sortOf(LAST_PLOT); ++plot)
        soon = soon && game_data->getBuildingDataById(buildings::KIND_FARM, plot).boolean("grows_soon"_k);
    return rules::growSeconds(seed.grow_time, soon);
}

Site::Site(int number, const building::BuildingPlace& place) : BuildingNode(place), m_number(number) {
    m_growth = make<BuildingBar>(GROWTH_BAR);
    m_growth->setPosition(place.marks.bar);
    skeleton().slot("name")->add(m_growth);
    if (!isPlot()) return;
    m_plants = make<Node>();
    ground().add(m_plants, -1);
}

void Site::onHarvest(std::function<void()> harvest) {
    // The remaining sites get no button, and refreshCrop() skips it for them.
    if (!isPlot() && m_number > LAST_BEARING) return;
    m_harvest = context().packages->create("Field", "harvest");
    m_harvest->setName("harvest");
    m_harvest->setIcon(
        res_utils::getIcon(getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, currencyOf(m_number)).icon));
    m_harvest->setPivot({0.5f, 1}, true);
    const Vec2 lock = place().marks.lock;  // a point of the ground, which counts upwards
    // The button's y counts downwards, so a plot's mark of {0, 50} becomes y = -50. The pivot set
    // above puts the middle of the button's lower edge on that point.
    m_harvest->setXY(lock.x, -lock.y);
    m_harvest->setVisible(false);
    m_harvest->onClick(std::move(harvest));
    ground().add(m_harvest);
    const float later = 0.1f * static_cast<float>(context().random->range(1, 7));  // not all in step
    m_harvest->transition("t1").play({}, {.times = 0, .delay = later});
}

bool Site::isOverBed(Vec2 world) const {
    const Vec2 from = ground().localPoint(world);
    // A box of 200 by 100 about the middle of the bed, its edges left out; a little narrower than
    // the plot's hit area of 230.
    return std::abs(from.x) < 100 && std::abs(from.y) < 50;
}

void Site::refreshCrop(const Crop& crop, bool upgrading) {
    m_growth->show(crop.left, crop.total);
    // Without time left there is only the upgrade to show, and its bar stays steady.
    alternateBars(upgrading && crop.left > 0);
    if (m_harvest) m_harvest->setVisible(crop.ripe);
    if (m_plants) plant(crop);
}

// An upgrade and a growth at the same time show in turn.
void Site::alternateBars(bool both) {
    // Refreshing with the same state must not restart the fades, or frequent calls would keep them
    // at their beginning.
    if (both == m_alternates) return;
    m_alternates = both;
    for (const auto& bar : {progress(), m_growth}) {
        bar->stopActions();
        // When the turns end, a bar caught in the middle of a fade becomes fully visible again.
        bar->setOpacity(both ? 0 : 1);
    }
    if (!both) return;
    // Both loops last 12 seconds: this bar has the first six, the growth bar the last six. A
    // change to one must be matched in the other, or they would slide over each other.
    progress()->run(forever([] { return sequence(fadeIn(2), delay(2), fadeOut(2), delay(6)); }));
    m_growth->run(forever([] { return sequence(delay(6), fadeIn(2), delay(2), fadeOut(2)); }));
}

// Nothing shows of a seed that the game doesn't know.
void Site::plant(const Crop& crop) {
    constexpr float sprout = 0.3f, grown = 0.8f;
    const auto* seed = config_tables->find<config::ProduceSeed>(crop.seed);
    m_plants->setVisible(seed);
    if (!seed) return;
    // The plants are built anew only for another seed. The member is set before addPlant() takes
    // the id for the icon from it.
    if (std::exchange(m_planted, seed) != seed) {
        m_plants->removeChildren();
        for (const Vec2& place : PLANTS) addPlant(place);
    }
    // With a total of 600 and 150 left the part is 0.75 and the scale 0.3 + 0.5 * 0.75 = 0.675. A
    // total of 0 counts as fully grown, which also avoids dividing by it.
    const float part =
        crop.total > 0 ? 1 - static_cast<float>(crop.left) / static_cast<float>(crop.total) : 1;
    for (const auto& plant : m_plants->children())
        plant->setScale(sprout + (grown - sprout) * std::clamp(part, 0.f, 1.f));
}

void Site::addPlant(Vec2 place) {
    auto plant = make<Sprite>(res_utils::getIcon("icon_zuowu_" + m_planted->id));
    // Anchored at the foot, so a plant grows upwards from its place and sways about it.
    plant->setAnchor({0.5f, 0});
    plant->setPosition(place);
    // Counts the plants before this one is added, so the first leans by -4 degrees, the second by
    // 4, and neighbours in a row sway against each other.
    const float lean = m_plants->children().size() % 2 ? 4.f : -4.f;
    plant->run(forever([lean] {
        return sequence(rotateBy(1.4f, lean, ease::sineInOut), rotateBy(1.4f, -lean, ease::sineInOut));
    }));
    m_plants->add(plant);
}

}  // namespace app::ui::field

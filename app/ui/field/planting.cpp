/*
 * Turns the touch of one finger into a dragged seed, or into a card that tells of a seed or a
 * growing crop. began() lets take() decide whether the touch is wanted, which starts the hold
 * timer and, on a seed, the drag as well. moved() carries the seed and stops the timer once the
 * finger really travels; ended() clears up and reports a drop through the events. The dragged seed
 * and its sprite are set and cleared together, so a seed that isn't null means there is a sprite
 * to move.
 */
#include "app/ui/field/planting.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/detail_tips.h"
#include "app/utils/res_utils.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

namespace app::ui::field {

using namespace eng;

namespace {

constexpr double HOLD = 0.5;  // seconds
constexpr float SEED_SCALE = 0.5f;

Crop cropOf(int plot) { return Crop::read(game_data->getBuildingDataById(buildings::KIND_FARM, plot)); }

}  // namespace

Planting::Planting(const eng::Ref<Component>& screen, Farm& farm, SeedBag& bag, Events events)
    : m_screen(screen), m_farm(farm), m_bag(bag), m_events(std::move(events)), m_layer(make<Node>()) {
    // The listeners capture this object, so it must stay where it is for as long as the layer can
    // receive touches.
    m_layer->setTouchListener({.began = [this](const Touch& touch) { return began(touch); },
                               .moved = [this](const Touch& touch) { moved(touch); },
                               .ended = [this](const Touch& touch) { ended(touch, false); },
                               .cancelled = [this](const Touch& touch) { ended(touch, true); }});
    screen->add(m_layer);
}

// Does nothing where no seed is dragged. The pose of the plots is left alone, so the hold and
// ended() set it back themselves.
void Planting::cancel() {
    if (m_dragged) m_dragged->dispose();
    m_dragged = nullptr;
    m_seed = nullptr;
}

// --- a touch of one finger: a drag, or a hold, or nothing of ours

Claim Planting::began(const Touch& touch) {
    // A second finger is turned away until ended() has released the first.
    if (m_touched) return Claim::None;
    cancel();
    // Forgotten at the next touch and not at the end of this one, so that toldOfPlot() can still
    // answer for a touch that has just ended.
    m_toldOf = 0;
    m_touched = take(touch);
    return m_touched ? Claim::Follow : Claim::None;
}

bool Planting::take(const Touch& touch) {
    if (const config::ProduceSeed* seed = m_bag.seedAt(touch.point)) {
        drag(*seed, touch.point);
        // When the hold runs out, the card replaces the drag. With the seed cleared, later moves
        // and the end of the touch drop nothing, while the touch itself is still followed so that
        // ended() can hide the card.
        hold([this, seed, cell = m_bag.cellOf(*seed)->toScreen()] {
            cancel();
            m_farm.posePlots("action3");
            showCard(*seed, cell, false);
        });
        return true;
    }
    // An open bag hides the plots behind it from the finger.
    const int plot = m_bag.covers(touch.point) ? 0 : m_farm.plotUnder(touch.point);
    const auto* grown = plot ? config_tables->find<config::ProduceSeed>(cropOf(plot).seed) : nullptr;
    // An empty plot, or a crop that the tables don't know, has nothing to tell, so the touch is
    // not claimed.
    if (!grown) return false;
    hold([this, plot, grown] {
        // Must come before showCard(), which reads the crop of this plot for its growing time.
        m_toldOf = plot;
        const Vec2 bed = m_farm.site(siteOf(buildings::KIND_FARM, plot)).cropInWorld();
        showCard(*grown, context().director->worldToScreen(bed), true);
        refreshCard();
    });
    return true;
}

void Planting::moved(const Touch& touch) {
    // Measured from where the touch began, so many small moves add up to a drag too.
    if ((touch.point - touch.start).length() > eng::HELD_STILL) context().scheduler->stop(m_hold);
    if (!m_seed) return;
    m_dragged->setPosition(m_layer->localPoint(touch.point));
    // A finger over no plot gives 0, and then no bed stands out.
    m_farm.posePlots("action4", m_farm.plotUnder(touch.point), "gaoliang");
}

void Planting::ended(const Touch& touch, bool cancelled) {
    m_touched = false;
    context().scheduler->stop(m_hold);
    if (m_card) m_card->setVisible(false);
    if (const config::ProduceSeed* seed = m_seed) {
        // The seed was copied to a local pointer first, since cancel() clears the member. A
        // cancelled touch counts as plot 0 and drops nothing.
        cancel();
        m_farm.posePlots("action3");
        const int plot = cancelled ? 0 : m_farm.plotUnder(touch.point);
        if (plot) m_events.dropped(seed->id, plot);
    }
    m_events.ended();
}

void Planting::drag(const config::ProduceSeed& seed, Vec2 world) {
    m_seed = &seed;
    m_dragged = make<Sprite>(res_utils::getIcon(seed.icon));
    m_dragged->setScale(SEED_SCALE);
    m_dragged->setPosition(m_layer->localPoint(world));
    m_layer->add(m_dragged);
    m_farm.posePlots("action4");
}

void Planting::hold(std::function<void()> tell) { m_hold = m_layer->after(HOLD, std::move(tell)); }

// --- the card

void Planting::showCard(const config::ProduceSeed& seed, Vec2 over, bool growing) {
    // Made at the first hold and used again after that.
    if (!m_card) {
        m_card = createSeedCard();
        m_card->setName("seed_card");
        m_card->setTouchable(false);
        m_screen->add(m_card);
    }
    showFieldItemTips(
        *m_card, {.icon = seed.icon,
                  .name = seed.name,
                  .isgrowing = growing,
                  .build_lv = seed.build_lv,
                  .yield = seed.yield,
                  .grow_time = static_cast<double>(growing ? cropOf(m_toldOf).total : growSeconds(seed))});
    const Vec2 at = m_screen->fromScreen(over);
    // The card's lower edge rests on the point, and it is kept inside the left, right and upper
    // edges: 300 wide on a screen of 750, its x stays within 0 and 450. The card must not be wider
    // than the screen, as clamp needs its bounds in order.
    m_card->setXY(std::clamp(at.x, 0.f, m_screen->width() - m_card->width()),
                  std::max(0.f, at.y - m_card->height()));
    m_card->get<ProgressBar>("prog_lefttime")->setVisible(growing);
    m_card->setVisible(true);
}

void Planting::refreshCard() {
    // A card about a seed in the bag has no plot, so there is no growth to refresh.
    if (!m_card || !m_card->visible() || !m_toldOf) return;
    const Crop crop = cropOf(m_toldOf);
    auto growth = m_card->get<ProgressBar>("prog_lefttime");
    growth->setMax(static_cast<double>(crop.total));
    // With a total of 600 and 150 left, the bar stands at 450 of 600.
    growth->setValue(static_cast<double>(crop.total - crop.left));
    growth->setTitle(time_util::calcLastHMS(static_cast<double>(crop.left)));
}

}  // namespace app::ui::field

/*
 * Shows the world map and turns touches into messages for the rest of the screen. A tap passes
 * through the camera to a block: near to the map it lights the block up and posts it, from afar it
 * just brings the camera in. Map and minimap drive each other, as scrolling moves the indicator
 * and a drag on the minimap scrolls the map. m_touched keeps the last point of interest on the
 * screen, where the scout pop-up opens.
 */
#include "app/ui/mine/view.h"

#include <algorithm>

#include "app/ui/goods_cell.h"
#include "app/ui/mine/slots.h"
#include "app/ui/ui_effect.h"
#include "app/ui/way_home.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/director.h"

namespace app::ui::mine {

namespace {

// The block in the middle of each area.
constexpr Block CENTRES[] = {{16, 16}, {34, 25}, {35, 67}, {21, 85}, {7, 74},
                             {6, 38},  {16, 38}, {27, 59}, {13, 61}, {20, 55}};
constexpr int AREAS = static_cast<int>(std::size(CENTRES));

}  // namespace

void View::onCreate() {
    eng::context().textures->addSheet("res/textures/mine.plist");
    // Scouts, fog and camera are all given these tiles, so the tiles are made first.
    m_tiles = eng::make<Tiles>();
    m_scouts = std::make_unique<Scouts>(m_tiles);
    m_fog = std::make_unique<Fog>(m_tiles);
    m_camera = std::make_unique<Camera>(get<eng::Component>("com_map"), m_tiles);

    get<eng::Widget>("com_map/loader_map")->onClick([this](eng::UiEvent& event) {
        tapped(eng::context().director->worldToScreen(event.touch.point));
    });
    get<eng::Widget>("com_map/loader_map")->onWheel([this](eng::Vec2 onScreen, float notches) {
        // From afar just a positive turn counts and comes closer to the spot under the pointer;
        // near the map a negative one goes back out. A further turn in the direction already
        // reached is ignored.
        if (camera().isFar() != notches > 0) return;
        if (notches < 0) return toggleScale();
        camera().approach(onScreen);
        showScale();
    });
    camera().scroll().onMove([this] { showIndicator(); });
    // Posted when the touch ends and not with each move; the minimap does the same.
    camera().scroll().onTouchEnd([this] { post(Msg::Look); });
    buildMinimap();
    u_view->add(wayHome("mine"), -1);

    for (const char* button : {"btn_back_to_nomal", "btn_map_scale"})
        get<eng::Widget>(button)->onClick([this] { toggleScale(); });
    get<eng::Widget>("btn_back_to_nomal")->setVisible(false);
    get<eng::Widget>("btn_back_to_nomal")->setCommand(eng::Command::Leave);
    postOnClick("btn_search", Msg::OpenSearch);
    postOnClick("btn_select_area", Msg::OpenAreas);
    get<eng::Widget>("btn_show_help")->onClick([this] { showHelpTips(); });
}

// Pop-ups hang on the root and not on this view, so they would outlast it.
void View::onDestroy() { u_view->root()->hidePopups(); }

// --- the minimap

void View::buildMinimap() {
    m_minimap = get<eng::Component>("com_minimap");
    auto scrollThere = [this](eng::UiEvent& event) {
        // Keeps the drag with the minimap when the finger leaves it. The point can then lie
        // outside, so it is clamped: 150 on a width of 100 scrolls to 100 percent.
        event.capture();
        const eng::Vec2 at = event.xy();
        camera().scroll().scrollToPercent({100 * std::clamp(at.x / m_minimap->width(), 0.f, 1.f),
                                           100 * std::clamp(at.y / m_minimap->height(), 0.f, 1.f)});
    };
    m_minimap->onTouchBegin(scrollThere);
    m_minimap->onTouchMove(scrollThere);
    m_minimap->onTouchEnd([this] { post(Msg::Look); });
    showIndicator();
}

// Scales the visible part of the map down to the minimap: a left edge at a quarter of the map's
// width lies at 50 on a minimap 200 wide.
void View::showIndicator() {
    auto onMinimap = [this](eng::Vec2 point) {
        return eng::Vec2{point.x / rules::MAP_SIZE.width * m_minimap->width(),
                         point.y / rules::MAP_SIZE.height * m_minimap->height()};
    };
    const eng::Vec2 from = onMinimap(camera().topLeft()), to = onMinimap(camera().bottomRight());
    auto indicator = m_minimap->get<eng::Widget>("sp_indicator");
    indicator->setXY(from.x, from.y);
    indicator->setSize(to.x - from.x, to.y - from.y);
}

void View::setArea(int area) {
    constexpr int FIRST_MARK = 3;
    // The marks' names start at "n3", so area 1 has "n3" and area 10 has "n12". A number outside 1
    // to AREAS hides all marks and leaves the camera where it is.
    for (int i = 1; i <= AREAS; ++i)
        m_minimap->get<eng::Widget>("n" + std::to_string(i - 1 + FIRST_MARK))->setVisible(i == area);
    if (area >= 1 && area <= AREAS) centerMapToPosition(CENTRES[area - 1], false);
}

// --- looking and touching

void View::centerMapToPosition(Block block, bool highlight) {
    camera().lookAt(block);
    // Asked after the camera has moved, as the block's point on the screen depends on where the
    // camera looks.
    m_touched = camera().screenPoint(block.middle());
    if (highlight && tiles().isOpen(block)) showBlingAnimOnSlot(block);
}

void View::tapped(eng::Vec2 onScreen) {
    m_touched = onScreen;
    // Worked out before toggleScale(), because the same point on the screen means another block
    // once the scale has changed.
    const Block block = rules::blockAt(camera().mapPoint(onScreen));
    if (camera().isFar()) {
        toggleScale();
        return camera().lookAt(block);
    }
    // A block without a ground tile can't be opened, and a tap on it does nothing more.
    if (!tiles().isOpen(block)) return;
    showBlingAnimOnSlot(block);
    post(Msg::OpenBlock, Value::map({{"width", block.column}, {"height", block.row}, {"fromSearch", false}}));
}

// One light serves the whole map: made at first use, then moved from block to block. If it can't
// be made, the next call tries again.
void View::showBlingAnimOnSlot(Block block) {
    if (!m_bling) {
        m_bling = createAnim("dikuailiang");
        if (!m_bling) return;
        m_bling->setName("blingAnim");
        m_tiles->layer(layer::GROUND)->add(m_bling, rules::MAP_ROWS);  // below what stands there
    }
    m_bling->setPosition(tiles().grid().corner(block.column, block.row) + MIDDLE);
    m_bling->play(fog().canExplore(block) ? "action2" : "action", true);
}

void View::toggleScale() {
    loadSlotDataOnScreen(tiles());
    camera().toggleScale();
    showScale();
}

// Brings buttons and other widgets in line with the camera, so it has to follow each change of
// scale.
void View::showScale() {
    const bool near = !camera().isFar();
    get<eng::Widget>("btn_back_to_nomal")->setVisible(!near);
    setAllViewVisible(near);
    post("setWidgetVisible"_k, near);
}

void View::setAllViewVisible(bool all) { u_view->controller("status").select(all ? 0 : 1); }

void View::showHelpTips() {
    auto tips = createObject("Mine", "com_tips");
    u_view->root()->showPopup(tips, *get<eng::Widget>("btn_show_help"), eng::UiRoot::Side::Below);
}

// --- pop-ups on a block

void View::showScoutPopup(Block block) {
    constexpr float CLEAR_BELOW = 50;
    auto pop = createObject("Mine", "com_scouting_popup");
    u_view->root()->showPopupAt(pop, m_touched);
    // A pop-up that reaches into the lowest 50 is lifted by 50: on a root 700 high, one of height
    // 180 at 500 ends at 680, past 650, and moves to 450.
    if (pop->y() + pop->height() > u_view->root()->height() - CLEAR_BELOW) pop->setY(pop->y() - CLEAR_BELOW);
    auto button = pop->get<eng::Widget>("btn_scouting");
    button->onClick([this, block] {
        hideScoutPopup();
        post(Msg::Explore, block.id());
    });
    // Set before the message goes out, so that its handler finds the button. The pointers are weak
    // and give null once the pop-up is gone.
    m_scoutPop = pop;
    m_scoutButton = button;
    post("execGuide"_k);
}

void View::hideScoutPopup() {
    if (auto pop = m_scoutPop.lock()) u_view->root()->hidePopup(pop);
}

void View::showReceiveRewardPop(const Value& reward, Block block) {
    auto pop = createObject("Mine", "com_scouting_reward");
    const eng::Size screen = u_view->root()->size();
    // Tied to the view's life, so it doesn't run on a view that is gone. After a claim removeBox()
    // is called a second time from here, when the pop-up closes.
    u_view->root()->showPopupAt(pop, {(screen.width - pop->width()) / 2, (screen.height - pop->height()) / 2},
                                u_view->life().bind([this, block] {
                                    fog().removeBox(block);
                                    post("execGuide"_k);  // also when a touch beside it has closed it
                                }));
    const rules::Goods goods = rules::Goods::read(reward);
    createMaterial(goods, *pop->get<eng::Component>("com_material"), {.hideName = true, .scale = 0.7f});
    pop->get<eng::Text>("lbl_name")->setText(getItemCfg(goods).name);
    auto button = pop->get<eng::Widget>("btn_receive_reward");
    m_rewardButton = button;
    // The pop-up owns this button, so a strong pointer in its handler would keep the pop-up alive
    // for good.
    button->onClick([this, block, pop = std::weak_ptr(pop)] {
        fog().removeBox(block);
        // The answer may come after the pop-up has closed, so its life is checked before the
        // pointer is used.
        const Value answer =
            Value::Function([this, pop, alive = pop.lock()->life().alive()](const Value& bag) {
                if (alive) flyToBag(pop.lock(), bag);
                return Value();
            });
        updateMsg("getViewPosition"_k, Value::map({{"index", 1}, {"callback", answer}}), "widget");
    });
    post("execGuide"_k);
}

void View::flyToBag(const eng::Ref<eng::Component>& pop, const Value& bag) {
    // The pop-up's own transition gets this function, so it holds a plain pointer; a counted one
    // would make a circle.
    auto close = [this, pop = pop.get()] {
        u_view->root()->hidePopup(std::static_pointer_cast<eng::Component>(pop->shared_from_this()));
    };
    // Without a place for the bag there is nowhere to fly, and the pop-up closes at once.
    if (bag.isNone()) return close();
    auto cell = pop->get<eng::Component>("com_material");
    const eng::Vec2 world{static_cast<float>(bag.num("x"_k)), static_cast<float>(bag.num("y"_k))};
    const eng::Vec2 there = pop->fromScreen(eng::context().director->worldToScreen(world));
    // Stops a second claim during the flight.
    pop->get<eng::Widget>("btn_receive_reward")->setEnabled(false);
    // The transition wants a distance, not a point: from a cell at 100, 200 to a bag at 300, 500
    // it is 200, 300.
    pop->transition("t0").setValue("finish", there - eng::Vec2{cell->x(), cell->y()});
    pop->transition("t0").play(close);
}

}  // namespace app::ui::mine

/*
 * Draws one volume of the campaign as an animated land with a building for each stage reached. The
 * backdrop is a skeleton, and the buildings hang in its slots, so they move and vanish together
 * with it. Changing the volume first plays the old land out and only then loads the new one, with
 * the buildings dropping in. The model must already stand at the wanted volume when showVolume()
 * is called, as title, backdrop and stages are all read from it.
 */
#include "app/ui/chapter_big/view.h"

#include <algorithm>

#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

namespace app::ui::chapter_big {

namespace {

constexpr eng::Size PAINTED{1480, 750};  // a volume
constexpr const char* DOT = "sp_new";

}  // namespace

void View::onCreate() {
    postOnClick("btn_back", MSG_CLOSE);
    postOnClick("btn_total", "showChapterTotalList"_k);
    postOnClick("btn_story", "openShop"_k);
    auto onekey = get<eng::Component>("btn_onekey");
    postOnClick(onekey, "GetChapterReward"_k);
    game_data->reddotData->registerButtonWithKey(onekey, ui_const::RD_STORY_ONEKEY);
    m_map = get<eng::Component>("map");
    m_land = get<eng::Component>("map/land");
    m_map->onSize([this] { fitMap(); });
    // Called while there is no backdrop yet, which is why fitMap() tests for one.
    fitMap();
}

// The land covers the screen. Where that shows only a part of it, the rest is a finger's way off.
void View::fitMap() {
    constexpr float ALL_STAGES = 1220;
    // A map 1000 wide gets a land of 1220 and scrolls. One 1600 wide gets 1600, and the backdrop
    // grows by 1600 / 1480, about 1.08; it never shrinks below its painted size.
    m_land->setWidth(std::max(m_map->width(), ALL_STAGES));
    if (m_backdrop) m_backdrop->setPosition(eng::atXY(m_land->width() / 2, m_land->height() / 2));
    if (m_backdrop) m_backdrop->setScale(std::max(1.f, m_land->width() / PAINTED.width));
}

void View::showOnekeyButton() { get<eng::Widget>("btn_onekey")->setEnabled(model().hasRewards()); }

// --- the map

void View::showVolume(int dropping) {
    get<eng::Component>("btn_total")->setTitle(_("chapter_index", {model().current()}));
    // The request to drop a single building counts only for the first backdrop. When one land
    // replaces another, all buildings drop in.
    if (!m_backdrop) return openBackdrop(dropping, "action2");
    // The list is emptied at once, so hideRedDots() does not work on buildings that are on their
    // way out.
    m_buildings.clear();  // they go with the old land
    // The view may be gone before the animation ends; the token keeps the callback from touching
    // it then.
    m_backdrop->play("action3", [this, alive = control().life().alive()] {
        if (!alive) return;
        m_backdrop->dispose();
        m_backdrop = nullptr;
        openBackdrop(ALL, "action1");  // out of the clouds
    });
}

void View::openBackdrop(int dropping, const char* action) {
    m_backdrop = eng::Skeleton::load("ui/chapter/zhangjie-" + std::to_string(model().current()));
    m_backdrop->play(action);
    m_land->add(m_backdrop);
    // The new backdrop needs its place and scale before showStages() measures where the buildings
    // are to scroll the map.
    fitMap();
    showStages(dropping);
}

void View::showStages(int dropping) {
    const std::vector<Stage> stages = model().stages();
    bool furthest = true;
    // Going backwards, the first stage with a record is the furthest one. It alone gets the
    // indicator and decides where the map scrolls to.
    for (int position = static_cast<int>(stages.size()); position >= 1; --position) {
        const Stage& stage = stages[position - 1];
        if (!stage.isReached()) continue;
        auto building = createObject("ChapterBig", "chapter_building");
        building->setName("stage" + std::to_string(position));
        // Centred on the slot's origin, with 60 percent of its height above that point.
        building->setXY(-building->width() / 2, -building->height() * 0.6f);
        showStage(position, stage, furthest, *building);
        m_backdrop->slot("G-" + std::to_string(position))->add(building);
        m_buildings.push_back(building);
        if (dropping == ALL || dropping == position) dropIn(position, dropping != ALL, *building);
        if (furthest && m_map->scrolls()) {
            // The difference of two screen positions is the place on the land, however far the map
            // is scrolled. A building at 900 on a map 1000 wide scrolls it to 400, which puts the
            // building in the middle.
            const float x = building->toScreen({building->width() / 2, 0}).x - m_land->toScreen().x;
            m_map->scroll().scrollTo({x - m_map->width() / 2, 0}, 0);
        }
        furthest = false;
    }
}

void View::showStage(int position, const Stage& stage, bool furthest, eng::Component& building) {
    building.get<eng::Picture>("house")->setUrl("ui://ChapterBig/chapter_house_" + std::to_string(position));
    auto head = building.get<eng::Component>("head");
    head->get<eng::Picture>("pfb_icon/icon")->setUrl(res_utils::getIcon(stage.config["icon"_k].text()));
    building.get<eng::Widget>("indicator")->setVisible(furthest);
    if (furthest) building.transition("t0").play({}, {.times = 0});

    auto plate = building.get<eng::Component>("progress_show");
    const bool open = stage.isOpen();
    const std::int64_t star = stage.data.integer("star"_k), total = stage.data.integer("total"_k);
    // Being locked goes before the count of stars. The plate then names the building level that is
    // needed instead of the progress.
    plate->controller("c1").select(!open ? "locked" : star == total ? "complete" : "progress");
    plate->setTitle(open ? std::to_string(star) + "/" + std::to_string(total)
                         : _("chapter_lock_tip", {stage.config["need_build_level"_k]}));
    plate->setGrey(!open);
    head->setGrey(!open);
    building.get<eng::Widget>("house")->setGrey(!open);
    // A locked building takes no taps, yet it stays on the map in grey.
    building.setTouchable(open);
    building.onClick([this, position, id = stage.id] {
        post("OpenChapter"_k, Value::map({{"position", position}, {"stage_id", id}}));
    });
    if (stage.isNew() && game_data->reddotData->get_redot_story_new()) {
        auto dot = eng::make<eng::Picture>();
        dot->setName(DOT);
        dot->setSize(22, 22);
        dot->setUrl("ui://Common/common_redot");
        dot->setXY(124, 0);
        building.add(dot);
    }
}

void View::hideRedDots() {
    // Only buildings of new stages were given a dot, so the search may find none.
    for (const auto& building : m_buildings)
        if (auto dot = building->find<eng::Widget>(DOT)) dot->setVisible(false);
}

void View::dropIn(int position, bool alone, eng::Component& building) const {
    constexpr float HEIGHT = 66, TIME = 0.25f, LATER = 0.1f;
    // The final place must be read before the building is lifted, since the movement ends there.
    const eng::Vec2 place = building.position();
    building.setY(building.y() - HEIGHT);
    building.setOpacity(0);
    // All start together, but later ones fall longer: position 3 takes 0.25 + 0.2 = 0.45 s, so
    // they land one after another. A building that drops alone takes 0.25 s.
    const float later = alone ? 0 : static_cast<float>(position - 1) * LATER;
    building.run(eng::together(eng::fadeIn(TIME), eng::moveTo(TIME + later, place, eng::ease::quadIn)));
}

// Gives a blurred picture of the whole screen, captured at half scale. The result may be null,
// which the screen of chapters checks before using it.
eng::Ref<eng::Node> View::snapshot() {
    eng::Director& director = *eng::context().director;
    const eng::ImageRef picture = director.capture(0.5f);
    if (!picture) return nullptr;  // nothing is drawn
    return eng::make<eng::Sprite>(director.canvas().blurred(*picture, 10));
}

}  // namespace app::ui::chapter_big

/*
 * Runs small trials picked by name, on a scene and a model that it only refers to, so both must
 * outlive it. Trials to be judged by eye place their nodes through show(), and those nodes stay in
 * the scene, so a second run adds to the first. The network trials show nothing and write their
 * results to the log when answers arrive.
 */
#include "app/ui/unit_test/checks.h"

#include "app/services/data_base.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/utils/updater/updater.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/render_node.h"
#include "engine/scene/sprite.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::unit_test {

namespace {

eng::Ref<eng::Skeleton> waiting(std::string_view name, eng::Vec2 place) {
    auto fighter = eng::Skeleton::load("res/anim/" + std::string(name));
    fighter->play("wait", true);
    fighter->setPosition(place);
    return fighter;
}

}  // namespace

Checks::Checks(eng::Component& scene, dataBase& model) : m_scene(scene), m_model(model) {}
// Defined here because the header only declares Updater, and unique_ptr needs the complete type to
// delete it.
Checks::~Checks() = default;

// An unknown name does nothing.
void Checks::run(std::string_view check) {
    if (check == "touch") touch();
    if (check == "render") render();
    if (check == "http") http();
    if (check == "update") update();
    if (check == "animation") animation();
}

void Checks::show(const eng::Ref<eng::Node>& node, eng::Vec2 place) {
    node->setPosition(place);
    m_scene.add(node);
}

// Says for each touch whether it lies in the green field.
void Checks::touch() {
    auto ear = eng::make<eng::Node>();
    // A touch outside the field logs nothing. The listener answers None for hits as well, so it
    // claims no touch for itself.
    ear->setTouchListener({.began = [field = m_scene.get<eng::Widget>("n91/n2")](const eng::Touch& touch) {
        if (field->hit(touch.point)) log::print({"true"});
        return eng::Claim::None;
    }});
    show(ear, {});
}

// Two fighters, and over them a picture of the two upside down.
void Checks::render() {
    const eng::Size half{m_scene.width() / 2, -m_scene.height() / 2};
    const eng::Vec2 centre{half.width, -half.height};
    show(eng::make<eng::Sprite>("res/ui/chapter/chapter_bg.jpg"), centre);
    auto stage = eng::make<eng::Node>();
    stage->setSize(half);
    stage->setScale(1, -1);
    stage->add(waiting("battle_xunji", {half.width / 4, 0}));
    stage->add(waiting("battle_ali", {half.width * 3 / 4, 0}));
    show(stage, centre);

    auto picture = eng::make<eng::RenderNode>(half);
    picture->setScale(2);
    // About 0.39, so that the fighters underneath can be seen through the picture.
    picture->setOpacity(100.f / 255);
    // Painted anew at each tick because the fighters move; without clear() the earlier poses would
    // remain under the new one. The callback shares ownership of the stage but holds the picture,
    // which runs it, by plain pointer.
    picture->every(0, [stage, picture = picture.get()](double) {
        picture->clear();
        picture->paint(*stage);
    });
    show(picture, centre);
}

void Checks::http() {
    m_model.getNetData("team_list", {}, [](const Value& answer) { log::dump("getNetData", answer); });
}

void Checks::update() {
    // Kept in a member because reports come after this method has returned. Running the check
    // again replaces the earlier updater.
    m_updater = std::make_unique<updater::Updater>();
    m_updater->init(build_settings().packageUrl, [](const updater::Report& report) {
        log::print({"update: ", std::to_string(report.code)});
    });
}

// A picture carried by the slot of a moving hand.
void Checks::animation() {
    // Added before the sprite below is made, since its "#" name means a picture of a loaded sheet
    // and not a file.
    eng::context().textures->addSheet("res/textures/main_scene.plist");
    auto hand = eng::Skeleton::load("res/anim_effect/zhiyinshou");
    hand->play("action", true);
    hand->setScale(3);
    hand->slot("shouzhi")->add(eng::make<eng::Sprite>("#guide_shouzhi.png"));
    // The middle of the scene: y is negative because a component's origin is its upper left
    // corner.
    show(hand, {m_scene.width() / 2, -m_scene.height() / 2});
}

}  // namespace app::ui::unit_test

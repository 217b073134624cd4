/*
 * Shows a building's picture, name and hint on an animated disc over a darkening screen. The
 * effect's events set the pace: "1" fades the dark in, "2" tells the caller that all can be read.
 * Its first action plays once and then gives way to a loop, which goes on until the returned node
 * is disposed of.
 */
#include "app/ui/building/new_function_show.h"

#include "app/ui/ui_effect.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/ui/rectangle.h"

namespace app::ui::building {

namespace {

void write(eng::Node& place, const std::string& text, float size, float y, eng::Color color) {
    auto label = eng::make<eng::Label>(text, size, "common_fnt_title_label");
    label->setColor(color);
    label->setPosition(0, y);
    place.add(label);
}

void present(eng::Node& place, const NewFunction& function) {
    auto picture = eng::make<eng::Sprite>(function.picture);
    picture->setScale(function.scale);
    picture->setPosition(0, 20);
    place.add(picture);
    constexpr eng::Color ON_DISC{132, 72, 48}, ON_DARK{255, 233, 184};
    write(place, function.name, 26, -96, ON_DISC);
    write(place, function.hint, 24, -250, ON_DARK);
}

}  // namespace

eng::Ref<eng::Node> showNewFunction(eng::Component& screen, const NewFunction& function,
                                    std::function<void()> opened) {
    auto dark = eng::make<eng::Rectangle>();
    auto effect =
        createAnim("gongnengkaiqi1", {},
                   [dark = dark.get(), opened = std::move(opened)](const eng::SkeletonEvent& event) {
                       if (event.name == "1") dark->run(eng::fadeTo(0.3f, 0.75f));
                       if (event.name == "2") opened();
                   });
    // Nothing is on the screen yet, so a missing effect leaves no trace there.
    if (!effect) return nullptr;
    dark->setColor({0, 0, 0});
    dark->setOpacity(0);
    dark->setSize(screen.size());
    auto show = eng::make<eng::Component>();
    show->setSize(screen.size());
    // Added before the effect, to lie behind it.
    show->add(dark);
    // Hung in the slot, so that picture and texts move with the disc.
    present(*effect->slot("gongneng"), function);
    effect->setPosition(eng::atXY(screen.width() / 2, screen.height() / 2));
    show->add(effect);
    // The handler can outlast the show, so it holds weak pointers and does nothing once the nodes
    // are gone.
    screen.onSize([&screen, dark = std::weak_ptr(dark), effect = std::weak_ptr(effect)] {
        if (auto ground = dark.lock()) ground->setSize(screen.size());
        if (auto disc = effect.lock()) disc->setPosition(eng::atXY(screen.width() / 2, screen.height() / 2));
    });
    screen.add(show);
    effect->play("action", [disc = effect.get()] { disc->play("action2", true); });
    return show;
}

}  // namespace app::ui::building

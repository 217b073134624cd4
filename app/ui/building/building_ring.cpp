/*
 * Builds a ring menu anew on each show(), with one button for each icon, and reports a press by
 * the button's index.
 */
#include "app/ui/building/building_ring.h"

#include "app/ui/ui_effect.h"
#include "engine/scene/sprite.h"

namespace app::ui::building {

using namespace eng;

namespace {

constexpr Vec2 ARC_AT{100, 0};

// Takes 1 to 4 buttons, as the count less 1 picks the row: three give the row with (115, 0) in the
// middle. show() asks from inside its loop, so no icons means no call.
const std::vector<Vec2>& placesFor(std::size_t buttons) {
    static const std::vector<Vec2> places[] = {{{115, 0}},
                                               {{95, 60}, {95, -60}},
                                               {{65, 80}, {115, 0}, {65, -80}},
                                               {{50, 100}, {110, 42}, {110, -42}, {50, -100}}};
    return places[buttons - 1];
}

}  // namespace

void BuildingRing::show(const std::vector<std::string>& icons, const std::function<void(int)>& pressed) {
    removeChildren();
    m_buttons.clear();
    auto arc = make<Sprite>("#mainscene_build_btn_bg_line.png");
    arc->setPosition(ARC_AT);
    add(arc);
    for (std::size_t i = 0; i < icons.size(); ++i) {
        auto button = make<Sprite>("#mainscene_build_btn_bg.png");
        // The picture's name also names the button, so that it can be told from the others.
        button->setName(icons[i]);
        auto icon = make<Sprite>("#" + icons[i]);
        icon->setPosition(button->size().width / 2, button->size().height / 2);
        button->add(icon);
        button->setPosition(placesFor(icons.size())[i]);
        addButtonTouchEffect(button, [pressed, number = static_cast<int>(i)](Node&) { pressed(number); });
        add(button);
        m_buttons.push_back(button);
    }
}

}  // namespace app::ui::building

/*
 * Lays a dark sheet over the screen and plays the success effect on it, with the skill's title,
 * story and icon put into the effect's slots. Everything hangs on the sheet, so disposing of it at
 * the end of a touch removes the whole notice. The caller gets a weak pointer, which tells whether
 * the notice is still up without keeping it alive.
 */
#include "app/ui/card/levelup/skill/raised.h"

#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "engine/scene/shapes.h"
#include "engine/scene/sprite.h"
#include "engine/ui/ui.h"

namespace app::ui::card::levelup::skill {

namespace {

void write(eng::Skeleton& effect, const char* slot, const std::string& text, float size, float width) {
    auto label = eng::make<eng::Text>();
    label->setStyle({.font = "ui_bold",
                     .size = size,
                     .color = {255, 252, 238},
                     .outline = 2,
                     .outlineColor = {42, 33, 25, 255}});
    label->setAlign(eng::Align::Center);
    label->setFit(eng::TextFit::Height);
    label->setWidth(width);
    label->setText(text);
    // Moved left by half its width, so that the centred text sits in the middle of the slot: a
    // width of 400 starts at -200.
    label->setXY(-width / 2, 0);
    effect.slot(slot)->add(label);
}

}  // namespace

std::weak_ptr<eng::Node> showRaised(eng::Component& screen, const SkillEntry& skill) {
    constexpr float below = 130;
    const eng::Size size = screen.size();
    auto layer = eng::make<eng::ColorLayer>(eng::Color{0, 0, 0, 150}, size);
    layer->setPosition(0, -size.height);
    screen.add(layer);
    // Whatever lies below hears the touch, too, and is what a quick tap meets: this has no size.
    auto touches = eng::make<eng::Node>();
    // Holds a plain pointer, as the listener lives below the sheet and a shared one would keep
    // both alive for good.
    const auto leave = [layer = layer.get()](const eng::Touch&) { layer->dispose(); };
    // A cancelled touch closes the notice as well, so it can't get stuck.
    touches->setTouchListener(
        {.began = [](const eng::Touch&) { return eng::Claim::Follow; }, .ended = leave, .cancelled = leave});
    layer->add(touches);

    auto effect = createAnim("juexingchenggong");
    // Without the effect the dark sheet alone is returned; its touch listener is already set, so
    // it can be dismissed.
    if (!effect) return layer;
    effect->setPosition(size.width / 2, size.height / 2 - below);
    // Expects the skill as it is after the raise: at level 3 the title reads "2 -> 3" after the
    // word for level. A special skill shows its name instead.
    const std::string title = skill.special() ? skill.config["skill_name"_k].text()
                                              : _("common_level2") + " " + std::to_string(skill.level() - 1) +
                                                    " -> " + std::to_string(skill.level());
    write(*effect, "zi", title, 28, 400);
    write(*effect, "zi2", skill.config["skill_story"_k].text(), 22, 520);
    effect->slot("skill")->add(
        eng::make<eng::Sprite>(res_utils::getIcon(skill.config["skill_icon"_k].text())));
    layer->add(effect);
    effect->play(skill.special() ? "action3" : "action2", true);
    return layer;
}

}  // namespace app::ui::card::levelup::skill

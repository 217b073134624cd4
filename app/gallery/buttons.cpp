/*
 * Fills the page of buttons and inputs and connects each widget to a visible answer. Most handlers
 * write into the one text "said" through the shared lambda say, the two tip buttons open a popup
 * at themselves, and the slider has a text of its own. A timer owned by the page keeps the two
 * progress displays moving.
 */
#include <array>

#include "app/gallery/pages.h"
#include "engine/ui/ui.h"

namespace app::gallery {

using namespace eng;

namespace {

void showTip(const Widget& target, UiRoot::Side side) {
    auto tip = context().packages->create("Gallery", "tip");
    target.root()->showPopup(tip, target, side);
}

// The bars fill and the cooling runs round, for ever.
void keepMoving(Component& page) {
    auto cooling = page.get<Picture>("cooling");
    auto exp = page.get<ProgressBar>("exp");
    // The elapsed time lives in the closure and both values come from it by remainder. After 9
    // seconds the cooling stands at 9/4 = 2.25, so 0.25, and the bar at 108, so 8.
    page.every(0, [cooling, exp, time = 0.0](double seconds) mutable {
        time += seconds;
        cooling->setFillAmount(static_cast<float>(std::fmod(time / 4, 1)));
        exp->setValue(std::fmod(time * 12, 100));
    });
}

}  // namespace

void fillButtons(Component& page) {
    auto said = page.get<Text>("said");
    auto say = [said](const Markup& words) { said->setText(words); };

    for (const char* name : {"jade", "gold", "red", "off"})
        page.get<Button>(name)->onClick([say, title = page.get<Text>(std::string(name) + "/title")] {
            say(Markup("你点了") + Markup::source("[color=#b8483a]") + title->markup() +
                Markup::source("[/color]。"));
        });
    auto below = page.get<Button>("tipbelow"), above = page.get<Button>("tipabove");
    // A bare pointer, because the button owns this handler: a Ref in it would make the button keep
    // itself alive.
    below->onClick([button = below.get()] { showTip(*button, UiRoot::Side::Below); });
    above->onClick([button = above.get()] { showTip(*button, UiRoot::Side::Above); });

    auto name = page.get<TextInput>("name");
    name->onReturn([say, input = name.get()] { say(Markup("欢迎，") + input->text() + "！"); });
    auto sort = page.get<ComboBox>("sort");
    sort->onSelect([say, combo = sort.get()](int) { say(combo->get<Text>("title")->markup() + "排序"); });
    page.get<Slider>("count")->onChange(
        [counted = page.get<Text>("counted")](double value) { counted->setText(value); });
    keepMoving(page);
}

}  // namespace app::gallery

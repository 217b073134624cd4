/*
 * Shows the easing curves side by side, one moving ball to a row, and a card whose transition can
 * be played both ways. The render handler pairs each row with its entry in the table and starts
 * the ball at once.
 */
#include <iterator>

#include "app/gallery/pages.h"
#include "engine/ui/ui.h"

namespace app::gallery {

using namespace eng;

namespace {

const std::pair<const char*, Easing> easings[] = {
    {"linear", ease::linear},         {"quadIn", ease::quadIn},       {"quadOut", ease::quadOut},
    {"sineInOut", ease::sineInOut},   {"in(3)", ease::in(3)},         {"backIn", ease::backIn},
    {"backOut", ease::backOut},       {"backInOut", ease::backInOut}, {"bounceOut", ease::bounceOut},
    {"elasticOut", ease::elasticOut},
};

// To the right end and back, with a rest at each.
void swing(const Ref<Widget>& ball, const Easing& easing) {
    constexpr float way = 380;
    // The lambda builds a new sequence with its own copy of the easing. One round lasts 1.2 + 0.5
    // + 1.2 + 0.5 = 3.4 seconds, and the equal ways out and back end it where it began.
    ball->run(forever([easing] {
        return sequence(moveBy(1.2f, {way, 0}, easing), delay(0.5f), moveBy(1.2f, {-way, 0}, easing),
                        delay(0.5f));
    }));
}

}  // namespace

void fillMotion(Component& page) {
    auto list = page.get<List>("easings");
    list->onRender([](int index, Component& row) {
        row.setTitle(easings[index].first);
        swing(row.get<Widget>("ball"), easings[index].second);
    });
    list->setCount(std::size(easings));

    auto card = page.get<Component>("card");
    page.get<Button>("play")->onClick([card] { card->transition("in").play(); });
    page.get<Button>("back")->onClick([card] { card->transition("in").playBackwards(); });
}

}  // namespace app::gallery

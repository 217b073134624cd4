/*
 * Shows one skeleton fighter on a stage, with a button that brings on the next and a list of moves
 * to perform. enter clears the stage and loads the fighter, and perform decides whether a move
 * loops, ends or leads back to waiting. Both handlers reach the present fighter through one shared
 * cell.
 */
#include <iterator>

#include "app/gallery/pages.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::gallery {

using namespace eng;

namespace {

const std::pair<const char*, const char*> moves[] = {
    {"待机", "wait"},     {"奔跑", "run"},      {"攻击", "attack"},  {"技能一", "skill1"},
    {"技能二", "skill2"}, {"受击", "attacked"}, {"胜利", "victory"}, {"倒下", "die"},
};

const std::pair<const char*, const char*> fighters[] = {
    {"chenbi", "沉璧"}, {"guyu", "谷雨"}, {"huaijin", "怀瑾"}, {"fuguang", "扶光"}, {"chili", "赤狸"},
};

// A skeleton in a widget, with a widget in one of its slots: the name over the head.
Ref<Skeleton> enter(Group& stage, std::size_t number) {
    // The number wraps round the table: with five fighters, number 5 shows the first again.
    auto& [file, name] = fighters[number % std::size(fighters)];
    stage.removeChildren();
    auto fighter = Skeleton::load(std::string("anim/battle_") + file);
    fighter->setScale(1.6f);
    fighter->play("wait", true);
    stage.add(fighter);

    auto sign = make<Text>();
    sign->setStyle({.font = "ui_bold", .size = 16, .color = {253, 246, 230, 255}, .outline = 1.5f});
    sign->setPivot({0.5f, 1}, true);
    sign->setXY(0, -90);
    sign->setText(name);
    // Hung into the slot rather than onto the stage, so the name goes along with the head.
    fighter->slot("head")->add(sign);
    return fighter;
}

// Waiting and running loop. An attack plays once with the waiting loop queued behind it, while
// "die" has nothing queued, so the fighter does not get up again.
void perform(Skeleton& fighter, const std::string& move) {
    bool lasts = move == "wait" || move == "run";
    fighter.play(move, lasts);
    if (!lasts && move != "die") fighter.queue("wait", true);
}

}  // namespace

void fillFigures(Component& page) {
    auto stage = page.get<Group>("stage");
    // A pointer to the Ref, not a copy of it: after "next" has replaced the fighter, the list must
    // act on the new one.
    auto fighter = std::make_shared<Ref<Skeleton>>(enter(*stage, 0));
    page.get<Button>("next")->onClick(
        [fighter, stage, number = 0u]() mutable { *fighter = enter(*stage, ++number); });

    auto list = page.get<List>("moves");
    list->onRender([](int index, Component& row) { row.setTitle(moves[index].first); });
    list->onClickItem([fighter](int index, Component&) { perform(**fighter, moves[index].second); });
    list->setCount(std::size(moves));
}

}  // namespace app::gallery

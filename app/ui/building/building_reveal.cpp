/*
 * Leads the player through a reveal with two covers laid over the screen in turn. A touch on the
 * first removes it and starts the building's appearance; the second ignores touches until the new
 * function can be read, and then a touch ends it.
 */
#include "app/ui/building/building_reveal.h"

#include "app/ui/building/new_function_show.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"

namespace app::ui::building {

namespace {

constexpr double PRESENTED_AFTER = 1, OPENED_AT_LATEST = 4;  // seconds

eng::Ref<eng::Component> cover(eng::Component& screen) {
    auto made = eng::make<eng::Component>();
    made->setSize(screen.size());
    made->setOpaque(true);
    screen.add(made);
    return made;
}

void playStar(BuildingNode& building) {
    auto star = createAnim("zhiyin_xing");
    if (!star) return;
    building.skeleton().slot("name")->add(star);
    star->play("action", [star = star.get()] { star->dispose(); });
}

void appear(eng::Component& screen, BuildingNode& building, const RevealStages& stages) {
    auto touched = cover(screen);
    auto readable = std::make_shared<bool>(false);
    // May be called by the effect, for want of the effect, and by the timer; the flag lets only
    // the first call through.
    auto opened = [readable, told = stages.opened] {
        if (!std::exchange(*readable, true)) told();
    };
    touched->onClick([readable, cover = touched.get(), closed = stages.closed] {
        if (!*readable) return;
        cover->dispose();
        closed();
    });
    building.skeleton().play("action2");
    playStar(building);
    touched->after(PRESENTED_AFTER, [cover = touched.get(), kind = building.place().kind, opened] {
        const config::BuildLv* row = buildings::level(kind, 1);
        const NewFunction function{
            .picture = buildings::thumbnail(kind), .name = row ? row->name : "", .hint = _("common_goto")};
        if (!showNewFunction(*cover, function, opened)) opened();
    });
    // Without this, an effect that never sends its event would leave the cover deaf to touches for
    // good.
    touched->after(OPENED_AT_LATEST, opened);
}

}  // namespace

void revealBuilding(eng::Component& screen, BuildingNode& building, RevealStages stages) {
    building.skeleton().play("action1", true);
    auto waiting = cover(screen);
    waiting->onClick([&screen, &building, cover = waiting.get(), stages = std::move(stages)] {
        cover->dispose();
        // Run before appears() is told, so the second cover already lies there when the screen's
        // own code goes on.
        appear(screen, building, stages);
        stages.appears();
    });
}

}  // namespace app::ui::building

// Takes in what has been researched and begins the next technology.
#include "app/ui/science/research.h"
#include "app/frame/root_controller.h"
#include "app/services/data_base.h"
#include "app/vo/buildings.h"
#include "engine/ui/component.h"
#include "tools/play/chores.h"

namespace play {

void research(Player& player) {
    if (app::buildings::playerLevel(app::buildings::KIND_SCIENCE) < 1) return;
    if (!player.building(app::buildings::KIND_SCIENCE, "build_enter_3.png"))
        return;  // the building is raised
    if (!player.waitFor("science.enter")) return player.note("the research doesn't open");
    // The result doesn't matter: without a mask nothing is pressed and no time passes.
    player.press("science.enter/mask", 2);
    // While the progress shows, something is still being researched, and nothing new is begun.
    if (player.sees("science.enter/progress")) return;
    // The second group gets its turn only if nothing was begun in the first, since a success
    // returns at once. The screens then stay open; visit goes back to the town before the next
    // chore.
    for (int group : {1, 2}) {
        if (!player.press("science.enter/science_" + std::to_string(group), 0.8)) continue;
        if (!player.waitFor("science")) return player.note("a tree of technologies doesn't open");
        // The technologies come from the parameters of the open screen, so this has to follow the
        // waiting for "science".
        const auto known =
            app::ui::science::Technologies::of(app::rootController->find("science")->modelBase()->params());
        for (int tech : known->ofGroup(group)) {
            if (!known->mayRise(tech)) continue;
            const std::string card = "science/content/" + std::to_string(tech);
            // The card may lie outside the part of the list that shows. It is scrolled into view
            // first, and one step lets the new position take effect before the press.
            std::dynamic_pointer_cast<eng::Component>(player.client.widget("science/content"))
                ->scroll()
                .toShow(*player.client.widget(card));
            player.client.step();
            player.press(card, 0.6);
            // Begun means that the button was there and that its window has closed. If the window
            // stays, the tips that may lie over it are closed first, then the window itself.
            if (player.press("science.upgrade/btn_lvup", 0.8) && !player.client.isOpen("science.upgrade"))
                return;
            player.client.isOpen("supplement_tips") ? player.back("supplement_tips") : void();
            player.back("science.upgrade");
            // Only the first technology that may rise is tried in a group; if it can't be begun,
            // the later ones aren't tried.
            break;
        }
        player.back("science");
    }
}

}  // namespace play

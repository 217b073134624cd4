// The chapters of one stage: their rewards, and the way into their battles.
#include "app/config_utils/config_tables.h"
#include "app/services/game_guide_controller.h"
#include "app/services/net_params.h"
#include "app/ui/chapter/view.h"
#include "app/ui/go_to.h"
#include "app/ui/goods_cell.h"
#include "app/vo/formation_params.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::chapter {

namespace {

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("finish"_k, [this] {
            explain(FIRST_HINT);
            if (!model().params()["callback"_k].isNone())
                pointAt(model().params()["callback"_k], view().goButton(model().openBound()));
        });
        on("ChapterItem"_k, [this](const Value& chapter) {
            game_data->player->chapter_data->enterChapter(static_cast<int>(chapter.integer()));
            openView("formation_mul", FormationParams(ui_const::TEAM_EVENT::PVE_MISSION).params());
            closeView();
        });
        on("GetChapterReward"_k,
           [this](const Value& position) { collect(static_cast<int>(position.integer())); });
    }

    void onEnter() override { view().showOnekeyButton(); }

    // 0: of all chapters, also of the other stages.
    void collect(int position) {
        const int chapter = position == 0 ? 0 : model().chapter(position).id;
        model().getReward("mission_daily_reward", Value::map({{"mid", chapter}}),
                          [this, position](const Value& answer) {
                              rewardsTip(rules::readGoodsList(answer["data"_k]["rewards"_k]));
                              model().collected(position);
                              for (int one = 1; one <= std::ssize(model().chapters()); ++one)
                                  if (position == 0 || position == one) view().showChapter(one);
                              view().showOnekeyButton();
                              updateMsg("ChangeOnekeyStatus"_k, model().hasRewards(), "chapter_big");
                          });
    }

    // Three hints, one after the other, until the last has been seen.
    static constexpr int HINTS = 14, FIRST_HINT = 1401, LAST_HINT = 1403;
    void explain(int hint) {
        if (hint > LAST_HINT || game_guide_controller->getTriggerGuide(HINTS) == LAST_HINT) return;
        game_guide_controller->setTriggerGuide(
            HINTS, hint, Value::map(),
            life().bind(std::function<void()>([this, hint] { explain(hint + 1); })));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Chapter", .component = "Main", .alsoUses = {"ChapterCommon"}});
}

}  // namespace app::ui::chapter

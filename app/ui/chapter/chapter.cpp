// The chapters of one stage: their rewards, and the way into their battles.
#include "app/config_utils/config_tables.h"
#include "app/services/net_params.h"
#include "app/ui/chapter/view.h"
#include "app/ui/go_to.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_steps.h"
#include "app/utils/event_mgr.h"
#include "app/vo/formation_params.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::chapter {

namespace {

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The view posts this when the first card has finished its entrance. A guide pointer, if
        // the opener asked for one, goes to the fight button of the furthest chapter that may be
        // fought.
        on("finish"_k, [this] {
            guide::explain(*this, 1401, 1403);
            if (!model().params()["callback"_k].isNone())
                pointAt(model().params()["callback"_k], view().goButton(model().openBound()));
        });
        // The view sends the chapter's id here, while "GetChapterReward" carries a position in the
        // row.
        on("ChapterItem"_k, [this](const Value& chapter) {
            game_data->player->chapter_data->enterChapter(chapter.integer());
            replaceBy("formation_mul", FormationParams(ui_const::TEAM_EVENT::PVE_MISSION).params());
        });
        on("GetChapterReward"_k, [this](const Value& position) { collect(position.integer()); });
        for (Key news : {Key(UI_EVENT::NEW_DAY), "outdated"_k})
            on(news, [this] { model().askAnew([this] { view().showRewards(); }); });
    }

    // 0: of all chapters, also of the other stages.
    void collect(int position) {
        // The server wants an id, so a position is translated first; 0 is no position and must not
        // reach chapter(), which would index one before the start.
        const int chapter = position == 0 ? 0 : model().chapter(position).id;
        model().getReward("mission_daily_reward", Value::map({{"mid", chapter}}),
                          [this, position](const Value& answer) {
                              rewardsTip(rules::readGoodsList(answer["rewards"_k]));
                              // The model has to change before the view is redrawn and before
                              // hasRewards() is passed on, as both read it. The map keeps its own
                              // flag for its button; collecting a single chapter sends it the
                              // unchanged value.
                              model().collected(position);
                              view().showRewards();
                              updateMsg("ChangeOnekeyStatus"_k, model().hasRewards(), "chapter_big");
                          });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Chapter", .component = "Main", .alsoUses = {"ChapterCommon"}});
}

}  // namespace app::ui::chapter

// The map of the story campaign, from which the player goes to the chapters of a stage.
#include "app/frame/root_controller.h"
#include "app/services/clean_redot.h"
#include "app/services/net_params.h"
#include "app/ui/chapter_big/view.h"
#include "app/ui/goods_cell.h"
#include "app/utils/event_mgr.h"
#include "app/utils/ui_const.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"

namespace app::ui::chapter_big {

namespace {

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, [this] {
            // While the first answer is outstanding the message is dropped, not kept for later.
            if (m_asking.expired()) closeView();
        });
        on("OpenChapter"_k, [this](const Value& stage) { openChapter(stage.integer("position"_k)); });
        on("openShop"_k, [this] { openView("story", Value::map({{"id", 1}})); });
        on("showChapterTotalList"_k,
           [this] { openView("chapter_big.chapter_total_list", model().totals()); });
        on("ChangeTotal"_k, [this](const Value& volume) { changeTotal(volume.integer()); });
        on("GetChapterReward"_k, &Control::claimAll);
        // Sent by the screen of chapters after a reward was collected there, with the flag as it
        // then stands.
        on("ChangeOnekeyStatus"_k, [this](const Value& waiting) {
            model().setRewards(waiting.boolean());
            view().showOnekeyButton();
        });
        for (Key news : {Key(UI_EVENT::NEW_DAY), "outdated"_k})
            on(news, [this] {
                model().setRewards(game_data->reddotData->get_redot_story_onekey());
                view().showOnekeyButton();
            });
    }

    // Until the answer is there, or given up, the map has nothing to close to.
    void onEnter() override {
        view().showOnekeyButton();
        // Only the token's lifetime matters, not its value. Once onEnter() has returned, the
        // callback holds it, so it expires when the answer comes or when the request is dropped
        // along with its callback.
        auto asking = std::make_shared<char>();
        m_asking = asking;
        auto request = std::make_shared<NetParams>("chapter_total_list", Value::map(),
                                                   [this, asking](const Value& answer) mutable {
                                                       // Released before the answer is shown, so the map
                                                       // can be closed from here on. The lambda has to be
                                                       // mutable for this.
                                                       asking.reset();
                                                       show(answer);
                                                   });
        request->refused = [](const Refusal&) {};  // the map shows what is known
        model().getNetData(request);
    }

    void show(const Value& answer) {
        // The decisions below ask the model for the volume, its stages and the furthest chapter,
        // so the answer must be read first.
        model().read(answer);
        const ChapterData& progress = *game_data->player->chapter_data;
        const ChapterData::AutoOpen last = progress.isNeedAutoOpenChapterList();
        // The first case that holds wins: a wish of the opener, then a list the progress wants
        // opened, then a stage just cleared, and otherwise the plain map.
        if (model().params().boolean("auto_open"_k))
            showChapterList(chapterToFight());
        else if (last.needed)
            showChapterList(*last.chapterId);
        else if (last.chapterId && *last.chapterId >= model().maxPassChapterId())
            stageCleared(*last.chapterId);
        else
            view().showVolume();
        view().showOnekeyButton();
    }

    // The next one, or the last one that was passed while the stage of the next is closed.
    int chapterToFight() {
        // Asking whether the next stage is open needs its volume, so this switches the model to
        // it. That does no harm when the answer is the last passed chapter, as showChapterList()
        // switches again to the volume of whichever chapter is returned.
        const int next = model().nextChapterId();
        const Place place = Model::placeOf(next);
        const bool open = place.position != 0 && model().change(place.total_id) &&
                          model().stages()[place.position - 1].isOpen();
        return open ? next : model().maxPassChapterId();
    }

    void showChapterList(int chapter) {
        const Place place = Model::placeOf(chapter);
        if (place.position != 0) model().change(place.total_id);
        view().showVolume();
        // The stage opens only after half a second, so the map is seen first. A chapter that
        // stands nowhere leaves just the current volume on show.
        if (place.position != 0) after(MAP_SHOWS, [this, place] { openChapter(place.position); });
    }

    static constexpr double MAP_SHOWS = 0.5;

    // The next stage comes down on the map, or the next volume opens.
    void stageCleared(int chapter) {
        const Place place = Model::placeOf(chapter);
        if (place.position == 0) return view().showVolume();
        model().change(place.total_id);
        // In a volume of five stages, clearing the third drops in the fourth. Clearing the fifth
        // drops nothing and leads on to the next volume, provided the answer held records for it.
        if (place.position < static_cast<int>(model().stages().size()))
            return view().showVolume(place.position + 1);
        view().showVolume(View::NONE);
        if (model().isOpen(place.total_id + 1))
            after(0.5, [this, next = place.total_id + 1] { changeTotal(next); });
    }

    void changeTotal(int volume) {
        if (model().change(volume)) view().showVolume();
    }

    // Reached both by a tap on a building and by the delayed call from showChapterList(), so all
    // conditions are checked here and not left to the view.
    void openChapter(int position) {
        constexpr double REST = 1;
        // stages() builds a new list on each call; this copy must outlive the reference taken into
        // it below.
        const std::vector<Stage> stages = model().stages();
        // Another screen on top, or a call within a second of the last opening, ends it here. This
        // keeps two quick taps from opening two screens.
        if (rootController->getPopStackTop() != name() || m_resting || position > std::ssize(stages)) return;
        const Stage& stage = stages[position - 1];
        if (!stage.isOpen()) return;  // its plate on the map says what it wants
        m_resting = true;
        after(REST, [this] { m_resting = false; });

        // The map is captured while it is still what the player sees, and the picture becomes the
        // background of the next screen. The callback is handed through for the guide pointer
        // there.
        openView("chapter", Value::map({{"total_id", model().current()},
                                        {"stage_id", stage.id},
                                        {"bg", Value::object(View::snapshot())},
                                        {"hasRewards", model().hasRewards()},
                                        {"callback", model().params()["callback"_k]},
                                        {"tar_id", model().params()["tar_id"_k]}}));
        // The red dots go only when a stage without stars is visited while the notice of a new
        // story is set.
        if (!stage.isNew() || !game_data->reddotData->get_redot_story_new()) return;
        cleanRedotByKey("mission");
        view().hideRedDots();
    }

    void claimAll() {
        // The id 0 asks for the rewards of all chapters, so afterwards none is left and the flag
        // can simply be cleared.
        model().getReward("mission_daily_reward", Value::map({{"mid", 0}}), [this](const Value& answer) {
            rewardsTip(rules::readGoodsList(answer["rewards"_k]));
            model().setRewards(false);
            view().showOnekeyButton();
            // The status is cleared before the key is updated. The view registered its button
            // under the same key.
            game_data->reddotData->setStatusByKey("miss_daily_reward", 0);
            game_data->reddotData->updateKey(ui_const::RD_STORY_ONEKEY);
        });
    }

    std::weak_ptr<char> m_asking;
    bool m_resting = false;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "ChapterBig", .component = "Main", .alsoUses = {"ChapterCommon"}, .covers = true});
}

}  // namespace app::ui::chapter_big

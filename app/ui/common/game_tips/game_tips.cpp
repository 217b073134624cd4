// The one dialog that asks the player yes or no, with what a yes costs, and "not again today" where it may
// say so.
#include "app/ui/game_tips.h"

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/cost_label.h"
#include "app/utils/rich_text.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app::ui::common::game_tips {

namespace {

using namespace ui_const::CACHE_KEY;

// Holds the question and decides at the start whether it has to be asked at all.
class Model : public dataBase {
  public:
    const GameTips& question() const { return m_question; }
    // The check box is offered for these two keys only; with another key, or none, the question
    // comes back each time.
    bool canBeMuted() const {
        return m_question.checkbox_key == STAR_COST_CRYSTAL || m_question.checkbox_key == STAR_COST_SPECIAL;
    }
    // The server's time, whose day the next question looks at.
    void mute() const { game_data->cacheData->set(m_question.checkbox_key, time_util::serverTime()); }

  private:
    void onCreate() override {
        m_question = GameTips::read(params());
        // Either the dialog goes on to getData, or the answer is yes at once: the callback gets
        // true and getData is not called. A question without a callback is simply passed over.
        if (!confirmsItself()) return getData();
        if (m_question.callback) m_question.callback(true);
    }
    bool confirmsItself() const {
        if (m_question.checkbox_key != STAR_COST_CRYSTAL) return false;
        const double muted = Value(game_data->cacheData->get(STAR_COST_CRYSTAL)).num();
        // The stored value is the moment of muting, not a flag, so it lapses by itself with the
        // day. Muted at 23:50, the question is back after midnight.
        return muted > 0 && time_util::isToday(muted);
    }

    GameTips m_question;
};

class View : public PopOf<Model> {
  public:
    // The tick's visibility is the state itself; no other flag has to be kept in step with it.
    bool muted() const { return get<eng::Widget>("btnCheckBox/icon")->visible(); }

  private:
    void onCreate() override {
        const GameTips& question = model().question();
        // Must be set before answerOn, which reads it to choose how the buttons react.
        m_priority = question.m_priority;
        addGrayBg();
        write("title", question.title, "common_alert");
        get<eng::Text>("content")->setText(question.content);
        write("btn_cancel/title", question.cancel_text, "common_cancel");
        write("btn_confirm/title", question.confirm_text, "common_confirm");
        // Given as goods and not as a finished label, the price changes colour while the dialog is
        // open if the player's goods change.
        if (question.cost) updateCostPrefab(*get<eng::Component>("btn_confirm"), question.cost);
        answerOn("btn_confirm", 1);
        answerOn("btn_cancel", 0);
        // The leave command is tied to the cancel button, so leaving that way counts as a no and
        // the callback still hears of it.
        get<eng::Widget>("btn_cancel")->setCommand(eng::Command::Leave);
        confirmOnReturn("btn_confirm");
        showCheckBox();
    }

    // An empty text falls back to the common one under the given key, so a question needs to bring
    // only its content.
    void write(const char* child, const eng::Markup& text, const char* usual) {
        get<eng::Text>(child)->setText(text.empty() ? richText(usual) : text);
    }

    void answerOn(const char* child, int answer) {
        auto button = get<eng::Widget>(child);
        auto tell = [this, answer] { post("click"_k, answer); };
        button->onClick(tell);
        // Over everything else, a touch is enough.
        if (m_priority == ui_const::Layer_ALERT) button->onTouchBegin(tell);
    }

    void showCheckBox() {
        auto box = get<eng::Component>("btnCheckBox");
        box->setVisible(model().canBeMuted());
        box->setTitle(richText("common_game_tip_check"));
        box->onClick([tick = box->get<eng::Picture>("icon")] { tick->setVisible(!tick->visible()); });
    }
};

class Control : public ControlOf<Model, View> {
    // Every message ends the dialog, but only a click reaches the callback: 1 gives true, 0 gives
    // false, and a plain close gives no answer. Muting needs both a yes and the tick, so a ticked
    // no is asked again.
    void onHandle(Key msg, const Value& data) override {
        const bool answered = msg == "click"_k, confirmed = data.num() == 1;
        if (answered && confirmed && view().muted()) model().mute();
        // The callback is copied out because the question belongs to the model, which may go with
        // the view. It is called after closing, so it is free to open another screen, even this
        // one again.
        const auto callback = model().question().callback;
        closeView();
        if (answered && callback) callback(confirmed);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Common",
                                           .component = "pop_text_normal_2",
                                           .fullScreen = false,
                                           .transfer = true,
                                           .comesBack = false});
}

}  // namespace app::ui::common::game_tips

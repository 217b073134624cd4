// Those who have just come out of the hot spring. Any touch goes on.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_steps.h"
#include "app/ui/hot_springs/bather.h"
#include "app/ui/ui_effect.h"
#include "engine/ui/ui.h"

namespace app::ui::hot_springs::reward {

namespace {

constexpr float WIDTH = 200;  // of a card

// Plays "action" once, and its end starts "action2" as a loop. The callback holds a plain pointer,
// since a Ref inside the effect's own callback would tie the effect to itself. The result is null
// when createAnim() gives nothing, so callers check it.
eng::Ref<eng::Skeleton> shine(const char* name) {
    auto effect = createAnim(name);
    if (effect) effect->play("action", [effect = effect.get()] { effect->play("action2", true); });
    return effect;
}

class View : public PopOf<dataBase> {
    void onCreate() override {
        addGrayBg();
        getRootView()->onTouchBegin([this](eng::UiEvent& event) {
            event.stop();
            post(MSG_CLOSE);
        });
        getRootView()->setCommand(eng::Command::Leave);
        if (auto effect = shine("liaoyuwancheng_ui")) get<eng::Component>("effect")->add(effect);
        const Value& reward = modelBase()->params()["reward"_k];
        const auto count = static_cast<float>(reward.size());
        // Cards stand 200 apart while they fit and overlap beyond that: 8 cards in a width of 1000
        // stand 125 apart. The 1 keeps an empty reward from dividing by zero.
        const float apart = std::min(WIDTH, u_view->width() / std::max(1.f, count));
        // The row is centred on 0: three cards 200 apart start at -300, -100 and 100.
        float x = -((count - 1) * apart + WIDTH) / 2;
        const auto next = [&](const Value& record) {
            addCard(record, x);
            x += apart;
        };
        for (const Value& record : reward.items()) next(record);  // a list, or a map by character
        for (const auto& [id, record] : reward.entries()) next(record);
    }

    void addCard(const Value& record, float x) {
        // The id alone is enough for the name and the picture; the vigour comes from the reward's
        // record.
        const Bather bather{.config_id = record.text("config_id"_k)};
        auto card = createObject("Spring", "pfb_list_item_card2");
        card->setTitle(bather.row()["name"_k].text());
        card->get<eng::Picture>("figure")->setContent(bather.standing());
        if (auto effect = shine("liaoyuwancheng")) card->get<eng::Component>("effect")->add(effect);
        auto vigour = card->get<eng::ProgressBar>("character_value_strength");
        vigour->setMax(record.num("max_fatigue"_k));
        vigour->setValue(record["propertys"_k].num("fatigueVule"_k));
        card->setXY(x, 0);
        get<eng::Component>("cards")->add(card);
    }
};

class Control : public ControlOf<dataBase, View> {
    // Tied to the end of the window and not to the touch, so the tutorial goes on however the
    // window was closed.
    void onDestroy() override {
        guide::moveTo(3912, 3912, 3913);
        game_guide_controller->goOn();
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Spring", .component = "pop_reward", .transfer = true});
}

}  // namespace app::ui::hot_springs::reward

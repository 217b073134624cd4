// What the player has just got: card after card turns over, and once the player has seen enough they fly into
// the HUD.
#include "app/config_utils/goods_info.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/ui/item_fly.h"
#include "app/ui/ui_effect.h"
#include "engine/ui/ui.h"

namespace app::ui::common::rewards_pop {

namespace {

using rules::Goods;

// Seconds from the start of one card to the start of the next: the card with index 2 begins after
// 0.3.
constexpr float BETWEEN_CARDS = 0.15f;

// Privilege points have no picture of their own but that of a currency.
Goods shownAs(const Goods& reward) {
    // Only the picture and the lookup of the configuration use this form; the list of rewards
    // keeps the real type.
    if (reward.type != rules::GOODS_TYPE::TYPE_TEQUANDIAN) return reward;
    return {rules::GOODS_TYPE::TYPE_CURRENCY, rules::PRIVILEGE_POINTS, reward.count};
}

class Model : public dataBase {
  public:
    const std::vector<Goods>& rewards() const { return rewardList; }

  private:
    void onCreate() override {
        // Rewards with a count of 0 or less are left out, and so are those without a
        // configuration, as no card could be made for them. The test uses the shown form, which is
        // also what the card is made from.
        for (const Goods& reward : rules::readGoodsList(params()["rewardList"_k]))
            if (reward.count > 0 && getItemCfg(shownAs(reward))) rewardList.push_back(reward);
        getData();
    }
    std::vector<Goods> rewardList;
};

class View : public PopOf<Model> {
  public:
    // Each flight starts at the middle of its card, in world coordinates, so this must be called
    // while the rows still exist. The row's index is also the reward's index, since rows are made
    // from the same list in the same order.
    std::vector<FlyEntry> flights() const {
        std::vector<FlyEntry> flights;
        m_list->eachRow([&](int index, eng::Component& row) {
            const Goods& reward = model().rewards()[index];
            if (reward.type == rules::GOODS_TYPE::TYPE_GUILD_CURRENCY) return;  // not the player's own
            const eng::Vec2 middle = row.get<eng::Component>("card")->worldMiddle();
            flights.push_back({.item = reward, .start_pos = middle});
        });
        return flights;
    }

  private:
    void onCreate() override {
        get<eng::Widget>("btn_close")->onTouchBegin([this] { post(MSG_CLOSE); });
        get<eng::Widget>("btn_close")->setCommand(eng::Command::GoOn);
        m_list = get<eng::List>("list_rewards");
        postOnClick(m_list, MSG_CLOSE);  // beside the cards, which tell what they are
        m_list->onRender([this](int index, eng::Component& row) {
            auto card = row.get<eng::Component>("card");
            createMaterial(shownAs(model().rewards()[index]), *card, {.bigicon = true});
            // Hidden until its turn; turnOver fades it in, and without this the cards would be
            // seen before they turn.
            card->setOpacity(0);
        });
    }

    // The count comes first because it creates the rows that eachRow then walks through.
    void onEnter() override {
        m_list->setCount([this] { return std::ssize(model().rewards()); });
        m_list->eachRow(
            [this](int index, eng::Component& row) { turnOver(index, *row.get<eng::Component>("card")); });
    }

    void turnOver(int index, eng::Component& card) {
        using namespace eng;
        // The card with index 2 waits 0.3 seconds, has the list scroll to it, then fades in within
        // 0.2 while it turns for 0.3. The turn goes from 180 to 360 degrees, so it begins with the
        // back and ends upright. The flash follows when both are done. The reference to the card
        // holds because the card runs the sequence itself.
        card.run(sequence(delay(static_cast<float>(index) * BETWEEN_CARDS),
                          call([this, index] { m_list->scrollTo(index, 0.2f); }),
                          together(fadeIn(0.2f), flip(0.3f, 180, 360)), call([&card] { flash(card); })));
    }

    static void flash(eng::Component& card) {
        auto effect = createAnimation("effect_uifanzhuan", {.action = "action1",
                                                            .loop = false,
                                                            .scale = 0.75f,
                                                            .folder = "anim_effect",
                                                            .removeSelf = true});
        // The flash is mere decoration, so a card does without it if it cannot be created.
        if (!effect) return;
        // Centred across the card; for one 100 wide and 120 high this is (50, -44).
        effect->setPosition(card.width() / 2, 16 - card.height() / 2);
        card.add(effect);
    }

    eng::Ref<eng::List> m_list;
};

// Takes over closing, so that the rewards fly off first, whichever way the player leaves.
class Control : public ControlOf<Model, View> {
    void onCreate() override { on(MSG_CLOSE, &Control::flyAndClose); }

    void flyAndClose() {
        // A second touch within the half second before closing would otherwise send the same
        // rewards off again.
        if (std::exchange(m_flies, true)) return;
        // The flights are collected before the window closes, because their starting points come
        // from its cards. It stays half a second longer while they set off.
        openItemFly({.data_list = view().flights(), .first_T = 0.1f});
        after(0.5, [this] { closeView(); });
    }

    bool m_flies = false;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_rewards", .transfer = true, .comesBack = false});
}

}  // namespace app::ui::common::rewards_pop

// A new name for the player, for a token or for crystal.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/common_rows.h"
#include "app/rules/text_util.h"
#include "app/services/data_base.h"
#include "app/ui/game_tips.h"
#include "app/ui/supplement.h"
#include "app/ui/ui_elements.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::profile::edit_nickname {

namespace {

// Sent by the view after a yes to the question, and handled by Control::rename.
enum class Msg { Rename };

class Model : public dataBase {
  public:
    const rules::Goods& cost() const { return m_cost; }
    bool paysWithToken() const { return m_cost.type == rules::GOODS_TYPE::TYPE_ITEM; }
    // Counts whatever m_cost names at the moment, so its result changes meaning when the cost is
    // switched.
    std::int64_t owned() const { return game_data->player->countForType(m_cost.type, m_cost.id); }

  private:
    void onEnter() override {
        // One token is assumed first, because owned() counts by m_cost. With three tokens the cost
        // stays at one token; with none it is replaced by the price from the "role_common" table.
        m_cost = {rules::GOODS_TYPE::TYPE_ITEM, 2908, 1};
        if (owned() < 1)
            m_cost =
                rules::Goods::read(getTableConfig("role_common")[rules::ROLE_COMMON::NAME_PRICE]["common"_k]);
    }

    rules::Goods m_cost;
};

class View : public PopOf<Model> {
  public:
    // The name without spaces at its ends. The request uses this too, so it doesn't depend on
    // onEnd having tidied the field.
    std::string name() const { return std::string(eng::trim(m_name->text())); }

  private:
    void onCreate() override {
        window(richText("profile_edit_name"));
        m_name = get<eng::TextInput>("editbox_nickname");
        m_name->setText(game_data->getUserStatusByKey("nickname"_k).text());
        m_name->onChange([this] { keepWhatFits(); });
        // Trimmed only when typing ends: doing it at every change would take away the space
        // between two words as soon as it was typed.
        m_name->onEnd([this] { m_name->setText(name()); });

        auto button = get<eng::Component>("btn_edit_nickname");
        button->onClick([this] { ask(); });
        confirmOnReturn("btn_edit_nickname");
        // Icon and number are set just once, here, so the model must have settled its cost before
        // the view is created.
        button->get<eng::Picture>("sp_attachment")
            ->setUrl(res_utils::getIcon(getItemCfg(model().cost()).icon));
        // With a token the button shows how many the player owns, otherwise what the change costs.
        button->get<eng::Text>("title_attachment")
            ->setText(model().paysWithToken() ? model().owned() : model().cost().count);
    }

    void keepWhatFits() {
        std::string text = m_name->text();
        // Drops control characters, such as tabs and line breaks. The sign must be unsigned: as
        // signed chars, the bytes from 0x80 up that make up UTF-8 letters would be negative, count
        // as less than a space and be erased.
        std::erase_if(text, [](unsigned char sign) { return sign < ' ' || sign == 0x7f; });
        // Cut after the erasing, so that dropped characters take no room from the name.
        text = util::truncateStringByMaxByte(text);
        // Written back only if something was removed, which leaves the field alone during ordinary
        // typing.
        if (text != m_name->text()) m_name->setText(text);
    }

    void ask() {
        const rules::Goods& cost = model().cost();
        // A refusal does nothing, and the window stays open with the typed name.
        auto answered = [this](bool confirmed) {
            if (confirmed) post(Msg::Rename);
        };
        openGameTips({.content = richText("common_alert_cost2",
                                          {static_cast<double>(cost.count), getItemCfg(cost).name}),
                      .callback = control().life().bind(answered),
                      .cost = cost});
    }

    eng::Ref<eng::TextInput> m_name;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override { on(Msg::Rename, &Control::rename); }

    void rename() {
        // Checked after the question, right before the request. A player who is short is led to
        // more of the goods, and no name is sent.
        if (model().owned() < model().cost().count) return openSupplement({model().cost()});
        // The card is told by "EditChanged" to read the player's state anew; then this window
        // closes.
        model().getNetData("update_role", Value::map({{"nickname", view().name()}}), [this](const Value&) {
            addMoveTips(_("profile_1"));
            updateMsg("EditChanged"_k, {}, "profile");
            closeView();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Profile", .component = "EditNickName", .transfer = true});
}

}  // namespace app::ui::profile::edit_nickname

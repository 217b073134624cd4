// Asks whether to share this on that channel. Opened with `data`, the channel with the share record as
// `shareInfo`, and `cb`, which sends it.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/chat/channel_head.h"
#include "app/utils/chat_const.h"

namespace app::ui::chat::share_pop::confirm {

namespace {

enum class Msg { Confirm };

class Model : public dataBase {
  public:
    const Value& getShareData() const { return params()["data"_k]; }
    const Value& getCallback() const { return params()["cb"_k]; }
};

// A position is named by target and area, as in "Mine(North)"; other kinds show their own content.
std::string shared(const Value& share) {
    if (share.integer("type"_k) != CHAT_CONST::SHARE_POSITION) return share.text("content"_k);
    return share.text("targetName"_k) + "(" + share.text("areaName"_k) + ")";
}

class View : public PopOf<Model> {
    void onCreate() override {
        addGrayBg();
        // The record itself describes the channel; what is to be shared lies one level deeper, in
        // `shareInfo`.
        const Value& data = model().getShareData();
        ChannelHead(*u_view).show({.id = data.text("id"_k),
                                   .title = data.text("title"_k),
                                   .icon = data.text("icon"_k),
                                   .group = data["group"_k]});
        get<eng::Text>("lbAimName")->setText(shared(data["shareInfo"_k]));
        postOnClick("btnCancel", MSG_CLOSE);
        postOnClick("btnConfirm", Msg::Confirm);
    }
};

// Carries out the confirmation that View posts. Only Msg::Confirm runs the callback here, so
// cancelling shares nothing.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Confirm, [this] {
            // The callback gets no arguments, so whoever opens the screen must have bound the
            // channel and the share to it. It is read from the model's parameters and therefore
            // runs before the view closes.
            model().getCallback()();
            closeView();
        });
    }
};

}  // namespace

// Joins the three classes to the component "Share_confirm"; it is not full screen, and View lays
// the grey background behind it.
Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Chat", .component = "Share_confirm", .fullScreen = false});
}

}  // namespace app::ui::chat::share_pop::confirm

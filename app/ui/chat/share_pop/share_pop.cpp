// Where to share a place of the world map or a fight report. Opened with the share record itself.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_chat.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/chat/channel_head.h"
#include "app/utils/chat_const.h"
#include "app/vo/chat_data.h"
#include "engine/codec/json.h"

namespace app::ui::chat::share_pop {

namespace {

// The channel list is put together in onEnter, from the answer to the request made in onCreate and
// the cached top list, since data() is read only there. The share record stays what the screen was
// opened with, and both the confirmation and the message take it from here.
class Model : public dataBase {
  public:
    const std::vector<Channel>& getListViewData() const { return m_channels.list(); }
    const Value& getShareInfo() const { return params(); }

  private:
    void onCreate() override { getData("chat_group_list"); }
    void onEnter() override { m_channels.build(data(), game_chat->getCacheChListTop()); }

    Channels m_channels;
};

class View : public PopOf<Model> {
    void onCreate() override {
        addGrayBg();
        postOnClick("btnClose", MSG_CLOSE);
        auto list = get<eng::List>("listView");
        list->onRender<ChannelHead>([this](int index, ChannelHead& row) { row.show(channel(index)); });
        // Only the id travels to the control, not the row's index, so the channel is looked up
        // again in the list as it stands then.
        list->onClickItem([this](int index, eng::Component&) { post("selected"_k, channel(index).id); });
        // The count is a function, so it is read from the model when the list asks for it and not
        // fixed while the view is being created.
        list->setCount([this] { return std::ssize(model().getListViewData()); });
    }

    const Channel& channel(int index) const { return model().getListViewData()[index]; }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("selected"_k, [this](const Value& id) { confirm(id.text()); });
    }

    // An id that is no longer in the list ends here without a word. Otherwise nothing is sent yet:
    // the confirmation gets copies of the channel's fields and a callback that does the sending.
    void confirm(const std::string& id) {
        const auto& channels = model().getListViewData();
        const auto chosen = std::ranges::find(channels, id, &Channel::id);
        if (chosen == channels.end()) return;
        // The other screen may call this after this one has gone, so the life token is tested
        // before `this` is used. The id is captured by value, as `chosen` points into the model's
        // list.
        auto send = [this, alive = life().alive(), id](const Value&) {
            if (alive) share(id);
            return Value();
        };
        openView("chat.share_pop.confirm",
                 Value::map({{"data", Value::map({{"id", chosen->id},
                                                  {"title", chosen->title},
                                                  {"icon", chosen->icon},
                                                  {"group", chosen->group},
                                                  {"shareInfo", model().getShareInfo()}})},
                             {"cb", send}}));
    }

    // The record goes out as JSON text inside a message of the share type.
    void share(const std::string& id) {
        const std::string record = eng::writeJson(model().getShareInfo());
        model().sendToServer(proto::chat_chat,
                             Value::map({{"to", id}, {"msg", msg_obj(CHAT_CONST::TYPE_SHARE, record)}}));
        // This comes last because the send above still needs this screen's model; the chat then
        // opens on the channel that was written to.
        replaceBy("chat", Value::map({{"ch", id}}));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Chat", .component = "ShareListSelect", .fullScreen = false});
}

}  // namespace app::ui::chat::share_pop

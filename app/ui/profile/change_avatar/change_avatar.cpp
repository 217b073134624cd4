// The player's portrait and its frame, to choose from those that there are.
#include <array>

#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::profile::change_avatar {

namespace {

// The tabs by their number. Portraits stand behind the button "frameMenu", frames behind "avatarMenu".
struct Tab {
    // One tab's worth of differences, so that model, view and control need no branches by tab.
    const char* button;
    Key wornAs;  // in the user status, and in the request that changes it
    TableName table;
    int unlocked;  // the first so many
    Key wear;      // the message
};
// Tabs count from 1 and this array from 0: tab 2 is TABS[1], with the frames, their table and
// "SetFrame". The order must match the numbers used in the title texts.
const std::array<Tab, 2> TABS{{{"frameMenu", "avatar"_k, "player_icon", 8, "SetAvatar"_k},
                               {"avatarMenu", "icon_frame"_k, "player_icon_frame", 9, "SetFrame"_k}}};

class Model : public dataBase {
  public:
    int tab() const { return m_tab; }
    // The tab has to be set before wornId is asked, because that reads the status key of the
    // current tab. A choice not yet worn is dropped on the way, and the selection starts from what
    // is worn.
    void changeTab(int tab) {
        m_tab = tab;
        m_selected = wornId();
    }
    // Holds only after changeTab has run: m_tab starts at 0, which would give the index -1.
    const Tab& kind() const { return TABS[m_tab - 1]; }

    int total() const { return static_cast<int>(getTableConfig(kind().table).size()); }
    Row row(int id) const { return getTableConfig(kind().table)[id]; }
    // Ids count from 1, so with 8 unlocked the portraits 1 to 8 can be worn and 9 is the first
    // locked one.
    bool unlocked(int id) const { return id <= kind().unlocked; }
    int wornId() const { return game_data->getUserStatusData().integer(kind().wornAs, 1); }
    int selected() const { return m_selected; }
    void select(int id) { m_selected = id; }

    // The player with this portrait or frame and the other layer as it is worn.
    Value lookWith(int id) const {
        // Both layers are filled from the user status first, then the current tab's layer is
        // overwritten. On tab 2 with id 5 the result has the worn `avatar` and `icon_frame` 5. The
        // keys are those that updateAvatar reads.
        Value look = Value::map();
        for (const Tab& layer : TABS) look.set(layer.wornAs, game_data->getUserStatusByKey(layer.wornAs));
        look.set(kind().wornAs, id);
        return look;
    }

  private:
    int m_tab = 0, m_selected = 0;
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        const int id = model().selected();
        setPopInfoWindow(*u_view, richText("profile_avatar_title_" + std::to_string(model().tab())),
                         [this] { post(MSG_CLOSE); });
        // Comparing addresses is enough, since kind() returns a reference into this same array.
        for (const Tab& tab : TABS) get<eng::Button>(tab.button)->setSelected(&tab == &model().kind());
        get<eng::Text>("lbNum")->setVar("own", model().kind().unlocked).setVar("total", model().total());
        get<eng::Text>("lbName")->setText(model().row(id)["name"_k].text());
        get<eng::Text>("lbStory")->setText(model().row(id)["story"_k].text());
        updateAvatar(*get<eng::Component>("profile_avatar/avatar"), model().lookWith(id));
        auto wear = get<eng::Widget>("btnWear");
        wear->setGrey(!model().unlocked(id));
        // Grey is the look and touchable the lock; both follow the selected id, so a locked one
        // can be viewed but not sent.
        wear->setTouchable(model().unlocked(id));
        m_list->setCount(model().total());
    }

  private:
    void onCreate() override {
        addGrayBg();
        for (int tab = 1; tab <= std::ssize(TABS); ++tab)
            get<eng::Widget>(TABS[tab - 1].button)->onClick([this, tab] {
                // A tap on the open tab is ignored; changing to it again would throw away the
                // current selection.
                if (tab != model().tab()) post("ChangedMenu"_k, tab);
            });
        // The message is looked up at the tap, not now, so one button serves both tabs.
        get<eng::Widget>("btnWear")->onClick([this] { post(model().kind().wear, model().selected()); });
        m_list = get<eng::List>("contentList");
        m_list->onRender([this](int index, eng::Component& row) {
            // List positions count from 0, the ids of the tables from 1.
            const int id = index + 1;
            updateAvatar(*row.get<eng::Component>("avatar"), model().lookWith(id));
            row.get<eng::Widget>("curWear")->setVisible(id == model().wornId());
            row.get<eng::Widget>("sel")->setVisible(id == model().selected());
            row.get<eng::Widget>("lock")->setVisible(!model().unlocked(id));
        });
        m_list->onClickItem([this](int index, eng::Component&) { post("Select"_k, index + 1); });
    }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("ChangedMenu"_k, [this](const Value& tab) { changeTab(tab.integer()); });
        // Selecting changes only the model and the preview; the server hears of it when the wear
        // button is tapped.
        on("Select"_k, [this](const Value& id) {
            model().select(id.integer());
            view().refresh();
        });
        // Each tab has its own message but shares one handler, which is told the status key to
        // change.
        for (const Tab& tab : TABS)
            on(tab.wear, [this, key = tab.wornAs](const Value& id) { wear(key, id); });
    }

    // Gives the model its first valid tab before anything is drawn.
    void onEnter() override { changeTab(1); }

    void changeTab(int tab) {
        model().changeTab(tab);
        view().refresh();
    }

    // `what` is the key in the request, so tab 1 sends {avatar: id} and tab 2 {icon_frame: id}.
    // The event tells other screens, such as the player's card, to renew the portrait.
    void wear(Key what, const Value& id) {
        model().getNetData("update_role", Value::map({{what, id}}), [this](const Value&) {
            event_mgr->dispatchEvent(UI_EVENT::AVATAR_CHANGED);
            view().refresh();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Profile", .component = "ChangeAvatar", .transfer = true});
}

}  // namespace app::ui::profile::change_avatar

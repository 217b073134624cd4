// The hub's second page: the leader, the members by official level, and what one may do with a member.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/members.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::panel_humans {

namespace {

class Model : public dataBase {
  public:
    const Members& members() const { return m_members; }
    void toggle(int group) { m_members.toggle(group); }
    void readTitles(const Value& titles) { m_members.readTitles(titles); }

    // Serves the first record and the later ones alike. The groups' open state isn't touched, so a
    // refresh doesn't fold what the player has opened.
    void take(const Value& alliance) { m_members.read(alliance); }

  private:
    void onCreate() override { getData("guild_info", AllianceData::own()); }
    // The player's own group is open at first.
    void onEnter() override {
        take(data());
        const int level = game_data->allianceData->ownLevel();
        // All groups start closed, so toggling opens one: level 2 opens group 3. Without a level
        // the group of OFFICIAL opens. The leader's level gives group 0, which toggle() ignores,
        // so for the leader all stay closed.
        toggle(Members::groupOfLevel(level ? level : OFFICIAL));
    }

    Members m_members;
};

struct Action {
    Key message;
    const char* title;
    int level;  // from which it is offered; 0: also for the leader
};

class View : public PopOf<Model> {
  public:
    // Draws the leader and all the groups from the model. Whatever changes the model has to call
    // this afterwards, as nothing here follows it by itself.
    void showMembers() {
        showLeader(model().members(), *get<eng::Component>("leader"));
        m_groups->setCount(Members::GROUPS);
    }
    void moveTo(int group) { m_groups->scrollTo(group - 1, 0.3f, eng::List::Place::Start); }

  private:
    void onCreate() override {
        consumeTouch(false);
        postOnClick("btn_info", "info"_k);
        auto leader = get<eng::Component>("leader/avatar");
        leader->onClick([this, leader = leader.get()] {
            // Looked up at the click and not when the handler is set, so it is the leader of the
            // latest record. A click on one's own card opens no menu.
            const Value& member = model().members().leader();
            if (!isMe(member["role_id"_k])) showActions(0, member, *leader);
        });
        m_groups = get<eng::List>("list_groups");
        m_groups->onRender([this](int index, eng::Component& row) { renderGroup(index + 1, row); });
    }
    void onEnter() override { showMembers(); }

    void renderGroup(int group, eng::Component& row) {
        showGroup(model().members(), group, row);
        // Set on each drawing, because the handlers carry the group's number and a row may be
        // drawn for another one.
        row.get<eng::Widget>("btn_arrow")->onClick([this, group] { post("toggle"_k, group); });
        row.get<eng::List>("list_members")->onClickItem([this, group](int index, eng::Component& cell) {
            showActions(group, model().members().group(group)[index], cell);
        });
    }

    // Group 0 is the leader alone.
    void showActions(int group, const Value& member, const eng::Widget& cell) {
        // The order here is the order in the menu. A player below OFFICIAL is offered only chat
        // and mail, while the leader is offered all five.
        static const Action ALL[] = {{"chat"_k, "alliance_list_coom_1", 0},
                                     {"mail"_k, "alliance_list_coom_2", 0},
                                     {"manage"_k, "alliance_member_mng_change_lv", OFFICIAL},
                                     {"delete"_k, "alliance_member_mng_del", OFFICIAL},
                                     {"designate"_k, "alliance_member_mng_designate", LEADER}};
        std::vector<Action> actions;
        // The leader's card counts as level 0 whoever looks at it, which leaves just the two
        // actions open to everybody.
        const int level = group == 0 ? 0 : game_data->allianceData->ownLevel();
        for (const Action& action : ALL)
            if (action.level <= level) actions.push_back(action);

        auto pop = createObject("Alliance", "Main_R_2_popup");
        auto list = pop->get<eng::List>("list_action");
        // Measured before the list is resized, to keep the space around it: a popup of 200 with a
        // list of 160 has 40, so a list fitted to 100 makes it 140.
        const float margins = pop->height() - list->height();
        list->onRender([actions](int index, eng::Component& row) { row.setTitle(_(actions[index].title)); });
        list->setCount(actions.size());
        list->sizeToContent();
        pop->setHeight(list->height() + margins);
        // The handler holds the actions and the member itself, so a redraw of the page while the
        // menu is open doesn't change whom it is about.
        list->onClickItem([this, actions, group, member](int index, eng::Component&) {
            u_view->root()->hidePopups();
            // Control reads this list by position: the group at 0, the member's record at 1.
            post(actions[index].message, Value::list({group, member}));
        });
        u_view->root()->showPopup(pop, cell);
    }

    eng::Ref<eng::List> m_groups;
};

class Control : public ControlOf<Model, View> {
    // These get the member's group and record.
    void onCreate() override {
        on("chat"_k, [this](const Value& chosen) {
            // The chat is opened with the role id alone; the mail below also needs the name.
            openView("chat", Value::map({{"user", Value::map({{"uid", chosen[1]["role_id"_k]}})}}));
        });
        on("mail"_k, [this](const Value& chosen) {
            const Value& member = chosen[1];
            openView("mail.write", Value::map({{"tos", Value::map({{"name", member["nickname"_k]},
                                                                   {"uid", member["role_id"_k]}})}}));
        });
        on("manage"_k, [this](const Value& chosen) { manage("alliance.settings.reofficial", chosen); });
        on("delete"_k, [this](const Value& chosen) { manage("alliance.settings.remove", chosen); });
        on("designate"_k, [this](const Value& chosen) { manage("alliance.designate", chosen); });

        on("info"_k, [this] { openView("alliance.settings.official_info"); });
        on("toggle"_k, [this](const Value& group) {
            model().toggle(group.integer());
            view().showMembers();
            // Scrolls only to a group that has just been opened, and after the redraw, since the
            // heights of the rows change with it.
            if (model().members().isOpen(group.integer())) view().moveTo(group.integer());
        });
        on("outdated"_k, [this] {
            // Asks for the record again and redraws when the answer is there; until then the old
            // members stay on show.
            model().getNetData("guild_info", AllianceData::own(), [this](const Value& answer) {
                model().take(answer);
                view().showMembers();
            });
        });
        on("updateMember"_k, [this](const Value& changed) {
            // The first value is a whole alliance record, not a single member: take() rebuilds the
            // leader and all the groups from it.
            model().take(changed[0]);
            view().showMembers();
        });
        on("update_designate"_k, [this](const Value& titles) {
            // Only the titles are replaced; leader and groups stay as last read.
            model().readTitles(titles);
            view().showMembers();
        });
    }

    void manage(const char* screen, const Value& chosen) {
        // The level is tested again here, as it may have changed since the menu was put together.
        if (reachesLevel(OFFICIAL)) openView(screen, chosen);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "Main_R_2_Content", .comesBack = false});
}

}  // namespace app::ui::alliance::panel_humans

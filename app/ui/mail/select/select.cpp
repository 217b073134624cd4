// The members of the player's alliance by their level, and the friends, to be ticked as receivers of a mail.
#include <set>

#include "app/frame/view_base.h"
#include "app/rules/alliance.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "engine/ui/ui.h"

namespace app::ui::mail::select {

namespace {

// The numbers are part of the contract: they make the button names "m1" and "m2" and travel as the
// data of the "tab" message, which Control casts back.
enum Tab { MEMBERS = 1, FRIENDS };

// A player, or the heading of those below it.
struct Entry {
    std::string heading = {};
    std::size_t players = 0;  // of a heading
    Value player = {};
    // Only an absent player marks a heading, so an entry for a player must never hold an empty
    // Value.
    bool isHeading() const { return player.isNone(); }
};

// Keeps headings and players in one flat list, in the order of the rows, and the ticks as indices
// into it. Server answers come in through list, clicks through tick, and chosen gives the result.
class Model : public dataBase {
  public:
    // Used for the first request, for listing its answer and for the tab shown, so that all three
    // agree.
    static Tab firstTab() { return game_data->hasGuild() ? MEMBERS : FRIENDS; }
    static const char* apiOf(Tab tab) { return tab == MEMBERS ? "guild_info" : "friend_list"; }
    static Value argumentsOf(Tab tab) {
        if (tab == FRIENDS) return {};
        return AllianceData::own();
    }

    const std::vector<Entry>& entries() const { return m_entries; }
    bool ticked(int index) const { return m_ticked.contains(index); }

    void list(Tab tab, const Value& answer) {
        m_entries.clear();
        // Ticks are positions in m_entries and would point at other players once the list is
        // rebuilt. Changing the tab therefore drops them.
        m_ticked.clear();
        tab == MEMBERS ? listMembers(answer) : listFriends(answer);
    }

    // A heading speaks for the players below it.
    void tick(int index, bool on) {
        set(index, on);
        if (!m_entries[index].isHeading()) return;
        // The group ends at the next heading or at the end of the list. With a heading at 0,
        // players at 1 and 2 and a heading at 3, ticking 0 sets 0, 1 and 2.
        for (int below = index + 1; below < static_cast<int>(m_entries.size()); ++below) {
            if (m_entries[below].isHeading()) return;
            set(below, on);
        }
    }
    Value chosen() const {
        Value players = Value::list();
        // Headings can be ticked but are no receivers, so they are left out. The set is sorted, so
        // the players come in the order of the rows; without ticks the list is empty.
        for (int index : m_ticked)
            if (const Entry& entry = m_entries[index]; !entry.isHeading()) players.push(entry.player);
        return players;
    }

  private:
    void onCreate() override { getData(apiOf(firstTab()), argumentsOf(firstTab())); }
    void onEnter() override { list(firstTab(), data()); }

    void listMembers(const Value& alliance) {
        // One pass over all members per level, highest first. The player is left out, as is
        // anybody whose level lies outside this range. A level without members still gets its
        // heading, with a count of 0.
        for (int level = rules::OFFICIAL_LEVEL::LEADER; level >= 1; --level) {
            std::vector<Value> members;
            for (const Value& member : alliance["members"_k].items())
                if (!isMe(member["role_id"_k]) &&
                    alliance["official"_k][member.text("role_id"_k)].integer() == level)
                    members.push_back(member);
            add(std::to_string(level) + "级官员", members);
        }
    }
    void listFriends(const Value& lists) {
        std::vector<Value> friends;
        for (const Value& card : lists["whitelist"_k].items())
            friends.push_back(Value::map({{"uid", card["uid"_k]},
                                          {"nickname", card["name"_k]},
                                          {"avatar", card["ico"_k]},
                                          {"icon_frame", card["frame"_k]}}));
        // Without friends there is no heading either, so the entries stay empty and showTab shows
        // "nothing".
        if (!friends.empty()) add(_("mail_friends2"), friends);
    }
    void add(std::string heading, const std::vector<Value>& players) {
        // The heading has to come directly before its players, because tick finds them by
        // position.
        m_entries.push_back({.heading = std::move(heading), .players = players.size()});
        for (const Value& player : players) m_entries.push_back({.player = player});
    }

    void set(int index, bool on) {
        if (on)
            m_ticked.insert(index);
        else
            m_ticked.erase(index);
    }

    std::vector<Entry> m_entries;
    std::set<int> m_ticked;
};

class View : public PopOf<Model> {
  public:
    void showTab(Tab tab) {
        get<eng::Button>("m1")->setSelected(tab == MEMBERS);
        get<eng::Button>("m2")->setSelected(tab == FRIENDS);
        // The count is given as a function that reads the model's entries, so the model must be
        // filled before showTab is called.
        m_list->setCount([this] { return std::ssize(model().entries()); });
        get<eng::Widget>("nothing")->setVisible(model().entries().empty());
    }
    void refresh() { m_list->refresh(); }

  private:
    void onCreate() override {
        window(richText("mail_select"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        for (const Tab tab : {MEMBERS, FRIENDS})
            postOnClick("m" + std::to_string(tab), "tab"_k, static_cast<int>(tab));
        get<eng::Widget>("m1")->setVisible(game_data->hasGuild());
        postOnClick("btnOk", "OK"_k);
        m_list = get<eng::List>("list");
        // The component chosen here must have the widgets that onRender fills: "title" and "num"
        // for a heading, "name" for a player, and "btnSel" for both.
        m_list->onRowKind([this](int index) {
            return model().entries()[index].isHeading() ? "ui://Mail/mail_com_friends_group_item"
                                                        : "ui://Mail/mail_com_friend_item";
        });
        m_list->onRender([this](int index, eng::Component& row) {
            const Entry& entry = model().entries()[index];
            if (entry.isHeading()) {
                row.get<eng::Text>("title")->setText(entry.heading);
                row.get<eng::Text>("num")->setText(std::to_string(entry.players));
            } else {
                row.get<eng::Text>("name")->setText(entry.player.text("nickname"_k));
            }
            auto check = row.get<eng::Button>("btnSel");
            check->setSelected(model().ticked(index));
            // The click only posts the index. Control changes the model and refreshes, and the
            // button then takes its state from the model.
            check->onClick([this, index] { post("tick"_k, index); });
        });
    }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("tab"_k, [this](const Value& tab) { open(static_cast<Tab>(tab.integer())); });
        on("tick"_k, [this](const Value& index) {
            const int row = index.integer();
            // The new state is the opposite of the model's, not of the button's. The whole list is
            // refreshed because a heading changes the rows below it as well.
            model().tick(row, !model().ticked(row));
            view().refresh();
        });
        on("OK"_k, [this] {
            // Hands the chosen players to "mail.write" as "Selected" before this window closes.
            updateMsg("Selected"_k, model().chosen(), "mail.write");
            closeView();
        });
    }
    void onEnter() override { view().showTab(Model::firstTab()); }

    void open(Tab tab) {
        model().getNetData(Model::apiOf(tab), Model::argumentsOf(tab), [this, tab](const Value& answer) {
            // Listing comes first, as showTab reads the new entries. Until the answer arrives, the
            // former tab and its ticks stay.
            model().list(tab, answer);
            view().showTab(tab);
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mail", .component = "MailSelectFriends", .transfer = true});
}

}  // namespace app::ui::mail::select

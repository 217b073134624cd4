// The members of the player's alliance by their level, to be ticked as receivers of a mail.
#include <set>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::mail::select {

namespace {

constexpr int HIGHEST_LEVEL = 5;

// A member, or the heading of a level.
struct Entry {
    int level = 0;
    int members = 0;  // of a heading
    Value member;
    bool isHeading() const { return member.isNone(); }
};

class Model : public dataBase {
  public:
    const std::vector<Entry>& entries() const { return m_entries; }
    bool ticked(int index) const { return m_ticked.contains(index); }
    void clear() { m_ticked.clear(); }

    // A heading speaks for the members below it.
    void tick(int index, bool on) {
        set(index, on);
        if (!m_entries[index].isHeading()) return;
        for (int below = index + 1; below < static_cast<int>(m_entries.size()); ++below) {
            if (m_entries[below].isHeading()) return;
            set(below, on);
        }
    }
    Value chosen() const {
        Value members = Value::list();
        for (int index : m_ticked)
            if (const Entry& entry = m_entries[index]; !entry.isHeading()) members.push(entry.member);
        return members;
    }

  private:
    void onCreate() override {
        getData("guild_info", Value::map({{"guild_id", game_data->getUserStatusByKey("guild_id"_k)}}));
    }

    void onEnter() override {
        const Value& answer = data()["data"_k];
        const Value own = game_data->getUserStatusByKey("role_id"_k);
        for (int level = HIGHEST_LEVEL; level >= 1; --level) {
            std::vector<Entry> members;
            for (const Value& member : answer["members"_k].items()) {
                const Value& official = answer["official"_k][member.text("role_id"_k)];
                if (eng::sameId(member["role_id"_k], own) || official.integer() != level) continue;
                Value record = member.clone();
                record.set("official"_k, level);
                members.push_back({level, 0, record});
            }
            m_entries.push_back({level, static_cast<int>(members.size()), {}});
            m_entries.insert(m_entries.end(), members.begin(), members.end());
        }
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
    void showTab(int tab) {
        get<eng::Button>("m1")->setSelected(tab == 1);
        get<eng::Button>("m2")->setSelected(tab == 2);
        m_list->setCount([this] { return std::ssize(model().entries()); });
    }
    void refresh() { m_list->refresh(); }

  private:
    void onCreate() override {
        window(richText("mail_select"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        for (int tab : {1, 2})
            get<eng::Widget>("m" + std::to_string(tab))->onClick([this, tab] { post("tab"_k, tab); });
        postOnClick("btnOk", "OK"_k);
        m_list = get<eng::List>("list");
        m_list->onRowKind([this](int index) {
            return model().entries()[index].isHeading() ? "ui://Mail/mail_com_friends_group_item"
                                                        : "ui://Mail/mail_com_friend_item";
        });
        m_list->onRender([this](int index, eng::Component& row) {
            const Entry& entry = model().entries()[index];
            if (entry.isHeading()) {
                row.get<eng::Text>("title")->setText(std::to_string(entry.level) + "级官员");
                row.get<eng::Text>("num")->setText(std::to_string(entry.members));
            } else {
                row.get<eng::Text>("name")->setText(entry.member.text("nickname"_k));
            }
            auto check = row.get<eng::Button>("btnSel");
            check->setSelected(model().ticked(index));
            check->onClick([this, index] { post("tick"_k, index); });
        });
    }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("tab"_k, [this](const Value& tab) {
            model().clear();
            view().showTab(tab.integer());
        });
        on("tick"_k, [this](const Value& index) {
            const int row = index.integer();
            model().tick(row, !model().ticked(row));
            view().refresh();
        });
        on("OK"_k, [this] {
            updateMsg("Selected"_k, model().chosen(), "mail.write");
            closeView();
        });
    }
    void onEnter() override { view().showTab(1); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mail", .component = "MailSelectFriends", .transfer = true});
}

}  // namespace app::ui::mail::select

// The rallies that the player may know of, and the attacks and scouts that are on their way to him.
#include "app/services/push/proto_mgr.h"
#include "app/ui/go_to.h"
#include "app/ui/idol/rally.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/warning_data.h"

namespace app::ui::idol::gather_list {

namespace {

using namespace ui_const;

// One row of the list, made either from a rally or from a warning. `warning` tells which, and with
// it whether a tap opens the row.
struct Entry {
    Rally rally;
    int warning = 0;  // its `guard_type`; 0 for a rally of the list

    bool scouted() const { return warning == WarningData::SCOUT; }
};

class Model : public dataBase {
  public:
    // An attack that is also in the list of rallies shows there.
    static std::vector<Entry> getGAShowList() {
        // Rallies go in first, because the warnings after them are checked against them. The rows
        // keep that order: rallies above, warnings below.
        std::vector<Entry> entries;
        // Rallies against temple monsters are left out of this list.
        for (const Rally& rally : game_data->gaData->getGaList())
            if (rally.aimType() != TEAM_EVENT::TEMPLE_MONSTER) entries.push_back({rally});
        for (const Value& warning : game_data->player->warningData->getWarningList().items()) {
            const Rally rally = Rally::read(warning["ga_info"_k]);
            // A warning is dropped if a rally with its `ga_id` is already in. Rallies 7 and 8 with
            // warnings for 8 and 9 give three rows: 7, 8 and the warning for 9. Entries that came
            // from warnings are passed over, so two warnings do not displace each other.
            if (std::ranges::none_of(entries, [&](const Entry& entry) {
                    return entry.warning == 0 && entry.rally.ga_id == rally.ga_id;
                }))
                entries.push_back({rally, static_cast<int>(warning.integer("guard_type"_k))});
        }
        return entries;
    }
};

class View : public PopOf<Model> {
  public:
    void updateListAfterDataChange() {
        // The entries must be new before the list is told to count, since it draws its rows from
        // them by index.
        m_entries = Model::getGAShowList();
        get<eng::Widget>("lbEmpty")->setVisible(m_entries.empty());
        m_list->setCount([this] { return std::ssize(m_entries); });
    }
    // Renews the countdowns in the rows that the list has, without building the entries again.
    void tick() {
        m_list->eachRow([this](int index, eng::Component& row) {
            const Entry& entry = entryAt(index);
            showCountdown(row, entry.rally, entry.scouted());
        });
    }

  private:
    const Entry& entryAt(int index) const { return m_entries[index]; }

    void onCreate() override {
        addGrayBg();
        get<eng::Text>("comPopBg/lb_title")->setText(_("alliance_settings_infobtn_t1"));
        postOnClick("comPopBg/btn_win_close", MSG_CLOSE);
        m_list = get<eng::List>("list");
        m_list->onRender([this](int index, eng::Component& row) { showRow(entryAt(index), row); });
        m_list->onClickItem([this](int index, eng::Component&) {
            // Attacks and scouts do not open; the whole record goes along, as the rally window
            // reads its parameters from it.
            if (entryAt(index).warning == 0) post("openGa"_k, entryAt(index).rally.record);
        });
    }

    void showRow(const Entry& entry, eng::Component& row) {
        const Rally& rally = entry.rally;
        row.controller("c2").select(entry.scouted() ? "scout" : "rally");
        showSides(row, rally, [this](const std::string& block) { post("SkipToMine"_k, block); });
        // Has to follow showSides, which writes the number of cards there; for a scout the text is
        // emptied again.
        if (entry.scouted()) row.get<eng::Text>("lbJoinedCardNum")->setText("");
        // Joining gets the whole record, from which the control reads the rally again. Cancelling
        // needs no more than the id.
        showButton(row, "btnJoin", !rally.hasPlayer(), "Join"_k, rally.record);
        showButton(row, "btnCancel", rally.isOwn() || rally.fights(), "Cancel"_k, rally.ga_id);
        showCountdown(row, rally, entry.scouted());
    }

    // The message and its data are copied into the handler, which therefore does not refer to an
    // entry that the next update throws away. Each drawing sets it anew for the entry that the row
    // now shows.
    void showButton(eng::Component& row, const char* name, bool visible, Key msg, const Value& data) {
        auto button = row.get<eng::Widget>(name);
        button->setVisible(visible);
        button->onClick([this, msg, data](eng::UiEvent& event) {
            // The button lies in a row that can be clicked itself; without this the click would go
            // on and open the rally too.
            event.stop();
            post(msg, data);
        });
    }

    // Row number and index here are the same.
    std::vector<Entry> m_entries;
    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // Asks for a fresh list, but the window does not wait for it: onEnter shows what the store
        // has, and the messages below bring the rest.
        model().sendToServer(proto::ga_sync_list);
        on("openGa"_k, [this](const Value& rally) { openView("idol.gather", rally); });
        on("SkipToMine"_k, [this](const Value& block) { askToShowBlock(*this, block); });
        on("Join"_k, [this](const Value& rally) { m_joining.pick(Rally::read(rally)); });
        on(MSG_TEAM::Team_Created, [this](const Value& team) { m_joining.teamPicked(team); });
        on("Cancel"_k, [this](const Value& rally) {
            model().sendToServer(proto::ga_cancel, Value::map({{"ga_id", rally}}));
        });
        // Whichever rally the message is about, the whole list is made again, because a change may
        // add or remove rows and bring a warning back that its rally had hidden.
        for (const char* changed :
             {MSG_GA::GA_Cancel, MSG_GA::GA_Created, MSG_GA::GA_Joined, MSG_GA::GA_Leaved, MSG_GA::GA_SYNC})
            on(changed, [this] { view().updateListAfterDataChange(); });
    }
    void onEnter() override {
        view().updateListAfterDataChange();
        setTimer(1, [this](double) { view().tick(); });
    }

    // Keeps the id of the rally between the tap on "Join" and the message that a team was picked.
    Joining m_joining{*this};
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Idol", .component = "com_idol_ga_list", .alsoUses = {"TeamList"}, .transfer = true});
}

}  // namespace app::ui::idol::gather_list

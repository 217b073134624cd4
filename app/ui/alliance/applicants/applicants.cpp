// The players who want to join the player's alliance.
#include <algorithm>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/net_params.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/alliance_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::applicants {

namespace {

// Lists the requests to join, sorts them three ways and sends the player's yes or no to the
// server. The view posts the chosen order or the applicant's role id; the control changes the
// model, for an answer only once the server has replied, and then has the view redraw. The values
// of the order follow the entries of the combo box, counted from 1. The model remembers the order,
// so a list fetched anew is sorted as before.
enum Order { Oldest = 1, ById, Strongest };

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Value>& applicants() const { return m_applicants; }

    // Sorts by a pair, the wanted value first and the role id second, so equal values still come
    // in a fixed order. Strength is negated to put the greatest first: 900 and 500 become -900 and
    // -500. By id the first part is 0 for everyone, and the id alone decides.
    void sort(int order) {
        m_order = order;
        std::ranges::sort(m_applicants, {}, [order](const Value& applicant) {
            const double first = order == Oldest      ? applicant.num("rtime"_k)
                                 : order == Strongest ? -applicant.num("combat"_k)
                                                      : 0;
            return std::pair(first, applicant.integer("role_id"_k));
        });
    }
    void remove(const Value& role) {
        const auto isThis = [&](const Value& other) { return eng::sameId(other["role_id"_k], role); };
        const auto found = std::ranges::find_if(m_applicants, isThis);
        // An applicant who is no longer in the list, for instance after a refresh, is passed over.
        if (found != m_applicants.end()) m_applicants.erase(found);
    }

    void read(const Value& list) {
        m_applicants.clear();
        // The server's list may come as a map or as a plain list. The keys of a map are not
        // needed, since each record is looked up by its own role_id.
        if (list.isMap())
            for (const auto& [key, applicant] : list.entries()) m_applicants.push_back(applicant);
        else
            for (const Value& applicant : list.items()) m_applicants.push_back(applicant);
        // Uses the order chosen last, so a refresh does not throw the rows back to the first
        // order.
        sort(m_order);
    }

  private:
    void onCreate() override { getData("guild_request_list"); }
    void onEnter() override { read(data()); }

    int m_order = Oldest;
    std::vector<Value> m_applicants;
};

class View : public PopOf<Model> {
  public:
    // Draws state, number and rows from the model together; call it after each change to the
    // applicants or their order.
    void showApplicants() {
        const auto count = static_cast<std::ptrdiff_t>(model().applicants().size());
        u_view->controller("state").select(count ? "list" : "empty");
        get<eng::Text>("lb_count")->setText(_("alliance_appl_des", {count}));
        get<eng::List>("list_applicants")->setCount([this] { return std::ssize(model().applicants()); });
    }

  private:
    void onCreate() override {
        window(richText("alliance_appl_title"));
        auto sort = get<eng::ComboBox>("combo_sort");
        sort->setItems(
            {_("alliance_appl_rank_time"), _("alliance_appl_rank_id"), _("alliance_appl_rank_comb")});
        // Agrees with the model's first order, Oldest. It is set before the handler is attached,
        // so it posts no message.
        sort->setSelectedIndex(0);
        // The box counts from 0 and the orders from 1: entry 2, by strength, posts 3. The entries
        // above must keep the order of the enum.
        sort->onSelect([this](int index) { post("change"_k, index + 1); });
        get<eng::List>("list_applicants")->onRender([this](int index, eng::Component& row) {
            show(model().applicants()[index], row);
            // The line separates two rows, so the last row has none.
            row.get<eng::Widget>("sp_line")->setVisible(index + 1 <
                                                        static_cast<int>(model().applicants().size()));
        });
        showApplicants();
    }

    void show(const Value& applicant, eng::Component& row) {
        row.get<eng::Text>("lb_name")->setText(applicant.text("nickname"_k));
        row.get<eng::Text>("lb_combat")->setText(util::shortNumberCombat(applicant["combat"_k]));
        row.get<eng::Text>("lb_kill")->setText(util::shortNumberCombat(applicant["kill_num"_k]));
        // A copy for the handlers, which run later, when the list behind the reference may have
        // changed.
        const Value id = applicant["role_id"_k];
        row.get<eng::Widget>("btn_refuse")->onClick([this, id] { post("cancel"_k, id); });
        row.get<eng::Widget>("btn_agree")->onClick([this, id] { post("confirm"_k, id); });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("change"_k, [this](const Value& order) {
            model().sort(order.integer());
            view().showApplicants();
        });
        on("confirm"_k,
           [this](const Value& role) { answer("guild_commit_request", role, [this] { countMembers(); }); });
        on("cancel"_k, [this](const Value& role) { answer("guild_delete_request", role); });
        on("outdated"_k, [this] {
            auto list =
                std::make_shared<NetParams>("guild_request_list", Value(), [this](const Value& answer) {
                    model().read(answer);
                    view().showApplicants();
                });
            list->failed = [this] { closeView(); };  // the player has no say in it any more
            model().getNetData(list);
        });
    }

    // The row goes when the server's answer arrives, not at the click. The role id and the
    // follow-up step are captured by value, because this call has long returned by then.
    void answer(const char* api, const Value& role, std::function<void()> done = {}) {
        model().getNetData(api, Value::map({{"role_id", role}}),
                           [this, role, done = std::move(done)](const Value&) {
                               model().remove(role);
                               view().showApplicants();
                               // Refusing passes no follow-up step, and calling an empty
                               // std::function would throw.
                               if (done) done();
                           });
    }

    // The hub's pages tell how many they are.
    void countMembers() {
        // No handler is given for the answer: this screen itself shows nothing from it.
        auto alliance = std::make_shared<NetParams>("guild_info", AllianceData::own());
        alliance->setNoLoading();
        model().getNetData(alliance);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "Main_Applications", .transfer = true});
}

}  // namespace app::ui::alliance::applicants

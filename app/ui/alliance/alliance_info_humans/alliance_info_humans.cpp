// Another alliance's members by official level. Opened with a list: the alliance's record and, if wanted, the
// level whose group is open at first.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/members.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::alliance_info_humans {

namespace {

// Shows the members of an alliance record in groups that open and close. Nothing is fetched: the
// model reads the record it is opened with and keeps in Members which groups are open. A click on
// a row's arrow posts the group to the control, which toggles it in the model and then has the
// view draw the groups again.
class Model : public dataBase {
  public:
    const Members& members() const { return m_members; }
    void toggle(int group) { m_members.toggle(group); }

  private:
    void onEnter() override {
        m_members.read(params()[0]);
        const std::int64_t level = params()[1].integerOr(LEADER);
        // Opens the group of the wanted level, or the leader's when no level came with the record.
        m_members.toggle(Members::groupOfLevel(static_cast<int>(level)));
    }

    Members m_members;
};

class View : public PopOf<Model> {
  public:
    // The count stays the same; it is set again after a toggle so that the rows are drawn from the
    // changed model.
    void showGroups() { m_groups->setCount(Members::GROUPS); }

  private:
    void onCreate() override {
        window(richText("alliance_list_title_6"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        showLeader(model().members(), *get<eng::Component>("leader"));
        m_groups = get<eng::List>("list_groups");
        m_groups->onRender([this](int index, eng::Component& row) {
            // Rows count from 0 and groups from 1, so row 0 shows group 1. The click posts the
            // group, not the row.
            const int group = index + 1;
            showGroup(model().members(), group, row);
            row.get<eng::Widget>("btn_arrow")->onClick([this, group] { post("toggle"_k, group); });
        });
        showGroups();
    }

    eng::Ref<eng::List> m_groups;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("toggle"_k, [this](const Value& group) {
            model().toggle(group.integer());
            view().showGroups();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "allOther_humans", .transfer = true});
}

}  // namespace app::ui::alliance::alliance_info_humans

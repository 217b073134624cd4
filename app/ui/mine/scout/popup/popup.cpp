// The player's two scouts: what they do, how much of the world map they have uncovered, and the way to them.
#include "app/frame/view_base.h"
#include "app/ui/go_to.h"
#include "app/ui/mine/scout/scouts.h"
#include "engine/ui/ui.h"

namespace app::ui::mine::scout::popup {

namespace {

enum class Msg { Select };

// The list has two rows however many scouts the player has; a row without one is drawn as locked.
constexpr int ROWS = 2;

class Model : public ScoutModel {
  public:
    // Null for a row past the last scout. The pointer leads into the model's vector, so it must
    // not be kept over a new onEnter, which refills that vector.
    const Scout* scout(int row) const { return row < std::ssize(scouts()) ? &scouts()[row] : nullptr; }
    // Rounds down, so 999 blocks of 1000 give 99, and 100 appears only when the last one is
    // uncovered. A total of 0 gives 0 instead of a division by zero.
    std::int64_t percentExplored() const {
        const std::int64_t all = data().integer("total_block_num"_k);
        return all > 0 ? explored() * 100 / all : 0;
    }
};

class View : public PopOf<Model> {
  public:
    void refresh() { m_list->setCount(ROWS); }
    void select(int row) { selectRow(*u_view, row); }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("loader_click", MSG_CLOSE);
        get<eng::Text>("lbl_block_explore_progress")
            ->setVar("prog", std::to_string(model().percentExplored()) + "%");
        m_list = get<eng::List>("list_scouting_queue");
        m_list->onRender([this](int index, eng::Component& row) { showRow(index, row); });
        // Rows travel in the message counted from 1; the handler in Control takes the 1 off again.
        m_list->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index + 1); });
    }

    void showRow(int index, eng::Component& row) {
        const Scout* scout = model().scout(index);
        showScout(row, index, scout);
        row.controller("status").select(!scout ? "none" : scout->status == 0 ? "idle" : "busy");
        postOnClick(row.get<eng::Widget>("btn_dispatch"), "Dispatch"_k);
        // Posts the row and not the target, so that the scout is looked up at the tap, when it may
        // already have returned.
        row.get<eng::Widget>("btn_detail")->onClick([this, index] { post("LookDetail"_k, index); });
        if (!scout) return;
        auto progress = row.get<eng::ProgressBar>("prog");
        progress->setMax(static_cast<double>(scout->complete_time - scout->start_time));
        // The time passed is the whole time less what is left: from 1000 to 1300, with the server
        // at 1100, 200 are left and the bar stands at 100 of 300.
        progress->setValue(static_cast<double>(scout->complete_time - scout->start_time - scout->left()));
        progress->setTitle(scout->clock());
    }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Select, [this](const Value& row) { view().select(static_cast<int>(row.integer()) - 1); });
        on("Dispatch"_k, [this] { askToShowBlock(*this, {}); });
        on("LookDetail"_k, [this](const Value& row) {
            const Scout* scout = model().scout(row.integer());
            // letReturn empties the target, so the button does nothing for a scout that is back.
            if (scout && !scout->target_id.empty()) askToShowBlock(*this, scout->target_id);
        });
    }

    void onEnter() override {
        view().select(0);
        view().refresh();
        // The result of letReturn doesn't matter here: clocks and bars move at each tick, so the
        // rows are drawn again anyway.
        setTimer(1, [this](double) {
            model().letReturn();
            view().refresh();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_scouting_panel", .hud = {"rt"}});
}

}  // namespace app::ui::mine::scout::popup

// The speed-ups of the town, used on a character that bathes.
#include <algorithm>

#include "app/ui/guide_steps.h"
#include "app/ui/portraits.h"
#include "app/ui/speedup/control.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"

namespace app::ui::speedup {
Screen screen();
}

namespace app::ui::hot_springs::speedup {

namespace {

namespace base = ui::speedup;

constexpr std::ptrdiff_t GUIDED_ROW = 3;  // the fourth, or the last that the player can use

class Model : public base::Model {
  public:
    Value getTargetId() const override { return target().id; }
};

class View : public base::View {
  public:
    void updateTime(const std::string& icon, std::int64_t left, std::int64_t total) override {
        base::View::updateTime(icon, left, total);
        if (m_head) return;
        constexpr float size = 0.85f;
        m_head = eng::context().packages->create("Common", "pfb_head");
        setPfbHead(*m_head, static_cast<const Model&>(*modelBase()).getTargetId().text());
        m_head->setScale(size);
        loader_icon->add(m_head);
    }
    using base::View::useButton;
    int guidedRow() const {  // -1 where the player has nothing to use
        const std::ptrdiff_t usable =
            std::ranges::count(materialList, SupplementRow::Way::Use, &SupplementRow::gotType);
        return static_cast<int>(std::min(GUIDED_ROW, usable - 1));
    }

  private:
    eng::Ref<eng::Component> m_head;
};

class Control : public base::Control {
    void onCreate() override {
        base::Control::onCreate();
        on("bathes"_k, [this](const Value& record) {  // the alliance may have helped
            if (!eng::sameId(record["config_id"_k], model().getTargetId())) return;
            model().setLeftTime(record.integer("lefttime"_k));
            updateTime();
        });
    }

    void onEnter() override {
        base::Control::onEnter();
        after(0.2, [this] { execGuide(); });
    }

    // The pool closes this window when the bath is over.
    void updateAfterUseSpeedItem(const Value& answer) override {
        Value bather = answer["hots"_k].clone();
        bather.set("config_id"_k, model().getTargetId());
        model().setLeftTime(bather.integer("lefttime"_k));
        base::Control::updateAfterUseSpeedItem(answer);
        for (const char* screen : {"hot_springs.treat", "hot_springs"})
            updateMsg("fromSpeedup"_k, bather, screen);
        if (model().getCurLeftTime() > 0) execGuide();
    }

    // One item may not be enough: the step stays until the bath is over.
    void execGuide() {
        constexpr int STEP = 3910;
        if (guide::present() != STEP) return;
        const View& list = static_cast<View&>(view());
        const int row = list.guidedRow();
        if (row < 0) return guide::hold(STEP);
        guide::pointAt(*this, {.step = STEP,
                               .saves = STEP,
                               .target = list.useButton(row),
                               .tapped = [this, item = model().getDataList()[row]] { use({.row = item}); }});
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>(base::screen().layout); }

}  // namespace app::ui::hot_springs::speedup

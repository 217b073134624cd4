// The speed-ups of the town, used on a character that bathes.
#include <algorithm>

#include "app/ui/hot_springs/hot_spring_guide.h"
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
    std::shared_ptr<eng::Widget> guidedButton() const {
        const std::ptrdiff_t usable =
            std::ranges::count(materialList, SupplementRow::Way::Use, &SupplementRow::gotType);
        return useButton(static_cast<int>(std::min(GUIDED_ROW, usable - 1)));
    }

  private:
    std::shared_ptr<eng::Component> m_head;
};

class Control : public base::Control {
    void onEnter() override {
        base::Control::onEnter();
        after(0.2, [this] {
            guide::pointAt(
                *this, {.step = 3910, .saves = 3911, .target = static_cast<View&>(view()).guidedButton()});
        });
    }

    void updateAfterUseSpeedItem(const Value& answer) override {
        const Value& bather = answer["data"_k]["hots"_k];
        model().setLeftTime(bather.integer("lefttime"_k));
        base::Control::updateAfterUseSpeedItem(answer);
        updateMsg("fromSpeedup"_k, bather, "hot_springs.treat");
        const bool over = model().getCurLeftTime() <= 0;
        updateMsg(over ? "soakOver"_k : "reqIdx"_k, {}, "hot_springs");
        if (over) closeView();
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>(base::screen().layout); }

}  // namespace app::ui::hot_springs::speedup

#include "app/ui/update_scene/progress_view.h"

#include "app/config_utils/config_tables.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/ui/text.h"

namespace app::ui {

namespace {

// Never the same twice in a row. Ends with the label.
void rotateTips(const eng::Ref<eng::Text>& label) {
    constexpr double SECONDS = 5;
    auto next = [label = label.get(), shown = std::size_t{0}](double) mutable {
        const Table& tips = getTableConfig("parable");
        if (tips.empty()) return;
        auto position = static_cast<std::size_t>(
            eng::context().random->range(1, static_cast<std::int64_t>(tips.size()) - (shown ? 1 : 0)));
        if (shown && position >= shown) ++position;  // every row but the one that shows
        shown = position;
        label->setText(tips[static_cast<int>(position)]["story"_k].text());
    };
    next(0);
    label->every(SECONDS, next);
}

}  // namespace

void ProgressView::onCreate() {
    m_prog = get<eng::ProgressBar>("prog");
    m_prog->setTitle("");
    rotateTips(get<eng::Text>("lb_tips"));
}

}  // namespace app::ui

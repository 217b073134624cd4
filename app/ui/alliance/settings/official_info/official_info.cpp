// What each official level may do.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/members.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/ui_const.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::settings::official_info {

namespace {

// Shows config data alone, so the plain model and control do.
class View : public PopOf<dataBase> {
  public:
    View() { m_priority = ui_const::Layer_TOP; }

  private:
    void onCreate() override {
        window(richText("alliance_official_title"));
        auto levels = get<eng::List>("list_level");
        // Levels count from 1 to LEADER, cells from 0.
        levels->onRender([](int index, eng::Component& cell) { showLevel(index + 1, cell); });
        levels->setCount(LEADER);

        // Must stay a reference: the renderer below captures it by reference and runs after
        // onCreate, when a local copy would be gone.
        const Table& rights = getTableConfig("guild_member_power");
        auto list = get<eng::List>("list_right");
        list->onRender([&rights](int index, eng::Component& row) {
            // Rows are fetched by number from 1 up to the table's size, so the numbering may have
            // no gaps.
            const Row right = rights[index + 1];
            row.setTitle(right["name"_k].text());
            row.get<eng::Widget>("sp_stripe")->setVisible(index % 2 == 0);
            // Column level_3 decides whether sp_3 is visible. A further level needs both the
            // column and the widget.
            for (int level = 1; level <= LEADER; ++level)
                row.get<eng::Widget>("sp_" + std::to_string(level))
                    ->setVisible(right["level_" + std::to_string(level)].boolean());
        });
        list->setCount(static_cast<std::ptrdiff_t>(rights.size()));
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, ControlOf<dataBase, View>, View>(
        {.package = "Alliance", .component = "Main_official_info"});
}

}  // namespace app::ui::alliance::settings::official_info

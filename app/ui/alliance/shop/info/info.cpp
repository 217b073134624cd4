// What members have bought in the alliance's shop, stocked it with, or sold to it.
#include <algorithm>
#include <cmath>
#include <vector>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/time_util.h"
#include "engine/base/format.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::shop::info {

namespace {

class Model : public dataBase {
  public:
    const std::vector<Value>& data_list() const { return m_list; }

  private:
    // The opening parameter is the number of the shop's tab, and it goes to the server as the type
    // of record: 1 for purchases, 2 for stocking, 3 for sales.
    void onCreate() override { getData("get_guild_shop_record", Value::map({{"record_type", params()}})); }
    // Copies the answer into a list of its own and sorts that by time, the newest first. The sort
    // is stable, so records with equal times keep the order in which the server sent them.
    void onEnter() override {
        for (const Value& record : data().items()) m_list.push_back(record);
        std::ranges::stable_sort(m_list, std::greater(),
                                 [](const Value& record) { return record.num("create_time"_k); });
    }

    std::vector<Value> m_list;
};

// A time with a fraction is rounded up to the next whole second before it is split. Hours and
// minutes are padded to two digits, months and days are not: the fifth of March at 9:07 reads "3/5
// 09:07".
std::string timeOf(const Value& record) {
    const eng::DateTime time = time_util::gmTime1(std::ceil(record.num("create_time"_k)));
    return eng::formatText("%d/%d  %02d:%02d", {time.month, time.day, time.hour, time.minute});
}

class View : public PopOf<Model> {
    void onCreate() override {
        window(richText("alliance_shop_info_tilte"));
        auto list = get<eng::List>("list_view");
        list->onRender([this](int index, eng::Component& row) { showRecord(index, row); });
        list->setCount([this] { return std::ssize(model().data_list()); });
        // Chooses the page for an empty or a filled list. It is set once, as the list doesn't
        // change while the view is open.
        u_view->controller("records").select(model().data_list().empty() ? "none" : "some");
    }

    void showRecord(int index, eng::Component& row) const {
        const auto& list = model().data_list();
        const Value& record = list[index];
        const Value& user = record["user"_k];
        row.get<eng::Text>("lb_msg")->setText(record.text("msg"_k));
        row.get<eng::Text>("lb_name")->setText(user.text("role_name"_k));
        row.get<eng::Text>("lb_time")->setText(timeOf(record));
        // A user record without a picture or a frame falls back to number 1 for each.
        updateAvatar(*row.get<eng::Component>("avatar"),
                     Value::map({{"avatar", user.integer("role_avatar"_k, 1)},
                                 {"icon_frame", user.integer("role_frame"_k, 1)}}));
        createMaterial(rules::Goods::read(record["item"_k]), *row.get<eng::Component>("pfb_item"),
                       {.hideName = true, .hideNum = true});
        // The line separates rows, so the last one has none: with three records, index 2 gives 3 <
        // 3, which is false.
        row.get<eng::Widget>("line")->setVisible(index + 1 < static_cast<int>(list.size()));
    }
};

// Empty because there is nothing to act on: the model loads and sorts, and the view draws the
// result.
class Control : public ControlOf<Model, View> {};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "AllianceShop", .component = "allShopInfo"});
}

}  // namespace app::ui::alliance::shop::info

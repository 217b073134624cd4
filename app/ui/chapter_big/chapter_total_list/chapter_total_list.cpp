// The volumes of the campaign. The map shows the one that the player picks.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::chapter_big::chapter_total_list {

namespace {

// Needs no request of its own: the parameters are already the finished list that the map's model
// puts together in totals().
class Model : public dataBase {};

class View : public PopOf<Model> {
    void onCreate() override {
        addGrayBg();
        setAutoClose(get<eng::Widget>("maskAutoClose"));
        auto list = get<eng::List>("maskAutoClose/list");
        list->onRender([this](int index, eng::Component& row) { showVolume(model().params()[index], row); });
        list->onClickItem([this](int index, eng::Component&) {
            const Value& volume = model().params()[index];
            // Locked rows can still be tapped, but nothing is posted for them, so the list stays
            // open.
            if (volume.boolean("is_open"_k)) post("change"_k, volume["id"_k]);
        });
        list->setCount([this] { return std::ssize(model().params()); });
    }

    static void showVolume(const Value& volume, eng::Component& row) {
        constexpr std::int64_t BANNERS = 3;
        const bool open = volume.boolean("is_open"_k);
        const std::int64_t number = volume.integer("id"_k);
        // Volume 2 gets banner 2, volume 5 falls back to 1, and a locked one gets 0 whatever its
        // number.
        const std::int64_t banner = !open ? 0 : number <= BANNERS ? number : 1;
        row.controller("c1").select(open ? "open" : "locked");
        row.get<eng::Picture>("banner")->setUrl("ui://ChapterBig/chapter_total_item_bg_" +
                                                std::to_string(banner));
        // The entry of a closed volume has no star and total, so the rest of the row is filled for
        // open ones only.
        if (!open) return;
        row.setTitle(volume.text("name"_k));
        row.get<eng::Text>("index")->setText(_("chapter_index", {number}));
        auto plate = row.get<eng::Component>("progress_show");
        const std::string star = volume.text("star"_k), total = volume.text("total"_k);
        plate->setTitle(star + "/" + total);
        // Both are sums written out as text, so comparing the texts is enough: 15/15 is complete,
        // 13/18 is progress.
        plate->controller("c1").select(star == total ? "complete" : "progress");
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("change"_k, [this](const Value& volume) {
            // The map gets the number first and switches its volume itself; this screen only
            // closes.
            updateMsg("ChangeTotal"_k, volume, "chapter_big");
            closeView();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "ChapterBig", .component = "chapter_total_list"});
}

}  // namespace app::ui::chapter_big::chapter_total_list

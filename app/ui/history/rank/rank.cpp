// The alliances by what they have done for one milestone.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/guild_flag.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::history::rank {

namespace {

// Loads the ranking of one milestone; its "id" comes from the parameters the screen was opened
// with.
class Model : public dataBase {
  public:
    const Value& alliances() const { return data()["guild_info"_k]; }

  private:
    void onCreate() override { getData("history_guild_list", Value::map({{"id", params()["id"_k]}})); }
};

// Everything is filled in once on creation, so the server's answer must be there by then; nothing
// here asks for it again.
class View : public PopOf<Model> {
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_back", MSG_CLOSE);
        get<eng::Text>("lb_num_t")->setText(_("history_rank_num" + model().params().text("id"_k)));
        get<eng::Widget>("lb_empty")->setVisible(model().alliances().empty());
        auto list = get<eng::List>("list_view");
        list->onRender([this](int index, eng::Component& row) { showAlliance(index, row); });
        list->setCount([this] { return std::ssize(model().alliances()); });
    }

    void showAlliance(int index, eng::Component& row) const {
        constexpr int MEDALS = 3;
        // The rank is the place in the server's answer, which is not sorted here: index 0 is the
        // first.
        const Value& alliance = model().alliances()[index];
        const std::string rank = std::to_string(index + 1);
        auto flag = row.get<eng::Component>("sp_icon");
        // A row may be drawn more than once; without this the new flag would be added over the old
        // one.
        flag->removeChildren();
        const auto cloth = getFlagNode(alliance.text("icon"_k));
        // getFlagNode has already set a place and a scale of its own. Both are replaced, to hang
        // the flag from the middle of this cell at 0.54.
        cloth->setPosition(eng::atXY(flag->width() / 2, 0));
        cloth->setScale(0.54f);
        flag->add(cloth);
        row.get<eng::Text>("lb_name")->setText("[" + alliance.text("short_name"_k) + "]" +
                                               alliance.text("guild_name"_k));
        row.get<eng::Text>("lb_num")->setText(alliance.text("num"_k));
        // Index 2 shows the picture ending in "3" and no number, index 3 the number "4" and no
        // picture. Both widgets are set each time, so a row used for another rank keeps nothing of
        // the old one.
        row.get<eng::Text>("lb_rank")->setText(index < MEDALS ? "" : rank);
        row.get<eng::Picture>("sp_rank")->setUrl(index < MEDALS ? "ui://Common/common_sp_rank_" + rank : "");
    }
};

class Control : public ControlOf<Model, View> {};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "History", .component = "Rank", .transfer = true});
}

}  // namespace app::ui::history::rank

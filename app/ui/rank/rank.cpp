// The members of the player's alliance, ranked by what they have done. Opened with the number of a tab, or on
// the first.
#include <algorithm>
#include <cmath>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/portraits.h"
#include "app/ui/rank/ranking.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "engine/ui/ui.h"

namespace app::ui::rank {

namespace {

// Equal to the number of values in Ranking, whose first is 1. A new ranking needs both changed, or
// its tab is neither shown nor reachable.
constexpr int TABS = 5;

class Model : public dataBase {
  public:
    int tab() const { return m_tab; }
    // A number out of range goes to the nearest tab, 0 to 1 and 9 to 5, so the cast in read()
    // meets only values that Ranking has. The old members go at once, as they were ordered for
    // another tab.
    void changeTab(int tab) {
        m_tab = std::clamp(tab, 1, TABS);
        m_members.clear();
    }
    // The request names no tab, so an answer can be ranked for whichever tab is chosen when it
    // comes.
    void read(const Value& answer) { m_members = rankMembers(answer, static_cast<Ranking>(m_tab)); }
    const std::vector<Ranked>& members() const { return m_members; }

  private:
    int m_tab = 1;
    std::vector<Ranked> m_members;
};

class View : public PopOf<Model> {
  public:
    // The state between the choice of a tab and the answer: the tabs are redrawn, the rest is
    // emptied. The tab renderer asks model().tab(), so changeTab() must come before this.
    void showTab() {
        m_tabs->setCount(TABS);
        m_list->setCount(0);
        m_heading->setText("");
        m_own->setVisible(false);
        get<eng::Widget>("nobody")->setVisible(!game_data->hasGuild());
    }

    void showMembers() {
        const auto& members = model().members();
        m_heading->setText(_("rank_subtitle_type" + std::to_string(model().tab())));
        m_list->setCount([this] { return std::ssize(model().members()); });
        m_list->scroll().toTop();
        // The player's own row repeats an entry of the list, drawn by the same showMember(): found
        // at index 4, it shows place 5. A player who isn't among the members gets no such row.
        const auto own =
            std::ranges::find_if(members, [](const Ranked& member) { return isMe(member.user["uid"_k]); });
        m_own->setVisible(own != members.end());
        if (own != members.end()) showMember(static_cast<int>(own - members.begin()), *m_own, false);
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_back", MSG_CLOSE);
        m_heading = get<eng::Text>("n20");
        m_own = get<eng::Component>("n12");
        m_tabs = get<eng::List>("n3");
        m_tabs->onRender([this](int index, eng::Component& row) {
            const bool chosen = index + 1 == model().tab();
            row.setTitle(_("rank_type" + std::to_string(index + 1)));
            row.setIcon(chosen ? "ui://Rank/rank_sp_sort_item_selected"
                               : "ui://Rank/rank_sp_sort_item_normal");
            row.get<eng::Text>("title")->setColor(chosen ? eng::Color{253, 246, 230}
                                                         : eng::Color{59, 47, 36});
        });
        m_tabs->onClickItem([this](int index, eng::Component&) { post("changetab"_k, index + 1); });
        m_list = get<eng::List>("n4");
        m_list->onRender([this](int index, eng::Component& row) {
            // Each row but the last shows its n8: of ten members, index 9 goes without.
            showMember(index, row, index + 1 < std::ssize(model().members()));
        });
    }

    void showMember(int index, eng::Component& row, bool separated) const {
        constexpr int MEDALS = 3;
        const Ranked& member = model().members()[index];
        const std::string place = std::to_string(index + 1);
        // The first three places get a picture and no number, the others a number and no picture:
        // index 2 takes common_sp_rank_3, index 3 the text 4. Both are set either way, so a row
        // drawn again for another place keeps nothing of the former.
        row.get<eng::Picture>("n7")->setUrl(index < MEDALS ? "ui://Common/common_sp_rank_" + place : "");
        row.get<eng::Text>("n2")->setText(index < MEDALS ? "" : place);
        row.get<eng::Text>("n4")->setText(member.user.text("name"_k));
        row.get<eng::Text>("n5")->setText(util::shortNumberCombat(std::floor(member.value)));
        row.get<eng::Widget>("n8")->setVisible(separated);
        updateAvatar(*row.get<eng::Component>("n3"), member.user);
    }

    eng::Ref<eng::List> m_tabs, m_list;
    eng::Ref<eng::Text> m_heading;
    eng::Ref<eng::Component> m_own;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("changetab"_k, [this](const Value& tab) { showTab(tab.integer()); });
    }
    void onEnter() override { showTab(model().params().integerOr(1)); }

    // The choice is stored first, then the window is emptied, and only the answer fills it again.
    void showTab(int tab) {
        model().changeTab(tab);
        view().showTab();
        model().getNetData("guild_ranking_list", {}, [this](const Value& answer) {
            model().read(answer);
            view().showMembers();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Rank", .component = "Main", .transfer = true});
}

}  // namespace app::ui::rank

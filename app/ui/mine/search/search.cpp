// Looks for a block of the world map by the kind and level of its mine, or by the alliance that holds it. The
// map under this window sends the search and shows what was found.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/mine/messages.h"
#include "app/utils/rich_text.h"
#include "engine/scene/director.h"
#include "engine/ui/ui.h"

namespace app::ui::mine::search {

namespace {

constexpr int FIRST_KIND = 3, ALLIANCE = 4;  // mines of food and on; the row of alliances
constexpr double AFTER_RETURN = 0.05;

class Model : public dataBase {
  public:
    // What has to be researched before mines of this row can be searched; none once it is.
    const Value& lock(int row) const { return data()[std::string_view(std::to_string(row + FIRST_KIND))]; }

  private:
    void onCreate() override { getData("get_search_block_options"); }
};

class View : public PopOf<Model> {
  private:
    void onCreate() override {
        auto beside = get<eng::Widget>("loader_click");
        beside->onClick([this] {
            updateMsg(Msg::ShowControls, true, "mine");
            post(MSG_CLOSE);
        });
        beside->setCommand(eng::Command::Leave);
        m_tips = get<eng::Component>("com_search_tips");
        m_level = m_tips->get<eng::Slider>("slider_select_level");
        m_level->onChange([this](double) { showLevel(); });
        auto stepBy = [this](int step) {
            return [this, step] {
                m_level->setValue(std::clamp(m_level->value() + step, m_level->min(), m_level->max()));
                showLevel();
            };
        };
        m_tips->get<eng::Widget>("btn_slider_level_minus")->onClick(stepBy(-1));
        m_tips->get<eng::Widget>("btn_slider_level_plus")->onClick(stepBy(1));
        m_tips->get<eng::Widget>("btn_search")->onClick([this] { search(); });
        m_name = m_tips->get<eng::TextInput>("inputfiled_guild_name");
        m_name->onReturn([this] { control().after(AFTER_RETURN, [this] { search(); }); });

        m_kinds = get<eng::List>("list_search_types");
        m_kinds->onRender([this](int index, eng::Component& row) {
            const bool locked = !model().lock(index).isNone();
            row.setGrey(locked);
            row.get<eng::Widget>("n8")->setVisible(index == m_row && !locked);
        });
        m_kinds->eachRow(
            [this](int index, eng::Component& row) { row.onClick([this, index] { choose(index); }); });
        u_view->onSize([this] { placeTips(); });
    }

    void onEnter() override { show(0); }

    void choose(int row) {
        const Value& lock = model().lock(row);
        if (lock.isNone()) return show(row);
        addMoveTips(richText("mine_cant_mine_tips", {lock.text(), titleOf(row)}));
    }

    int level() const { return std::max(1, static_cast<int>(m_level->value())); }
    void showLevel() { m_tips->get<eng::Text>("lbl_level")->setVar("level", std::to_string(level())); }

    std::string titleOf(int row) const {
        std::string title = m_kinds->row(row)->get<eng::Text>("title")->text();
        std::erase(title, '\n');
        return title;
    }

    void show(int row) {
        m_row = row;
        m_tips->controller("status").select(row == ALLIANCE ? "alliance" : "level");
        m_kinds->refresh();
        placeTips();
    }

    // Above the chosen row, as far as the screen allows.
    void placeTips() {
        const eng::Widget& beside = *m_kinds->row(m_row);
        const float middle = u_view->fromScreen(beside.toScreen({beside.width() / 2, 0})).x;
        const float last = u_view->width() - m_tips->width();
        m_tips->setX(std::clamp(middle - m_tips->width() / 2, 0.f, last));
    }

    void search() {
        if (m_row == ALLIANCE && m_name->text().empty())
            return addMoveTips(richText("mine_guild_name_empty_tips"));
        const Value wanted = m_row == ALLIANCE
                                 ? Value::map({{"guildName", m_name->text()}})
                                 : Value::map({{"searchType", m_row + FIRST_KIND}, {"searchLevel", level()}});
        updateMsg(Msg::Search, wanted, "mine");
    }

    int m_row = 0;
    eng::Ref<eng::List> m_kinds;
    eng::Ref<eng::Component> m_tips;
    eng::Ref<eng::Slider> m_level;
    eng::Ref<eng::TextInput> m_name;
};

// The map's own controls make room only once the panel is there.
class Control : public ControlOf<Model, View> {
    void onEnter() override { updateMsg(Msg::ShowControls, false, "mine"); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Mine", .component = "com_search_panel"});
}

}  // namespace app::ui::mine::search

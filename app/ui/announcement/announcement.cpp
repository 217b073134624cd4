// The board of the game's notices: titles on the left, the chosen one's text beside them.
#include <algorithm>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/announcement/announcement_util.h"
#include "app/utils/open_address.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::announcement {

namespace {

enum class Msg { Select };

// The table names texts by their keys, or has them in full.
std::string textOf(const Row& notice, Key field) {
    const std::string text = notice[field].text();
    return string_config->find(text) ? _(text) : text;
}

// The list is taken once, on entering, and the selection is an index into it. A notice that opens
// or ends while the board is shown therefore doesn't shift the rows under that index.
class Model : public dataBase {
  public:
    const std::vector<Row>& notices() const { return m_notices; }
    int selected() const { return m_selected; }  // -1: none
    // Not checked against the list: callers pass the index of a row that exists.
    void select(int index) { m_selected = index; }

  private:
    void onEnter() override {
        m_notices = announcement_util::openAnnouncements();
        // An id, not a row. With the ids 3, 5 and 8 in the list, announcementID 5 selects row 1.
        // Without the parameter id 1 is wanted, and an id that isn't in the list leaves -1, so
        // that the titles show with no text beside them.
        const std::int64_t wanted = params().integer("announcementID"_k, 1);
        auto found = std::ranges::find(m_notices, wanted, [](const Row& row) { return row.key().number(); });
        if (found != m_notices.end()) m_selected = static_cast<int>(found - m_notices.begin());
    }
    std::vector<Row> m_notices;
    int m_selected = -1;
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        const int index = model().selected();
        m_titles->select(index);
        m_empty->setVisible(model().notices().empty());
        // Both texts are emptied before the check below, or the former notice would stay on the
        // page when none is selected.
        m_title->setText("");
        m_body->setText("");
        get<eng::Component>("page")->scroll().toTop();
        // Must stand before the list is indexed: -1 is what an empty list gives as well.
        if (index < 0) return;
        const Row& notice = model().notices()[index];
        m_title->setText(textOf(notice, "title"_k));
        m_body->setText(
            eng::Markup::source(textOf(notice, "des"_k) + "\n\n" + textOf(notice, "release_time"_k)));
    }

  private:
    void onCreate() override {
        addGrayBg();
        // Unless the opener passes touchToClose as false, a touch closes the board. With false,
        // btnClose is what remains for it.
        if (model().params().boolean("touchToClose"_k, true)) setAutoClose(u_view);
        postOnClick("btnClose", MSG_CLOSE);
        m_title = get<eng::Text>("lbl_announcement_title");
        m_empty = get<eng::Widget>("empty");
        m_body = get<eng::Text>("page/body");
        m_body->onLink([](const std::string& address) { openInBrowser(address); });
        m_titles = get<eng::List>("titles");
        m_titles->onRender([this](int index, eng::Component& row) {
            row.setTitle(textOf(model().notices()[index], "title"_k));
        });
        m_titles->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index); });
        m_titles->setCount([this] { return std::ssize(model().notices()); });
        // Comes last, because it uses the widgets fetched above and the list's count.
        refresh();
    }
    eng::Ref<eng::List> m_titles;
    eng::Ref<eng::Text> m_title, m_body;
    eng::Ref<eng::Widget> m_empty;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The index goes into the model first, since refresh() reads the selection from there and
        // takes no argument.
        on(Msg::Select, [this](const Value& index) {
            model().select(index.integer());
            view().refresh();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Announcement", .component = "Main", .fullScreen = false});
}

}  // namespace app::ui::announcement

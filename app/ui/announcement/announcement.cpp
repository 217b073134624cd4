// The board of the game's notices: titles on the left, the chosen one's text beside them.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/data_base.h"
#include "app/frame/view_base.h"
#include "app/utils/open_address.h"
#include "app/utils/time_util.h"
#include "engine/ui/ui.h"

namespace app::ui::announcement {

namespace {

constexpr int SELECT = 1;

bool announcementIsOpen(const Row& notice) {
    if (notice["is_open"_k].num() != 1) return false;
    const std::string from = notice["start_time"_k].text(), to = notice["end_time"_k].text();
    if (from.empty() || to.empty()) return true;
    const auto begin = time_util::formatTime(from), end = time_util::formatTime(to);
    const double now = time_util::serverTime();
    return begin && end && now >= *begin && now <= *end;
}

class Model : public dataBase {
  public:
    const std::vector<Row>& notices() const { return m_notices; }
    int selected() const { return m_selected; }  // -1: none
    void select(int index) { m_selected = index; }

  private:
    void onEnter() override {
        for (Row row : getTableConfig("announcement"))
            if (announcementIsOpen(row)) m_notices.push_back(row);
        std::ranges::sort(m_notices, {}, [](const Row& row) { return row.key().number(); });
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
        get<eng::Text>("empty")->setVisible(index < 0);
        if (index < 0) return;
        const Row& notice = model().notices()[index];
        get<eng::Text>("lbl_announcement_title")->setText(notice["title"_k].text());
        m_body->setText(
            eng::Markup::source(notice["des"_k].text() + "\n\n" + notice["release_time"_k].text()));
    }

  private:
    void onCreate() override {
        addGrayBg();
        if (model().params().boolean("touchToClose"_k, true)) setAutoClose(u_view);
        get<eng::Button>("btnClose")->onClick([this] { post(Key(MSG_CLOSE)); });
        m_body = get<eng::Text>("page/body");
        m_body->onLink([](const std::string& address) { openInBrowser(address); });
        m_titles = get<eng::List>("titles");
        m_titles->onRender([this](int index, eng::Component& row) {
            row.setTitle(model().notices()[index]["title"_k].text());
        });
        m_titles->onClickItem([this](int index, eng::Component&) { post(Key(SELECT), index); });
        m_titles->setCount(static_cast<int>(model().notices().size()));
        refresh();
    }
    std::shared_ptr<eng::List> m_titles;
    std::shared_ptr<eng::Text> m_body;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Key(SELECT), [this](const Value& index) {
            model().select(static_cast<int>(index.integer()));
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

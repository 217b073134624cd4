// The choice of a character, whose costumes the costume screen then lists.
#include <algorithm>
#include <string>
#include <vector>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/fashion.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "engine/ui/ui.h"

namespace app::ui::fashion::search {

namespace {

enum class Msg { Search };

struct Character {
    std::string characterName, characterID;
};

// Derives the characters from the suits, so only those who have a suit in the tables can be
// chosen.
class Model : public dataBase {
  public:
    const std::vector<Character>& characters() const { return m_characters; }

  private:
    void onEnter() override {
        for (const auto& suit : config_tables->all<config::FashionSuit>()) {
            const Row character = getTableConfig("character_detail")[suit.character_id];
            // Characters are listed once, in the order of their first suit: suits of characters 5,
            // 7 and 5 give two entries. The list isn't cleared on entering, and this test also
            // keeps a second entry from doubling it.
            const bool known = std::ranges::find(m_characters, suit.character_id, &Character::characterID) !=
                               m_characters.end();
            if (character && !known) m_characters.push_back({character["name"_k].text(), suit.character_id});
        }
    }

    std::vector<Character> m_characters;
};

class View : public PopOf<Model> {
    void onCreate() override {
        window(richText("fashion_search_by_card_name"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        auto button = get<eng::Widget>("btn_search");
        // Disabled until a row is clicked, because the button's handler uses the selected row as
        // an index into the characters without checking it.
        button->setEnabled(false);
        auto list = get<eng::List>("list_content");
        list->onRender([this](int index, eng::Component& row) {
            row.setTitle(model().characters()[index].characterName);
        });
        // The handlers capture plain pointers, so they don't share ownership of the widgets they
        // use.
        list->onClickItem([button = button.get()](int, eng::Component&) { button->setEnabled(true); });
        list->setCount([this] { return std::ssize(model().characters()); });
        button->onClick([this, list = list.get()] {
            post(Msg::Search, model().characters()[list->selected()].characterID);
        });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Search, [this](const Value& character) {
            // The id goes out under the name "fashion" before this window closes.
            updateMsg("SearchResult"_k, character, "fashion");
            closeView();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Fashion", .component = "Search", .transfer = true});
}

}  // namespace app::ui::fashion::search

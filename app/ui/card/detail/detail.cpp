// The record of a character: who it is, what it can do, and what the player has spent on it.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/calendar.h"
#include "engine/ui/ui.h"

namespace app::ui::card::detail {

namespace {

constexpr int LAST_ATTRIBUTE = 10;  // those above are no fighting attributes

// The table row describes the character whether or not the player has it; the player's own record
// adds to that. Each reader of `data` therefore has to cope with an empty map.
struct Model : dataBase {
    Value data = Value::map();  // empty: the player lacks the character
    Row config;

    bool owned() const { return !data.empty(); }
    // The table holds pairs of an attribute's number and its base value. The limit is included: 10
    // is shown, 11 is not.
    std::vector<Value> attributes() const {
        std::vector<Value> shown;
        for (const Value& pair : config["attr"_k].items())
            if (pair[0].integer() <= LAST_ATTRIBUTE) shown.push_back(pair);
        return shown;
    }
    // An owned character shows its current value, found under the attribute's name. Without a map
    // of own values the base value of the table stands in, which is the case for a character the
    // player lacks.
    Value valueOf(const Value& attribute, const Row& row) const {
        const Value& own = data["propertys"_k];
        return own.isMap() ? Value(own.num(Key(row["attrName"_k].text()))) : attribute[1];
    }

  private:
    void onEnter() override {
        const std::string id = params().text("cardID"_k);
        config = getTableConfig("character_detail")[id];
        // Without a record `data` keeps its empty map, and that is what owned() tests.
        if (const Value& record = game_data->player->getCardByID(id); !record.isNone()) data = record;
    }
};

class View : public PopOf<Model> {
    void onCreate() override {
        postOnClick("btn_close", MSG_CLOSE);
        u_view->transition("in").play();
        const Row& config = model().config;
        const Value& data = model().data;
        write("lb_name", config["name"_k].text());
        write("lb_aliases", config["aliases"_k].text());
        write("lb_story", config["story"_k].text());
        get<eng::Picture>("sp_country")
            ->setUrl("res/icon/character_country_sign_" + config["country"_k].text() + ".png");
        // The time of getting the character, or a text that the player does not have it yet.
        write("lb_time", data.has("_create_ts"_k)
                             ? eng::formatTime(data.num("_create_ts"_k), "%Y/%m/%d %H:%M")
                             : _("card_not_got"));
        // A character without a record is shown with one star.
        get<eng::Component>("stars")->controller("stars").select(data.integer("star"_k, 1));
        if (const Quality* quality = qualityOf(config["quality"_k].integer()))
            get<eng::Text>("lb_quality")->setText(inColor(quality->onPaper, quality->name));
        // The realm table is keyed by country and level: country 2 at level 3 gives "2_3". Without
        // a record the level is 1, hence "2_1".
        const std::string realm = config["country"_k].text() + "_" + data.text("stratum_level"_k, "1");
        write("lb_realm", getTableConfig("stratum")[realm]["name"_k].text());
        showAttributes();
        get<eng::Widget>("spent")->setVisible(model().owned());
        // What follows reads amounts from the player's record, so it is left out along with the
        // hidden panel.
        if (!model().owned()) return;
        showSpent("row_skill", rules::readGoodsList(data["level_consume"_k]));
        showSpent("row_star", rules::readGoodsList(data["star_consume"_k]));
        // Experience is no list of goods. An empty list makes the row's label visible, and the
        // label then takes the number. With nothing spent it keeps the text it has from the
        // design.
        showSpent("row_exp", {});
        if (const std::int64_t exp = data.integer("exp_consume"_k); exp > 0)
            write("row_exp/lb_none", util::shortNumberCombat(exp));
    }

    void write(const char* label, const std::string& text) { get<eng::Text>(label)->setText(text); }

    void showAttributes() {
        auto list = get<eng::List>("list_attr");
        // The renderer keeps its own copy of the filtered pairs, so an index is a place in that
        // list and not in the table's. The count below comes from the same filter and must go on
        // doing so.
        list->onRender([this, attributes = model().attributes()](int index, eng::Component& row) {
            const Value& attribute = attributes[index];
            const Row design = getTableConfig("base_attr")[static_cast<int>(attribute[0].integer())];
            row.setIcon(design["icon"_k].text());
            row.setTitle(design["name"_k].text());
            row.get<eng::Text>("lb_value")->setText(model().valueOf(attribute, design).text());
        });
        list->setCount([this] { return std::ssize(model().attributes()); });
    }

    void showSpent(const char* name, const std::vector<rules::Goods>& spent) {
        auto row = get<eng::Component>(name);
        // The label and the cells take turns: it shows just when there are no goods.
        row->get<eng::Widget>("lb_none")->setVisible(spent.empty());
        auto cells = row->get<eng::List>("cells");
        // The goods are copied into the renderer, because the callers pass temporaries that are
        // gone once the call is over, while rows may be drawn later.
        cells->onRender([spent](int index, eng::Component& cell) {
            createMaterial(spent[index], *cell.get<eng::Component>("cell"), {.hideName = true});
        });
        cells->setCount(std::ssize(spent));
    }
};

class Control : public ControlOf<Model, View> {
    // The character screen answers this by taking back the room it made, even while it is busy.
    void onDestroy() override { updateMsg("CardDetailDestroy"_k, {}, "card"); }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "Card", .component = "Detail"}); }

}  // namespace app::ui::card::detail

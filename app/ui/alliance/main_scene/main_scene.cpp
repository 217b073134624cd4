// The grounds of the player's alliance: five buildings, each with a screen of its own, and the holders of its
// titles before them.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/scene/action.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::main_scene {

namespace {

// Named once because it serves twice: as an entry of BUILDINGS and as what Control looks for to
// see whether that screen is already open.
constexpr const char* TREASURE_MINE_SCREEN = "alliance_mine";
// The treasure mine opens once the server has told what is there.
constexpr int TREASURE_MINE = 3;
// The index is the building's number. It picks the widgets "btn0" to "btn4" and "plate0" to
// "plate4" and is what a click posts, so the order has to match the component, and TREASURE_MINE
// has to stay the index of TREASURE_MINE_SCREEN.
constexpr const char* BUILDINGS[] = {"alliance.warehouse", "alliance.mine", "alliance.mine_god",
                                     TREASURE_MINE_SCREEN, "alliance.shop"};
constexpr int HOLDERS = 5;

class Model : public dataBase {
  public:
    // The place isn't checked: it must be from 0 to HOLDERS - 1.
    const Value& holder(int place) const { return scene_data[place]; }

  private:
    void onCreate() override { getData("get_guild_title_fashions"); }
    void onEnter() override { initGameData(data()); }
    void initGameData(const Value& holders) {
        // The answer is keyed by the place written as text, "0" to "4".
        for (int place = 0; place < HOLDERS; ++place) scene_data[place] = holders[std::to_string(place)];
    }

    std::array<Value, HOLDERS> scene_data;
};

class View : public PopOf<Model> {
  public:
    void refreshUI() {
        for (int place = 0; place < HOLDERS; ++place) showHolder(place, model().holder(place));
    }

  private:
    void onCreate() override {
        postOnClick("btn_back", MSG_CLOSE);
        m_hall = get<eng::Component>("hall");
        placeGrounds();
        // Both the width of the contents and the scroll offset follow from the hall's width, so
        // they are worked out again whenever it changes.
        m_hall->onSize([this] { placeGrounds(); });
        if (auto grounds = createAnim("XM-xianmen-dating")) {
            grounds->play("animation", true);
            m_hall->get<eng::Picture>("grounds")->setContent(grounds);
        }
        for (int building = 0; building < static_cast<int>(std::size(BUILDINGS)); ++building)
            prepareBuilding(building);
        game_data->reddotData->registerButtonWithKey(
            m_hall->get<eng::Widget>("plate" + std::to_string(TREASURE_MINE)), ui_const::RD_BAOZANG);
    }

    // The screen of a tablet is narrower than the grounds: there they scroll, from the middle.
    void placeGrounds() {
        constexpr float width = 1334;
        const float room = m_hall->width();
        // At most one of the two offsets differs from 0. A room of 1600 moves the grounds to x =
        // (1600 - 1334) / 2 = 133 and scrolls nothing; a room of 1024 leaves them at 0, keeps the
        // contents 1334 wide and scrolls by (1334 - 1024) / 2 = 155.
        m_hall->get<eng::Widget>("place")->setX(std::max(0.f, (room - width) / 2));
        m_hall->scroll().setItemsSize({std::max(width, room), m_hall->height()});
        m_hall->scroll().setOffset({std::max(0.f, (width - room) / 2), 0});
    }

    void prepareBuilding(int building) {
        constexpr float PRESSED = 0.8f;
        const std::string number = std::to_string(building);
        auto button = m_hall->get<eng::Widget>("btn" + number);
        auto plate = m_hall->get<eng::Widget>("plate" + number);
        // Takes a scale and returns the handler that applies it, so one lambda serves pressing,
        // releasing and cancelling.
        auto scaleTo = [plate = plate.get()](float scale) {
            return [plate, scale] { plate->setScale(scale); };
        };
        button->onTouchBegin(scaleTo(PRESSED));
        button->onTouchEnd(scaleTo(1));
        // Without this a cancelled touch would leave the plate at the pressed scale.
        button->onTouchCancel(scaleTo(1));
        button->onClick([this, building, plate = plate.get()] {
            // The plate swells and comes back to exactly 1, so repeated clicks don't add up.
            plate->run(eng::sequence(eng::scaleTo(0.12f, 1.08f), eng::scaleTo(0.1f, 1)));
            post("skipToView"_k, building);
        });
    }

    void showHolder(int place, const Value& holder) {
        const std::string number = std::to_string(place);
        const std::string name = holder.text("role_name"_k);
        auto label = m_hall->get<eng::Text>("lb_name" + number);
        // An empty name means that nobody holds the title: a grey placeholder then stands in for
        // it.
        label->setText(name.empty() ? _("alliance_name_emp") : name);
        label->setColor(name.empty() ? eng::Color{149, 149, 149} : eng::Color{255, 247, 203});
        const bool dressed = holder.has("fashion_ids"_k);
        // Place 0 is passed over, so no "empty0" is ever looked up.
        if (place > 0) m_hall->get<eng::Widget>("empty" + number)->setVisible(!dressed);
        // Setting nullptr matters on a later refresh: it takes away the figure of a holder who has
        // gone.
        m_hall->get<eng::Picture>("figure" + number)->setContent(dressed ? figureOf(holder) : nullptr);
    }
    static eng::Ref<eng::Node> figureOf(const Value& holder) {
        constexpr float SCALE = 0.8f, FEET = -250;
        const Value& gender = holder["gender"_k];
        auto figure = fashion_utils::createFashionNode({}, gender);
        figure->setScale(SCALE);
        figure->setPosition(0, FEET);
        fashion_utils::resetAndReplaceFashion(*figure, holder["fashion_ids"_k], gender);
        // Scale and offset stay on the inner node; the picture gets a plain stand around it.
        auto stand = eng::make<eng::Node>();
        stand->add(figure);
        return stand;
    }

    eng::Ref<eng::Component> m_hall;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("skipToView"_k, [this](const Value& building) { enter(building.integer()); });
        on("map_data_s2c"_k, [this](const Value& mines) {
            // The same message can arrive while the mine is already open; then no second screen is
            // put on top.
            if (!rootController->find(TREASURE_MINE_SCREEN)) openView(TREASURE_MINE_SCREEN, mines);
        });
    }
    void onEnter() override {
        // The alliance's record is asked for on entering, but the holders are drawn at once from
        // the model, without waiting for it.
        req_guild_info();
        view().refreshUI();
    }
    void onDestroy() override { forgetAlliance(name()); }

    void req_guild_info() { model().getNetData("guild_info", AllianceData::own()); }
    void enter(std::int64_t building) {
        // Nothing opens here: the request goes out, and the handler of "map_data_s2c" opens the
        // screen with the answer.
        if (building == TREASURE_MINE) return model().sendToServer(proto::guildmine_enter_guild_mine);
        // Numbers outside the table are ignored.
        if (building >= 0 && building < std::ssize(BUILDINGS)) openView(BUILDINGS[building]);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "AllianceHall", .component = "Main_scene", .covers = true});
}

}  // namespace app::ui::alliance::main_scene

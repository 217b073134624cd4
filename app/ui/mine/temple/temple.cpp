// A temple or gate of the world map, with the monsters and runes around it.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/guild_flag.h"
#include "app/ui/mine/detail/view.h"
#include "app/ui/mine/temple/slot.h"
#include "app/ui/ui_effect.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/rally.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"
#include "engine/scene/shapes.h"

namespace app::ui::mine::temple {

namespace {

enum class Msg { OpenBuilding };

using namespace ui_const;

// The building in the middle: what it is, whose it is, and what happens to it.
class Temple {
  public:
    // Without the animation m_status stays null and the loader empty; show() checks for that and
    // still draws the rest.
    explicit Temple(eng::Ref<eng::Component> component) : m_component(std::move(component)) {
        m_status = createAnim("zhuangtai");
        if (!m_status) return;
        m_status->setScale(1.2f);
        m_component->get<eng::Picture>("loader_status")->setContent(m_status);
    }

    void show(const Value& record, const TempleKind& kind) {
        // A conflict outranks protection, and a gate doesn't show protection. A temple with
        // is_guild_conflict 0 and protect_cd 30 gets "baohu", a gate with the same record gets
        // nullptr and its sign is hidden.
        const char* state = record.integer("is_guild_conflict"_k) == 1         ? "zhandou"
                            : record.num("protect_cd"_k) > 0 && !kind.isDoor() ? "baohu"
                                                                               : nullptr;
        if (m_status) m_status->setVisible(state != nullptr);
        // show() runs again with each update, so the animation starts over just when the state
        // differs from the one playing.
        if (m_status && state && m_status->playing() != state) m_status->play(state, true);

        m_component->get<eng::Picture>("loader_icon")
            ->setUrl(res_utils::getImage(kind.row["build_icon"_k].text()));
        m_component->controller("type").select(kind.isDoor() ? 0 : 1);
        m_component->get<eng::Text>("lbl_temple_level")->setText(kind.row["temple_lv"_k].text());

        const bool owned = record.num("own"_k) != 0;
        const std::string name = kind.row["name"_k].text();
        // An owner with the short name ABC turns "North" into "[ABC]North"; without an owner the
        // plain name stands.
        m_component->get<eng::Text>("lbl_temple_owner")
            ->setText(owned ? "[" + record.text("guild_short_name"_k) + "]" + name : name);
        auto frame = m_component->get<eng::Picture>("loaer_temple_guild_icon");
        frame->setVisible(owned);
        // The old flag stays in the hidden frame until the next owner's flag replaces it.
        if (!owned) return;
        // The holder is the loader's content, and the flag's offset and scale count within it.
        auto holder = eng::make<eng::Node>();
        auto flag = getFlagNode(record.text("guild_icon"_k));
        flag->setScale(0.4f);
        flag->setPosition(0, 24);
        holder->add(flag);
        frame->setContent(holder);
    }

    const eng::Ref<eng::Component>& component() const { return m_component; }

  private:
    eng::Ref<eng::Component> m_component;
    eng::Ref<eng::Skeleton> m_status;
};

// Draws the building and, for a temple, its slots. Control calls in with position numbers, and a
// number without a slot is passed over in silence, because places can be missing from the layout
// or not made yet.
class View : public PopOf<Model> {
  public:
    // Can be called as often as the data changes: the building is redrawn, and createMonsters()
    // refreshes the slots that exist instead of making them again.
    void showTemple() {
        m_temple->show(model().getTempleData(), m_kind);
        if (m_kind.isTemple()) createMonsters();
    }
    void updateCaijiStatus(int number, bool gathers) {
        if (const auto slot = m_slots.find(number); slot != m_slots.end())
            slot->second->setGathering(gathers);
    }
    void gotRunesMoveEffect(int number);
    // Lets a monster go on after the tap on it froze it, see the click handler in Slot.
    void resetMonsterAI(int number) {
        if (const auto slot = m_slots.find(number); slot != m_slots.end()) slot->second->release();
    }

  private:
    void onCreate() override;
    void setDoorImg();
    void place();
    void addLight();
    void createMonsters();

    TempleKind m_kind{""};
    eng::Ref<eng::Component> m_map;
    std::unique_ptr<Temple> m_temple;
    // By position number. A slot's click handler holds its address, so the slots live behind
    // pointers and stay where they are.
    std::map<int, std::unique_ptr<Slot>> m_slots;
};

void View::onCreate() {
    // Comes first, because the cliffs, the placing and the light below all depend on the kind.
    m_kind = model().kind();
    m_map = get<eng::Component>("com_map");
    detail::setBackgroundImg(*m_map, model().getCurrentArea());
    get<eng::Text>("test_lbl_block_id")->setVar("block_id", model().blockId());
    postOnClick("btn_close", MSG_CLOSE);

    m_temple = std::make_unique<Temple>(createObject("Mine", "com_temple"));
    const auto& building = m_temple->component();
    building->setName("buildingComponent");
    postOnClick(building, Msg::OpenBuilding);
    m_map->add(building);
    if (m_kind.isDoor()) setDoorImg();
    // Needs m_temple, so it follows the making of the building; no slots exist yet at this first
    // call.
    place();
    u_view->onSize([this] { place(); });
    // Light and wandering are for temples alone, so other kinds run no timer.
    if (!m_kind.isTemple()) return;
    addLight();
    // Slot::tick() isn't told how much time has passed, so the monsters' pace depends on this
    // rate.
    u_view->every(1.0 / rules::Wanderer::TICKS_A_SECOND, [this](double) {
        for (const auto& [number, slot] : m_slots) slot->tick();
    });
}

// Two cliffs leave only the gate open.
void View::setDoorImg() {
    for (const char* number : {"1", "2"})
        m_map->get<eng::Picture>(std::string("door_loader_") + number)
            ->setUrl(std::string("ui://Mine/mine_map_mountian_") + number + "_" +
                     std::to_string(model().getCurrentArea()));
    m_map->get<eng::Widget>("door_loader_1")->setOrder(1);
}

// Runs at creation and after each change of size. Building and cliffs keep fixed distances from
// the middle: on a screen of 1000 by 600 the first cliff stands at 607, 297. The slots aren't
// moved here; they start wandering anew from where their components are now.
void View::place() {
    const eng::Size screen = eng::context().director->size();
    const auto fromMiddle = [&](eng::Widget& widget, float x, float y) {
        widget.setXY(screen.width / 2 + x, screen.height / 2 + y);
    };
    fromMiddle(*m_temple->component(), 0, 0);
    for (const auto& [number, slot] : m_slots) slot->settle();
    if (!m_kind.isDoor()) return;
    fromMiddle(*m_map->get<eng::Widget>("door_loader_1"), 107, -3);
    fromMiddle(*m_map->get<eng::Widget>("door_loader_2"), -501, -254);
}

// The lower effect's action joins show_light and temple_lv, so "a" at level 2 plays "a2"; the
// upper one plays "a" at any level. Orders -1 and 10 put them on either side of the building's
// children of order 0. A missing animation is skipped, and the other still shows.
void View::addLight() {
    const std::string light = m_kind.row["show_light"_k].text();
    const auto& building = *m_temple->component();
    const auto add = [&](const char* name, const std::string& action, float y, int order) {
        auto effect = createAnimation(name, {.action = action, .folder = "anim_effect/mine"});
        if (!effect) return;
        // The y given counts upwards from the building's middle: with a height of 200, -50 becomes
        // -150, which is 50 below the middle.
        effect->setPosition(building.width() / 2, y - building.height() / 2);
        m_temple->component()->add(effect, order);
    };
    add("shenmiao_fazhen", light + m_kind.row["temple_lv"_k].text(), -50, -1);
    add("shenmiao_guang", light, 100, 10);
}

void View::createMonsters() {
    const auto layer = get<eng::Component>("monsterViewLayer");
    for (const PositionRef& position : model().getMonsterList()) {
        // Looking up a new number puts an empty pointer into the map, which the code below has to
        // fill or erase.
        std::unique_ptr<Slot>& slot = m_slots[position->number()];
        if (slot) {
            slot->refresh();
            continue;
        }
        // The layout's places count from 0 and the positions from 1, so position 1 stands at "m0".
        const auto place = layer->find<eng::Component>("m" + std::to_string(position->number() - 1));
        if (!place) {
            // An empty entry left here would be followed as a null pointer by the loops in place()
            // and onCreate().
            m_slots.erase(position->number());
            continue;
        }
        slot = std::make_unique<Slot>(place, position, [this, position] {
            // The kind is asked at the time of the tap, so a place that has turned from monster to
            // rune opens the right pop-up without a new handler.
            post(position->isRune() ? "clickrunes"_k : "clickmonster"_k, Value::object(position));
        });
    }
}

// The rune comes forward out of the dark, then flies to the player's own corner.
void View::gotRunesMoveEffect(int number) {
    const auto slot = m_slots.find(number);
    const PositionRef position = model().positionAt(number);
    // The slot tells where the flight starts and the position which rune it is, so both must be
    // there.
    if (slot == m_slots.end() || !position) return;
    constexpr float DARK = 178.f / 255;
    const eng::Size screen = eng::context().director->size();
    auto shade = eng::make<eng::ColorLayer>(eng::Color{0, 0, 0}, screen);
    // The layer reaches upwards from its lower left corner while the view's zero is at the top, so
    // it is lowered by a whole screen.
    shade->setPosition(0, -screen.height);
    shade->setOpacity(0);
    u_view->add(shade, 5);
    // The shade stays dark until 0.4 + 1.2 = 1.6 seconds, just when the figure ends its flight:
    // 0.25 + 0.05 + 0.8 + 0.5. Both sequences end by disposing of their node, so nobody has to
    // keep them.
    shade->run(
        eng::sequence(eng::fadeTo(0.4f, DARK), eng::delay(1.2f), eng::fadeTo(0.35f, 0), eng::disposeNode()));

    // A second figure, apart from the slot's own, so that it can lie on the view above the shade,
    // with order 6 over 5. Without it the shade still comes and goes.
    auto figure = runeFigure(position->config);
    if (!figure) return;
    const auto& component = *slot->second->component();
    figure->setPosition(eng::atXY(component.x() + 50, component.y() + 50));
    u_view->add(figure, 6);
    figure->run(eng::sequence(eng::scaleTo(0.25f, 1.5f), eng::scaleTo(0.05f, 1.4f), eng::delay(0.8f),
                              eng::together(eng::scaleTo(0.5f, 1), eng::moveTo(0.5f, eng::atXY(50, 110))),
                              eng::fadeOut(0.5f), eng::disposeNode()));
}

// Passes messages on to the model and the view. The model is changed first and show() called after
// it, since the view draws from what the model holds.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::OpenBuilding, [this] {
            openView("mine.temple.pop",
                     Value::map({{"block", model().blockId()}, {"templeData", model().getTempleData()}}));
        });
        on("clickmonster"_k,
           [this](const Value& position) { openPosition("mine.temple.monster_pop", position); });
        on("clickrunes"_k, [this](const Value& position) {
            // While the rune is being gathered a tap gives a tip instead of the pop-up; a place
            // not heard of yet counts as not gathered.
            if (m_gathering[position.object<Position>()->number()]) return addMoveTips(_("mine_runes_tip1"));
            openPosition("mine.temple.runes_pop", position);
        });
        // The other half of the freeze on a tap: without this message the monster would not be
        // released.
        on("MONSTER_POP_CLOSE"_k, [this](const Value& number) { view().resetMonsterAI(number.integer()); });
        on(MSG_WILD::TEMPLE, [this](const Value& message) {
            const Value& record = message["temple_map_data"_k];
            // Records of other temples are dropped here, before they could overwrite this one's
            // data.
            if (record.text("tid"_k) != model().blockId()) return;
            model().setTempleData(record);
            show();
            updateMsg("update"_k, record, "mine.temple.queue");
        });
        for (const char* changed : {UI_EVENT::WS_CONNECT_SUCCESS, EVENT_GUILD_CHANGED})
            on(changed, [this] {
                // Asks for this temple's map again after a new connection or a change of guild;
                // nothing is redrawn until data arrives.
                model().sendToServer(proto::wild_enter_temple_map,
                                     Value::map({{"temple_id", model().blockId()}}));
            });
        on(MSG_WILD::SYNC_RUNES_STATUS, [this](const Value& status) {
            gathering(status.integer("position_id"_k), status.integer("status"_k) == 1);
        });
        on(MSG_GA::GA_Created, [this](const Value& rally) {
            // The record is passed twice: to find the place, and as the rally it now has. A
            // cancelled one passes an empty value instead, and whose rally it was isn't asked.
            if (Rally::read(rally).isOwn()) rallyChanged("created", rally, rally);
        });
        on(MSG_GA::GA_Cancel, [this](const Value& rally) { rallyChanged("cancel", rally, {}); });
    }

    void onEnter() override {
        show();
        // Counts down in the model alone; this timer doesn't redraw the view.
        setTimer(1, [this](double) { model().countDown(); });
    }
    void onDestroy() override { updateMsg("mineDetailClose"_k, model().blockId(), "mine"); }

    void show() {
        view().showTemple();
        updateMsg("update"_k, model().getTempleData(), "mine.temple.pop");
    }

    void openPosition(const char* screen, const Value& position) {
        openView(screen, Value::map({{"monsterInfo", position}, {"blockID", model().blockId()}}));
    }

    // The rune flies when a status goes from gathering to not gathering. True and then false
    // starts the flight, while a false that comes first, or a second one, just hides the bar.
    void gathering(int number, bool gathers) {
        view().updateCaijiStatus(number, gathers);
        if (std::exchange(m_gathering[number], gathers) && !gathers) view().gotRunesMoveEffect(number);
    }

    void rallyChanged(const char* type, const Value& record, const Value& now) {
        // Read from record and not from now, which is empty after a cancel and could not tell the
        // place.
        const Rally rally = Rally::read(record);
        const PositionRef position = model().positionAt(rally.slot());
        if (rally.block() != model().blockId() || !position) return;
        // Must come before show(), which lets the slots read their positions again.
        position->setRally(now);
        show();
        updateMsg("GA_STATUS_CHANGED"_k, Value::map({{"type", type}, {"ga_info", record}}),
                  "mine.temple.monster_pop");
    }

    std::map<int, bool> m_gathering;  // runes, by place
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Mine",
                                           .component = "Detail",
                                           .hud = {"l", "lb", "rb", "rt", "r1", "r2", "r3"},
                                           .covers = true});
}

}  // namespace app::ui::mine::temple

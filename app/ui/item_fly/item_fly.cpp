// Goods fly from where they were won to their places in the HUD, whose currency bar counts up as the first
// one arrives.
#include "app/ui/item_fly.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/ui/hud_targets.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "app/utils/ui_const.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"
#include "engine/ui/ui.h"

namespace app::ui::item_fly {

namespace {

using namespace rules::GOODS_TYPE;
using ui_const::TYPE_DAILY_SCORE;

// The name by which both classes below address the HUD, and by which the Control checks that it is
// there.
const char* const HUD = "widget";

class Model : public dataBase {
  public:
    const ItemFly& fly() const { return m_fly; }

  private:
    void onCreate() override {
        // Parsed once. The Control takes the entries from this copy and the View the times, so
        // both work on the same request.
        m_fly = ItemFly::read(params());
        getData();
    }
    ItemFly m_fly;
};

// Launches the pictures and counts them down. When the last one has arrived it posts
// "closeAction", which the Control answers by closing the screen.
class View : public PopOf<Model> {
  public:
    View() { m_layerScreen = ui_const::Layer_FLY; }

    // Sends some pictures of the goods on their way to a point of the world.
    void start(const FlyEntry& entry, eng::Vec2 end) {
        const rules::Goods& goods = entry.item;
        const ItemFly& times = model().fly();
        if (goods.type == TYPE_CURRENCY) {
            // Large sums get fewer pictures: 1000 coins send six icons, 1001 send three.
            const int count = goods.count > 1000 ? 3 : 6;
            for (int i = 1; i <= count; ++i) launch(icon(goods), i, entry.start_pos, end, times, true);
        } else if (goods.type == TYPE_ITEM) {
            // Up to five pieces fly one by one, and from six on there are seven cells: a count of
            // 5 gives 5, a count of 6 gives 7. A count of 0 launches nothing, which start() in the
            // Control notices through flies().
            const std::int64_t count = goods.count > 5 ? 7 : goods.count;
            for (int i = 1; i <= count; ++i) launch(cell(goods), i, entry.start_pos, end, times);
        } else if (goods.type == TYPE_DAILY_SCORE) {
            addPackage("ui/Daily");
            // The empty braces stand for a default ItemFly, so this icon takes 0.2 and 0.8 seconds
            // whatever times the request carries.
            launch(createObject("Daily", "pfb_daily_score_icon"), 1, entry.start_pos, end, {});
        } else if (goods.type == TYPE_TEQUANDIAN) {
            // One icon whatever the count, drawn with the currency's picture. endOf() knows no
            // place in the HUD for this type, so such an entry needs an end_pos of its own.
            launch(icon({TYPE_CURRENCY, rules::PRIVILEGE_POINTS}), 1, entry.start_pos, end, times);
        }
    }
    bool flies() const { return m_flying > 0; }

  private:
    void onCreate() override {
        consumeTouch(false);
        m_world = eng::make<eng::Node>();
        // Moves the origin down by one screen height, so that a child whose y equals the height
        // lies at 0 in u_view. Starts and ends can then be set as world points without converting
        // each.
        m_world->setPosition(0, -eng::context().director->size().height);
        u_view->add(m_world);
    }

    // Both as large as what they fly to.
    static eng::Ref<eng::Node> icon(const rules::Goods& currency) {
        auto icon = eng::make<eng::Sprite>(res_utils::getIcon(getItemCfg(currency).icon));
        icon->setScale(0.5f);
        return icon;
    }
    static eng::Ref<eng::Node> cell(const rules::Goods& item) {
        return createMaterial(item, {.hideName = true, .hideNum = true, .scale = 0.4f, .notip = true});
    }

    // They scatter first, then they leave one after another.
    void launch(const eng::Ref<eng::Node>& picture, int index, eng::Vec2 start, eng::Vec2 end,
                const ItemFly& times, bool pulses = false) {
        using namespace eng;
        // Leaves before the picture is counted. A counted picture that never flew would keep
        // m_flying above 0 and the screen open.
        if (!picture) return;
        if (auto widget = std::dynamic_pointer_cast<Widget>(picture)) widget->setPivot({0.5f, 0.5f}, true);
        // The picture sits in a node of its own that is moved and scaled in its place. An icon
        // keeps its scale of 0.5 that way: the pulse to 1.3 shows it at 0.65, and the return to 1
        // at 0.5 again.
        auto flyer = make<Node>();
        flyer->setTouchable(false);
        flyer->add(picture);
        flyer->setPosition(start);
        m_world->add(flyer);
        ++m_flying;
        // With the default times picture 3 scatters for 0.2 seconds, waits 0.2 and travels 0.8, so
        // it is there after 1.2 seconds. A currency then pulses for another 0.2 before arrived()
        // is called. The node is disposed of last, after the count has gone down.
        flyer->run(sequence(moveBy(times.first_T, scatter(index), ease::backOut),
                            delay(static_cast<float>(index - 1) * 0.1f),
                            moveTo(times.sec_T, end, ease::quadIn),
                            pulses ? sequence(scaleTo(0.1f, 1.3f), scaleTo(0.1f, 1)) : delay(0),
                            call([this] { arrived(); }), disposeNode()));
    }

    // Four in turn go to the four sides.
    static eng::Vec2 scatter(int index) {
        // Indices start at 1, so the first picture goes to {-1, -1} and the fourth, with remainder
        // 0, to {1, 1}. The fifth shares its side with the first, but each axis draws its own
        // distance, which keeps them apart as a rule.
        constexpr eng::Vec2 sides[] = {{1, 1}, {-1, -1}, {1, -1}, {-1, 1}};
        const eng::Vec2 side = sides[index % 4];
        auto distance = [] { return static_cast<float>(eng::context().random->range(10, 30)); };
        return {side.x * distance(), side.y * distance()};
    }

    // The first arrival of the whole request starts the HUD's counting, whichever entry it belongs
    // to, and the last one asks for the screen to be closed.
    void arrived() {
        if (!m_arrived) updateMsg("updateCurrencyJump"_k, {}, HUD);
        m_arrived = true;
        if (--m_flying == 0) post("closeAction"_k);
    }

    eng::Ref<eng::Node> m_world;
    // Pictures launched and not yet arrived, over all entries together.
    int m_flying = 0;
    bool m_arrived = false;
};

class Control : public ControlOf<Model, View> {
  public:
    Control() { m_takesPartInHud = false; }

  private:
    void onCreate() override {
        // The HUD's answer to the question sent in onEnter(); the flight starts from here when
        // there is a HUD.
        on("getWidgetView"_k, [this](const Value& answer) { start(answer.object<HudTargets>().get()); });
        on("closeAction"_k, [this] { closeView(); });
    }

    void onEnter() override {
        // Without a HUD, entries that bring their own end_pos can still fly.
        if (!rootController->hasChild(HUD)) return start(nullptr);
        // At once: a HUD that is about to close still answers.
        const Value asks = Value::map({{"screen", name()}, {"alias", model().getAlias()}});
        updateMsg("getWidgetView"_k, asks, HUD, {}, true);
    }

    // All fly or none. Where none does, the HUD is still to show what was won, and nothing would end the
    // screen.
    void start(const HudTargets* hud) {
        // Finds the end of every entry before anything is launched, so that a missing one can
        // still call the whole flight off.
        const std::vector<FlyEntry>& entries = model().fly().data_list;
        std::vector<eng::Vec2> ends;
        for (const FlyEntry& entry : entries)
            if (auto end = endOf(entry, hud)) ends.push_back(*end);
        // An entry without an end adds nothing to ends, so equal sizes mean that ends[i] belongs
        // to entries[i]. Three entries with two ends launch nothing.
        if (ends.size() == entries.size())
            for (std::size_t i = 0; i < ends.size(); ++i) view().start(entries[i], ends[i]);
        else if (hud)
            log::error("no fly end pos");
        // Also false after a full match if nothing was launched: an empty list, counts of 0 or
        // pictures that could not be made.
        if (view().flies()) return;
        updateMsg("updateCurrencyJump"_k, {}, HUD);
        closeView();
    }

    // An entry's own end_pos goes before the HUD's places, and it is the one way to get an end
    // when hud is null.
    static std::optional<eng::Vec2> endOf(const FlyEntry& entry, const HudTargets* hud) {
        const bool toBag = entry.item.type == TYPE_ITEM || entry.item.type == TYPE_DAILY_SCORE;
        if (entry.end_pos) {
            const float screen = eng::context().director->size().height;
            // For the bag's goods y counts from the upper edge, so the height is added to make it
            // a world point: -100 on a screen 640 high becomes 540.
            return toBag ? *entry.end_pos + eng::Vec2{0, screen} : *entry.end_pos;
        }
        if (!hud) return std::nullopt;
        if (toBag) return hud->bag;
        constexpr int firstInBar = 3;
        // Currency 3 has place 0 and currency 7 place 4. An id below 3 turns into a huge unsigned
        // number, so the one comparison with the size keeps out ids on both sides.
        const auto place = static_cast<std::size_t>(entry.item.id - firstInBar);
        if (entry.item.type == TYPE_CURRENCY && place < hud->currencies.size()) return hud->currencies[place];
        return std::nullopt;
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>(); }

}  // namespace app::ui::item_fly

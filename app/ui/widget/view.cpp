/*
 * Puts the HUD together and is its only link to the controller: it makes the parts, gives each its
 * panel, and turns their callbacks into posted messages. place() fits the whole to the screen, at
 * the start and after each change of size. The last methods tell other screens where buttons and
 * currency icons are when their panels are at rest, by taking off the distance Panels reports.
 */
#include "app/ui/widget/view.h"

#include "app/frame/root_controller.h"
#include "app/utils/rich_text.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::widget {

namespace {

constexpr float BUTTON_COLUMN = 548, CHAT_ENDS = 660;
constexpr double HOME_RESTS = 0.2, TASK_RESTS = 1;  // seconds in which further taps do nothing

void onClickWithRest(double seconds, const eng::Ref<eng::Button>& button, std::function<void()> tapped) {
    // The click handler and the timer share the flag, hence the shared pointer. The button is held
    // by plain pointer, since a counted one inside its own handler would keep it alive.
    button->onClick(
        [seconds, button = button.get(), tapped = std::move(tapped), rests = std::make_shared<bool>(false)] {
            // A tap during the rest is dropped and does not lengthen it: with a rest of 1 second,
            // taps at 0, 0.4 and 1.1 seconds count as the first and the third.
            if (std::exchange(*rests, true)) return;
            button->after(seconds, [rests] { *rests = false; });
            tapped();
        });
}

}  // namespace

View::View() { m_layerScreen = ui_const::Layer_WIDGET; }

void View::onCreate() {
    // Touches beside the buttons are the scene's.
    consumeTouch(false);
    getRootView()->onClick(nullptr);
    place();
    // The callback uses `this`, so it is tied to the life of the view's component.
    eng::context().director->onResize([this] { place(); }, u_view->life().alive());

    auto tells = [this](Key message) { return [this, message] { post(message); }; };
    auto panel = [this](const char* name) { return get<eng::Component>(name); };
    // m_teams is made further down. The callback reads it only when the team panel is about to
    // open, which happens in a timer step and not in this constructor call.
    m_panels = std::make_unique<Panels>(u_view, [this] { return m_teams->hasTeams(); });
    m_currencies =
        std::make_unique<CurrencyBar>(*panel("pfb_rt"), [this](int place) { post("currency"_k, place); });
    m_nameCard = std::make_unique<NameCard>(*panel("pfb_lt"), [this](Key message) { post(message); });
    m_buffs = std::make_unique<BuffIcons>(*panel("pfb_lt"));
    m_teams = std::make_unique<TeamPanel>(panel("pfb_r2"), tells("teamlist"_k),
                                          [this](int row) { post("ClickTeam"_k, row); });
    m_chat = std::make_unique<ChatPreview>(panel("pfb_lb"), tells("chat"_k));
    m_warning =
        std::make_unique<WarningButton>(get<eng::Component>("pfb_r3/btn_warning"), tells("mine_warning"_k));
    m_rightButtons = std::make_unique<RightButtons>(
        get<eng::Widget>("pfb_rb/base"), [this](const std::string& name) { post("mainbuttons"_k, name); });
    addButtons();
}

// Within the safe area, so that both sides are clear of the device's insets.
void View::place() {
    const eng::Director& director = *eng::context().director;
    const float margin = director.safeArea().x;
    // The margin comes off both sides, though only the left one moves the view.
    u_view->setSize(director.size().width - 2 * margin, director.size().height);
    u_view->setXY(margin, 0);
    // The chat takes the room that the button column leaves.
    get<eng::Widget>("pfb_lb")->setWidth(std::min(u_view->width() - BUTTON_COLUMN, CHAT_ENDS));
}

void View::addButtons() {
    auto add = [this](const char* path, const char* icon, const char* title) {
        auto button = get<eng::Button>(path);
        button->setIcon(icon);
        button->setTitle(richText(title));
        return button;
    };
    // It gets no icon or title here; changeTitle() sets both, by what is open.
    m_home = get<eng::Button>("pfb_lb/btn_go_home");
    onClickWithRest(HOME_RESTS, m_home, [this] { post("home"_k); });

    m_task = add("pfb_l/btn_task", "ui://Widget/main_btn_func_task", "main_scene_acts1");
    onClickWithRest(TASK_RESTS, m_task, [this] { post("task"_k); });
    game_data->reddotData->registerButtonWithKey(m_task, ui_const::RD_WIDGET_TASK, {},
                                                 {.right = 30, .top = 14});

    // The row tapped is not passed on: each of them posts the same message.
    get<eng::List>("pfb_r1/list_content")->onClickItem([this](int, eng::Component&) {
        post("activities"_k);
    });

    auto mail = add("pfb_r3/btn_mail", "ui://Widget/main_btn_func_mail", "func_name_xinjian");
    postOnClick(mail, "mail"_k);
    game_data->reddotData->registerButtonWithKey(mail, ui_const::RD_WIDGET_MAIL, {},
                                                 {.right = 30, .top = 14});
}

void View::changeTitle() {
    // Looks at what is open at this moment, so it has to be called again after one of these
    // screens opens or closes.
    const bool away = rootController->hasChild("home") || rootController->hasChild("mine") ||
                      rootController->hasChild("field");
    m_home->setIcon(away ? "ui://Widget/main_btn_go_home1" : "ui://Widget/main_btn_go_home2");
    m_home->setTitle(richText(away ? "main_scene_home_title2" : "main_scene_home_title1"));
}

// --- places

eng::Vec2 View::awayOf(const eng::Node& node) const {
    // Climbs to the nearest ancestor that is a panel and drops the prefix: "pfb_rb" asks Panels
    // for "rb". A node outside the panels has no distance to take off.
    for (const eng::Node* at = &node; at; at = at->parent())
        if (at->name().starts_with("pfb_")) return m_panels->away(at->name().substr(4));
    return {};
}

eng::Rect View::restingFrame(const eng::Node& node) const {
    const eng::Vec2 away = awayOf(node);
    // The node's box is in its parent's space, so the node must have a parent. If the frame is now
    // at x = 300 and the panel is 200 away, it rests at 100.
    const eng::Rect frame = node.parent()->toWorld().frame(node.box());
    return {frame.x - away.x, frame.y - away.y, frame.width, frame.height};
}

HudTargets View::targets() const {
    HudTargets targets{.currencies = m_currencies->iconPlaces(), .bag = rightButtonPlace(1)};
    // The icons' places are as they stand now, perhaps in mid-slide, while the bag's place already
    // has its panel's distance taken off.
    for (eng::Vec2& place : targets.currencies) place = place - m_panels->away("rt");
    return targets;
}

std::optional<eng::Vec2> View::rightButtonPlace(int index) const {
    auto button = m_rightButtons->button(index);
    // Only the panel's movement is taken off, not the folding: when the row is folded, the place
    // is that of the toggle.
    return button ? std::optional(restingFrame(*button).centre()) : std::nullopt;
}

}  // namespace app::ui::widget

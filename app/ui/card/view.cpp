/*
 * Shows the roster, the art and the panel of one character, and turns clicks into messages that it
 * posts. It keeps no selection of its own: lists, neighbours and the selected id are read from the
 * model, and showCard hands one Entry to the art, the fighter and the panel. busy() holds back
 * selecting while the art switches or a summoning plays. The "owner" and "mode" controllers choose
 * which parts of the screen are seen.
 */
#include "app/ui/card/view.h"

#include "app/frame/root_controller.h"
#include "app/rules/growth.h"
#include "app/rules/hot_spring.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"

namespace app::ui::card {

namespace {

// Tints the portrait of a character that the player does not own.
constexpr eng::Color DARK{127, 127, 127};

// The page names are shared by the "owner" controllers of the roster cell and of the whole view,
// so both need all three.
const char* ownerPage(const Entry& card) {
    if (card.owned()) return "owned";
    return card.got == Entry::Got::Summonable ? "summon" : "missing";
}

// Any status above IDLE counts as away. The teams' queues merge into one set, which showCell can
// ask by id.
std::set<std::string> charactersAway() {
    std::set<std::string> away;
    for (const Team& team : game_data->player->queueData->getMainUIQueueList())
        if (team.status > ui_const::TEAM_STATUS::IDLE) away.insert(team.queue.begin(), team.queue.end());
    return away;
}

}  // namespace

void CardView::onCreate() {
    const bool equipLocked = buildings::playerLevel(buildings::KIND_MAIN) < rules::EQUIPMENT_FROM;
    m_panel = std::make_unique<Panel>(*u_view, equipLocked);
    // While busy, or where the model has no neighbour on that side, `next` is null and nothing is
    // posted. The message carries the id and the step, the same pair that a click in the roster
    // sends.
    m_art = std::make_unique<Art>(get<eng::Component>("art"), [this](int step) {
        if (const Entry* next = busy() ? nullptr : model().neighbour(step))
            post(Msg::Select, Value::list({next->id, step}));
    });
    m_fighter = std::make_unique<Fighter>(get<eng::Component>("fighter"));
    get<eng::Widget>("btn_fighter")->onClick([this] { m_fighter->next(); });
    createRoster();
    createArtMode();

    postOnClick("roster/btn_back", MSG_CLOSE);
    postOnClick("detail", Msg::Detail);
    postOnClick("slots", Msg::Equip);
    postOnClick("btn_career", Msg::Talents);
    postOnClick("btn_levelup", Msg::LevelUp);
    postOnClick("btn_star", Msg::StarUp);
    postOnClick("btn_skill", Msg::Skill);
    postOnClick("btn_vigour", Msg::Vigour);
    postOnClick("btn_summon", Msg::Summon);
    postOnClick("btn_source", Msg::Source);
    postOnClick("btn_expand", Msg::Expand);
    u_view->onSize([this] { placeArt(); });
    // Called once by hand for the size the view has now; the handler above serves later changes.
    placeArt();
}

// On a narrow screen the art stands beside its name.
void CardView::placeArt() {
    constexpr float NARROW = 1200, ASIDE = 40;
    // Wide screens set 0 explicitly, so that the shift goes away when the view widens: 1100 gives
    // 40, 1200 gives 0.
    m_art->holder()->setShift({u_view->width() < NARROW ? ASIDE : 0, 0});
}

void CardView::onEnter() {
    // Posted when the transition has ended, not when it starts.
    u_view->transition("in").play([this] { post("skip_show"_k); });
}

// --- roster

void CardView::createRoster() {
    m_cards = get<eng::List>("roster/list_cards");
    m_cards->onRowKind([this](int index) {
        const bool divider = model().cardList()[index].divider();
        return std::string(divider ? "ui://Card/roster_divider" : "ui://Card/roster_cell");
    });
    m_cards->onRender([this](int index, eng::Component& cell) { showCell(index, cell); });
    m_cards->onClickItem([this](int index, eng::Component&) {
        // The divider is a row of the list as well and can be clicked, but it has no id to select.
        const Entry& card = model().cardList()[index];
        if (!busy() && !card.divider()) post(Msg::Select, Value::list({card.id, 1}));
    });
    setCardSortMenu(*get<eng::ComboBox>("roster/combo_sort"), [this] { post(Msg::Sort); });
}

void CardView::showRoster() {
    get<eng::Text>("roster/lb_count")->setVar("count", model().owned());
    // Taken before the rows are renewed, because showCell marks characters by it. The refresh in
    // showCard uses this same set, so a change of the teams shows only after the next showRoster.
    m_away = charactersAway();
    m_cards->setCount([this] { return std::ssize(model().cardList()); });
}

void CardView::showCell(int index, eng::Component& cell) {
    const Entry& card = model().cardList()[index];
    // The divider's row is of another kind and has none of the widgets below.
    if (card.divider()) return;
    updateCardItemNode(*cell.get<eng::Component>("card"), {}, card.conf);
    cell.get<eng::Picture>("card/sp_character_head_icon")->setColor(card.owned() ? eng::Color() : DARK);
    cell.controller("owner").select(ownerPage(card));
    // Compared at drawing time, so a new selection shows only once the cells are drawn again.
    cell.controller("selected").select(card.id == model().selectedCardID() ? 1 : 0);
    cell.get<eng::Text>("lb_level")->setText(card.level());
    cell.get<eng::Component>("stars")->controller("stars").select(static_cast<int>(card.star()));
    cell.get<eng::Text>("lb_fragment")
        ->setText(std::to_string(card.fragment.held) + "/" + std::to_string(card.fragment.needed));
    cell.get<eng::Widget>("sp_awake")->setVisible(card.awakened());
    // Lit when either kind of growth waits: a star, or a skill upgrade whose fragments are at
    // hand.
    cell.get<eng::Widget>("sp_grow")->setVisible(card.needStar() || card.canRaiseSkill());
    const bool treated = card.data.integer("status"_k) == rules::IN_TREATMENT;
    auto mark = cell.get<eng::Picture>("sp_mark");
    // One picture serves two states, and treatment wins when a character is both treated and away.
    mark->setVisible(treated || m_away.contains(card.id));
    mark->setUrl(treated ? "ui://Card/card_mark_treat" : "ui://Card/card_mark_away");
}

// --- the character

void CardView::showCard(const Entry& card, int step) {
    // Moves the selected mark to the new cell. The model must hold the new selection before this
    // is called.
    m_cards->refresh();
    m_art->show(card.conf["img_animation"_k].text(), step);
    m_fighter->show(card.conf["avata_animation"_k].text());
    get<eng::Text>("lb_short_name")->setText(util::stringToVertical(card.conf["name"_k].text()));
    get<eng::Picture>("sp_quality")->setUrl("ui://Card/card_star_q_" + card.conf["quality"_k].text());
    u_view->controller("owner").select(ownerPage(card));
    m_panel->show(card);
}

// Only the art, without anything before it.
void CardView::createArtMode() {
    auto show = [this](bool alone) {
        eng::Controller& mode = u_view->controller("mode");
        // The background and the art can be clicked in the usual mode too. Without this return
        // such a click would play the transitions backwards though nothing had left.
        if ((mode.page() == 1) == alone) return;
        mode.select(alone ? 1 : 0);
        for (const char* part : {"panel_out", "roster_out"}) alone ? leaveRoom(part) : comeBack(part);
    };
    get<eng::Widget>("btn_art")->onClick([show] { show(true); });
    get<eng::Widget>("background")->onClick([show] { show(false); });
    get<eng::Widget>("background")->setCommand(eng::Command::Leave);
    get<eng::Widget>("art")->onClick([show] { show(false); });
}

// Runs a chain: a burst on the character's cell, one over the whole screen, then `ended`. The
// callbacks run after this method has returned, so each step holds copies of the next ones.
void CardView::playSummon(const std::string& id, std::function<void()> ended) {
    m_summoning = true;
    const int index = model().indexOf(id);
    // Scrolled first, so that the cell can exist when row() asks for it; without a cell the chain
    // starts with the burst over the screen.
    m_cards->scrollTo(index);
    auto burst = [](const char* name, eng::Component& at, eng::Vec2 middle, std::function<void()> next) {
        auto effect = createAnim(name);
        // A missing effect goes straight on to the next step. Otherwise the chain would stop here,
        // and m_summoning would keep the view busy for good.
        if (!effect) return next();
        effect->setPosition(middle);
        at.add(effect);
        // A plain pointer, since an owning reference inside the effect's own callback would keep
        // the effect alive.
        effect->play("action", [effect = effect.get(), next = std::move(next)] {
            effect->dispose();
            next();
        });
    };
    auto finish = [this, ended = std::move(ended)] {
        // Cleared before `ended`, which may thus already do what busy() forbids.
        m_summoning = false;
        ended();
    };
    auto overScreen = [this, burst, finish] {
        burst("hecheng2", *u_view, eng::atXY(u_view->width() / 2, u_view->height() / 2), finish);
    };
    const auto cell = m_cards->row(index);
    if (!cell) return overScreen();
    burst("hecheng1", *cell, eng::atXY(cell->width() / 2, cell->height() / 2), overScreen);
}

}  // namespace app::ui::card

/*
 * Builds the team screen, posts what the player does as messages and redraws from the model. It
 * changes no team itself: the receiver of a message updates the model and then calls the matching
 * show method. showCards() sets how many rows the card list has, while showAll() refreshes those
 * rows along with tabs, slots and strength. The slots and the target panel are created in
 * onCreate(), so none of the show methods, nor target(), may be used before it.
 */
#include "app/ui/formation_mul/view.h"

#include "app/rules/currencies.h"
#include "app/rules/growth.h"
#include "app/ui/cost_label.h"
#include "app/ui/formation_mul/team_effects.h"
#include "app/ui/portraits.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"

namespace app::ui::formation_mul {

namespace {

// PVE_MISSION gives "ui/formation_mul/formation_bg_jvqing.jpg"; events other than the mission and
// the two seals share the last scene.
std::string backgroundOf(int team_event) {
    using namespace ui_const::TEAM_EVENT;
    const char* scene = team_event == PVE_MISSION                      ? "jvqing"
                        : team_event == SEAL_1 || team_event == SEAL_2 ? "fengyao"
                                                                       : "kuang";
    return std::string("ui/formation_mul/formation_bg_") + scene + ".jpg";
}

std::string tabName(int index) { return "u_self_indicator/n" + std::to_string(index); }

}  // namespace

void View::onCreate() {
    postOnClick("btn_back", MSG_CLOSE);
    m_fight = get<eng::Component>("btn_action");
    // The team is read at the tap, not when the handler is set, and is 0 when none is shown.
    m_fight->onClick([this] { post("Go"_k, model().shown()); });
    auto more = get<eng::Widget>("btn_more");
    // The button is captured as a plain pointer, since a Ref in its own handler would make it
    // refer to itself.
    more->onClick([this, more = more.get()] {
        explainTeamEffects(*more, model().shown() ? model().buffEffects(model().shown()) : Value::list());
    });

    // Tabs past the number of teams the player may have get handlers too; showTeam() draws them as
    // locked.
    for (int index = 1; index <= rules::MOST_TEAMS; ++index) {
        auto tab = get<eng::Component>(tabName(index));
        tab->get<eng::Text>("number")->setText(index);
        tab->onClick([this, index] { post(Msg::ShowTeam, index); });
        tab->get<eng::Widget>("btn_del")->onClick([this, index](eng::UiEvent& event) {
            // The delete button lies inside the tab, so without this the same tap would go on to
            // the tab and ask to show the team being removed.
            event.stop();
            post(Msg::RemoveTeam, index);
        });
    }

    // Built in place because its handlers keep its address.
    m_slots.emplace(*u_view, Slots::Events{
                                 .tapped = [this](int slot) { post(Msg::TapSlot, slot); },
                                 .dropped =
                                     [this](int from, int to) {
                                         post(Msg::SwapSlots, Value::list({from, to}));
                                     },
                             });
    m_target.emplace(*u_view);

    m_cards = get<eng::List>("c_card_list/u_cardList");
    // Rows count from 0, unlike teams and slots, and index the model's cards directly. After
    // sorting, the same row therefore stands for another card.
    m_cards->onRender([this](int index, eng::Component& row) { showCard(model().cards()[index], row); });
    m_cards->onClickItem(
        [this](int index, eng::Component&) { post(Msg::TapCard, model().cards()[index].id); });
    setCardSortMenu(*get<eng::ComboBox>("c_card_list/cardSortCombox"), [this] { post(Msg::Sorted); });
    get<eng::Text>("c_card_list/u_cardNum")->setText(_("formation_card_num", {model().cards().size()}));

    const int event = model().request().getTeamEvent();
    // Whoever joins a rally gets the "errand" page, as the rally page offers the creator's
    // choices. Without standing teams the page is "mission" whatever the target.
    const bool rally = model().isGa() && model().request().getTeamAction() != ui_const::TEAM_ACTION::GA_Join;
    u_view->controller("c1").select(!model().isKeepQueue() ? "mission" : rally ? "rally" : "errand");
    get<eng::Picture>("bgLoader")->setUrl(backgroundOf(event));
}

void View::showAll(Slots::Change change) {
    for (int index = 1; index <= rules::MOST_TEAMS; ++index)
        showTeam(index, *get<eng::Component>(tabName(index)));
    get<eng::Text>("cur_team_num")->setText(_("formation_teams", {model().formed(), model().count()}));
    m_slots->show(model(), change);
    showStrength();
    // Signs and grey depend on the teams, so the rows must be redrawn even when the cards are the
    // same.
    m_cards->refresh();
}

void View::showCards() {
    m_cards->setCount([this] { return std::ssize(model().cards()); });
}

void View::showTeam(int index, eng::Component& tab) const {
    tab.controller("c2").select(index == model().shown());
    // This has to come before formation(), which indexes a list of just count() entries.
    if (index > model().count()) return tab.controller("c1").select("locked");
    const rules::Formation& formation = model().formation(index);
    tab.controller("c1").select(formation.leader() ? "leader" : "empty");
    tab.get<eng::Picture>("team_status")
        ->setUrl(model().isKeepQueue()
                     ? "ui://Common/common_teamlist_status_" + std::to_string(model().team(index).status)
                     : "");
    // With leader 0 there is no slot to take a head from.
    if (formation.leader() == 0) return;
    setPfbHead(*tab.get<eng::Component>("head"), formation.card(formation.leader()));
}

void View::showStrength() {
    const int shown = model().shown();
    get<eng::Text>("lb_combat")->setText(util::shortNumberCombat(shown ? model().combat(shown) : 0));
    showTeamEffects(*u_view, model().request().getTeamEvent(),
                    shown ? model().buffEffects(shown) : Value::list());
    // -1 hides the cost, both for no team and for an errand without one; a cost of 0 would still
    // be displayed.
    const int cost = shown ? model().getFatigueCost(shown) : -1;
    if (cost < 0) return hideCostPrefab(*m_fight);
    updateCostPrefab(*m_fight, {rules::GOODS_TYPE::TYPE_CURRENCY, rules::STAMINA, cost});
}

void View::showCard(const CardEntry& card, eng::Component& row) const {
    updateCardItemNode(*row.get<eng::Component>("head"), card.data, card.conf);
    row.get<eng::Text>("lbl_character_level")->setText(card.data["level"_k].text());
    row.get<eng::List>("stars")->setCount(
        std::min<std::int64_t>(card.data.integer("star"_k), rules::HIGHEST_STAR));
    const int team = model().teamOf(card.id);
    row.get<eng::Widget>("sign")->setVisible(team != 0);
    // With team 2 shown, a card of team 1 has the sign and is grey, one of team 2 has just the
    // sign, and a free card has neither.
    row.setGrey(team != 0 && team != model().shown());
}

}  // namespace app::ui::formation_mul

// Calls characters whose fragments are together, and raises the three that fight: levels, stars, skills.
#include <algorithm>

#include "app/ui/card/roster.h"
#include "tools/play/chores.h"

namespace play {

namespace {

using app::ui::card::Entry;

// Works through the characters with the card screen open: new ones are called, the team is fed,
// skills are raised, then stars and equipment follow. The other steps reach a character through
// choose(), which finds its row by id in a fresh list, so rows that move after a change do no
// harm. The windows for levels, stars and skills are closed again before the next character is
// chosen.
constexpr int TEAM = 3;

bool choose(Player& player, const std::string& id) {
    const auto cards = app::ui::card::getCardList();
    // The position is counted in the whole list, dividers included, because it is used as the row
    // on the screen. A filtered list would give the wrong row.
    const auto at = std::ranges::find(cards, id, &Entry::id) - cards.begin();
    if (at == std::ssize(cards)) return false;
    player.scrollTo("card/roster/list_cards", static_cast<int>(at));
    return player.press("card/roster/list_cards/#" + std::to_string(at), 0.8);
}

std::vector<Entry> team() {
    auto cards = app::ui::card::getCardList();
    std::erase_if(cards, [](const Entry& card) { return card.divider() || !card.owned(); });
    // A star weighs as much as ten levels: level 30 with three stars makes 60 and goes before
    // level 45 with one, at 55. Quality decides between equals.
    std::ranges::stable_sort(cards, std::greater(), [](const Entry& card) {
        return std::pair(card.level() + 10 * card.star(), card.conf["quality"].integer());
    });
    if (cards.size() > TEAM) cards.resize(TEAM);
    return cards;
}

void callNew(Player& player) {
    for (const Entry& card : app::ui::card::getCardList())
        if (card.got == Entry::Got::Summonable && choose(player, card.id) &&
            player.press("card/btn_summon")) {
            player.agree();
            player.client.wait(2);
            player.calm();
        }
}

void raiseStar(Player& player, const std::string& id) {
    if (!choose(player, id) || !player.press("card/btn_star", 1)) return;
    if (player.press("card.levelup.star/btn_auto", 0.4) && player.press("card.levelup.star/btn_star", 0.6)) {
        player.agree();
        player.client.wait(3);
        player.tap({667, 720}, 1);
    }
    player.back("card.levelup.star");
}

void raiseSkill(Player& player, const std::string& id) {
    if (!choose(player, id) || !player.press("card/btn_skill", 1)) return;
    player.press("card.levelup.skill/btn_upgrade", 3);
    player.back("card.levelup.skill");
    player.client.wait(0.6);
}

// One level, or as far as the items go; false when nothing was eaten.
bool feed(Player& player, const std::string& id) {
    if (!choose(player, id) || !player.press("card/btn_levelup", 0.8)) return false;
    const bool ate = player.press("card.levelup/list_materials/#0/btn_use", 0.4);
    // Up to three quick refills follow, but not unless the first item was eaten; a press that
    // fails ends them.
    for (int more = 0; ate && more < 3 && player.press("card.levelup/quickSupplement/btn_1", 0.4); ++more)
        if (player.client.isOpen("common.game_tips")) player.agree();
    player.back("card.levelup");
    return ate;
}

void raiseSkills(Player& player) {
    for (const Entry& card : app::ui::card::getCardList())
        if (card.canRaiseSkill()) raiseSkill(player, card.id);
}

}  // namespace

void growCharacters(Player& player) {
    constexpr int MOST = 24;
    if (!player.press("widget/card", 1.5) || !player.client.isOpen("card"))
        return player.note("the characters don't open");
    player.client.wait(0.5);
    callNew(player);
    for (int rounds = 0; rounds < MOST; ++rounds) {
        // The team is picked anew in each round, since a level gained can change who belongs to
        // it.
        auto cards = team();
        // Characters at their highest level or in need of a star leave the feeding. Of levels 10,
        // 12 and 15, the 10 eats first, which keeps the team even.
        std::erase_if(cards,
                      [](const Entry& card) { return card.level() >= card.maxLevel || card.needStar(); });
        if (cards.empty()) break;
        if (!feed(player,
                  std::ranges::min_element(cards, {}, [](const Entry& card) { return card.level(); })->id))
            break;
    }
    raiseSkills(player);
    // Stars come after the feeding, so levels that a new star opens wait for the next visit.
    for (const Entry& card : team()) {
        if (card.needStar()) raiseStar(player, card.id);
        if (choose(player, card.id)) putOn(player);
    }
}

}  // namespace play

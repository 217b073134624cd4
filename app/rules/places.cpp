/*
 * Chooses the info page and the buttons for a contested place from its status, its conflict flags
 * and the player's side. Both functions are pure and work as a chain of early returns, so the
 * order of the checks decides which buttons win. A running battle comes first and leaves nothing
 * but watching.
 */
#include "app/rules/places.h"

#include "app/rules/place_status.h"

namespace app::rules {

namespace {

constexpr std::string_view DETECT = "btnDetect", SUPPORT = "btnSupport", WATCH = "btnWatchBattle";

}  // namespace

PlaceActions strongholdActions(const PlaceState& state, Side side) {
    using namespace BUILD_STATUS;
    // Indexed by status, so the order must follow BUILD_STATUS from Monster to Repairing. An
    // unclaimed block has a single page. A Guild place is on page 7, on 8 while a rally gathers
    // and on 9 in battle.
    constexpr int PAGES[] = {0, 3,  4,
                             7, 10, 13};  // each with one for a rally and one for its battle behind it
    const bool known = state.status >= Monster && state.status <= Repairing;
    const int behind = state.status == None || !state.conflict ? 0 : state.gathering ? 1 : 2;
    const int page = known ? PAGES[state.status] + behind : 0;

    if (state.battle()) return {page, {WATCH}};
    if (side == Side::Attacker && state.gathering) return {page, {DETECT, "btnSupportGA"}};
    if (!known) return {page, {}};
    if (state.status == None) return {page, {"btnBuild"}};
    if (side == Side::Owner) {
        if (state.status == Burning)
            return {page, {SUPPORT, "btnFireFighting", "btnFireFightingByGuildCoin"}};
        return {page, {SUPPORT}};
    }
    // What is weak already is left to those who came first.
    const bool taken = state.conflict && state.status != Monster && state.status != Guild;
    // Battles have returned above, so a conflict here is a rally still gathering, and the player
    // is neither owner nor attacker.
    if (taken) return {page, {}};
    return {page, {DETECT, "btnGa"}};
}

PlaceActions templeActions(const PlaceState& state, Side side) {
    using namespace TEMPLE_STATUS;
    int page = 0;
    switch (state.status) {
        case IDLE:
            page = !state.conflict ? 2 : state.gathering ? 3 : 4;
            break;
        case FIGHTING:
            page = !state.conflict ? 5 : state.gathering ? 6 : 7;
            break;
        case PROTECT:
            page = 8;
            break;
        case OPEN_CD:
            page = 1;
            break;
    }
    const std::vector<std::string_view> attack{DETECT, "btnGA"};
    if (state.battle()) return {page, {WATCH}};
    // Comes before the test for the owner, so an idle temple without conflict offers the attack to
    // any side.
    if (state.status == IDLE && !state.conflict) return {page, attack};
    if (side == Side::Owner) return {page, {SUPPORT}};
    const bool joins =
        side == Side::Attacker && state.conflict && (state.status == IDLE || state.status == FIGHTING);
    if (joins) return {page, {"btnSupportGA", DETECT}};
    return {page, attack};
}

}  // namespace app::rules

#include "app/rules/places.h"

namespace app::rules {

namespace {

constexpr std::string_view DETECT = "btnDetect", SUPPORT = "btnSupport", WATCH = "btnWatchBattle";

}  // namespace

PlaceActions strongholdActions(const PlaceState& state, Side side) {
    enum { MONSTERS, FREE, BUILDING, HELD, BURNING, REPAIRING };
    constexpr int PAGES[] = {0, 3,  4,
                             7, 10, 13};  // each with one for a rally and one for its battle behind it
    const bool known = state.status >= MONSTERS && state.status <= REPAIRING;
    const int behind = state.status == FREE || !state.conflict ? 0 : state.gathering ? 1 : 2;
    const int page = known ? PAGES[state.status] + behind : 0;

    if (state.battle()) return {page, {WATCH}};
    if (side == Side::Attacker && state.gathering) return {page, {DETECT, "btnSupportGA"}};
    if (!known) return {page, {}};
    if (state.status == FREE) return {page, {"btnBuild"}};
    if (side == Side::Owner) {
        if (state.status == BURNING)
            return {page, {SUPPORT, "btnFireFighting", "btnFireFightingByGuildCoin"}};
        return {page, {SUPPORT}};
    }
    // What is weak already is left to those who came first.
    const bool taken = state.conflict && state.status != MONSTERS && state.status != HELD;
    if (taken) return {page, {}};
    return {page, {DETECT, "btnGa"}};
}

PlaceActions templeActions(const PlaceState& state, Side side) {
    enum { FIGHTING = 1, PROTECTED, NOT_OPEN, OPENS_SOON, IDLE };
    int page = 0;
    switch (state.status) {
        case IDLE:
            page = !state.conflict ? 2 : state.gathering ? 3 : 4;
            break;
        case FIGHTING:
            page = !state.conflict ? 5 : state.gathering ? 6 : 7;
            break;
        case PROTECTED:
            page = 8;
            break;
        case OPENS_SOON:
            page = 1;
            break;
    }
    const std::vector<std::string_view> attack{DETECT, "btnGA"};
    if (state.battle()) return {page, {WATCH}};
    if (state.status == IDLE && !state.conflict) return {page, attack};
    if (side == Side::Owner) return {page, {SUPPORT}};
    const bool joins =
        side == Side::Attacker && state.conflict && (state.status == IDLE || state.status == FIGHTING);
    if (joins) return {page, {"btnSupportGA", DETECT}};
    return {page, attack};
}

}  // namespace app::rules

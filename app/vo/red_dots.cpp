/*
 * Answers, from the server's data alone, whether each red dot shows, and ties every key to its
 * question and to the keys above it. Combined questions join smaller ones with "or" and remember
 * nothing. ReddotData finds a key in redDotKeys, calls its isSet and climbs to the parents when
 * the answer changed. Each parent then works out its own answer afresh, so a parent's question has
 * to cover what its children tell.
 */
#include "app/vo/red_dots.h"

#include <algorithm>

#include "app/rules/building_kinds.h"
#include "app/utils/ui_const.h"

namespace app {

using namespace ui_const;

// True when the value is among those of an entry, sent either as a list or as a map. Of a map only
// the values count, not its keys. With [1, 3] under "guild_gift", type 1 is found and type 2 is
// not.
bool RedDots::list(Key entry, int value) const {
    const Value& values = redDotData[entry];
    auto matches = [&](const Value& one) { return eng::sameId(one, value); };
    return std::any_of(values.items().begin(), values.items().end(), matches) ||
           std::any_of(values.entries().begin(), values.entries().end(),
                       [&](const Value::Entry& one) { return matches(one.value); });
}

// The mine is left out on purpose of the key tree: RD_BAOZANG has the building of KIND_ALLIANCE as
// its parent, not this dot.
bool RedDots::get_redot_alliance() const {
    return get_redot_alliance_gather() || get_redot_alliance_science() || get_redot_alliance_gift() ||
           get_redot_alliance_coop();
}

// Types 1 and 2 are looked up in one list, the super gift is a number of its own. Before the
// server has sent either, the list says no twice and the number yes, so the dot shows.
bool RedDots::get_redot_alliance_gift() const {
    return get_redot_alliance_gift_type1() || get_redot_alliance_gift_type2() ||
           get_redot_alliance_gift_super();
}

bool RedDots::get_redot_build(int kind) const {
    // A new building shows its dot whatever its kind. Only without that does the kind's own reason
    // count, and a kind without a case has none.
    if (get_redot_build_unlock(kind)) return true;
    switch (kind) {
        case buildings::KIND_RALLIES:
            return get_redot_build2();
        case buildings::KIND_HELP:
            return get_redot_build4();
        case buildings::KIND_SCOUTS:
            return get_redot_build5();
        case buildings::KIND_SHOP:
            return get_redot_build16();
        case buildings::KIND_ALLIANCE:
            return get_redot_alliance_baozang();
        case buildings::KIND_FIELD:  // shows what its plots and workshops have
            // Both ends belong to the range. It has to match the range that makeRedDotKeys gives
            // KIND_FIELD as parent, or a part would pass its change to a field that does not count
            // it.
            for (int part = buildings::KIND_FARM; part <= buildings::KIND_STORE; ++part)
                if (get_redot_build_unlock(part)) return true;
            return false;
        case buildings::KIND_BUILDERS:
            return get_redot_build25();
        default:
            return false;
    }
}

namespace {

std::map<std::string, RedDotKey, std::less<>> makeRedDotKeys() {
    // A key without a question still needs a callable entry: updateKey warns of keys it cannot
    // find, and calling an empty std::function throws.
    auto never = [](const RedDots&) { return false; };
    const std::string alliance = RD_WIDGET_ALLIANCE, mail = RD_WIDGET_MAIL, gift = RD_ALLIANCE_GIFT;
    // Each entry holds the question and the direct parents only. A new gift of type 1 changes
    // RD_ALLIANCE_GIFT_TYPE1, that updates RD_ALLIANCE_GIFT, and that in turn RD_WIDGET_ALLIANCE.
    std::map<std::string, RedDotKey, std::less<>> keys{
        {RD_WIDGET_HEAD, {never, {}}},
        {RD_WIDGET_VIP, {&RedDots::get_redot_vip, {}}},
        {RD_WIDGET_DOOR, {never, {}}},
        {RD_WIDGET_PACKAGE, {never, {}}},
        {RD_WIDGET_CARD, {never, {}}},
        {RD_WIDGET_TASK, {&RedDots::get_redot_task, {}}},
        {RD_WIDGET_MAIL, {&RedDots::get_redot_mail, {}}},
        {RD_WIDGET_ALLIANCE, {&RedDots::get_redot_alliance, {}}},
        {RD_WIDGET_STORY, {&RedDots::get_redot_story, {}}},
        {RD_WIDGET_CHAT,
         {[](const RedDots& redDots) { return redDots.get_redot_friend() || redDots.get_redot_chat_new(); },
          {}}},
        {RD_TASK_LINE, {&RedDots::get_redot_task_line, {RD_WIDGET_TASK}}},
        {RD_TASK_DAILY, {&RedDots::get_redot_task_daily, {RD_WIDGET_TASK}}},
        {RD_MAIL_PERSONAL, {&RedDots::get_redot_mail_personal, {mail}}},
        {RD_MAIL_REPORT, {&RedDots::get_redot_mail_report, {mail}}},
        {RD_MAIL_ALLIANCE, {&RedDots::get_redot_mail_alliance, {mail}}},
        {RD_MAIL_SYSTEM, {&RedDots::get_redot_mail_system, {mail}}},
        {RD_STORY_ONEKEY, {&RedDots::get_redot_story_onekey, {RD_WIDGET_STORY}}},
        {RD_FRIEND_REQUEST, {&RedDots::get_redot_friend, {RD_WIDGET_CHAT}}},
        {RD_CHAT_NEW, {&RedDots::get_redot_chat_new, {RD_WIDGET_CHAT}}},
        {RD_ALLIANCE_GATHER,
         {&RedDots::get_redot_alliance_gather, {alliance, redDotOfBuilding(buildings::KIND_RALLIES)}}},
        {RD_ALLIANCE_SCIENCE, {&RedDots::get_redot_alliance_science, {alliance}}},
        {RD_ALLIANCE_GIFT, {&RedDots::get_redot_alliance_gift, {alliance}}},
        {RD_ALLIANCE_GIFT_TYPE1, {&RedDots::get_redot_alliance_gift_type1, {gift}}},
        {RD_ALLIANCE_GIFT_TYPE2, {&RedDots::get_redot_alliance_gift_type2, {gift}}},
        {RD_ALLIANCE_GIFT_SUPER, {&RedDots::get_redot_alliance_gift_super, {gift}}},
        {RD_ALLIANCE_COOP,
         {&RedDots::get_redot_alliance_coop, {alliance, redDotOfBuilding(buildings::KIND_HELP)}}},
        {RD_BAOZANG, {&RedDots::get_redot_alliance_baozang, {redDotOfBuilding(buildings::KIND_ALLIANCE)}}},
        {RD_LINGDI, {never, {redDotOfBuilding(buildings::KIND_ALLIANCE)}}},
        {RD_LINGDI_REWARD, {never, {redDotOfBuilding(buildings::KIND_ALLIANCE)}}},
    };
    for (int kind = 1; kind <= buildings::KINDS; ++kind) {
        // The table above only names building keys as parents; their own entries are made here.
        RedDotKey& building = keys[redDotOfBuilding(kind)];
        // The kind is captured by copy, because the function is called long after the loop
        // variable is gone.
        building.isSet = [kind](const RedDots& redDots) { return redDots.get_redot_build(kind); };
        if (kind >= buildings::KIND_FARM && kind <= buildings::KIND_STORE)
            building.parents = {redDotOfBuilding(buildings::KIND_FIELD)};
    }
    return keys;
}

}  // namespace

const std::map<std::string, RedDotKey, std::less<>>& redDotKeys() {
    // Built at the first call and shared from then on. std::less<> lets callers search with a
    // string_view.
    static const auto keys = makeRedDotKeys();
    return keys;
}

}  // namespace app

/*
 * Keeps the current warnings as a list of records and answers from it whether one is aimed at the
 * player, whether it still calls for a flash, and which kinds are on their way. Adding, removing
 * and ignoring end in notifyUI, which announces a single event without data, so listeners read the
 * list anew. Which warnings are ignored is not in the records but in the user cache, under a key
 * made from the warning's id, so replacing a record or the list leaves it as it was.
 */
#include "app/vo/warning_data.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

namespace {

bool holds(const Value& ids, const Value& id) {
    return std::any_of(ids.items().begin(), ids.items().end(),
                       [&](const Value& one) { return eng::sameId(one, id); });
}

}  // namespace

void WarningData::setWarningList(const Value& warnings) {
    // Anything but a list, such as a missing field of an answer, counts as no warnings, so the
    // loops below can rely on a list.
    warningList = warnings.isList() ? warnings : Value::list();
}

void WarningData::addWarningItem(const Value& warning) {
    auto known = std::find_if(warningList.items().begin(), warningList.items().end(), [&](const Value& one) {
        return eng::sameId(one["warning_id"_k], warning["warning_id"_k]);
    });
    if (known == warningList.items().end()) {
        warningList.push(warning);
    } else {
        log::info("更新预警信息～");
        // The copy shares its contents with the record in the list, so the change happens in
        // place. Clearing first drops fields that the new warning no longer has; merging alone
        // would keep their old values.
        Value record = *known;  // screens hold it
        record.clear();
        record.merge(warning);
    }
    notifyUI();
}

void WarningData::removeWarningIds(const Value& ids) {
    bool removed = false;
    // From the back, since erasing moves only the records behind, which are already checked: with
    // 2 of 0 to 3 erased, the old 3 becomes 2 and the loop goes on at 1. An empty list starts at
    // -1 and ends at once.
    for (int at = static_cast<int>(warningList.size()) - 1; at >= 0; --at) {
        if (!holds(ids, warningList[at]["warning_id"_k])) continue;
        warningList.erase(at);
        removed = true;
    }
    if (removed) notifyUI();
}

bool WarningData::hasWarning() const {
    const auto& warnings = warningList.items();
    return std::any_of(warnings.begin(), warnings.end(),
                       [&](const Value& warning) { return isInTheAimList(warning["aim_uids"_k]); });
}

bool WarningData::isNeedPlayWarningFlash() const {
    const auto& warnings = warningList.items();
    return std::any_of(warnings.begin(), warnings.end(), [&](const Value& warning) {
        return isInTheAimList(warning["aim_uids"_k]) && !isIgnored(warning["warning_id"_k]);
    });
}

int WarningData::getWarningType() const {
    bool attacks = false, scouts = false;
    for (const Value& warning : warningList.items()) {
        attacks |= warning.num("guard_type"_k) == ATTACK;
        scouts |= warning.num("guard_type"_k) == SCOUT;
    }
    // Flags are added up, not records: two attacks and a scout give 1 + 2 = 3, two attacks alone
    // stay 1.
    return (attacks ? ATTACK : 0) + (scouts ? SCOUT : 0);
}

bool WarningData::isInTheAimList(const Value& uids) const { return holds(uids, game_data->player->getUid()); }

std::string WarningData::ignoredKey(const Value& id) {
    return ui_const::CACHE_KEY::WARNING_IGNORE + id.text();
}

void WarningData::ignoreWarningById(const Value& id, bool notNotify) {
    game_data->cacheData->setUserCache(ignoredKey(id), "1");
    if (!notNotify) notifyUI();
}

void WarningData::ignoreWarningAll() {
    // Each call is told to keep quiet, so that the screens hear of it once, after the last id is
    // stored.
    for (const Value& warning : warningList.items()) ignoreWarningById(warning["warning_id"_k], true);
    notifyUI();
}

bool WarningData::isIgnored(const Value& id) const {
    return game_data->cacheData->getUserCache(ignoredKey(id)) == "1";
}

void WarningData::notifyUI() const { rootController->announce(UI_EVENT::MINE_WARNING_CHANGED); }

}  // namespace app

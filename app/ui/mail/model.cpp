/*
 * Keeps the mails sorted into one list for each category and answers what the mail view asks of
 * them. An answer of the server passes through take, which replaces all lists at once; cleaning
 * and removing then build a shorter list and store it through setMailList. Categories count from 1
 * while the array counts from 0.
 */
#include "app/ui/mail/model.h"

#include "app/rules/mail_rewards.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"
#include "engine/base/text.h"

namespace app::ui::mail {

void Model::onCreate() { getData("list_email", everything()); }

void Model::onEnter() {
    take(data());
    const std::string flag = data().text("guild_icon"_k);
    const auto parts = eng::split(flag, "_");
    // Takes the second part: "a_3_b" gives "3". A flag without "_" leaves the emblem as it was.
    if (parts.size() > 1) my_guild_flag = parts[1];
}

void Model::take(const Value& answer) {
    // All lists are emptied first, so an answer replaces the mails and doesn't add to them. A mail
    // whose category is outside 1 to 6 is dropped.
    for (Value& list : mailList) list = Value::list();
    for (const Value& item : answer["emails"_k].items()) {
        const int category = categoryOf(recordOf(item));
        if (category >= 1 && category <= CATEGORIES) mailList[category - 1].push(item);
    }
}

// The lowest category with new mail wins, and asking clears the marks of all of them, so a second
// call falls back to the remembered tab, or to SYSTEM if that is out of range.
int Model::getNewMsgCat() const {
    const auto& fresh = game_data->uiData->getNewMailCat();
    for (int category = ui_const::EMSG_CAT::PERSONAL; category <= ui_const::EMSG_CAT::SYSTEM; ++category)
        if (fresh.contains(category)) {
            game_data->uiData->clearNewMailCat();
            return category;
        }
    const auto last =
        Value(game_data->cacheData->getUserCache(ui_const::CACHE_KEY::MAIL_SEL_CATEGORY)).integer();
    return last >= 1 && last <= CATEGORIES ? static_cast<int>(last) : ui_const::EMSG_CAT::SYSTEM;
}

void Model::cleanMailList(int category) {
    Value kept = Value::list();
    // A mail goes only if it is read and has nothing left to claim.
    for (const Value& item : getMailList(category).items())
        if (!isRead(recordOf(item)) || rules::hasUnclaimed(recordOf(item))) kept.push(item);
    setMailList(kept, category);
}

const Value& Model::find(const Value& item) const {
    const Value& list = getMailList(categoryOf(recordOf(item)));
    return list[positionOf(list, item)];
}

void Model::remove(const Value& item) {
    const Value& record = recordOf(item);
    Value others = Value::list();
    // Compares ids and not whole records, so a mail that has changed since is still found.
    for (const Value& other : getMailList(categoryOf(record)).items())
        if (!eng::sameId(recordOf(other)["eid"_k], record["eid"_k])) others.push(other);
    setMailList(others, categoryOf(record));
}

}  // namespace app::ui::mail

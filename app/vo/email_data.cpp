/*
 * Files mails under their category and by eid, so that a mail can be found by its id alone. The
 * full list has to come first, since it drops whatever was stored before and then fills the other
 * categories.
 */
#include "app/vo/email_data.h"

#include "engine/codec/json.h"

namespace app {

void EmailData::setCatList(int category, const Value& mails) {
    if (category == 0) reset();
    email_cats[category] = mails.isList() ? mails : Value::list();
    if (category != 0) return;
    inited = true;
    for (Value mail : mails.items()) {
        int own = mail.integer("category"_k);
        // A mail of category 0 is in the full list already; pushing it again would lengthen the
        // list that this loop walks.
        if (own != 0) email_cats[own].push(mail);
        mail.set("body"_k, eng::parseJson(mail.text("body_j"_k)).valueOr({}));
        email_maps[mail.text("eid"_k)] = mail;
    }
}

void EmailData::del(const Value& eid) {
    auto known = email_maps.extract(eid.text());
    if (known.empty()) return;
    // This copy is still the stored list, so the erase below reaches email_cats.
    Value list = getCatList(known.mapped().integer("category"_k));
    for (int at = 0; at < static_cast<int>(list.size()); ++at)
        if (eng::sameId(list[at]["eid"_k], eid)) return list.erase(at);
}

Value EmailData::getCatList(int category) const {
    auto found = email_cats.find(category);
    return found == email_cats.end() ? Value::list() : found->second;
}

}  // namespace app

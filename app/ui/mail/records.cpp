/*
 * Reads what a single mail record says and holds no state of its own. textOf looks up the template
 * of the record's kind, takes the parsed report from bodyOf and lets fillTemplate join the two;
 * bodyOf parses the JSON again on each call. The other functions classify a record, find it in a
 * list or shorten its subject.
 */
#include "app/ui/mail/records.h"

#include <algorithm>
#include <cctype>

#include "app/config_utils/config_tables.h"
#include "app/utils/ui_const.h"
#include "engine/base/text.h"
#include "engine/codec/json.h"
#include "engine/ui/markup.h"

namespace app::ui::mail {

namespace {

bool isPlayersText(int category) {
    constexpr int personal = 1, sent = 5;
    return category == personal || category == sent;
}

bool isKey(std::string_view text) {
    // The unsigned char matters: std::isalnum is undefined for negative values, which bytes of
    // UTF-8 text can be as plain char.
    return !text.empty() &&
           std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

}  // namespace

bool isFight(const Value& record) {
    using namespace ui_const::EMSG_SUB_CAT;
    return kindOf(record) == REPORT_FIGHT_PVP || kindOf(record) == REPORT_FIGHT_PVE;
}

int positionOf(const Value& items, const Value& item) {
    for (int at = 0; at < std::ssize(items.items()); ++at)
        if (eng::sameId(recordOf(items[at])["eid"_k], recordOf(item)["eid"_k])) return at;
    return -1;
}

Value bodyOf(const Value& record) {
    // Text that fails to parse, and a bare number or string, end as an empty map, so callers get a
    // map or a list.
    const Value body = eng::parseJson(record.text("body_j"_k)).valueOr({});
    return body.isMap() || body.isList() ? body : Value::map();
}

eng::Markup textOf(const Value& record) {
    const std::string text = getTableConfig("mail_msg")[std::to_string(kindOf(record))]["text"_k].text();
    if (!text.empty()) return eng::Markup::source(fillTemplate(text, bodyOf(record)));
    // A report without a text of its own tells by its parts what has happened.
    const bool report = !isPlayersText(categoryOf(record)) &&
                        eng::parseJson(record.text("body_j"_k)).valueOr({}).isNone() == false;
    return report ? record.text("subject"_k) : record.text("body_j"_k);
}

std::string fillTemplate(std::string_view text, const Value& body) {
    std::string filled;
    while (!text.empty()) {
        const std::size_t open = text.find('{'), close = text.find('}', open);
        if (open == text.npos || close == text.npos) break;
        const std::string_view key = text.substr(open + 1, close - open - 1);
        filled += text.substr(0, open);
        if (isKey(key)) {
            filled += body.isMap() ? eng::Markup::quoted(body[eng::Key(key)].text()) : "";
            // "{{name}" with name Ann gives "{Ann": the first brace isn't followed by a key, so it
            // alone is copied and the search goes on right behind it.
            text.remove_prefix(close + 1);
        } else {
            filled += '{';
            text.remove_prefix(open + 1);
        }
    }
    return filled + std::string(text);
}

std::string truncatMenuMsg(std::string_view subject) {
    // Sizes are in bytes: eleven characters of three bytes (33) stay whole, twelve (36) are cut to
    // 33 and get the dots.
    constexpr std::size_t whole = 35, cut = 33;
    subject = subject.substr(0, subject.find('\n'));
    if (subject.size() <= whole) return std::string(subject);
    return std::string(eng::cutToBytes(subject, cut)) + "...";
}

}  // namespace app::ui::mail

/*
 * Keeps the messages of each talk, oldest first, and builds and reads the contents of shares.
 * Incoming messages pass through shorten() before they are stored, both single ones and whole
 * histories, so that readers get texts of limited length. Shares are maps: the functions for
 * positions and fight reports make them, readShare() brings them back from JSON text, and
 * shareText() picks the line to show.
 */
#include "app/vo/chat_data.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/base/text.h"
#include "engine/codec/json.h"

namespace app {

namespace {

void shorten(Value record, eng::Key field, std::size_t bytes) {
    const std::string text = record.text(field);
    // The limit counts bytes: in UTF-8 a common Chinese character takes three, so 100 bytes hold
    // 33 of them.
    if (text.size() > bytes) record.set(field, eng::cutToBytes(text, bytes));
}

// What others send may be of any length, and is laid out whole wherever it shows. The message itself is cut,
// since its receivers hand it on.
void shorten(const Value& message) {
    constexpr std::size_t NAME = 100, TEXT = 2000, SHARE = 200'000;  // a fight report has some 10,000
    const Value &sender = message["usr"_k], &said = message["msg"_k];
    if (sender.isMap()) shorten(sender, "name"_k, NAME);
    if (sender["guild_base"_k].isMap()) shorten(sender["guild_base"_k], "short_name"_k, NAME);
    const bool isShare = said.integer("type"_k) == CHAT_CONST::TYPE_SHARE;
    // A share's content is JSON, which a cut would leave unreadable for readShare(), hence the far
    // higher limit.
    if (said.isMap()) shorten(said, "content"_k, isShare ? SHARE : TEXT);
}

}  // namespace

void ChatData::addMsg(const std::string& talk, const Value& message) {
    if (talk.empty()) return log::error("chat_data:addMsg chId 不合法！");
    shorten(message);
    Value& messages = arrMsgs[talk];
    messages.push(message);
    // One push adds one message, so dropping the oldest one keeps a full talk at MOST_MESSAGES.
    if (messages.size() > MOST_MESSAGES) messages.erase(0);
}

void ChatData::setHistoryMsgs(const std::string& talk, const Value& messages) {
    Value oldestFirst = Value::list();
    // The input has the newest first; 3, 2, 1 is stored as 1, 2, 3, the order in which addMsg()
    // appends.
    for (std::size_t left = messages.size(); left > 0; --left) {
        shorten(messages[static_cast<int>(left - 1)]);
        oldestFirst.push(messages[static_cast<int>(left - 1)]);
    }
    arrMsgs[talk] = oldestFirst;
}

const Value& ChatData::getMsgsByChId(const Value& talk) const {
    // A static none lets an unknown talk return a reference too; no entry is created for it, as
    // arrMsgs[talk] would do.
    static const Value nothing;
    auto found = arrMsgs.find(talk.text());
    return found == arrMsgs.end() ? nothing : found->second;
}

Value ChatData::getShortMsgs(const Value& talk) const {
    const Value& messages = getMsgsByChId(talk);
    Value last = Value::list();
    for (const Value& message : messages.items().last(std::min<std::size_t>(messages.size(), 3)))
        last.push(message);
    return last;
}

// --- sharing

Value ChatData::getSharePositionInfo(const Value& blockID, const Value& tileGID, const Value& subID) const {
    Value position = Value::map({{"type", CHAT_CONST::SHARE_POSITION},
                                 {"title", _("chat_msg_short_3")},
                                 {"blockID", blockID.text()},
                                 {"subID", subID.text()},
                                 {"areaName", ""}});
    const Value area = getTableConfig("tiled")["area" + tileGID.text()]["value"_k][0];
    if (Row row = getTableConfig("area")[area.asKey()]) position.set("areaName"_k, row["name"_k]);

    Row temple = getTableConfig("temple")[blockID.text()];
    // A block without a temple row gets the general text instead of a name.
    setSharePositionTargetName(position, temple ? temple["name"_k].text() : _("mine_type_flag"));
    return position;
}

void ChatData::setSharePositionTargetName(Value position, const std::string& name) {
    const std::string area = position.text("areaName"_k);
    position.set("targetName"_k, name);
    // Name `A` in area `B` reads `A(B)`; without an area the brackets are left out.
    position.set("content"_k, area.empty() ? name : name + "(" + area + ")");
}

Value ChatData::getShareFightReportInfo(const Value& mail) {
    return Value::map({{"type", CHAT_CONST::SHARE_REPORT},
                       {"content", mail["subject"_k]},
                       {"title", mail["title"_k]},
                       {"emailMsg", mail}});
}

Value ChatData::readShare(const std::string& content) {
    const auto share = eng::parseJson(content);
    // Text that doesn't parse, or isn't a map, gives an empty map rather than an error.
    return share && share->isMap() ? *share : Value::map();
}

std::string ChatData::shareText(const Value& share) {
    if (share.empty() || share.has("content"_k)) return share.text("content"_k);
    return share.text("targetName"_k) + "(" + share.text("areaName"_k) + ")";
}

Value msg_obj(int type, std::string_view content, std::string_view tpl) {
    return Value::map({{"id", 0},
                       {"type", type},
                       {"content", content},
                       {"ts", std::to_string(game_data->getServerTime())},
                       {"tpl", tpl},
                       {"voicelen", 3},
                       {"voiceuri", ""},
                       {"voicename", ""},
                       {"bubble", game_data->getUserStatusByKey("cur_avatar_talk"_k)}});
}

}  // namespace app

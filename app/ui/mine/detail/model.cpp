/*
 * Holds the data of one block and answers questions about its mines. Creating the model requests
 * the block from the server; the answer, like later news, passes through updateMineData, which
 * rebuilds the list of mines that the lookups read. Progress is stored as a finishing moment, so
 * remaining time and gathered amount follow the server's clock without further messages.
 */
#include "app/ui/mine/detail/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/services/push/proto_mgr.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "app/vo/player.h"

namespace app::ui::mine::detail {

// --- mines

Miner MineEntry::minerType() const {
    // An empty queue decides first. The player is tested before the guild, or their own mine would
    // count as an ally's.
    if (data["queue"_k].empty()) return Miner::None;
    if (isMe(data["miner_role_id"_k])) return Miner::Player;
    return AllianceData::isOwn(data["miner_guild_id"_k]) ? Miner::Ally : Miner::Other;
}

std::string MineEntry::leader() const {
    // queue_li counts from 1 and the list from 0: a value of 2 reads index 1.
    return data["queue"_k][static_cast<int>(data.integer("queue_li"_k)) - 1].text();
}

double MineEntry::remainTime() const { return std::max(0.0, finish - time_util::serverTime()); }

// Grows evenly with time: 1000 in 3600 seconds with 900 left gives 750. A total of 0 yields the
// whole amount instead of a division by zero.
double MineEntry::currentAmount() const {
    return totalTime() > 0 ? amount() * (1 - remainTime() / totalTime()) : amount();
}

// --- the block

int areaOf(const std::string& blockId, const Value& groundGID) {
    // A row in "temple" wins over the tile. Either way the first value counts, and anything below
    // 1 becomes area 1.
    Row temple = getTableConfig("temple")[blockId];
    const Value& area =
        temple ? temple["area"_k][0] : getTableConfig("tiled")["area" + groundGID.text()]["value"_k][0];
    return std::max<int>(1, area.integer());
}

void Model::onCreate() {
    m_blockId = params().text("id"_k);
    getSocketData(proto::wild_enter_block, Value::map({{"block_id", m_blockId}}),
                  Value::list({proto::wild_block_data_handle}));
}

void Model::updateMineData(const Value& block) {
    constexpr std::size_t MOST = 10;
    // Data without an id is taken as being about this block.
    if (block.text("id"_k, m_blockId) != m_blockId) return;
    m_block = block;
    // Pointers into the list, such as those from mineAt, are invalid from here on.
    m_mines.clear();
    for (const Value& record : m_block["wild_mine_data"_k].items()) {
        if (m_mines.size() == MOST) break;
        MineEntry mine{.config = getTableConfig("mine")[record.text("id"_k)],
                       .data = record,
                       .guildShortName = m_block.text("guild_short_name"_k),
                       .blockEnabled = m_block.integer("is_linked"_k) == 1};
        // Turns progress into a moment: with a total of 3600 and progress 0.25 the miner finishes
        // 2700 seconds from now.
        mine.finish = time_util::serverTime() + mine.totalTime() * (1 - record.num("mined_progress"_k));
        m_mines.push_back(std::move(mine));
    }
}

void Model::updateMineDataByBuildingData(const Value& building) {
    // There must be full block data to merge into; earlier building news is dropped.
    if (!m_block.isMap() || building.text("block_id"_k, m_blockId) != m_blockId) return;
    for (const auto& [field, value] : building.entries())
        if (field != "wild_mine_data"_k) m_block.set(field, value);
}

// The pointer holds until the next updateMineData; nullptr means that no mine has this position.
const MineEntry* Model::mineAt(int position) const {
    const auto found = std::ranges::find(m_mines, position, &MineEntry::position);
    return found == m_mines.end() ? nullptr : &*found;
}

std::vector<GuildMine> Model::getGuildMineList() const {
    constexpr std::size_t MOST = 2;
    std::vector<GuildMine> mines;
    const Value& gid = params()["gid"_k];
    const Value& ids = getTableConfig("tiled")["guildmine" + gid.text()]["value"_k];
    for (const Value& id : ids.items()) {
        Row config = getTableConfig("mine")[id.text()];
        // Stops at the first id without a row, even if valid ones follow, or once two mines are
        // found.
        if (!config || mines.size() == MOST) break;
        mines.push_back({.config = config,
                         .mine_index = static_cast<int>(mines.size()) + 1,
                         .guild = m_block.text("guild_name"_k),
                         .guildShortName = m_block.text("guild_short_name"_k),
                         .guildId = m_block["guild_id"_k],
                         .blockEnabled = m_block.integer("is_linked"_k) == 1});
    }
    return mines;
}

std::optional<int> Model::takeSearchResult() {
    // Kept as a value of its own, as the entry is erased from the parameters below. That happens
    // even if no mine matches, so the mines must be loaded before the first call.
    const Value search = params()["searchData"_k];
    if (!search.has("level"_k) || !search.has("resourceType"_k)) return {};
    m_params = m_params.clone();  // the screen may come back with them, and the opener has its own
    m_params.erase("searchData"_k);
    const auto found = std::ranges::find_if(m_mines, [&](const MineEntry& mine) {
        return mine.config["level"_k].num() == search.num("level"_k) &&
               mine.config["resource"_k].text() == search.text("resourceType"_k);
    });
    return found == m_mines.end() ? std::nullopt : std::optional(found->position());
}

Value Model::getSharePositionInfo() const {
    // A position handed over by the opener takes precedence over one made from the block.
    if (params().has("sharePositionInfo"_k)) return params()["sharePositionInfo"_k];
    return game_data->chatData->getSharePositionInfo(m_blockId, params()["groundGID"_k]);
}

void Model::blockActionCheck(std::string_view action, int position, std::function<void()> allowed) {
    // The answer's content is not read; that the callback runs at all counts as permission.
    getNetData("wild_block_action_check",
               Value::map({{"action", action},
                           {"block_id", m_blockId},
                           {"district_id", getCurrentArea()},
                           {"role_id", game_data->player->getUid()},
                           {"position", position}}),
               [allowed = std::move(allowed)](const Value&) { allowed(); });
}

}  // namespace app::ui::mine::detail

/*
 * Keeps the explored blocks and the boxes still waiting on them. The server's answer fills both on
 * entry and again through askWhatIsExplored; in between, completeExplore and getExploreReward
 * adjust them locally. The blocks open to scouts are not stored but worked out from the explored
 * ones on each call.
 */
#include "app/ui/mine/model.h"

#include "app/config_utils/config_tables.h"
#include "app/services/net_params.h"
#include "app/vo/game_data.h"
#include "app/vo/queue_data.h"

namespace app::ui::mine {

void Model::onEnter() {
    readExplored(data());
    to_map_id = Block::read(params().text("map_id"_k));
}

void Model::askWhatIsExplored(std::function<void()> done) {
    auto request = std::make_shared<NetParams>("get_role_explore_blocks", Value(),
                                               [this, done = std::move(done)](const Value& answer) {
                                                   readExplored(answer);
                                                   done();
                                               });
    request->setNoLoading();
    getNetData(request);
}

void Model::readExplored(const Value& answer) {
    constexpr const char* NO_FOG = "0";
    // Each answer is the whole state, not an addition, so the old lists go first.
    m_explored.clear();
    m_rewards.clear();
    for (const Value& id : answer["explored_blocks"_k].items()) {
        // The id "0" among the explored blocks switches the fog off, and nothing here switches it
        // on again for this model.
        if (id.text() == NO_FOG) m_hasFog = false;
        if (const auto block = Block::read(id.text())) m_explored.insert(*block);
    }
    for (const Value& id : answer["explore_reward"_k].items())
        if (const auto block = Block::read(id.text())) m_rewards.push_back(*block);
}

std::set<Block> Model::getCanExploreBlocks() const {
    std::set<Block> next;
    if (!m_hasFog) return next;
    for (const Block& explored : m_explored)
        for (const Block& near : explored.neighbours())
            if (!m_explored.contains(near)) next.insert(near);
    return next;
}

void Model::completeExplore(Block block) {
    m_rewards.push_back(block);
    m_explored.insert(block);
}

void Model::getExploreReward(Block block, std::function<void(const Value&)> claimed,
                             std::function<void()> failed) {
    auto request =
        std::make_shared<NetParams>("get_explore_reward", Value::map({{"block_id", block.id()}}),
                                    [this, block, claimed = std::move(claimed)](const Value& answer) {
                                        // The box is struck off before claimed runs, so the
                                        // callback sees the list without it; a failed request
                                        // leaves the list alone.
                                        std::erase(m_rewards, block);
                                        claimed(answer["reward"_k]);
                                    });
    request->failed = std::move(failed);
    getNetData(request);
}

const Value& Model::exploringTeams() const { return game_data->getQueueData().getExploreQueue(); }

void Model::setSearchData(const Value& level, const Value& resourceType) {
    m_search.set("level"_k, level);
    m_search.set("resourceType"_k, resourceType);
}

bool Model::isAreaChanged(const std::vector<int>& rooms) {
    // No rooms are stored at first, so the first call reports a change even for an empty list.
    if (m_rooms == rooms) return false;
    m_rooms = rooms;
    return true;
}

int Model::getDoorArea(const std::string& temple) {
    return getTableConfig("temple")[temple]["area"_k][0].integer();
}

}  // namespace app::ui::mine

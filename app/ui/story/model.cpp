/*
 * Keeps the frames of the running story and the place reached in them. setStoryGroupId() looks up
 * the script, has the FrameMaker build its frames and sets the place before the first one;
 * continueNextFrame() then moves on by one and gives that frame. After a choice,
 * removeOrderByList() takes frames out and corrects the place, and gotoLastIndexByOrder() sets
 * where the story goes on among those that are left.
 */
#include "app/ui/story/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/utils/log.h"

namespace app::ui::story {

namespace {

const Table& linesOf(const Row& story) {
    const std::string_view name = story["script_detail_table"_k].view();
    return getTableConfig(name.empty() ? "script_detail_1" : TableName(name));
}

}  // namespace

void Model::onCreate() {
    Value id = params()["id"_k];
    if (id.isNone() && params().has("chapter_id"_k))
        id = getTableConfig("chapter")[params()["chapter_id"_k].integer()]["script_id"_k];
    if (setStoryGroupId(id.text())) getData();
}

bool Model::setStoryGroupId(const std::string& id) {
    framesList.clear();
    curFrameIndex = 0;
    const Row story = getTableConfig("script")[id];
    if (!story) {
        log::error("groupId:%s 参数错误", {id});
        return false;
    }
    framesList = m_maker.make(story["script_detail"_k], linesOf(story), story["sound_path"_k].text());
    if (framesList.empty()) showFault("该剧情未配置:" + id);
    return !framesList.empty();
}

const Frame* Model::getCurFrame() const {
    return curFrameIndex >= 1 && curFrameIndex <= framesList.size() ? &framesList[curFrameIndex - 1]
                                                                    : nullptr;
}

const Frame* Model::continueNextFrame() {
    // Stops one past the end: with 3 frames the index gets no further than 4, where getCurFrame()
    // gives none.
    if (curFrameIndex <= framesList.size()) ++curFrameIndex;
    return getCurFrame();
}

void Model::removeOrderByList(const Value& orders) {
    const auto falls = [&orders](const Frame& frame) {
        return std::ranges::any_of(orders.items(),
                                   [&frame](const Value& order) { return eng::sameId(order, frame.order); });
    };
    // Only removed frames up to the current one move the index, and they have to be counted before
    // they are erased. At index 3, losing the first and the fifth frame makes it 2. The min()
    // covers an index one past the end.
    const auto past =
        framesList.begin() + static_cast<std::ptrdiff_t>(std::min(curFrameIndex, framesList.size()));
    curFrameIndex -= static_cast<std::size_t>(std::count_if(framesList.begin(), past, falls));
    std::erase_if(framesList, falls);
}

void Model::gotoLastIndexByOrder(const Value& order) {
    if (order.isNone()) curFrameIndex = framesList.size();
    const auto next = std::ranges::find_if(
        framesList, [&order](const Frame& frame) { return eng::sameId(order, frame.order); });
    // An offset from 0 is also the count of the frame before, so the next step arrives at the one
    // found: offset 4 gives index 4, and continueNextFrame() makes it 5.
    if (next != framesList.end()) curFrameIndex = static_cast<std::size_t>(next - framesList.begin());
}

}  // namespace app::ui::story

/*
 * Plays a story frame by frame, with one node for each slot that lives on in nodeMaps from frame
 * to frame. setFrameNode() hands the entries of a frame to their nodes, old or new, and
 * executeNodeAction() then starts them all. The frame ends with "NextFrame", posted either by the
 * timer m_duration or by the last node that unlocks. Auto-play is kept in the user's cache and
 * passed on to the nodes whenever it changes.
 */
#include "app/ui/story/view.h"

#include <algorithm>

#include "app/frame/toast.h"
#include "app/utils/game_sound.h"
#include "app/utils/string_config.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"

namespace app::ui::story {

namespace {

const char* const AUTO_PLAY = "StoryAutoPlay";
constexpr int IN_FRONT = 255;

}  // namespace

void View::onCreate() {
    eng::context().textures->addSheet("res/story/texture/story.plist");
    btn_skip = get<eng::Button>("btn_skip");
    btn_skip->setOrder(IN_FRONT);
    btn_skip->onClick([this] { skip(); });
    addAutoPlayControlButton();
    // The nodes stay in the middle of a window that changes its width.
    u_view->onSize([this] {
        for (const Shown& shown : nodeMaps) shown.node->setScenePosition(middle());
    });
}

// --- frames

void View::setFrameNode(const Frame& frame) {
    // Nodes dispose of themselves when they are done. One left in the list would be found by
    // showEntry() and get an entry though it has ended.
    forgetEnded();
    // Only "charAnims" goes when a frame doesn't mention it; a node in another slot stays until it
    // ends by itself. dispose() leaves nodeMaps as it is, hence the second forgetEnded(), without
    // which the node would be run again below.
    for (const Shown& shown : nodeMaps)
        if (shown.slot == "charAnims"_k && !frame.entries.has(shown.slot)) shown.node->dispose();
    forgetEnded();
    for (const auto& [slot, entry] : frame.entries.entries()) showEntry(slot, entry);
    executeNodeAction();
}

void View::showEntry(Key slot, const Value& entry) {
    auto shown = std::ranges::find(nodeMaps, slot, &Shown::slot);
    if (shown != nodeMaps.end()) {
        shown->node->execute(entry);
        shown->node->setFilter(entry.text("filter"_k));
        return shown->node->setAutoPlay(isAutoPlaying);
    }
    // An entry without a node is passed over, and the frame goes on with the others.
    auto node = getNode(entry);
    if (!node) return;
    node->setAutoPlay(isAutoPlaying);
    node->onTell([this](Key msg, const Value& data) { post(msg, data); });
    node->setScenePosition(middle());
    node->setFilter(entry.text("filter"_k));
    u_view->add(node, entry.integer("zorder"_k));
    nodeMaps.push_back({slot, node});
}

void View::executeNodeAction() {
    eng::context().scheduler->stop(m_duration);
    // Counted in full before the first action runs. Were it counted along the way, a node that
    // unlocks at once could bring it to zero while others still have to lock.
    m_locks = static_cast<int>(
        std::ranges::count_if(nodeMaps, [](const Shown& shown) { return shown.node->locksFrame(); }));
    double duration = 0;
    for (const Shown& shown : nodeMaps) {
        const bool locks = shown.node->locksFrame();
        const double seconds = shown.node->executeAction([this] { unlock(); });
        // A node that locks ends by its callback, so its time doesn't count. If the others take 2
        // and 4.5 seconds, the timer is set to 4.5.
        if (!locks) duration = std::max(duration, seconds);
    }
    m_duration = u_view->after(duration, [this] {
        // When locks are still closed the timer passes without effect, and unlock() ends the frame
        // later.
        if (m_locks <= 0) post("NextFrame"_k);
    });
}

// The last lock ends the frame, whatever still fades.
void View::unlock() {
    // With no locks in the frame a call takes the count from 0 to -1 and ends the frame at once.
    // With two, the first call leaves 1 and returns.
    if (--m_locks > 0) return;
    // Otherwise the timer would post "NextFrame" a second time, for a frame that is already over.
    eng::context().scheduler->stop(m_duration);
    post("NextFrame"_k);
}

void View::clean() {
    // A timer still running would move the next story on by a frame.
    eng::context().scheduler->stop(m_duration);
    for (const Shown& shown : nodeMaps) shown.node->dispose();
    nodeMaps.clear();
    // skip() turned the button off, so that a story is skipped once.
    btn_skip->setEnabled(true);
}

eng::Vec2 View::middle() const { return eng::atXY(u_view->width() / 2, u_view->height() / 2); }

void View::forgetEnded() {
    std::erase_if(nodeMaps, [](const Shown& shown) { return shown.node->disposed(); });
}

// --- buttons

void View::addAutoPlayControlButton() {
    // Any cached value but "1" means off.
    isAutoPlaying = game_data->cacheData->getUserCache(AUTO_PLAY) == "1";
    btnAutoPlay = get<eng::Button>("btnAutoPlay");
    btnAutoPlay->setOrder(IN_FRONT);
    btnAutoPlay->onClick([this] { toggleAutoPlay(); });
    showAutoPlay();
}

void View::toggleAutoPlay() {
    isAutoPlaying = !isAutoPlaying;
    addMoveTips(_(isAutoPlaying ? "story_start_auto" : "story_stop_auto"));
    game_data->cacheData->setUserCache(AUTO_PLAY, isAutoPlaying ? "1" : "0");
    showAutoPlay();
    // Nodes that ended since the frame began are dropped first, so that the new mode reaches only
    // those still there.
    forgetEnded();
    for (const Shown& shown : nodeMaps) shown.node->setAutoPlay(isAutoPlaying);
}

void View::showAutoPlay() {
    btnAutoPlay->setIcon(isAutoPlaying ? "#Dialoglocale_unauto.png" : "#Dialoglocale_auto.png");
}

void View::skip() {
    btn_skip->setEnabled(false);
    game_sound->stopGroup(GameSound::Group::Ui);
    game_sound->stopGroup(GameSound::Group::Story);
    // At once: the next frame may already be on its way.
    control().updateMsg("Skip"_k, {}, "this", {}, true);
}

}  // namespace app::ui::story

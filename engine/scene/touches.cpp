/*
 * Leads each touch from begin() to its end. begin() asks listeners and nodes in turn and gathers
 * those that claim it in a Running; move(), end() and cancel() then pass their news to these
 * claimers through tell(). Handlers may change listeners, nodes and touches while they run, so
 * lists are copied or walked by index, and shared pointers keep the current touch and listener
 * alive.
 */
#include "engine/scene/touches.h"

#include "engine/base/errors.h"
#include "engine/scene/node.h"

namespace eng {

Touches::ListenerId Touches::listen(int priority, TouchListener listener, Alive owner) {
    // Listeners whose owner is gone are swept out here; until then they are merely skipped.
    std::erase_if(m_listeners, [](const auto& other) { return !other->owner; });
    auto added = std::make_shared<Listener>(Listener{++m_last, priority, std::move(listener), owner});
    // Goes behind its equals: a new 0 among -1, 0, 0, 5 lands just before the 5.
    auto place = std::upper_bound(m_listeners.begin(), m_listeners.end(), priority,
                                  [](int p, const auto& other) { return p < other->priority; });
    m_listeners.insert(place, std::move(added));
    return m_last;
}

void Touches::stopListening(ListenerId id) {
    auto place =
        std::find_if(m_listeners.begin(), m_listeners.end(), [id](const auto& l) { return l->id == id; });
    if (place == m_listeners.end()) return;
    (*place)->stopped = true;
    // Claimers and copied lists may still hold the listener; the stopped flag keeps it silent
    // there.
    m_listeners.erase(place);
}

// --- who gets a touch

void Touches::begin(int id, Vec2 point, const Ref<Node>& scene) {
    cancel(id);  // its end was never reported
    auto running = std::make_shared<Running>(Running{{id, point, point, point}, {}});
    // Listed before anyone is asked, so that a handler can already call takeOver() or cancelAll()
    // for this touch.
    m_running.push_back(running);
    ask(*running, scene);
    if (find(id) == running) return;
    // A handler has cancelled all touches; who claimed this one after that still has to hear it.
    for (std::size_t i = 0; i < running->claimers.size(); ++i) tell(*running, i, News::Cancelled);
}

void Touches::ask(Running& running, const Ref<Node>& scene) {
    if (askListeners(running, true)) return;
    if (scene && askNode(running, scene)) return;
    askListeners(running, false);
}

bool Touches::askListeners(Running& running, bool beforeScene) {
    // A copy, as handlers may add or remove listeners. One added now is not asked in this pass.
    for (const auto& listener : std::vector(m_listeners)) {
        if ((listener->priority < 0) != beforeScene || listener->stopped || !listener->owner ||
            !listener->calls.began)
            continue;
        Claim claim = Claim::None;
        guarded("touch", [&] { claim = listener->calls.began(running.touch); });
        if (claim != Claim::None) running.claimers.push_back({{}, listener});
        if (claim == Claim::Swallow) return true;
    }
    return false;
}

// From front to back: later children, the node itself, then the children drawn before it.
bool Touches::askNode(Running& running, const Ref<Node>& node) {
    // A node that fails here shuts out its whole subtree.
    if (!node->onStage() || !node->visible() || !node->touchable() || !node->admits(running.touch.point))
        return false;
    auto children = node->children();  // a copy: handlers change the tree
    std::size_t next = children.size();
    // The walk relies on children being sorted by order: with -1, 0 and 2 it asks 2, then 0, then
    // the node, then -1.
    while (next > 0 && children[next - 1]->order() >= 0)
        if (askNode(running, children[--next])) return true;

    Claim claim = Claim::None;
    // Checked again, because a child's handler may have taken this node off the stage.
    if (node->onStage()) guarded("touch", [&] { claim = node->touchBegan(running.touch); });
    if (claim != Claim::None) running.claimers.push_back({node, nullptr});
    if (claim == Claim::Swallow) return true;

    while (next > 0)
        if (askNode(running, children[--next])) return true;
    return false;
}

void Touches::takeOver(int touchId, const Ref<Node>& node) {
    auto running = find(touchId);
    if (!running) return;
    bool claimed = false;
    for (std::size_t i = 0; i < running->claimers.size(); ++i) {
        // A listener's claim has no node, so it is cancelled like those of other nodes.
        if (running->claimers[i].node.lock() == node)
            claimed = true;
        else
            tell(*running, i, News::Cancelled);
    }
    // Added after the loop, so the new owner does not hear the cancelling.
    if (!claimed) running->claimers.push_back({node, nullptr});
}

// --- how it goes on

void Touches::move(int id, Vec2 point) {
    auto running = find(id);
    if (!running) return;
    running->touch.previous = running->touch.point;
    running->touch.point = point;
    for (std::size_t i = 0; i < running->claimers.size(); ++i) tell(*running, i, News::Moved);
}

void Touches::end(int id, Vec2 point) {
    if (auto running = find(id)) {
        running->touch.previous = running->touch.point;
        running->touch.point = point;
    }
    finish(id, News::Ended);
}

void Touches::cancel(int id) { finish(id, News::Cancelled); }

// finish() unlists a touch before telling anyone, so the loop advances even if a handler calls
// this again. Touches begun by handlers meanwhile are cancelled too.
void Touches::cancelAll() {
    while (!m_running.empty()) cancel(m_running.back()->touch.id);
}

void Touches::finish(int id, News news) {
    auto running = find(id);
    if (!running) return;
    std::erase(m_running, running);  // first: a handler may begin the next touch or cancel all
    for (std::size_t i = 0; i < running->claimers.size(); ++i) tell(*running, i, news);
}

void Touches::dropStrays() {
    for (const auto& running : std::vector(m_running))
        for (std::size_t i = 0; i < running->claimers.size(); ++i) {
            auto node = running->claimers[i].node.lock();
            // Only this claimer is done; the touch goes on for the others.
            if (node && !node->onStage()) tell(*running, i, News::Cancelled);
        }
}

void Touches::tell(Running& running, std::size_t index, News news) {
    Claimer& claimer = running.claimers[index];
    if (claimer.done) return;
    Touch touch = running.touch;
    if (auto node = claimer.node.lock()) {
        // A node off the stage must not act on the release, so it hears a cancelling instead.
        if (news == News::Ended && !node->onStage()) news = News::Cancelled;
        // Set before the call, so a handler that cancels the touch is not told twice. The claimer
        // must not be used after the call either: takeOver() may grow the vector and leave the
        // reference dangling.
        claimer.done = news != News::Moved || node->disposed();
        if (node->disposed()) return;
        guarded("touch", [&] {
            if (news == News::Moved) return node->touchMoved(touch);
            if (news == News::Ended) return node->touchEnded(touch);
            node->touchCancelled(touch);
        });
    } else if (auto listener = claimer.listener; listener && !listener->stopped && listener->owner) {
        claimer.done = news != News::Moved;
        // The reference stays valid even if the handler stops its own listener, since the local
        // pointer holds it.
        const TouchListener& calls = listener->calls;
        const auto& call = news == News::Moved   ? calls.moved
                           : news == News::Ended ? calls.ended
                                                 : calls.cancelled;
        if (call) guarded("touch", [&] { call(touch); });
    }
}

std::shared_ptr<Touches::Running> Touches::find(int id) const {
    for (const auto& running : m_running)
        if (running->touch.id == id) return running;
    return nullptr;
}

}  // namespace eng

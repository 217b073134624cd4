/*
 * Delivers an event to the screens first and then, in the order they were added, to the listeners
 * of that name. Names are put in upper case on both sides, so "new_day" finds a listener for
 * "NEW_DAY"; the screens get the name as it was given. Entries are shared pointers, which lets
 * listeners be added or removed while an event is on its way. Those whose owner is gone are
 * skipped, and swept out at the end of a dispatch.
 */
#include "app/utils/event_mgr.h"

#include <algorithm>
#include <cctype>

#include "app/utils/log.h"

namespace app {

namespace {

std::string upper(std::string_view name) {
    std::string result(name);
    std::transform(result.begin(), result.end(), result.begin(),
                   [](unsigned char c) { return std::toupper(c); });
    return result;
}

}  // namespace

std::string EventMgr::addEventListener(std::string_view name, Listener listener, std::string_view tag,
                                       eng::Alive owner) {
    if (name.empty()) throw eng::Fault("an event listener needs the name of an event");
    auto entry = std::make_shared<Entry>();
    entry->name = upper(name);
    entry->handle = std::to_string(++m_lastHandle);
    entry->tag = tag;
    entry->listener = std::move(listener);
    entry->owner = std::move(owner);
    m_entries.push_back(entry);
    return entry->handle;
}

void EventMgr::dispatchEvent(std::string_view name, Value params) {
    if (m_toScreens) m_toScreens(std::string(name), params);
    // One event object goes to all the listeners, so a change that one makes to params reaches the
    // next.
    GameEvent event{upper(name), std::move(params), {}};
    // A listener added during the calls is not in this copy and first hears a later event.
    auto entries = m_entries;  // listeners come and go while they are called
    for (const auto& entry : entries) {
        if (entry->name != event.name || entry->removed || !entry->owner) continue;
        event.tag = entry->tag;
        eng::guarded("event " + event.name, [&] { entry->listener(event); });
        if (event.stopped) break;
    }
    removeWhere([](const Entry& entry) { return !entry.owner; });
}

// What a listener holds may use the bus while it is destroyed, so it goes when the list is whole again.
template <class Test>
void EventMgr::removeWhere(Test test) {
    std::vector<std::shared_ptr<Entry>> gone;
    std::erase_if(m_entries, [&](const auto& entry) {
        if (!test(*entry)) return false;
        // A dispatch that still walks its copy knows by this mark to skip the entry.
        entry->removed = true;
        gone.push_back(entry);
        return true;
    });
}

void EventMgr::removeAllEventListeners() {
    removeWhere([](const Entry&) { return true; });
}

void EventMgr::removeEventListener(std::string_view handle) {
    removeWhere([&](const Entry& entry) { return entry.handle == handle; });
}

// The empty tag matches every listener that was added without one.
void EventMgr::removeEventListenersByTag(std::string_view tag) {
    removeWhere([&](const Entry& entry) { return entry.tag == tag; });
}

void EventMgr::removeEventListenersByEvent(std::string_view name) {
    removeWhere([name = upper(name)](const Entry& entry) { return entry.name == name; });
}

bool EventMgr::hasEventListener(std::string_view name) const {
    return std::any_of(m_entries.begin(), m_entries.end(), [name = upper(name)](const auto& entry) {
        return entry->name == name && entry->owner;
    });
}

void EventMgr::dumpAllEventListeners() const {
    for (const auto& entry : m_entries) log::print({entry->name, entry->handle, entry->tag});
}

}  // namespace app

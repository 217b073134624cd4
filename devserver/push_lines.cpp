/*
 * Connects the World's pushes to the open WebSocket lines. The constructor hooks send() into the
 * world, which encodes a message and hands it to the player's Line or, while answers are late,
 * queues it in m_underWay. step() sends what is due, lets each line read and write, passes
 * incoming frames to receive() and ends the closed lines. Coming and going run through
 * World::happens().
 */
#include "devserver/push_lines.h"

#include "devserver/handlers/players/chat.h"
#include "devserver/handlers/push.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace dev {

PushLines::PushLines(World& world, eng::ProtoSchema schema) : m_world(world), m_schema(std::move(schema)) {
    // Both hooks hold on to this object, so they must not be called after it is gone.
    world.deliver = [this](const Player& to, std::string_view message, const Value& body) {
        send(to, message, body);
    };
    world.connected = [this](const Player& player) { return m_lines.contains(player.id); };
}

void PushLines::add(std::int64_t player, std::unique_ptr<Line> line) {
    m_world.happens(Value::map({{"came", player}}), [&] {
        // The line is stored first, or send() would find none for the missed messages.
        m_lines[player] = std::move(line);
        deliverMissed(m_world, *m_world.player(player));
    });
}

void PushLines::end(std::int64_t player) {
    m_world.happens(Value::map({{"went", player}}), [&] { m_lines.erase(player); });
}

void PushLines::drop() {
    while (!m_lines.empty()) end(m_lines.begin()->first);
}

void PushLines::step() {
    const double now = eng::context().clock->monotonic();
    for (; !m_underWay.empty() && m_underWay.front().due <= now; m_underWay.pop_front())
        if (const auto line = m_lines.find(m_underWay.front().player); line != m_lines.end())
            line->second->send(m_underWay.front().text);
    for (const auto& [id, line] : m_lines) {
        line->step();
        while (const auto frame = line->next()) receive(*m_world.player(id), *frame);
    }
    // Gathered first, because end() erases from the map that the loop walks through. Frames that
    // came before the close have been heard by then.
    std::vector<std::int64_t> closed;
    for (const auto& [id, line] : m_lines)
        if (!line->open()) closed.push_back(id);
    for (const std::int64_t id : closed) end(id);
}

void PushLines::send(const Player& to, std::string_view name, const Value& body) {
    const auto line = m_lines.find(to.id);
    if (line == m_lines.end()) return;
    const PushMessage* message = pushMessage(name);
    if (!message) throw eng::Fault("no push message " + std::string(name));
    const eng::Expected<std::string> encoded = m_schema.encode(name, body);
    if (!encoded) throw eng::Fault(encoded.error());
    std::string frame = std::to_string(message->id) + '\0' + *encoded;
    if (m_late <= 0 && m_underWay.empty()) return line->second->send(frame);
    double due = eng::context().clock->monotonic() + m_late;
    // Keeps the order when the delay shrinks. A frame due at 102 is under way; one sent at 101
    // without delay is put off to 102, too. step() relies on this and looks only at the front.
    if (!m_underWay.empty()) due = std::max(due, m_underWay.back().due);
    m_underWay.push_back({due, to.id, std::move(frame)});
}

void PushLines::receive(Player& from, const std::string& frame) {
    const std::string id = frame.substr(0, frame.find('\0'));
    const PushMessage* message = pushMessage(Value(id).integer());
    // Equal sizes mean that there is no zero byte, and so no body to cut out below.
    if (!message || id.size() == frame.size()) return eng::warnOnce("an unknown push frame came in");
    if (!message->handler) return;
    const eng::Expected<Value> body =
        m_schema.decode(message->name, std::string_view(frame).substr(id.size() + 1));
    if (!body) return eng::warnOnce(body.error());
    hearPush(m_world, from, *message, *body);
}

}  // namespace dev

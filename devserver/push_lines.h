#pragma once

#include <deque>
#include <memory>

#include "devserver/http/line.h"
#include "devserver/world/world.h"
#include "engine/codec/proto.h"

namespace dev {

// The open push lines, each of one player, and their frames: "<id>", a zero byte and the body from the
// client; the id in four digits, a separator and the body to the client.
class PushLines {
  public:
    PushLines(World& world, eng::ProtoSchema schema);

    void add(std::int64_t player, std::unique_ptr<Line> line);  // ends an older line of the player
    void step();
    void drop();                                           // without a goodbye, as a lost network does
    void answerLate(double seconds) { m_late = seconds; }  // all that is sent from now on, in its order
    std::size_t size() const { return m_lines.size(); }

  private:
    struct Frame {
        double due;
        std::int64_t player;
        std::string text;
    };
    void send(const Player& to, std::string_view message, const Value& body);
    void end(std::int64_t player);
    void receive(Player& from, const std::string& frame);

    World& m_world;
    eng::ProtoSchema m_schema;
    std::map<std::int64_t, std::unique_ptr<Line>> m_lines;  // by player
    std::deque<Frame> m_underWay;
    double m_late = 0;
};

}  // namespace dev

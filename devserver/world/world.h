#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "devserver/world/players/player.h"
#include "devserver/world/tables.h"
#include "devserver/world/timeline.h"
#include "engine/base/random.h"

namespace dev {

// All that the stand-in server knows, in memory only. Everything begins with the files of devserver/seed and
// follows the design tables.
class World : public Parts {
  public:
    // `root` holds res/ and devserver/.
    World(std::string root, std::uint64_t seed);

    std::string address, pushAddress;  // under which clients reach the server

    Timeline time;
    eng::Random random;
    double now() const { return time.now(); }
    std::int64_t second() const { return static_cast<std::int64_t>(time.now()); }

    // Somebody acts from outside. `what` is how the journal tells of it: without passwords and tokens.
    void happens(Value what, const std::function<void()>& work);
    std::function<void(const Value& what)> journal;
    bool reliving = false;  // the journal: nobody hears the answers

    const Table& table(std::string_view name);      // a design table
    Value seed(std::string_view name) const;        // devserver/seed/<name>.json, read anew
    Value readJson(const std::string& path) const;  // below the root

    Player& addPlayer();  // with a fresh id and nothing else
    Player* player(std::int64_t id) const;
    Player* playerNamed(std::string_view nickname) const;
    const std::map<std::int64_t, std::unique_ptr<Player>>& players() const { return m_players; }

    std::int64_t newId() { return ++m_lastId; }  // of any record
    std::int64_t lastId() const { return m_lastId; }
    void passId(std::int64_t id) { m_lastId = std::max(m_lastId, id); }  // it is taken

    // Sends a message of the push channel, if the player is connected. The body is encoded at once.
    void push(const Player& to, std::string_view message, const Value& body) const;
    void pushToAlliance(std::int64_t alliance, std::string_view message, const Value& body) const;
    void pushToAll(std::string_view message, const Value& body) const;
    std::function<void(const Player&, std::string_view message, const Value& body)> deliver;
    std::function<bool(const Player&)> connected;
    bool isPlayed(const Player& player) const { return connected && connected(player); }  // right now

  private:
    std::string m_root;
    std::map<std::string, Table, std::less<>> m_tables;
    std::map<std::int64_t, std::unique_ptr<Player>> m_players;
    std::int64_t m_lastId = 100'000;
};

}  // namespace dev

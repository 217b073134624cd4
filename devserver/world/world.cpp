/*
 * Holds the players and the design tables, and passes messages to whoever set `deliver`. Tables
 * are read from disk when first asked for and then kept, while seeds are read anew each time.
 * Actions from outside go through `happens`, which stamps them with the time, runs them at that
 * time and then reports them to the journal.
 */
#include "devserver/world/world.h"

#include "engine/base/errors.h"
#include "engine/codec/json.h"
#include "engine/store/folder.h"

namespace dev {

World::World(std::string root, std::uint64_t seed) : random(seed), m_root(std::move(root)) {}

void World::happens(Value what, const std::function<void()>& work) {
    what.set("t", now());
    struct Note {
        World& world;
        const Value& what;
        // As a destructor, this runs after the work even when it throws, so failed actions are
        // journalled too. The hook itself must not throw here, as that would end the program.
        // While `reliving` is set, nothing is written.
        ~Note() {
            if (world.journal && !world.reliving) world.journal(what);
        }
    } note{*this, what};
    time.during(what.num("t"), work);
}

const Table& World::table(std::string_view name) {
    const auto found = m_tables.find(name);
    if (found != m_tables.end()) return found->second;
    const std::string key(name);
    // A std::map does not move its entries when others are added, so references handed out earlier
    // stay valid.
    return m_tables.emplace(key, Table(m_root + "/res/config/" + key + ".json")).first->second;
}

Value World::seed(std::string_view name) const {
    return readJson("devserver/seed/" + std::string(name) + ".json");
}

Value World::readJson(const std::string& path) const {
    const std::string file = m_root + "/" + path;
    const eng::Expected<std::string> text = eng::readFile(file);
    // A file that cannot be read and one that cannot be parsed both end in the same `eng::Fault`
    // below.
    const eng::Expected<Value> content = text ? eng::parseJson(*text, file) : eng::Error{text.error()};
    if (!content) throw eng::Fault(content.error());
    return *content;
}

Player& World::addPlayer() {
    auto player = std::make_unique<Player>();
    player->id = newId();
    // `std::move` only casts; the pointer changes hands inside the assignment, so the id can still
    // be read for the key.
    return *(m_players[player->id] = std::move(player));
}

Player* World::player(std::int64_t id) const {
    const auto found = m_players.find(id);
    return found == m_players.end() ? nullptr : found->second.get();
}

Player* World::playerNamed(std::string_view nickname) const {
    // Goes by ascending id, so of several players with the same nickname the one with the lowest
    // id is found.
    for (const auto& [id, player] : m_players)
        if (player->status.text("nickname") == nickname) return player.get();
    return nullptr;
}

void World::push(const Player& to, std::string_view message, const Value& body) const {
    if (deliver) deliver(to, message, body);
}

void World::pushToAlliance(std::int64_t alliance, std::string_view message, const Value& body) const {
    for (const auto& [id, player] : m_players)
        if (alliance != 0 && player->alliance() == alliance) push(*player, message, body);
}

void World::pushToAll(std::string_view message, const Value& body) const {
    for (const auto& [id, player] : m_players) push(*player, message, body);
}

}  // namespace dev

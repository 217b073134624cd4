#include "devserver/relive.h"

#include <cmath>
#include <map>

#include "app/rules/duration.h"
#include "devserver/control.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/players/chat.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/belongings.h"
#include "devserver/world/players/newcomer.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/hot_spring.h"
#include "devserver/world/town/research.h"
#include "engine/base/errors.h"

namespace dev {

namespace {

// Nobody stays away for longer: the device's clock was wrong. To live until then would take for ever.
constexpr double LONGEST_PAUSE = 10 * 365.0 * app::rules::DAY;

// Gives the player and the alliance as much of everything as anything may cost, or with -1 takes it again.
void lend(World& world, Player& player, std::int64_t alliance, int times) {
    constexpr int ITEMS = 100'000;
    constexpr double CURRENCY = 1e12;
    for (const std::string& item : world.table("item").keys()) addItem(player, item, times * ITEMS);
    for (Value purse : {player.status["res"], allianceOf(world, alliance)["res"]}) {
        const Value before = purse.clone();
        for (const auto& [currency, owned] : before.entries())
            purse.set(currency, std::max(0.0, owned.num() + times * CURRENCY));
    }
}

void finishWork(World& world, Player& player) {
    constexpr double ENOUGH = 365.0 * app::rules::DAY;
    for (const auto& [id, building] : player.buildings.entries())
        if (building.integer("status") == 1) hastenBuilding(world, player, building, ENOUGH);
    hastenResearch(world, player, ENOUGH);
    hastenBaths(world, player, ENOUGH);
}

class Past {
  public:
    explicit Past(World& world) : m_world(world), m_connected(world.connected) {
        world.reliving = true;
        world.connected = [this](const Player& player) { return m_present.contains(player.id); };
    }
    ~Past() {
        m_world.reliving = false;
        m_world.connected = m_connected;
        m_world.time.pretend({});
    }
    Past(const Past&) = delete;
    Past& operator=(const Past&) = delete;

    void repeat(const Value& record) {
        m_world.time.pretend(momentOf(record));
        if (m_world.players().empty()) begin(record.integer("seed"));
        if (record.has("start")) {
            m_present.clear();
            m_ahead = record.num("ahead");
        } else if (record.has("skip")) {
            m_world.time.skip(record.num("skip"));
        } else if (record.has("march")) {
            if (m_world.player(record.integer("march"))) sendMarch(m_world, record);
        } else if (record.has("belongings")) {
            bringBack(record);
        } else if (record.has("account")) {
            addAccount(m_world, record.text("account"), record.text("lock"));
        } else if (record.has("enter")) {
            Player& player = enterServer(m_world, record.text("enter"), record.text("server"));
            m_players[record.integer("player", player.id)] = &player;
            m_unknown = record.has("player") ? nullptr : &player;
        } else if (record.has("came")) {
            if (Player* player = playerOf(record["came"]))
                m_world.happens(Value::map(), [&] {
                    m_present.insert(player->id);
                    deliverMissed(m_world, *player);
                });
        } else if (record.has("went")) {
            if (Player* player = playerOf(record["went"]))
                m_world.happens(Value::map(), [&] { m_present.erase(player->id); });
        } else if (Player* player = playerOf(record["player"])) {
            m_played.insert(player->id);
            ask(*player, record);
        }
    }

    double last() const { return m_last - m_leaps; }  // moment of the world's own time
    double ahead() const { return m_ahead; }
    bool differs() const { return !m_changed.empty(); }  // from what was noted down last
    const std::set<std::int64_t>& played() const { return m_played; }

  private:
    double momentOf(const Value& record) {
        const double moment = record.num("t");
        if (m_last > 0 && std::abs(moment - m_last) >= LONGEST_PAUSE) m_leaps += moment - m_last;
        m_last = moment;
        return last();
    }

    void begin(std::int64_t seed) {
        m_world.random.reseed(static_cast<std::uint64_t>(seed));
        addNeighbours(m_world);
        addAccounts(m_world);
        milestones(m_world);  // their time runs from now on
    }

    Player* playerOf(const Value& id) const {
        const auto known = m_players.find(id.integer());
        return known == m_players.end() ? m_unknown : known->second;
    }

    // What was carried out then is carried out again, though today it costs more or takes longer. What broke
    // off has no status.
    void ask(Player& player, const Value& record) {
        if (const PushMessage* message = pushMessage(record.text("push"))) {
            if (message->handler) hearPush(m_world, player, *message, record["body"]);
            return;
        }
        if (succeeds(player, record, record["args"]) || record["status"] != 0) return;
        const std::int64_t alliance = player.alliance();  // the order may be to leave it
        Value args = record["args"].clone();
        args.erase("price");  // the highest that the player would pay
        lend(m_world, player, alliance, 1);
        if (!succeeds(player, record, args)) {
            finishWork(m_world, player);
            succeeds(player, record, args);
        }
        lend(m_world, player, alliance, -1);
    }
    bool succeeds(Player& player, const Value& record, const Value& args) {
        Value status;
        eng::guarded("journal",
                     [&] { status = answerPlayer(m_world, player, record.text("api"), args)["status"]; });
        return status == 0;
    }

    // Account and player are there, too, where what has made them is missing.
    void bringBack(const Value& record) {
        const std::string name = record.text("account"), server = record.text("server");
        Account& account = accountsOf(m_world)[name];
        if (account.lock.empty()) account.lock = record.text("lock");
        const std::int64_t known = account.players[server];
        Player& player = known == 0 ? enterServer(m_world, name, server) : *m_world.player(known);
        m_players[record.integer("player")] = &player;
        m_played.erase(player.id);
        m_world.happens(Value::map(), [&] {
            m_world.passId(record.integer("last_id"));
            m_changed.erase(player.id);
            if (giveBack(m_world, player, record["belongings"])) m_changed.insert(player.id);
        });
    }

    World& m_world;
    std::function<bool(const Player&)> m_connected;
    std::set<std::int64_t> m_present, m_played, m_changed;
    // By the id in the journal: today's may be another one. Older journals don't tell the id of who enters.
    std::map<std::int64_t, Player*> m_players;
    Player* m_unknown = nullptr;
    double m_last = 0, m_leaps = 0, m_ahead = 0;
};

// How far the world's time is ahead of the device's clock: not at all, or, where that was wrong once or is
// now, as far as at the last start. Failing both, no time has passed.
double aheadOf(double clock, double last, double before) {
    for (const double ahead : {0.0, before})
        if (const double pause = clock + ahead - last; pause >= 0 && pause < LONGEST_PAUSE) return ahead;
    return last - clock;
}

}  // namespace

std::set<std::int64_t> relive(World& world, const std::function<Value()>& next) {
    std::set<std::int64_t> played;
    double last = 0, ahead = 0;
    {
        Past past(world);
        for (Value record = next(); !record.isNone(); record = next()) past.repeat(record);
        played = past.played();
        last = past.last();
        ahead = past.ahead();
        if (past.differs()) eng::warnOnce("the past comes out otherwise today; everybody keeps what he had");
    }
    for (const auto& [id, player] : world.players()) {
        player->unsent.clear();  // "card_open" tells it all
        updateTaskRedDots(world, *player);
    }
    ahead = aheadOf(world.now(), last, ahead);
    world.time.skip(ahead);
    world.happens(Value::map({{"start", true}, {"ahead", ahead}}), [] {});
    return played;
}

void noteBelongings(World& world, const std::set<std::int64_t>& players) {
    for (const auto& [name, account] : accountsOf(world))
        for (const auto& [server, id] : account.players) {
            if (!players.contains(id)) continue;
            Player& player = *world.player(id);
            Value record =
                Value::map({{"player", id}, {"account", name}, {"lock", account.lock}, {"server", server}});
            world.happens(record, [&] {
                record.set("last_id", world.lastId());
                record.set("belongings", belongingsOf(player));
            });
        }
}

}  // namespace dev

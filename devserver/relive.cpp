#include "devserver/relive.h"

#include <set>

#include "devserver/control.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/chat.h"
#include "devserver/handlers/push.h"
#include "devserver/journal.h"
#include "devserver/world/accounts.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/newcomer.h"
#include "devserver/world/tasks.h"
#include "engine/base/errors.h"

namespace dev {

namespace {

class Past {
  public:
    Past(World& world, bool hasGaps) : m_world(world), m_hasGaps(hasGaps), m_connected(world.connected) {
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
        m_world.time.pretend(record.num("t"));
        // The line that brought this player into the world may be a damaged one.
        for (const char* acts : {"came", "march"})
            if (record.has(acts) && !m_world.player(record.integer(acts))) return;
        if (record.has("seed")) {
            m_world.random.reseed(static_cast<std::uint64_t>(record.integer("seed")));
            addNeighbours(m_world);
            addAccounts(m_world);
            milestones(m_world);  // their time runs from now on
        } else if (record.has("start")) {
            m_present.clear();
        } else if (record.has("skip")) {
            m_world.time.skip(record.num("skip"));
        } else if (record.has("came")) {
            m_world.happens(Value::map(), [&] {
                m_present.insert(record.integer("came"));
                deliverMissed(m_world, *m_world.player(record.integer("came")));
            });
        } else if (record.has("went")) {
            m_world.happens(Value::map(), [&] { m_present.erase(record.integer("went")); });
        } else if (record.has("march")) {
            sendMarch(m_world, record);
        } else if (record.has("account")) {
            addAccount(m_world, record.text("account"), record.text("lock"));
        } else if (record.has("enter")) {
            enterServer(m_world, record.text("enter"), record.text("server"));
        } else {
            ask(record);
        }
    }

  private:
    void ask(const Value& record) {
        Player* player = m_world.player(record.integer("player"));
        const PushMessage* message = pushMessage(record.text("push"));
        Value status;
        if (player && message && message->handler)
            hearPush(m_world, *player, *message, record["body"]);
        else if (player)
            eng::guarded("journal", [&] {
                status = answerPlayer(m_world, *player, record.text("api"), record["args"])["status"];
            });
        if (!m_hasGaps && (!player || status != record["status"]))
            throw OutOfDate("the journal no longer fits: " + record.text("api") + record.text("push"));
    }

    World& m_world;
    const bool m_hasGaps;
    std::function<bool(const Player&)> m_connected;
    std::set<std::int64_t> m_present;
};

}  // namespace

void relive(World& world, const std::vector<Value>& records, bool hasGaps) {
    {
        Past past(world, hasGaps);
        for (const Value& record : records) past.repeat(record);
    }
    for (const auto& [id, player] : world.players()) {
        player->unsent.clear();  // "card_open" tells it all
        updateTaskBadges(world, *player);
    }
    // The device's clock may have been set back since.
    const double last = records.back().num("t");
    if (world.now() < last) world.time.skip(last - world.now());
}

}  // namespace dev

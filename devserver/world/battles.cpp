#include "devserver/world/battles.h"

#include <algorithm>

namespace dev {

namespace {

constexpr int MOST_ROUNDS = 30, ATTACKER = 1, DEFENDER = -1;
constexpr int FULL_ENERGY = 1000, ENERGY_OF_ACTION = 250, ENERGY_OF_HIT = 120;
constexpr int NORMAL = 0, CRITICAL = 1;
constexpr double SKILL_FORCE = 1.8, CRITICAL_FORCE = 1.5;

Value fighter(std::string name, std::string config, bool monster, std::int64_t slot) {
    return Value::map({{"name", std::move(name)},
                       {"config_id", std::move(config)},
                       {"is_monster", monster},
                       {"index", slot}});
}

bool alive(const Value& fighter) { return fighter.num("hp") > 0; }

// Writes the steps of one fight.
class Fight {
  public:
    Fight(World& world, Fighters& attackers, Fighters& defenders) : m_random(world.random) {
        enter(attackers, ATTACKER);
        enter(defenders, DEFENDER);
        std::ranges::stable_sort(m_order, std::ranges::greater(),
                                 [](const One& one) { return one.fighter.num("speed"); });
    }

    Value run() {
        for (int round = 1; round <= MOST_ROUNDS && !decided(); ++round) {
            step("rst", {{"no", round}});
            for (One& one : m_order)
                if (alive(one.fighter) && !decided()) act(one);
        }
        const bool win = !anyLeft(DEFENDER);
        step("winer", {{"win", win}});
        return Value::map({{"team", m_team}, {"log", m_log}, {"win", win}});
    }

  private:
    struct One {
        std::string id;
        Value fighter;
        std::int64_t side;
        int energy = 0;
    };

    void enter(Fighters& side, int number) {
        for (Value& fighter : side) {
            const std::string id = (number == ATTACKER ? "1" : "2") + fighter.text("index");
            fighter.set("side", number);
            m_team.set(id, fighter.clone());  // as it stands before the fight
            m_order.push_back({id, fighter, number});
        }
    }

    void step(std::string_view flag, std::initializer_list<std::pair<eng::Key, Value>> params = {}) {
        m_log.push(Value::map({{"flag", flag}, {"params", Value::map(params)}}));
    }

    bool anyLeft(std::int64_t side) const {
        return std::ranges::any_of(m_order,
                                   [&](const One& one) { return one.side == side && alive(one.fighter); });
    }
    bool decided() const { return !anyLeft(ATTACKER) || !anyLeft(DEFENDER); }

    One& targetOf(const One& caster) {
        std::vector<One*> targets;
        for (One& one : m_order)
            if (one.side != caster.side && alive(one.fighter)) targets.push_back(&one);
        return *targets[static_cast<std::size_t>(m_random.range(0, std::ssize(targets) - 1))];
    }

    void act(One& caster) {
        One& target = targetOf(caster);
        const bool skill = caster.energy >= FULL_ENERGY;
        const bool critical = m_random.range(1, 1000) <= caster.fighter.num("crite") * 10;
        const double force = (skill ? SKILL_FORCE : 1) * (critical ? CRITICAL_FORCE : 1);
        const double attack = caster.fighter.num("atk") * force, defence = target.fighter.num("defend");
        const std::int64_t hurt =
            std::max<std::int64_t>(1, std::llround(attack * attack / (attack + defence)));

        caster.energy = skill ? 0 : std::min(FULL_ENERGY, caster.energy + ENERGY_OF_ACTION);
        target.energy = std::min(FULL_ENERGY, target.energy + ENERGY_OF_HIT);
        target.fighter.set("hp", std::max(0.0, target.fighter.num("hp") - static_cast<double>(hurt)));

        step("lck", {{"src", caster.id}});
        step("skl", {{"src", caster.id},
                     {"des", Value::list({target.id})},
                     {"hurt", Value::list({hurt})},
                     {"htp", Value::list({critical ? CRITICAL : NORMAL})},
                     {"eng", Value::map({{eng::Key(caster.id), caster.energy},
                                         {eng::Key(target.id), target.energy}})},
                     {"skill_index", skill ? 1 : 0}});
        if (!alive(target.fighter)) step("dth", {{"src", target.id}});
        step("rls", {{"src", caster.id}});
    }

    eng::Random& m_random;
    std::vector<One> m_order;  // by speed
    Value m_team = Value::map(), m_log = Value::list();
};

}  // namespace

Fighters fightersOf(const Player& player, const std::vector<std::string>& cards) {
    Fighters side;
    for (std::size_t slot = 0; slot < cards.size(); ++slot) {
        if (!player.characters.has(cards[slot])) continue;
        const Value& properties = player.characters[cards[slot]]["propertys"];
        Value entry = fighter("", cards[slot], false, static_cast<std::int64_t>(slot) + 1);
        for (const auto& [name, value] : properties.entries()) entry.set(name, value);
        entry.set("crite", properties["crit"]);
        entry.set("maxhp", properties["hp"]);
        side.push_back(entry);
    }
    return side;
}

Fighters enemyFighters(World& world, const Value& enemies) {
    Fighters side;
    for (const Value& enemy : enemies.items()) {
        const Value& row = world.table("enemy")[enemy.text()];
        Value entry = fighter(world.table("enemy_show")[row.text("show_id")].text("name"), enemy.text(), true,
                              std::ssize(side) + 1);
        for (const Value& pair : world.table("enemy_data")[row.text("attr_id")]["attr"].items())
            entry.set(world.table("base_attr")[pair[0].integer()].text("attrName"), pair[1]);
        entry.set("crite", entry["crit"]);
        entry.set("maxhp", entry["hp"]);
        side.push_back(entry);
    }
    return side;
}

bool anyAlive(const Fighters& side) { return std::ranges::any_of(side, alive); }

Value fight(World& world, Fighters& attackers, Fighters& defenders) {
    return Fight(world, attackers, defenders).run();
}

}  // namespace dev

/*
 * There are two ways to a fighter here: createRole reads a server's record, while
 * create_own_role_simple and create_monster_by_id start from a bare id and take the rest from the
 * design tables. Both pass through setLook, which leaves the table row in the role's conf for
 * later readers. The functions that build teams then add hit points, slot and position. Slots
 * count from 1, and a slot without a place on the field is not an error. Nothing is remembered
 * between calls.
 */
#include "app/ui/battle/battle_utils.h"

#include <cmath>
#include <numbers>

#include "app/config_utils/config_tables.h"
#include "app/rules/formation.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"

namespace app::ui::battle::BattleUtils {

using namespace BATTLE_CONST;

namespace {

// Taken as the maximum when a PvP record has no maxhp. The hit points then fall back on the same
// number, so such a fighter begins unhurt.
constexpr double UNKNOWN_HP = 9527;
constexpr float OUTSIDE = 350;
constexpr int LOWEST_OUTSIDE = -500, HIGHEST_OUTSIDE = 1000;
// Multiplies every attribute that an enemy gets from its table, hit points included: 200 in the
// table becomes 600.
constexpr double MONSTER_STRENGTH = 3;
constexpr int PLAIN_BLOW = 6;  // the index of its skill entry

// Each name is both the key in the record and the attribute on the role, so a changed spelling
// here changes both. "crit" is set apart from these because its record key is "crite".
constexpr const char* ATTRIBUTES[] = {"atk",       "defend",        "speed",      "critimes",   "defcrit",
                                      "treatcrit", "revovery",      "damage",     "effectsdef", "effectshit",
                                      "maxdander", "monsterDamage", "fatigueVule"};

// create_own_role and the skill list read conf, so this has to run before them.
void setLook(RoleModel& role, Row row, eng::Key skeleton) {
    role.jsonName = row[skeleton].text();
    role.conf = row.clone();
}

// The row that tells how an enemy looks.
Row showOfEnemy(const std::string& id) {
    // An unknown id is logged but doesn't end the lookup, which goes on with the empty row.
    Row enemy = getTableConfig("enemy")[id];
    if (!enemy) log::error("enemy not found id:%s", {id});
    return getTableConfig("enemy_show")[enemy["show_id"_k].text()];
}

// What both forms of a server's record have in common.
RolePtr createRole(const std::string& id, const Value& record, const std::string& config) {
    // A missing key and an explicit false both mean a character.
    const bool monster = record.has("is_monster"_k) && record["is_monster"_k] != Value(false);
    auto role = std::make_shared<RoleModel>(id, monster ? ANIM_TYPE_MONSTER : ANIM_TYPE_ROLE);
    // The id names this one fighter in the battle, c_id its row in the tables; two enemies of one
    // kind share only the latter.
    role->c_id = config;
    role->name = record.text("name"_k);
    role->setAttr("crit", record.num("crite"_k));
    for (const char* name : ATTRIBUTES) role->setAttr(name, record.num(name));
    role->camp = record.integer("side"_k);
    role->faceto = role->camp == CAMP2 ? FACETO_RIGHT : FACETO_LEFT;
    if (monster)
        setLook(*role, showOfEnemy(config), "animation"_k);
    else
        setLook(*role, getTableConfig("character_detail")[config], "avata_animation"_k);
    return role;
}

// Position 0 wraps round to the largest size_t, so the single comparison with size() turns away
// both 0 and numbers past the end. With three places, 3 gives index 2, while 4 gives index 3 and
// so null. The pointer leads into `slots` and lives no longer than that map.
const eng::Vec2* slotOf(const RoleModel& role, const Slots& slots) {
    auto camp = slots.find(role.camp);
    const auto place = static_cast<std::size_t>(role.pos) - 1;
    return camp != slots.end() && place < camp->second.size() ? &camp->second[place] : nullptr;
}

// The slot is stored first because slotOf reads it from the role. Without a place the role keeps
// its slot number and its old position.
void stand(RoleModel& role, int slot, const Slots& slots) {
    role.pos = slot;
    if (const eng::Vec2* place = slotOf(role, slots)) role.setPosition(*place);
}

// The fighter waits behind its own back: on a screen 1280 wide, one facing left gets x = 1630 and
// one facing right x = -350. The random height spreads out those who wait on the same side.
eng::Vec2 outsideOf(const RoleModel& role) {
    const auto y = eng::context().random->range(LOWEST_OUTSIDE, HIGHEST_OUTSIDE);
    return {role.facesLeft() ? eng::context().director->size().width + OUTSIDE : -OUTSIDE,
            static_cast<float>(y)};
}

}  // namespace

Roles create_mission_team_by_server(const Value& team, const Slots& slots) {
    Roles roles;
    for (const auto& [key, record] : team.entries()) {
        // The entry's key is the fighter's id; the record itself isn't asked for one.
        const std::string id = key.toText();
        RolePtr role = createRole(id, record, record.text("config_id"_k));
        role->max_hp = record.num("maxhp"_k);
        role->hp = record.num("hp"_k);
        stand(*role, record.integer("index"_k), slots);
        roles[id] = role;
    }
    return roles;
}

std::vector<RolePtr> create_pvp_team_by_server(const Value& team, const Slots& slots) {
    std::vector<RolePtr> roles;
    for (const Value& record : team.items()) {
        RolePtr role = createRole(record.text("id"_k), record, record.text("cid"_k));
        role->max_hp = record.num("maxhp"_k, UNKNOWN_HP);
        // Needs max_hp from the line above: a record without hp means full health.
        role->hp = record.num("hp"_k, role->max_hp);
        role->fatigue = record.num("fatigue"_k, role->fatigue);
        role->owner_name = record.text("owner_name"_k);
        role->isLeader = record.boolean("is_leader"_k);
        // Pushed before the slot is set, so that size() is already the number counted from 1. The
        // vector shares the role, so the changes below reach it too.
        roles.push_back(role);
        role->pos = static_cast<int>(roles.size());
        const eng::Vec2* place = slotOf(*role, slots);
        role->setPosition(place ? *place : outsideOf(*role));
    }
    return roles;
}

// The result follows the map's order, which compares ids as text: "10" comes before "2".
std::vector<RolePtr> getEnableRoles(const Roles& roles) {
    std::vector<RolePtr> enabled;
    for (const auto& [id, role] : roles)
        if (role->enable) enabled.push_back(role);
    return enabled;
}

RolePtr create_own_role_simple(const std::string& character) {
    auto role = std::make_shared<RoleModel>(character, ANIM_TYPE_ROLE);
    role->camp = CAMP1;
    role->faceto = FACETO_LEFT;
    setLook(*role, getTableConfig("character_detail")[character], "avata_animation"_k);
    return role;
}

RolePtr create_monster_by_id(const std::string& id, int slot) {
    // The slot is part of the id so that one kind of enemy can stand twice: 1001 in slots 1 and 2
    // becomes "1001-1" and "1001-2".
    auto role = std::make_shared<RoleModel>(id + "-" + std::to_string(slot), ANIM_TYPE_MONSTER);
    Row enemy = getTableConfig("enemy")[id], data = getTableConfig("enemy_data")[enemy["attr_id"_k].text()];
    role->pos = slot;
    role->camp = CAMP2;
    role->enable = false;
    role->c_id = id;
    role->isBoss = enemy["is_boss"_k].boolean();
    role->level = data["level"_k].integer();
    const Row show = showOfEnemy(id);
    if (!show) log::error("dataEnemey.show_id:%s not found in EnemyShow", {enemy["show_id"_k]});
    setLook(*role, show, "animation"_k);
    role->name = show["name"_k].text();
    // Each pair holds an attribute's id and its value; pairs whose id isn't in base_attr are
    // skipped. A pair for "hp" with 200 sets base_hp to 600, which the line after the loop needs.
    for (const Value& pair : data["attr"_k].items())
        if (Row attribute = getTableConfig("base_attr")[pair[0].asKey()])
            role->setAttr("base_" + attribute["attrName"_k].text(), pair[1].num() * MONSTER_STRENGTH);
    role->hp = role->max_hp = role->attr("base_hp");
    role->raw_info = Value::map({{"hp", role->hp}, {"max_hp", role->max_hp}});
    return role;
}

// What the card doesn't tell is as its character begins.
RolePtr create_own_role(const std::string& card, int slot, const Places& places) {
    constexpr int USUAL_LEVEL = 10;
    const Value& own = game_data->player->getCardByID(card);
    if (!own.isMap()) return nullptr;
    // The card's id serves as the character's id as well.
    RolePtr role = create_own_role_simple(card);
    role->faceto = FACETO_RIGHT;
    role->enable = false;
    role->c_id = card;
    role->name = role->conf.text("name"_k);
    role->level = own.integer("level"_k, USUAL_LEVEL);
    for (const Value& pair : role->conf["attr"_k].items()) {
        const std::string name = getTableConfig("base_attr")[pair[0].asKey()]["attrName"_k].text();
        // The card's own value wins, and the character's row fills the gaps: if the row says 300
        // and the card is silent, the attribute is 300.
        role->setAttr(name, own["propertys"_k].num(Key(name), pair[1].num()));
    }
    role->setAttr("exclu", own.num("exclu"_k, -1));
    role->max_hp = role->hp;
    // The places are wrapped as a map of one camp so that stand can be shared; the key must match
    // the camp that create_own_role_simple sets.
    stand(*role, slot, {{CAMP1, places}});
    return role;
}

Roles create_own_data(const std::vector<std::string>& cards, const Places& places) {
    Roles roles;
    int slot = 0;
    // The slot advances even for a card the player lacks, so the others keep their places: with
    // the second of three missing, the third still stands in slot 3.
    for (const std::string& card : cards)
        if (RolePtr role = create_own_role(card, ++slot, places)) roles[role->index] = role;
    return roles;
}

Roles create_player_data(const Value& cards, const Slots& slots) {
    constexpr double FIRST_ENERGY = 60;
    Roles roles;
    for (const Value& card : cards.items()) {
        RolePtr role = createRole(card.text("id"_k), card, card.text("config_id"_k));
        role->enable = false;
        // These records say hp_max where the team records above say maxhp.
        role->max_hp = card.num("hp_max"_k);
        role->hp = card.num("hp"_k, role->max_hp);
        role->setEnergy(card.num("energy"_k, FIRST_ENERGY));
        stand(*role, card.integer("index"_k), slots);
        roles[role->index] = role;
    }
    return roles;
}

Roles create_enemy_mission_data(const Value& enemies, const Places& places) {
    Roles roles;
    for (int slot = 1; slot <= rules::Formation::SLOTS; ++slot) {
        const std::string enemy = enemies[slot - 1].text();
        // An empty entry or "0" leaves its slot free and moves nobody up: "0" followed by "1001"
        // puts the enemy in slot 2.
        if (enemy.empty() || enemy == "0") continue;
        RolePtr role = create_monster_by_id(enemy, slot);
        stand(*role, slot, {{CAMP2, places}});
        roles[role->index] = role;
    }
    return roles;
}

Value getRoleSkillInfoList(const Value& conf) {
    auto entry = [](const Value& id, int index) {
        return Value::map({{"id", id.text()}, {"level", 1}, {"index", index}});
    };
    Value skills = Value::list();
    // The first skill is optional, the plain blow is not, so the list has one or two entries.
    if (!conf["base_skill"_k].empty()) skills.push(entry(conf["base_skill"_k][0], 1));
    skills.push(entry(conf["general_attack"_k], PLAIN_BLOW));
    return skills;
}

// An id without a row still gives a model, made from an empty Value, so the pointer is never null.
EffectPtr createEffect(const std::string& id) {
    Row row = getTableConfig("skill_show")[id];
    return std::make_shared<EffectModel>(id, row ? row.clone() : Value());
}

Bullet createBulletEffect(const std::string& id, bool flipx) {
    EffectPtr model = createEffect(id);
    model->loop = true;
    model->flipx = flipx;
    auto node = eng::make<Animation>(model);
    model->changeState(model->action, true);
    return {node, model};
}

// atan2 counts anticlockwise and the node's rotation clockwise, hence the minus: a way of (100,
// 100) gives -45.
float getBulletAngle(eng::Vec2 from, eng::Vec2 to) {
    const eng::Vec2 way = to - from;
    return -std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
}

}  // namespace app::ui::battle::BattleUtils

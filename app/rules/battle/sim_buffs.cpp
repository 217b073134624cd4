// Buffs in a battle that is fought here: how they come, work and go.
#include <algorithm>

#include "app/rules/battle/sim_battle.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

// --- coming

void SimBattle::buffAdded(const RolePtr& role, const BufferPtr& buff) {
    // Nothing changes yet: attributes move when this deferred call runs, so until then the fight
    // goes on with the old values.
    defer([this, role, buff] { addRecordAddBuff(role, buff); });
}

// Applies a change of attributes and turns its params round: {"atk": 30} adds 30 now and leaves
// {"atk": -30} for removeBuffer to add later. It has to run once for a buff; a second run would
// take the change back.
void SimBattle::addRecordAddBuff(const RolePtr& role, const BufferPtr& buff) {
    Value step = Value::map({{"des", role->index},
                             {"name", buff->name},
                             {"insid", buff->instantID},
                             {"effid", buff->effectID},
                             {"addtype", buff->additionType}});
    if (const RolePtr attacker = buff->attacker.lock()) step.set("src", attacker->index);
    if (buff->actionType == BFAT_CHANGE_ATTR) {
        Value undo = Value::map();  // what the buff's end will add
        for (const auto& [name, amount] : buff->params.entries()) {
            changeAttr(role, name.toText(), amount.num());
            undo.set(name, -amount.num());
        }
        if (undo.has("max_hp")) step.merge(Value::map({{"max_hp", role->max_hp}, {"hp", role->hp}}));
        buff->params = undo;
    }
    addRecord("mkb", step);
}

void SimBattle::changeAttr(const RolePtr& role, const std::string& name, double amount) {
    role->resetBufferEffect(Value::map({{eng::Key(name), amount}}));
    // Speed decides who comes next, so the turns still to come are sorted again.
    if (name == "speed") m_order.sortFromNext();
}

// --- at work

// Poison, bleeding and cures: one step for all buffs of a name.
void SimBattle::actionStatusBuffer(const RolePtr& role) {
    // The copy also shares ownership of the buffs, so `first` stays valid when one of them is
    // removed halfway.
    const auto lists = role->buffers;  // an amount may use up a shield, which goes then
    for (const auto& [name, held] : lists) {
        double hurt = 0;
        const BufferModel* first = nullptr;
        for (const BufferPtr& buff : held) {
            if (buff->actionType != BFAT_STATUS || !buff->params.isNumber()) continue;
            // Positive amounts hurt and negative ones cure: 50 and -30 under one name give 20, if
            // nothing reduces, absorbs or raises them.
            hurt += makeHurt2Role(role, buff->params.num());
            if (!first) first = buff.get();
        }
        // `first` decides, not `hurt`: a poison wholly absorbed still gets its step, with a hurt
        // of 0.
        if (first)
            insertRecord("bck", Value::map({{"src", role->index},
                                            {"des", role->index},
                                            {"name", name},
                                            {"insid", first->instantID},
                                            {"addtype", first->additionType},
                                            {"hurt", hurt},
                                            {"hps", Value::list({role->hp})}}));
    }
}

// --- going

void SimBattle::removeEnded(const RolePtr& role, const std::function<bool(const BufferModel&)>& test,
                            bool grouped) {
    // Collected first, since removeBuffer changes the lists that this loop walks through. A buff
    // with an endRound of 3 goes from round 3 on, if `test` agrees.
    RoleModel::Buffers ended;
    for (const auto& [name, held] : role->buffers)
        std::ranges::copy_if(held, std::back_inserter(ended),
                             [&](const BufferPtr& buff) { return buff->endRound <= m_round && test(*buff); });
    if (ended.empty()) return;
    if (grouped) lock(role->index);
    for (const BufferPtr& buff : ended) removeBuffer(role, buff);
    if (grouped) unlock(role->index);
}

void SimBattle::buffReplaced(const RolePtr& role, const BufferPtr& former) {
    defer([this, role, former] { addRecord("rmb", removalOf(*role, *former)); });
}

Value SimBattle::removalOf(const RoleModel& role, const BufferModel& buff) {
    return Value::map({{"src", role.index},
                       {"des", role.index},
                       {"name", buff.name},
                       {"instId", buff.instantID},
                       {"effid", buff.effectID}});
}

// For a change of attributes it adds what params holds, so it counts on addRecordAddBuff having
// turned them into the undoing amounts before.
void SimBattle::removeBuffer(const RolePtr& role, const BufferPtr& buff) {
    for (const BufferPtr& gone : role->clearBuff(*buff)) {
        Value step = removalOf(*role, *gone);
        if (gone->actionType == BFAT_CHANGE_ATTR)
            for (const auto& [name, amount] : gone->params.entries()) {
                changeAttr(role, name.toText(), amount.num());
                step.set(name, Value::list({amount}));
            }
        // The removal goes along, because explode writes it after the step of the burst.
        if (gone->name == BUFFER_BOMB_PROTECT)
            explode(role, *gone, step);
        else
            addRecord("rmb", step);
    }
}

// The enemies of whoever gave the shield share what it has taken.
void SimBattle::explode(const RolePtr& role, const BufferModel& shield, const Value& removal) {
    const RolePtr caster = shield.attacker.lock();
    const Roles enemies = PickTarget::alive(sidesOf(caster ? *caster : *role).enemy_team);
    // A shield of 500 with 200 left has taken 300, which makes 100 for each of three enemies. The
    // max keeps an empty side from dividing by zero.
    const double part =
        (shield.originParams.num() - shield.params.num()) / std::max(1., double(enemies.size()));
    Value des = Value::list(), hurt = Value::list(), htp = Value::list();
    for (const RolePtr& enemy : enemies) {
        des.push(enemy->index);
        // This may break an enemy's own bomb shield and come back to explode; that inner burst is
        // written before the group of this one opens.
        hurt.push(makeHurt2Role(enemy, part));
        htp.push(HTP_NOR);
    }
    const std::string src = caster ? caster->index : role->index;
    // Groups don't nest, so an open one is closed before the burst and another is opened after it,
    // in the name of the shield's bearer.
    const bool inside = m_locked;
    if (inside) unlock("");
    lock(src);
    if (!enemies.empty())
        addRecord("bck", Value::map({{"src", src},
                                     {"des", des},
                                     {"hurt", hurt},
                                     {"htp", htp},
                                     {"insid", shield.instantID},
                                     {"name", shield.name}}));
    addRecord("rmb", removal);
    unlock("");
    if (inside) lock(role->index);
}

void SimBattle::removeBuffsByName(const Roles& roles, std::string_view name) {
    for (const RolePtr& role : roles)
        for (const BufferPtr& gone : role->clearBuffByName(name)) addRecord("rmb", removalOf(*role, *gone));
}

void SimBattle::removeBuffsByInstance(const Roles& roles, std::string_view instId) {
    for (const RolePtr& role : roles)
        for (const BufferPtr& gone : role->clearBuffByInstantID(instId))
            addRecord("rmb", removalOf(*role, *gone));
}

// The role is read when the call runs, so the step shows the energy it has by then, not that at
// the moment of the change.
void SimBattle::energyChanged(const RolePtr& role) {
    defer([this, role] { addRecordEnergy(*role); });
}

}  // namespace app::rules

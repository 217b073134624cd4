/*
 * Holds one fighter's numbers, buffs and state and applies the rules for changing them. Numbers
 * are reached by name through attr and setAttr, which go to a member or to m_attributes. Buffs lie
 * in lists by name: addBuff asks about bosses and immunity before stack decides how a newcomer
 * joins its list. changeState reads the same buffs, so a freeze or a stance can block a new state.
 * Clearing buffs touches no attribute; resetBufferEffect is what applies such changes.
 */
#include "app/rules/battle/role_model.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"

namespace app::rules {

using namespace BATTLE_CONST;

namespace {

constexpr double MOST_ENERGY = 1000;

template <class Test>
RoleModel::Buffers takeOff(RoleModel::Buffers& held, Test test) {
    RoleModel::Buffers taken;
    // Backwards, so that an erase shifts only entries already seen and the latest comes out first.
    for (std::size_t i = held.size(); i-- > 0;) {
        if (!test(*held[i])) continue;
        taken.push_back(std::move(held[i]));
        held.erase(held.begin() + static_cast<std::ptrdiff_t>(i));
    }
    return taken;
}

// Sums two parameters of one buff: numbers, or lists place by place as long as the new one.
eng::Value summed(const eng::Value& held, const eng::Value& more) {
    if (!more.isList()) return held.num() + more.num();
    eng::Value sum = eng::Value::list();
    for (int i = 0; i < static_cast<int>(more.size()); ++i) sum.push(held[i].num() + more[i].num());
    return sum;
}

template <class Map>
double valueOf(const Map& map, std::string_view name) {
    auto found = map.find(name);
    return found == map.end() ? 0 : found->second;
}

}  // namespace

RoleModel::RoleModel(std::string index, int type) : index(std::move(index)) {
    this->type = type;
    state = STAND;
}

// --- state

bool RoleModel::changeState(std::string_view next, std::optional<bool> isPersist, bool isPreview) {
    if (next == state || !enable) return false;
    if (next == UNDER && hp <= 0) return false;
    // Victory and death get past a freeze and a stance alike. A preview takes on the new state too
    // but leaves the frozen buff in place.
    if (next == VICTORY || next == DEAD) {
        if (!isPreview && hasBufferByName(BUFFER_FROZEN)) clearBuffByName(BUFFER_FROZEN);
    } else if (hasBufferByName(BUFFER_FROZEN)) {
        return false;
    } else if (state == STANCE && checkBufferOn(STANCE_BUFFER)) {
        // Set only for a stance. A change that succeeds clears it; the other refusals leave it as
        // it was.
        lockState = true;
        return false;
    }
    lockState = false;
    state = next;
    loop = isPersist.value_or(false);
    tellState(isPersist);
    return true;
}

// --- strength

void RoleModel::set_hp(double value) { hp = std::clamp(value, 0., std::max(0., max_hp)); }

// max_hp must hold the new value already. With 7 of 10 points and a new maximum of 15 the share is
// 10.5, cut to 10. A former maximum of 0 or less cannot be divided by, so nothing changes.
void RoleModel::adjustHpAfterChangeMaxHp(double beforeMaxHp) {
    if (beforeMaxHp <= 0) return;
    hp = std::trunc(hp * max_hp / beforeMaxHp);
    hp_dirty = true;
}

// What has a member of its own; null for all that stand in m_attributes.
double RoleModel::*RoleModel::memberOf(std::string_view name) {
    if (name == "hp") return &RoleModel::hp;
    if (name == "max_hp") return &RoleModel::max_hp;
    if (name == "energy") return &RoleModel::m_energy;
    if (name == "fatigue") return &RoleModel::fatigue;
    if (name == "max_fatigue") return &RoleModel::max_fatigue;
    return nullptr;
}

double RoleModel::attr(std::string_view name) const {
    if (name == "level") return level;
    if (name == "pos") return pos;
    const auto member = memberOf(name);
    return member ? this->*member : valueOf(m_attributes, name);
}

// Writes the value as given: the limits of set_hp and setEnergy do not apply here.
void RoleModel::setAttr(std::string_view name, double value) {
    if (const auto member = memberOf(name))
        this->*member = value;
    else
        m_attributes.insert_or_assign(std::string(name), value);
}

SkillItem RoleModel::get_skill(int index) const {
    for (const auto& [trigger, skills] : skillTypeList)
        for (const SkillItem& skill : skills)
            if (skill.index == index) return skill;
    return {.index = index};
}

void RoleModel::setEnergy(double energy) { m_energy = std::clamp(energy, 0., MOST_ENERGY); }

double RoleModel::getSpecMark(std::string_view key) const { return valueOf(m_specMarks, key); }

// --- talents

void RoleModel::forget(int round) {
    // A moment that lasts until round 3 survives forget(3) and goes with forget(4).
    std::erase_if(m_moments, [&](const auto& moment) { return moment.second < round; });
}

// Gathers bits. With max_hp 1000 a fighter is UNHURT above 900 and WOUNDED below 500; from 500 to
// 900, both included, neither is added. Moments that have run out still count until forget drops
// them.
Scope RoleModel::moments() const {
    Scope now = SCOPE::EVERYWHERE;
    for (const auto& [moment, until] : m_moments) now |= moment;
    if (hp > max_hp * 0.9) now |= SCOPE::UNHURT;
    if (hp < max_hp * 0.5) now |= SCOPE::WOUNDED;
    return now;
}

bool RoleModel::knows(Scope moment) const {
    return std::ranges::any_of(talents.items(), [&](const eng::Value& talent) {
        const BonusKind* kind = bonusKind(static_cast<int>(talent[2].integer()));
        return kind && (kind->scope & moment) != 0;
    });
}

// --- buffs

RoleModel::Added RoleModel::addBuff(const BufferPtr& buff) {
    if (isBoss && buff->name != BUFFER_CHANGE_ATTR && buff->instantID != STANCE_BUFFER)
        return {false, "isBoss"};
    // Asked before buffers[buff->name], which would create an empty list even for a refused buff.
    if (isAntiBuff(*buff)) return {false, eng::formatText("buff:%s 被%s免疫无法添加", {buff->name, index})};
    return stack(buffers[buff->name], buff);
}

RoleModel::Added RoleModel::stack(Buffers& held, const BufferPtr& buff) {
    if (held.empty()) {
        held.push_back(buff);
        return {};
    }
    switch (buff->additionType) {
        case BufferModel::Apart: {
            auto same =
                std::ranges::find(held, buff->instantID, [](const auto& one) { return one->instantID; });
            if (same == held.end()) {
                held.push_back(buff);
                return {};
            }
            // The newcomer takes the place of the one with the same instantID, yet added is false
            // unless it is an attribute change; in that case the params of the former one are
            // added to the attributes.
            const BufferPtr former = std::exchange(*same, buff);
            if (buff->name != BUFFER_CHANGE_ATTR) return {false, "替换已有"};
            resetBufferEffect(former->params);
            return {};
        }
        case BufferModel::Add:
            // The sum is written into the new buff itself, which then replaces the held one, so
            // its other fields are the new ones: 300 held and 200 new make 500.
            if (!buff->params.isNone()) buff->params = summed(held.front()->params, buff->params);
            [[fallthrough]];
        case BufferModel::Replace:
            held.front() = buff;
            return {};
        default:
            return {false, "未知的叠加类型"};
    }
}

bool RoleModel::isAntiBuff(const BufferModel& buff) const {
    const Buffers* immunities = getBufferByName(BUFFER_ANTI);
    if (!immunities) return false;
    auto names = [&](const eng::Value& one) {
        return one.isText() && (one.view() == buff.name || one.view() == buff.instantID);
    };
    return std::ranges::any_of(*immunities, [&](const BufferPtr& one) {
        return names(one->params) ||
               (one->params.isList() && std::ranges::any_of(one->params.items(), names));
    });
}

void RoleModel::resetBufferEffect(const eng::Value& deltas) {
    if (!deltas.isMap()) return;
    for (const auto& [key, delta] : deltas.entries()) {
        const std::string name = key.toText();
        const double before = attr(name);
        setAttr(name, before + delta.num());
        // Hit points follow the maximum: 500 of 1000 with a delta of -200 become 400 of 800.
        if (name == "max_hp") adjustHpAfterChangeMaxHp(before);
    }
}

RoleModel::Buffers RoleModel::detachBuff(std::string_view name, std::string_view instId) {
    auto list = buffers.find(name);
    if (list == buffers.end()) return {};
    return takeOff(list->second, [&](const BufferModel& one) { return one.instantID == instId; });
}

RoleModel::Buffers RoleModel::clearBuff(const BufferModel& buff) {
    return buff.additionType == BufferModel::Apart ? detachBuff(buff.name, buff.instantID)
                                                   : clearBuffByName(buff.name);
}

RoleModel::Buffers RoleModel::clearBuffByName(std::string_view name) {
    auto list = buffers.find(name);
    if (list == buffers.end()) return {};
    Buffers taken = std::move(list->second);
    // The whole entry goes, so a pointer got from getBufferByName must not be used afterwards.
    buffers.erase(list);
    std::ranges::reverse(taken);
    return taken;
}

RoleModel::Buffers RoleModel::clearBuffByInstantID(std::string_view id) {
    Buffers taken;
    // Latest first holds only within one name; the names come in the order of the map. Emptied
    // lists stay, so the walk over the map is not disturbed.
    for (auto& [name, held] : buffers)
        std::ranges::move(takeOff(held, [&](const BufferModel& one) { return one.instantID == id; }),
                          std::back_inserter(taken));
    return taken;
}

const RoleModel::Buffers* RoleModel::getBufferByName(std::string_view name) const {
    auto list = buffers.find(name);
    return list == buffers.end() ? nullptr : &list->second;
}

bool RoleModel::hasBufferByName(std::string_view name) const {
    const Buffers* held = getBufferByName(name);
    // detachBuff can leave an empty list behind, so a list alone proves nothing.
    return held && !held->empty();
}

RoleModel::Buffers RoleModel::getBufferByInstantID(std::string_view id) const {
    Buffers found;
    for (const auto& [name, held] : buffers)
        std::ranges::copy_if(held, std::back_inserter(found),
                             [&](const BufferPtr& one) { return one->instantID == id; });
    return found;
}

std::shared_ptr<RoleModel> RoleModel::clone() const {
    auto copy = std::make_shared<RoleModel>(*this);
    // The copied map still points to the original's buffs; without this step changing a buff of
    // the copy would change the original's too.
    for (auto& [name, held] : copy->buffers)
        for (BufferPtr& buff : held) buff = buff->clone();
    return copy;
}

}  // namespace app::rules

#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"
#include "app/ui/battle/role_animation.h"

// Builds the fighters, effects and bullets of all battles from the server's records and the design tables.
namespace app::ui::battle::BattleUtils {

using Slots = std::map<int, std::vector<eng::Vec2>>;  // of each camp
using Roles = std::map<std::string, RolePtr>;         // by the id that names them in records

// The `team` of a battle: a map from id to fighter.
Roles create_mission_team_by_server(const Value& team, const Slots& slots);
// A list of fighters with ids of their own. Those beyond the slots wait outside the screen.
std::vector<RolePtr> create_pvp_team_by_server(const Value& team, const Slots& slots);
std::vector<RolePtr> getEnableRoles(const Roles& roles);  // those who take part

// To be looked at: a character by its id, an enemy by its id and slot.
RolePtr create_own_role_simple(const std::string& character);
RolePtr create_monster_by_id(const std::string& enemy, int slot = 0);

// Fighters who take no part until somebody enables them.
using Places = std::vector<eng::Vec2>;  // by slot
// The player's own card as it is now, on the left; null for a card that the player lacks.
RolePtr create_own_role(const std::string& card, int slot, const Places& places);
Roles create_own_data(const std::vector<std::string>& cards, const Places& places);
Roles create_player_data(const Value& cards, const Slots& slots);             // anybody's, by their records
Roles create_enemy_mission_data(const Value& enemies, const Places& places);  // up to three

// {id, level, index} of the first skill and of the plain blow that a fighter's row names.
Value getRoleSkillInfoList(const Value& conf);

EffectPtr createEffect(const std::string& id);  // by the row in "skill_show"; it may be an error
struct Bullet {
    eng::Ref<Animation> node;
    EffectPtr model;
};
Bullet createBulletEffect(const std::string& id, bool flipx);
float getBulletAngle(eng::Vec2 from, eng::Vec2 to);  // as Node::setRotation takes it

}  // namespace app::ui::battle::BattleUtils

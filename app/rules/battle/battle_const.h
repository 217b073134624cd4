#pragma once

#include <array>
#include <cstdint>

// Named values of all battles. Texts are those of skeletons, design tables and the server's records.
namespace app::BATTLE_CONST {

// --- speed levels, from 1
struct Speed {
    double RHYTHM;      // time scale of all animations
    double FRAME_RATE;  // seconds between two steps of a record
};
inline constexpr std::array<Speed, 3> SPEEDS{{{1, 0.033}, {1.5, 0.022}, {2, 0.016}}};

// --- actions of a fighter's skeleton
inline constexpr const char* STAND = "wait";
inline constexpr const char* UNDER = "attacked";
inline constexpr const char* DEAD = "die";
inline constexpr const char* VICTORY = "victory";
inline constexpr const char* DEBUT = "into";
inline constexpr const char* RUN = "run";
inline constexpr const char* JUMP = "jump";
// By the skill index of a step, from 0.
inline constexpr std::array<const char*, 5> SKILL{"attack", "skill1", "skill2", "skill3", "skill4"};
constexpr const char* skillAction(std::int64_t index) {  // "" for an index without one
    return index >= 0 && index < static_cast<std::int64_t>(SKILL.size()) ? SKILL[index] : "";
}

// --- buffs with rules of their own
inline constexpr const char* BUFFER_BLEED = "buff_bleed";
inline constexpr const char* BUFFER_CURE = "buff_cure";
inline constexpr const char* BUFFER_PROTECT = "buff_protect";
inline constexpr const char* BUFFER_BOMB_PROTECT = "buff_bomb_protect";
inline constexpr const char* BUFFER_SILENCE = "buff_silence";
inline constexpr const char* BUFFER_POSION = "buff_poison";
inline constexpr const char* BUFFER_CHANGE_ATTR = "buff_allup";
inline constexpr const char* BUFFER_FAINT = "buff_faint";
inline constexpr const char* BUFFER_FROZEN = "buff_frozen";
inline constexpr const char* BUFFER_ANTI = "buff_anti";
inline constexpr const char* BUFFER_TAUNT = "buff_taunt";
inline constexpr const char* BUFFER_THORNS = "buff_thorns";
inline constexpr const char* BUFFER_SOUL_CHAIN = "buff_soul_chain";
inline constexpr const char* BUFFER_SOUL_CHAIN2 = "buff_soul_chain2";
inline constexpr const char* BUFFER_WEAKNESS = "buff_weakness";
inline constexpr const char* BUFFER_IMMORTAL = "buff_immortal";

// An instance that holds its giver in a stance which hits do not interrupt.
inline constexpr const char* STANCE_BUFFER = "buff_letufanshang";
inline constexpr const char* STANCE = "skill2_1";

// --- looks of a buff that stays: it appears, holds and goes
inline constexpr const char* BF_ACT_WAIT = "action2";
inline constexpr const char* BF_ACT_REMOVE = "action3";

inline constexpr int BFEF_PLAY_TYPE_1 = 1;  // once
inline constexpr int BFEF_PLAY_TYPE_2 = 2;  // once, and again whenever its buff acts
inline constexpr int BFEF_PLAY_TYPE_3 = 3;  // until its buff is taken off
inline constexpr int BFEF_PLAY_TYPE_4 = 4;  // until its buff acts, which uses it up

// When a buff works; 0: only when something asks for it, as for a shield.
inline constexpr int BFAT_CHANGE_ATTR = 3;  // as long as it is held
inline constexpr int BFAT_STATUS = 7;       // in every turn of its holder

// --- fighters. The player's side is CAMP1: it stands on the right and faces left.
inline constexpr int CAMP1 = 1, CAMP2 = -1;
inline constexpr int FACETO_RIGHT = 0, FACETO_LEFT = 1;
inline constexpr int ANIM_TYPE_ROLE = 1, ANIM_TYPE_MONSTER = 2, ANIM_TYPE_EFFECT = 3;
inline constexpr int MAX_LINE_NUM = 3;  // duels side by side in the last stage of a rally

// --- states of a battle on screen
inline constexpr int STATE_START = 2, STATE_OVER = 3, STATE_END = 4, STATE_PAUSE = 7;

// --- what sets a skill off
inline constexpr int SKILL_ACTIVE = 1, SKILL_PASSIVE_AFTER_ATTACKED = 3, SKILL_PASSIVE_BEFORE_DEAD = 4,
                     SKILL_ACTIVE_BEFORE_ATTACK = 5, SKILL_ACTIVE_AFTER_ATTACK = 6, SKILL_BEFORE_ROUND = 7,
                     SKILL_PASSIVE_AFTER_MISS = 9;

// --- hit types
inline constexpr int HTP_NOR = 0, HTP_CRIT = 1, HTP_MISS = 2;
inline constexpr int HTP_REAL = 101, HTP_LY = 102, HTP_DU = 103;
inline constexpr int HTP_ZHONG_JI = 201, HTP_CRIT_DANG = 202;  // critical, with an effect of their own

}  // namespace app::BATTLE_CONST

#pragma once

#include <string>

#include "app/rules/building_kinds.h"
#include "app/rules/mail_kinds.h"
#include "app/rules/place_status.h"
#include "app/rules/team_status.h"

// The constants that screens, push services and the player's state share. Groups are namespaces: a value is
// named as ui_const::TEAM_STATUS::IDLE.
namespace app::ui_const {

// Layers of the UI root, bottom to top. Layer_BG is no layer: the battle hangs at that order under the root.
enum Layer {
    Layer_BG = -1,
    Layer_NORMAL = 0,  // the scene's own component and ordinary pop-ups
    Layer_INFO = 1,    // toasts
    Layer_WIDGET = 2,  // the HUD
    Layer_TOP = 3,     // new-feature notices, the wait overlay
    Layer_FLY = 4,     // rewards flying in
    Layer_GUIDE = 5,   // the tutorial
    Layer_ALERT = 6,   // the network-error dialog
    Layer_FINGER = 7,  // the touch effect
};
inline constexpr int LAYER_COUNT = 8;

// Teams, and what they are sent for.
namespace TEAM_STATUS = rules::TEAM_STATUS;
namespace TEAM_EVENT = rules::TEAM_EVENT;

// What the formation screen is opened for.
namespace TEAM_ACTION {
inline constexpr const char* GA_Create = "GA_Create";
inline constexpr const char* GA_Join = "GA_Join";
}  // namespace TEAM_ACTION

// Messages about rallies.
namespace MSG_GA {
inline constexpr const char* BATTLE_LOG_SYNC = "BATTLE_LOG_SYNC";
inline constexpr const char* GA_Battle_Cancel = "GA_Battle_Cancel";
inline constexpr const char* GA_Cancel = "GA_Cancel";
inline constexpr const char* GA_Created = "GA_Created";
inline constexpr const char* GA_Joined = "GA_Joined";
inline constexpr const char* GA_Leaved = "GA_Leaved";
inline constexpr const char* GA_SYNC = "GA_SYNC";
}  // namespace MSG_GA

// Messages about teams.
namespace MSG_TEAM {
inline constexpr const char* Team_Created = "Team_Created";
inline constexpr const char* Team_Status_Changed = "Team_Status_Changed";
}  // namespace MSG_TEAM

// Messages about the world map.
namespace MSG_WILD {
inline constexpr const char* BUILDING = "building";
inline constexpr const char* BUILDING_PERSON = "building_person";
inline constexpr const char* NORMAL = "normal";
inline constexpr const char* SEARCH = "search";
inline constexpr const char* TEMPLE = "temple";
inline constexpr const char* SYNC_RUNES_STATUS = "SYNC_RUNES_STATUS";
inline constexpr const char* SYNC_EXPLORE = "SYNC_EXPLORE";
inline constexpr const char* COMPLETE_EXPLORE = "COMPLETE_EXPLORE";
inline constexpr const char* TEAM_QUEUE_CHANGED = "TEAM_QUEUE_CHANGED";
inline constexpr const char* MOVE_TO_SLOT = "MOVE_TO_SLOT";
}  // namespace MSG_WILD

// How the places of the world map stand.
namespace BUILD_STATUS = rules::BUILD_STATUS;
namespace TEMPLE_STATUS = rules::TEMPLE_STATUS;

// A wandering temple monster.
namespace AI_STATUS {
inline constexpr const char* RUNNING = "running";
inline constexpr const char* STOP = "stop";
inline constexpr const char* WAITING = "wait";
}  // namespace AI_STATUS

// Mails.
namespace EMSG_CAT = rules::EMSG_CAT;
namespace EMSG_SUB_CAT = rules::EMSG_SUB_CAT;

// Messages to the mail screen.
namespace EMSG_EVENT {
inline constexpr const char* CAT_HISTORY = "EVENT_CAT_HISTORY";
inline constexpr const char* MAIL_CHANGED = "EVENT_MAIL_CHANGED";
inline constexpr const char* SENT = "EVENT_SENT";
}  // namespace EMSG_EVENT

// Booleans of the device's key-value store, true when absent.
namespace SETTINGS {
inline constexpr const char* MUSIC_BG = "MUSIC_BG";
inline constexpr const char* SOUND_EFFECT = "SOUND_EFFECT";
inline constexpr const char* UPGRADE_STAR_RECIPE = "SETTING_UPGRADE_STAR_RECIPE";
}  // namespace SETTINGS

// Keys of the device cache.
namespace CACHE_KEY {
inline constexpr const char* EQUIP_SPINNER_PAGE_0 = "EQUIP_SPINNER_PAGE_0";
inline constexpr const char* EQUIP_SPINNER_PAGE_1 = "EQUIP_SPINNER_PAGE_1";
inline constexpr const char* MAIL_SEL_CATEGORY = "MAIL_SEL_CATEGORY";
inline constexpr const char* NET_ERROR = "NET_ERROR";
inline constexpr const char* STAR_COST_CRYSTAL = "STAR_COST_CRYSTAL";
inline constexpr const char* STAR_COST_SPECIAL = "STAR_COST_SPECIAL";
inline constexpr const char* WARNING_IGNORE = "CK_WARNING_IGNORE_";
}  // namespace CACHE_KEY

inline constexpr const char* CK_CHAT_EXPAND_STATUS = "ck_chat_expand_st";
inline constexpr const char* CACHE_KEY_RecentConcat = "RecentConcat";
inline constexpr const char* CACHE_KEY_CH_LIST = "ChatChList";
inline constexpr const char* CACHE_KEY_NewPMessage = "NewPMessage";
inline constexpr const char* CACHE_KEY_IS_MISSION_AUTO = "CACHE_KEY_IS_MISSION_AUTO";
inline constexpr const char* CACHE_KEY_FRIEND_REQ = "CACHE_KEY_FRIEND_REQ_";
inline constexpr const char* EVENT_GUILD_CHANGED = "EVENT_GUILD_CHANGED";
inline constexpr const char* CHAT_TPL_SOUL_INVITE = "2";
inline constexpr const char* CHAT_TPL_FASHION_SHARE = "3";

inline constexpr int TYPE_DAILY_SCORE = 1001;  // goods type of daily-task score points

// Keys of the red dots. A building kind's key is RD_BUILD_ and the kind, see redDotOfBuilding.
inline constexpr const char* RD_WIDGET_HEAD = "RD_WIDGET_HEAD";
inline constexpr const char* RD_WIDGET_VIP = "RD_WIDGET_VIP";
inline constexpr const char* RD_WIDGET_TASK = "RD_WIDGET_TASK";
inline constexpr const char* RD_WIDGET_MAIL = "RD_WIDGET_MAIL";
inline constexpr const char* RD_WIDGET_DOOR = "RD_WIDGET_DOOR";
inline constexpr const char* RD_WIDGET_PACKAGE = "RD_WIDGET_PACKAGE";
inline constexpr const char* RD_WIDGET_ALLIANCE = "RD_WIDGET_ALLIANCE";
inline constexpr const char* RD_WIDGET_CARD = "RD_WIDGET_CARD";
inline constexpr const char* RD_WIDGET_STORY = "RD_WIDGET_STORY";
inline constexpr const char* RD_WIDGET_CHAT = "RD_WIDGET_CHAT";
inline constexpr const char* RD_TASK_LINE = "RD_TASK_LINE";
inline constexpr const char* RD_TASK_DAILY = "RD_TASK_DAILY";
inline constexpr const char* RD_MAIL_PERSONAL = "RD_MAIL_PERSONAL";
inline constexpr const char* RD_MAIL_REPORT = "RD_MAIL_REPORT";
inline constexpr const char* RD_MAIL_ALLIANCE = "RD_MAIL_ALLIANCE";
inline constexpr const char* RD_MAIL_SYSTEM = "RD_MAIL_SYSTEM";
inline constexpr const char* RD_STORY_ONEKEY = "RD_STORY_ONEKEY";
inline constexpr const char* RD_FRIEND_REQUEST = "RD_FRIEND_REQUEST";
inline constexpr const char* RD_CHAT_NEW = "RD_CHAT_NEW";
inline constexpr const char* RD_ALLIANCE_SCIENCE = "RD_ALLIANCE_SCIENCE";
inline constexpr const char* RD_ALLIANCE_GIFT = "RD_ALLIANCE_GIFT";
inline constexpr const char* RD_ALLIANCE_GIFT_TYPE1 = "RD_ALLIANCE_GIFT_TYPE1";
inline constexpr const char* RD_ALLIANCE_GIFT_TYPE2 = "RD_ALLIANCE_GIFT_TYPE2";
inline constexpr const char* RD_ALLIANCE_GIFT_SUPER = "RD_ALLIANCE_GIFT_SUPER";
inline constexpr const char* RD_ALLIANCE_COOP = "RD_ALLIANCE_COOP";
inline constexpr const char* RD_ALLIANCE_GATHER = "RD_ALLIANCE_GATHER";
inline constexpr const char* RD_BAOZANG = "RD_BAOZANG";
inline constexpr const char* RD_LINGDI = "RD_LINGDI";
inline constexpr const char* RD_LINGDI_REWARD = "RD_LINGDI_REWARD";

inline std::string redDotOfBuilding(int kind) {
    return kind >= 1 && kind <= buildings::KINDS ? "RD_BUILD_" + std::to_string(kind) : "";
}

}  // namespace app::ui_const

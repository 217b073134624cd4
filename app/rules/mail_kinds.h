/*
 * Numbers the categories of the mail box and the kinds of mail within them. A kind is written as
 * its category's digit followed by a running number of one or two digits, so kinds have two or
 * three digits in all. Both sides exchange these values, so an existing one can't be renumbered on
 * one side alone.
 */
#pragma once

// Mails, as client and server number them.
namespace app::rules {

// Categories of the mail box.
namespace EMSG_CAT {
// These values are the leading digits of the kinds below. SYSTEM and STARRED have no kinds there.
inline constexpr int PERSONAL = 1;
inline constexpr int REPORT = 2;
inline constexpr int ALLIANCE = 3;
inline constexpr int SYSTEM = 4;
inline constexpr int SENT = 5;
inline constexpr int STARRED = 6;
}  // namespace EMSG_CAT

// Kinds of mail: the category's digit and a running number.
namespace EMSG_SUB_CAT {
inline constexpr int PERSONAL_ALLIANCE = 11;
inline constexpr int PERSONAL_KINGDOM = 12;
inline constexpr int PERSONAL_PERSONAL = 13;
inline constexpr int REPORT_MINE = 21;
inline constexpr int REPORT_FIGHT_PVP = 22;
inline constexpr int REPORT_FIGHT_PVE = 23;
// The running numbers may have gaps: 24 isn't defined here.
inline constexpr int REPORT_REWARD = 25;
inline constexpr int REPORT_SCOUT_BUILD = 26;
inline constexpr int REPORT_SCOUTED_LOWER = 27;
inline constexpr int REPORT_SCOUTED_HIGHER = 28;
inline constexpr int REPORT_SCOUT_MINE = 29;
// From the tenth kind on the running number takes two digits: 210 is category 2, number 10.
// Dividing by 10 would give 21, which is REPORT_MINE, so the category must be taken from the first
// digit.
inline constexpr int REPORT_SCOUTED_GUILD = 210;
inline constexpr int REPORT_SCOUTED_SELF = 211;
inline constexpr int REPORT_OCCUPY = 212;
inline constexpr int ALLIANCE_BUILD = 31;
inline constexpr int ALLIANCE_SCIENCE = 32;
inline constexpr int ALLIANCE_DONATE_DAILY = 33;
inline constexpr int ALLIANCE_DONATE = 34;
inline constexpr int ALLIANCE_ACTIVITY = 35;
inline constexpr int ALLIANCE_GA_CANCEL = 36;
inline constexpr int ALLIANCE_APPOINT = 37;
inline constexpr int ALLIANCE_LEVELUP = 38;
inline constexpr int ALLIANCE_WELCOME = 39;
// 310 is larger than 54, so the order of the numbers doesn't follow that of the categories.
inline constexpr int ALLIANCE_BUILD_BE_ATTACKING = 310;
inline constexpr int ALLIANCE_BUILD_BE_ATTACKED = 311;
inline constexpr int ALLIANCE_SKILL = 312;
inline constexpr int ALLIANCE_LEADER_TRANSFER = 313;
inline constexpr int SENT_SINGLE = 51;
inline constexpr int SENT_MUL = 52;
inline constexpr int SENT_ALLIANCE = 53;
inline constexpr int SENT_KINGDOM = 54;
}  // namespace EMSG_SUB_CAT

}  // namespace app::rules

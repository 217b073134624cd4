/*
 * Draws the body of a mail according to its kind. A table ties each group of kinds to a component
 * and to the function that fills it; componentOf names the component to create, partsOf tells how
 * many rows the mail needs, and showNotice fills one of them and then fits its height. Kinds
 * outside the table fall back to plain text, or to the reward row if something is attached. Clicks
 * aren't handled here but leave through the notice's post, with copies of what they concern.
 */
#include "app/ui/mail/notices.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/config_utils/goods_info.h"
#include "app/config_utils/row_names.h"
#include "app/rules/place_mails.h"
#include "app/ui/goods_cell.h"
#include "app/ui/mail/fight_sides.h"
#include "app/ui/mail/reports.h"
#include "app/ui/portraits.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "engine/base/format.h"
#include "engine/codec/json.h"
#include "engine/ui/ui.h"

namespace app::ui::mail {

using namespace eng;
using namespace ui_const::EMSG_SUB_CAT;
using namespace rules::PLACE_MAIL;

void showArea(const Notice& notice, Component& row, const Value& district, const Value& block) {
    auto label = row.get<Text>("lbPosition");
    label->setVar("areaName", getAreaName(district.integer(), block.text()));
    // Without a block there is no place to jump to, so the label gets no click.
    if (!block.isNone()) label->onClick([post = notice.post, block] { post("skipto_mine"_k, block); });
}

namespace {

// --- what several kinds have in common

void showPlayer(Component& row, const Value& avatar, const Value& frame, const std::string& name) {
    updateAvatar(*row.get<Component>("comAvatar"), Value::map({{"avatar", avatar}, {"icon_frame", frame}}));
    write(row, "lbRoleName", name);
}

// The id is copied into the handler, since a click can come after the notice is gone.
void lookAt(const Notice& notice, Component& row) {
    row.get<Widget>("btnLook")->onClick(
        [post = notice.post, id = notice.body["role_id"_k]] { post("LookUser"_k, id); });
}

// --- the kinds

void showText(const Notice& notice, Component& row) { write(row, "text0", textOf(notice.record)); }

// Serves the reward reports of the table and also any kind outside it that has rewards attached.
void renderRewardItem(const Notice& notice, Component& row) {
    write(row, "lbContent", textOf(notice.record));
    const Value& annex = notice.record["annex"_k];
    const bool claimed = annex.num("is_got"_k) == 1;
    auto button = row.get<Component>("btnGet");
    button->setGrey(claimed);
    button->setTitle(_(claimed ? "common_received" : "common_receive"));
    // Grey is only the look; it is this test that keeps a claimed mail from being asked for again.
    // The flag is fixed when the row is drawn, so the row has to be shown again after claiming.
    // The message carries no data: whoever receives it must know which mail is meant.
    button->onClick([post = notice.post, claimed] {
        if (!claimed) post("GetRewards"_k, {});
    });
    auto list = row.get<List>("listReward");
    const auto goods = rules::readGoodsList(annex["reward"_k]);
    list->onRender([goods](int index, Component& cell) {
        createMaterial(goods[index], *cell.get<Component>("cell"), {.hideName = true});
    });
    list->setCount(goods.size());
}

// The scouting notices share this function with the change of leader, as they too are a text with
// one player to look at.
void setAllianceTransferLeader(const Notice& notice, Component& row) {
    const Value& body = notice.body;
    write(row, "lbContent", textOf(notice.record));
    showPlayer(row, body["avatar"_k], body["icon_frame"_k],
               namedWithAlliance(body, body.text("role_name"_k)));
    lookAt(notice, row);
}

void setAllianceBuild(const Notice& notice, Component& row) {
    const Value& body = notice.body;
    write(row, "lbContent", textOf(notice.record));
    // In this kind the district stands under "subject"; the others that show an area have it under
    // "district_id".
    showArea(notice, row, body["subject"_k], body["block_id"_k]);
    const int kind = kindOf(notice.record);
    // Finished buildings and those left unfinished share the last title.
    write(row, "lbBuilderLabel",
          _(kind == UNFINISHED_DESTROYED    ? "email_build_title_j"
            : kind == UNFINISHED_DEMOLISHED ? "email_build_title_c"
                                            : "email_build_title_b"));
    showPlayer(row, body["builder_icon"_k], body["builder_icon_frame"_k], body.text("builder_name"_k));
    // The costs are read once, so that the count of the list and the cells drawn later agree.
    std::vector<rules::Goods> costs;
    for (const Value& cost : body["building_cost"_k].items()) costs.push_back(rules::Goods::read(cost));
    auto list = row.get<List>("listCost");
    list->onRender([costs](int index, Component& cell) {
        const rules::Goods& cost = costs[index];
        cell.setIcon(res_utils::getIcon(getItemCfg(cost).icon));
        cell.setTitle(util::shortNumber(cost.count));
    });
    list->setCount(costs.size());
}

void setAllianceBuildBeAttacked(const Notice& notice, Component& row) {
    const Value& body = notice.body;
    write(row, "lbContent", textOf(notice.record));
    showArea(notice, row, body["district_id"_k], body["block_id"_k]);
    // Only the kind that reports an attack under way shows the attacker. For the other the group
    // is hidden and its parts are left unfilled.
    const bool attacked = kindOf(notice.record) == ALLIANCE_BUILD_BE_ATTACKING;
    row.get<Widget>("attackerInfoGroup")->setVisible(attacked);
    if (attacked)
        showPlayer(row, body["leader_icon"_k], body["leader_icon_frame"_k],
                   namedWithAlliance(body, body.text("leader_name"_k)));
}

void setAllianceTechItem(const Notice& notice, Component& row) {
    const Row tech = getTableConfig("guild_tech")[notice.body.text("tech_id"_k)];
    row.get<Picture>("loader_tech_icon")->setUrl(res_utils::getIcon(tech["icon"_k].text()));
    row.get<Text>("lbl_tech_name")->setVar("techName", tech["name"_k].text());
    // Sends the whole body along, not just the id of the technology.
    row.get<Widget>("n9")->onClick([post = notice.post, body = notice.body] { post("skipto_tech"_k, body); });
}

// Ranks in sections, each with the rewards of its first rank.
void setAllianceDonateRank(const Notice& notice, Component& row) {
    struct Section {
        // Ranks from 1, both ends included.
        int first, last;
    };
    // Must stay in rising order, because only the number of sections with members is counted and
    // the first so many are then drawn.
    static constexpr Section sections[] = {{1, 1}, {2, 3}, {4, 10}, {11, 30}};
    const Value& ranking = notice.body;
    write(row, "text0", textOf(notice.record));
    // A body that is not a list counts as no members, which leaves no section to show.
    const int members = ranking.isList() ? static_cast<int>(ranking.size()) : 0;
    // With 5 members the sections that begin at 1, 2 and 4 are shown, and the one from 11 is not.
    const auto shown = std::ranges::count_if(sections, [&](const Section& s) { return s.first <= members; });

    auto list = row.get<List>("list");
    list->onRender([ranking, members](int index, Component& part) {
        const Section& section = sections[index];
        write(part, "lbl_donate_title",
              section.first == 1 ? _("email_rank_1", {1}) : _("email_rank_2", {section.first, section.last}));
        const auto rewards = rules::readGoodsList(ranking[section.first - 1]["reward"_k]);
        // The component has four reward cells: those without a reward are hidden, and a fifth
        // reward would not be shown.
        for (std::size_t i = 0; i < 4; ++i) {
            auto cell = part.get<Component>("reward" + std::to_string(i + 1));
            cell->setVisible(i < rewards.size());
            if (i < rewards.size()) createMaterial(rewards[i], *cell, {.hideName = true});
        }
        auto rows = part.get<List>("memberList");
        rows->onRender([ranking, section](int place, Component& member) {
            const int rank = section.first + place;
            const Value& entry = ranking[rank - 1];
            // The week's total goes first; the daily points stand in where the entry has none.
            const Value& week = entry["week_donate_total"_k];
            write(member, "lbl_player_name", entry.text("role_name"_k));
            member.get<Text>("lbl_player_donate")
                ->setVar("donate",
                         util::shortNumberCombat(week.isNone() ? entry["daily_donate_point"_k] : week));
            // The first three ranks have a picture and no number, the others a number and no
            // picture.
            member.setIcon(rank <= 3 ? "ui://Common/common_sp_rank_" + std::to_string(rank) : "");
            write(member, "rank", rank <= 3 ? "" : std::to_string(rank));
        });
        // The last section may be only partly filled: with 5 members, ranks 4 to 10 give min(10,
        // 5) - 4 + 1 = 2 rows.
        rows->setCount(std::min(section.last, members) - section.first + 1);
        // Heights are settled from the inside out: the member list, then the section with a margin
        // of 10, then the outer list below, and last the whole row in showNotice. Measuring
        // earlier would use the old heights.
        rows->sizeToContent();
        part.setHeight(rows->y() + rows->height() + 10);
    });
    list->setCount(shown);
    list->sizeToContent();
}

// What an official does about a member who has not been seen for long.
void openMenu(const std::function<void(Key, Value)>& post, const Value& who, const Widget& beside) {
    auto menu = context().packages->create("Mail", "mail_com_body_item_activity_avatar_pop");
    const std::pair<const char*, Key> entries[] = {{"n1", "MailTo"_k}, {"n2", "KickOut"_k}};
    // The handlers hold the menu by a plain pointer, because they belong to its own buttons and a
    // shared one would keep the menu alive for good. The popup is closed before the message goes
    // out.
    for (const auto& [button, msg] : entries)
        menu->get<Widget>(button)->onClick([post, who, msg = msg, menu = menu.get()] {
            menu->root()->hidePopups();
            post(msg, who);
        });
    beside.root()->showPopup(menu, beside);
}

void setAllianceActivityRank(const Notice& notice, Component& row) {
    write(row, "lbContent", textOf(notice.record));
    auto list = row.get<List>("list_players");
    list->onRender([post = notice.post, players = notice.body](int index, Component& player) {
        const Value& entry = players[index];
        write(player, "lbl_player_name", entry.text("role_name"_k));
        write(player, "lbl_player_last_login", time_util::offlineTimeStr(entry.num("last_login"_k)));
        auto avatar = player.get<Component>("comAvatar");
        updateAvatar(*avatar, Value::map({{"avatar", entry["role_avatar"_k]},
                                          {"icon_frame", entry["role_icon_frame"_k]}}));
        // Both entries of the menu send this record, so the member's role id and name are put
        // under the names "uid" and "name" here.
        const Value who = Value::map({{"uid", entry["role_id"_k]}, {"name", entry["role_name"_k]}});
        auto manage = player.get<Widget>("btnManage");
        // Again a plain pointer: the handler belongs to the very button it captures.
        manage->onClick([post, who, manage = manage.get()] { openMenu(post, who, *manage); });
    });
    // Anything but a list counts as no players.
    list->setCount(notice.body.isList() ? notice.body.size() : 0);
    list->sizeToContent();
}

void setAllianceAppoint(const Notice& notice, Component& row) {
    const Value& body = notice.body;
    // A body without a title counts as title 2.
    const Row title = getTableConfig("guild_position")[static_cast<int>(body.integer("title_id"_k, 2))];
    write(row, "lbContent", textOf(notice.record));
    write(row, "lbContent2", title["declaration"_k].text());
    row.get<Text>("lbEffectLabel")->setVar("title", title["name"_k].text());
    const auto effects = getBuffEffectList(title["effect"_k]);
    // There is room for two effects: a label without one is hidden, and further effects are left
    // out.
    for (std::size_t i = 0; i < 2; ++i) {
        auto label = row.get<Text>("lbBuffEffect" + std::to_string(i + 1));
        label->setVisible(i < effects.size());
        // Only the colour tags are passed as source, to paint the value but not the name.
        if (i < effects.size())
            label->setText(Markup(effects[i].name) + Markup::source("[color=#45C254]") +
                           effects[i].value_desc + Markup::source("[/color]"));
    }
    showPlayer(row, body["avatar"_k], body["icon_frame"_k], body.text("role_name"_k));
    lookAt(notice, row);
}

void setAllianceSkillActive(const Notice& notice, Component& row) {
    const Value& body = notice.body;
    const std::string id = body.text("skill_id"_k);
    // The key is the skill followed by its level in two digits: skill 12 at level 3 gives "1203",
    // and a body without a level counts as level 1. This row gives icon, name and effects, while
    // the one below gives the times, which don't depend on the level.
    const Row tech =
        getTableConfig("guild_tech")[formatText("%s%02d", {id, body.integer("skill_level"_k, 1)})];
    const Row skill = getTableConfig("guild_skill")[id];
    write(row, "lbContent", textOf(notice.record));
    showPlayer(row, body["avatar"_k], body["icon_frame"_k],
               namedWithAlliance(body, body.text("role_name"_k)));
    row.get<Picture>("skillIcon")->setUrl(res_utils::getIcon(tech["icon"_k].text()));
    write(row, "skillName", tech["name"_k].text());
    // The table has hours and the formatter takes seconds: 1.5 becomes 5400.
    auto hours = [&skill](Key field) { return time_util::calcLastHMS(skill[field].num() * 3600); };
    write(row, "lbBuffValue1", hours("duration_time"_k));
    write(row, "lbBuffValue2", hours("cd_time"_k));
    const auto effects = getBuffEffectList(tech["effect"_k]);
    for (std::size_t i = 0; i < 2; ++i) {
        // Values 1 and 2 are taken by the times above, so the effects go into places 3 and 4. A
        // place without an effect is blanked.
        const std::string place = std::to_string(i + 3);
        write(row, ("lbBuffName" + place).c_str(), i < effects.size() ? effects[i].name + ":" : "");
        write(row, ("lbBuffValue" + place).c_str(), i < effects.size() ? effects[i].value_desc : "");
    }
}

void setAllianceLingtu(const Notice& notice, Component& row) {
    const Value& body = notice.body;
    write(row, "lbContent", textOf(notice.record));
    showArea(notice, row, body["district_id"_k]);
    // Not every such notice names a leader; without an icon the group is hidden and its parts are
    // not filled.
    const bool led = !body["leader_icon"_k].isNone();
    row.get<Widget>("attackerInfoGroup")->setVisible(led);
    if (led)
        showPlayer(row, body["leader_icon"_k], body["leader_icon_frame"_k],
                   namedWithAlliance(body, body.text("leader_name"_k)));
}

void setAllianceZhanLing(const Notice& notice, Component& row) {
    const Value& block = notice.body["temple_id"_k];
    const Row temple = getTableConfig("temple")[block.text()];
    write(row, "lbContent", textOf(notice.record));
    showArea(notice, row, notice.body["district_id"_k], block);
    std::string effects;
    for (const EffectLine& line : getBuffEffectList(temple["buff"_k]))
        effects += line.name + " " + line.value_desc + "\n";
    // A temple that leads to more than one area gets a fixed text in place of its list of effects.
    write(row, "effectDesc", temple["goto_area"_k].size() > 1 ? _("email_door_effect") : effects);
    GaData::AimShowInfo info;
    // Fills the struct passed in, of which only the icon is used here.
    game_data->gaData->updateSlotNameAndIcon(info, block);
    row.get<Picture>("buildIcon")->setUrl(info.icon);
}

// The function finds its children by name, so it and the component have to fit each other.
struct Kind {
    std::initializer_list<int> kinds;
    const char* component;
    void (*show)(const Notice&, Component&);
};
// Searched from the top and the first match is taken, so a kind listed a second time would have no
// effect there.
const Kind KINDS[] = {
    {{REPORT_MINE}, "mail_com_body_item_mine", setMineReportItem},
    {{REPORT_FIGHT_PVP, REPORT_FIGHT_PVE}, "mail_com_body_item_fight", setFightReportItem},
    {{REPORT_SCOUT_BUILD, REPORT_SCOUT_MINE}, "mail_com_body_item_scout", renderScoutItem},
    {{REPORT_REWARD, REPORT_OCCUPY}, "mail_com_body_item_reward", renderRewardItem},
    {{REPORT_SCOUTED_LOWER, REPORT_SCOUTED_HIGHER, REPORT_SCOUTED_GUILD, REPORT_SCOUTED_SELF,
      ALLIANCE_LEADER_TRANSFER},
     "mail_com_body_item_transfer_leader",
     setAllianceTransferLeader},
    {{ALLIANCE_BUILD, UNFINISHED_LEFT, UNFINISHED_DESTROYED, UNFINISHED_DEMOLISHED},
     "mail_com_body_item_build",
     setAllianceBuild},
    {{ALLIANCE_BUILD_BE_ATTACKING, ALLIANCE_BUILD_BE_ATTACKED},
     "mail_com_body_item_build_attacked",
     setAllianceBuildBeAttacked},
    {{ALLIANCE_SCIENCE}, "mail_com_body_item_keji", setAllianceTechItem},
    {{ALLIANCE_DONATE_DAILY, ALLIANCE_DONATE}, "mail_com_body_item_rank", setAllianceDonateRank},
    {{ALLIANCE_ACTIVITY}, "mail_com_body_item_activity", setAllianceActivityRank},
    {{ALLIANCE_APPOINT}, "mail_com_body_item_renming", setAllianceAppoint},
    {{ALLIANCE_SKILL}, "mail_com_body_item_skill_guild", setAllianceSkillActive},
    {{DEMOLISHED}, "mail_com_body_item_lingtu", setAllianceLingtu},
    {{OCCUPIED, LOST}, "mail_com_body_item_zhanling_xianluo", setAllianceZhanLing},
};
// This and the next have no kinds, so the search never meets them; rendererOf returns them itself.
const Kind PLAIN{{}, "mail_com_body_item_text", showText};
const Kind REWARDS{{}, "mail_com_body_item_reward", renderRewardItem};

const Kind& rendererOf(const Value& record) {
    const int kind = kindOf(record);
    auto found = std::ranges::find_if(
        KINDS, [kind](const Kind& row) { return std::ranges::find(row.kinds, kind) != row.kinds.end(); });
    if (found != std::end(KINDS)) return *found;
    // For kinds outside the table the attachment decides: with rewards the mail gets the row with
    // the claim button, otherwise only its text.
    return record["annex"_k]["reward"_k].empty() ? PLAIN : REWARDS;
}

}  // namespace

// Goes through the same choice as showNotice, so the component created for a record is the one its
// function expects.
const char* componentOf(const Value& record) { return rendererOf(record).component; }

// The count sets the range of the notice's index: mines are counted in the body itself, battles in
// its "logs", and any other mail is a single part. A mine report with an empty body has no parts
// at all.
int partsOf(const Value& record) {
    const Value body = bodyOf(record);
    if (kindOf(record) == REPORT_MINE) return static_cast<int>(body.items().size());
    return isFight(record) ? static_cast<int>(body["logs"_k].items().size()) : 1;
}

void showHead(const Value& record, Component& row) {
    row.setTitle(record.text("title"_k));
    write(row, "subject", record.text("subject"_k));
    write(row, "date", time_util::fmtTime(record.num("ts"_k)));
    // Only personal mail can be reported.
    row.get<Widget>("btnReport")->setVisible(categoryOf(record) == ui_const::EMSG_CAT::PERSONAL);
}

// The order is needed: filling changes the heights of the parts, arranging then places them, and
// only after that can the row be measured. A group at 20 whose parts take 300 gives 20 + 300 + 12
// = 332.
void showNotice(const Notice& notice, Component& row) {
    rendererOf(notice.record).show(notice, row);
    auto all = row.get<Group>("all");  // its parts stand below each other, as high as they are
    all->arrange();
    row.setHeight(all->y() + all->childrenSize().height + 12);
}

}  // namespace app::ui::mail

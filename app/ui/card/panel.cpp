/*
 * Shows one character of the roster in widgets that the constructor looks up once. show() copies
 * the entry and passes it to a method for each part of the screen. Click handlers and list
 * renderers read the copy and the skill list later, so these have to be set before a list gets its
 * count. The bubbles are built from the same copy at the moment they are opened.
 */
#include "app/ui/card/panel.h"

#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/rules/growth.h"
#include "app/ui/card/equip/slots.h"
#include "app/ui/detail_tips.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"

namespace app::ui::card {

namespace {

using eng::Markup;
using Side = eng::UiRoot::Side;

constexpr eng::Color RED{236, 75, 39}, BRIGHT{255, 252, 238}, FAINT{215, 179, 148};

std::string wholePower(const Value& power) { return util::shortNumberCombat(power.integer()); }

void showBubble(const eng::Ref<eng::Component>& bubble, const eng::Widget& beside) {
    rootController->uiRoot()->showPopup(bubble, beside, Side::Auto);
}

}  // namespace

Panel::Panel(const eng::Component& screen, bool equipLocked)
    : m_name(screen.get<eng::Text>("detail/lb_name")),
      m_level(screen.get<eng::Text>("lb_level")),
      m_growth(screen.get<eng::Text>("lb_growth")),
      m_fragment(screen.get<eng::Text>("lb_fragment")),
      m_career(screen.get<eng::Button>("btn_career")),
      m_country(screen.get<eng::Button>("btn_country")),
      m_combat(screen.get<eng::Button>("btn_combat")),
      m_starTip(screen.get<eng::Button>("btn_star_tip")),
      m_skill(screen.get<eng::Button>("btn_skill")),
      m_awake(screen.get<eng::Widget>("btn_combat/sp_awake")),
      m_star(screen.get<eng::Widget>("btn_star")),
      m_levelUp(screen.get<eng::Widget>("btn_levelup")),
      m_skillReady(screen.get<eng::Widget>("sp_skill_ready")),
      m_equipReady(screen.get<eng::Widget>("sp_equip_ready")),
      m_equipment(screen.get<eng::Widget>(equipLocked ? "lb_equip_locked" : "equipment")),
      m_stars(screen.get<eng::Component>("stars")),
      m_exp(screen.get<eng::ProgressBar>("prog_exp")),
      m_vigour(screen.get<eng::ProgressBar>("prog_vigour")),
      m_skills(screen.get<eng::List>("list_skills")),
      m_slots(screen.get<eng::List>("slots/list_slots")),
      m_fragmentIcon(screen.get<eng::Picture>("icon_fragment")) {
    // Of the two widgets only one is used: the other is hidden here, and showEquipment() decides
    // about the chosen one.
    screen.get<eng::Widget>(equipLocked ? "equipment" : "lb_equip_locked")->setVisible(false);
    // These handlers keep a pointer to the panel, so it must not move or go away while the widgets
    // can still call them.
    m_combat->onClick([this] { showCombat(); });
    m_country->onClick([this] { showRaces(); });
    m_starTip->onClick([this] { showStars(); });
    m_skills->onRender([this](int index, eng::Component& row) { showSkill(row, m_skillList[index]); });
    m_skills->onClickItem([this](int index, eng::Component& row) { showSkillTip(row, m_skillList[index]); });
    m_slots->onRender([this](int index, eng::Component& row) {
        const std::string piece = m_card.data["equips"_k][index].text();
        // Both an empty text and "-1" stand for a slot with nothing in it.
        const bool worn = !piece.empty() && piece != "-1";
        // The first seven pictures are numbered from 1, and any slot after them takes "7_1": index
        // 6 gives "7", index 7 gives "7_1".
        row.setIcon(std::string("ui://EquipCardCommon/equip_sp_") + (worn ? "selected" : "normal") +
                    "_sort_filter_" + (index < 7 ? std::to_string(index + 1) : "7_1"));
    });
}

void Panel::show(const Entry& card) {
    // Has to come before the lists are filled below, because their rows are drawn from m_card and
    // not from the parameter.
    m_card = card;
    const Row& config = card.conf;
    m_name->setText(config["aliases"_k].text() + "·" + config["name"_k].text());
    // One number chooses both the picture and the text: a career of 2 takes the picture ending in
    // 2 and the text "career_2".
    auto sign = [&config](eng::Component& part, Key what, const char* picture) {
        const std::string number = config[what].text();
        part.setIcon(picture + number);
        part.setTitle(_(what.toText() + "_" + number));
    };
    sign(*m_career, "career"_k, "ui://Common/common_card_career_");
    sign(*m_country, "country"_k, "ui://Common/common_text_cnt_");
    m_combat->setTitle(wholePower(card.data["total_fight"_k]["total"_k]));
    m_awake->setVisible(card.awakened());
    m_career->setTouchable(card.owned());
    showGrowth(card);
    showSkills(card);
    showEquipment(card);
    // An owned character skips this, so the fragment widgets keep what they had.
    if (!card.owned()) showFragments(card);
}

void Panel::showGrowth(const Entry& card) {
    m_stars->controller("stars").select(static_cast<int>(card.star()));
    m_star->setVisible(card.needStar());
    // Stays while either the star or the level can still rise, so a character at the cap of its
    // star keeps the button.
    m_levelUp->setVisible(card.star() < rules::HIGHEST_STAR || card.level() < rules::HIGHEST_LEVEL);
    m_level->setVar("cur", card.level()).setVar("max", card.maxLevel);

    const bool atCap = card.level() >= card.maxLevel, atEnd = card.level() >= rules::HIGHEST_LEVEL;
    // At the cap of a star the row of the level before is used, so the bar shows the last step as
    // complete. At level 20 of 20, with 500 needed in row 19, it reads 500/500. The highest level
    // takes its own row.
    const double need = card.levelRow(card.level() - (atCap && !atEnd ? 1 : 0))["need_exp"_k].num();
    const double have = atCap ? need : card.data.num("level_exp"_k);
    // The range is at least 1, because a need of 0 would leave the bar without a length. The value
    // below is raised in the same way, so that the bar is full at the cap.
    m_exp->setRange(0, std::max(1.0, need));
    m_exp->setValue(atCap ? std::max(1.0, need) : have);
    m_exp->setTitle(eng::numberText(have) + "/" + eng::numberText(need));

    const double vigour = card.owned() ? card.data["propertys"_k].num("fatigueVule"_k) : 0;
    const double most = card.owned() ? card.maxFatigue : 0;
    m_vigour->setRange(0, 100);
    // The check avoids a division by zero for a character that isn't owned, which shows 0/0.
    // Otherwise the share is cut to a whole percent: 45.7 of 60 gives 76, with 45/60 as the title.
    m_vigour->setValue(most > 0 ? std::floor(vigour / most * 100) : 0);
    m_vigour->setTitle(eng::numberText(std::floor(vigour)) + "/" + eng::numberText(most));
}

void Panel::showSkills(const Entry& card) {
    // Stored before the count is set, since the renderer picks its skill from this list by index.
    m_skillList = getSkillList(card.data["skills"_k]);
    m_skills->setCount([this] { return std::ssize(m_skillList); });
    m_skillReady->setVisible(card.canRaiseSkill() || card.data.boolean("need_wakeup"_k));
    const std::int64_t needed = fragmentsForSkill(card.conf, card.data.integer("skillcount"_k));
    // A pending awakening takes the place of the skill in the button and in the line about growth,
    // whatever number of fragments is needed. Only without it does the number matter, and 0 or
    // less reads as done.
    m_skill->setTitle(_(card.data.boolean("need_wakeup"_k) ? "card_btn_awake" : "card_btn_skill"));
    if (card.data.boolean("need_wakeup"_k))
        m_growth->setText(_("card_growth_wakeup"));
    else if (needed > 0)
        m_growth->setText(richText("card_growth_skill", {card.fragment.held, needed}));
    else
        m_growth->setText(_("card_growth_done"));
}

void Panel::showEquipment(const Entry& card) {
    constexpr int slots = equip::SLOTS;
    m_equipment->setVisible(card.owned());
    m_slots->setCount(slots);
    bool ready = false;
    // Stops at the first slot that is empty and has something to put on, as one is enough for the
    // mark. For a character that isn't owned the loop doesn't run, and the mark stays hidden.
    for (int slot = 1; slot <= slots && card.owned() && !ready; ++slot)
        ready = !equip::pieceIn(card.data, slot) &&
                equip::getCanEquipStatus(card.data, slot) == equip::CanWear::Yes;
    m_equipReady->setVisible(ready);
}

void Panel::showFragments(const Entry& card) {
    const std::string held = std::to_string(card.fragment.held);
    const bool enough = card.fragment.held >= card.fragment.needed;
    // Only the held number turns red, and only while it falls short: with 30 of 50 the 30 is red,
    // with 50 of 50 nothing is.
    m_fragment->setText((enough ? Markup(held) : inColor(RED, held)) + "/" + card.fragment.needed);
    m_fragmentIcon->setUrl(res_utils::getIcon(
        getItemCfg(rules::GOODS_TYPE::TYPE_ITEM, card.conf["exchange_id"_k].integer()).icon));
}

void Panel::showCombat() const {
    const Value& combat = m_card.data["total_fight"_k];
    Markup text = Markup(_("card_combat")) + Markup::source("[b]") + wholePower(combat["total"_k]) +
                  Markup::source("[/b]");
    // The order of the names is the order of the lines. A part that the data doesn't have gets no
    // line, while one with a value of 0 does.
    for (const char* part : {"base", "skill", "talent", "equip", "star", "fashion"})
        if (combat.has(Key(part)))
            text += "\n" + inColor(FAINT, _(std::string("card_combat_") + part)) + "  " +
                    inColor(BRIGHT, "+" + wholePower(combat[Key(part)]));
    commonDetailTips(*m_combat, {.text = text, .popupDirection = Side::Below});
}

void Panel::showTalents() const {
    Markup text;
    for (const Value& id : m_card.conf["talent"_k].items()) {
        // The same id leads to the level in one table and to the text in the other.
        const std::int64_t needed = getTableConfig("character_talent")[id.text()]["need_lv"_k].integer();
        const std::string story = getTableConfig("skill_detail")[id.text()]["skill_story"_k].text();
        if (!text.empty()) text += "\n";
        // A talent turns bright at the very level it needs: with 30 needed it is faint at 29 and
        // bright at 30.
        text += inColor(needed <= m_card.level() ? BRIGHT : FAINT, _("card_talent_line", {needed, story}));
    }
    commonDetailTips(*m_career, {.text = text, .popupDirection = Side::Below, .w = 380});
}

void Panel::showRaces() const {
    auto bubble = eng::context().packages->create("Card", "bubble_race");
    for (int race = 1; race <= 4; ++race) {
        auto sign = bubble->get<eng::Component>("race" + std::to_string(race));
        sign->setIcon("ui://Common/common_text_cnt_" + std::to_string(race));
        // The number that picks the picture is compared with the character's country, so at most
        // one sign is marked.
        sign->controller("selected").select(m_card.conf["country"_k].integer() == race ? 1 : 0);
    }
    showBubble(bubble, *m_country);
}

// Each of the first stars opens a skill.
void Panel::showStars() const {
    auto bubble = eng::context().packages->create("Card", "bubble_star");
    auto skills = bubble->get<eng::List>("list_skills");
    skills->onRender([this](int index, eng::Component& row) {
        // The first base skill is left out, so row 0 shows the entry at index 1. The key in the
        // table is the skill's id with "1" behind it.
        const std::string skill = m_card.conf["base_skill"_k][index + 1].text();
        row.setIcon(res_utils::getIcon(getTableConfig("skill_detail")[skill + "1"]["skill_icon"_k].text()));
    });
    // One less than rules::SKILLS, to match the entry that is left out; with the full number the
    // last row would read past the last of these skills.
    skills->setCount(rules::SKILLS - 1);
    auto next = bubble->get<eng::Text>("lb_next");
    // At the highest star there is no next one to name, so the line is hidden; its values are
    // filled in all the same.
    next->setVisible(m_card.star() < rules::HIGHEST_STAR);
    next->setVar("max", m_card.maxLevel).setVar("star", m_card.star() + 1);
    showBubble(bubble, *m_starTip);
}

}  // namespace app::ui::card

/*
 * Turns the skill records of a character into entries with their config rows, and draws these as
 * rows and tips. getSkillList looks up a row for each skill by id and level, and showSkill and
 * showSkillTip work from the entry alone. Both treat the special skill apart from the others,
 * which it is told from by its slot.
 */
#include "app/ui/card/skills.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/growth.h"
#include "app/ui/detail_tips.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::card {

namespace {

constexpr eng::Color FAINT{215, 179, 148};

std::string typeOf(const Row& skill) {
    // Types count from 1 and the texts from 0; a type outside the list gives an empty string.
    const std::vector<std::string> types = texts("card_skill_type_list");
    const std::int64_t type = skill["skill_type"_k].integer();
    return type >= 1 && type <= std::ssize(types) ? types[type - 1] : "";
}

// All levels in one line, in which the present one shines.
std::string levelLine(const Row& skill, std::int64_t level) {
    std::string line = skill["skill_levelup"_k].text();
    // The "=" keeps level 1 from matching "{c10=". At level 2 the whole of "{c2=…}", braces
    // included, gives way to the bright colour, while "{c1=…}" stays as it is. A line without the
    // variable comes back unchanged.
    const std::string variable = "{c" + std::to_string(level) + "=";
    const std::size_t from = line.find(variable), to = line.find('}', from);
    if (from != line.npos && to != line.npos) line.replace(from, to + 1 - from, "#14E56D");
    return line;
}

}  // namespace

// Slots count from 0, so this is the one right after the SKILLS ordinary ones.
bool SkillEntry::special() const { return slot == rules::SKILLS; }

std::vector<SkillEntry> getSkillList(const Value& skills) {
    const Table& table = getTableConfig("skill_detail");
    std::vector<SkillEntry> list;
    for (const Value& data : skills.items()) {
        SkillEntry entry{.data = data, .slot = static_cast<int>(list.size())};
        // A skill that is not open has level 0 but is described by its first level. The key is id
        // and level without a separator: id 101 at level 0 finds "1011".
        const std::int64_t level = std::max<std::int64_t>(1, entry.level());
        entry.config = table[data.text("config_id"_k) + std::to_string(level)];
        // The other skill is shown at its highest level, whatever level the present one has.
        if (const std::string exchange = data.text("exchange_id"_k); !exchange.empty())
            entry.exchange_config = table[exchange + std::to_string(rules::HIGHEST_SKILL)];
        list.push_back(std::move(entry));
    }
    return list;
}

void showSkill(eng::Component& row, const SkillEntry& skill) {
    row.setIcon(res_utils::getIcon(skill.config["skill_icon"_k].text()));
    row.setTitle(skill.level());
    const bool locked = skill.level() == 0;
    // Special is tested before locked, so a special skill at level 0 keeps its own page and shows
    // a grey icon, where an ordinary one hides it.
    row.controller("kind").select(skill.special() ? "special" : locked ? "locked" : "usual");
    row.get<eng::Widget>("icon")->setVisible(skill.special() || !locked);
    row.get<eng::Widget>("icon")->setGrey(locked);
}

void showSkillTip(const eng::Widget& beside, const SkillEntry& skill) {
    using eng::Markup;
    Markup text = inColor({255, 233, 184}, inSize(24, skill.config["skill_name"_k].text())) + "  " +
                  inColor(FAINT, typeOf(skill.config)) + "\n" +
                  Markup::source(skill.config["skill_story"_k].text());
    if (!skill.special()) {
        text += "\n" + Markup::source(levelLine(skill.config, skill.level()));
        // The text counts skills from 1, so slot 2 is named as 3.
        if (skill.level() == 0) text += "\n" + inColor(FAINT, _("card_skill_opens", {skill.slot + 1}));
    } else if (skill.exchange_config) {
        text += "\n" + inColor(FAINT, _("card_skill_zq")) + Markup::source(" [b]") +
                skill.exchange_config["skill_name"_k].text() + Markup::source("[/b]\n") +
                Markup::source(skill.exchange_config["skill_story"_k].text());
    } else {
        // A special skill that exchanges nothing gets a fixed line instead of a second skill's
        // name and story.
        text += "\n" + inColor(FAINT, _("card_skill_xz"));
    }
    commonDetailTips(beside, {.text = text, .popupDirection = eng::UiRoot::Side::Auto});
}

}  // namespace app::ui::card

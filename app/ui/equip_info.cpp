/*
 * Fills the parts of a layout that describe one piece of equipment, from its config row and, if
 * there is one, the player's record of it. showEquipInfo() does the whole: the cell, the name and
 * the exclusive race, then showEquipTraits(), which in turn calls showEquipAttributes() and
 * showSuit(). Screens with a layout of their own can enter at any of the public steps. No state is
 * kept here; owned pieces of a suit and the attribute values are asked of game_data at each call,
 * so a change shows only when the caller draws again.
 */
#include "app/ui/equip_info.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/detail_tips.h"
#include "app/ui/goods_cell.h"
#include "app/utils/game_const.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/equip_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app {

namespace {

// Every piece of a set, those of which the player has one in green.
eng::Markup piecesOf(const Row& suit, const std::set<std::string>& owned) {
    constexpr eng::Color have{174, 255, 163}, lack{178, 175, 172};
    eng::Markup names;
    for (const Value& id : suit["equip_group"_k].items()) {
        const Row equip = getTableConfig("equip")[id.text()];
        // A suit may name a piece that the table lacks; it is logged and the others are still
        // listed.
        if (!equip) {
            log::error("not found suit equip:%s", {id});
            continue;
        }
        // The break goes before each name but the first, so a skipped piece leaves no empty line.
        if (!names.empty()) names += "\n";
        names += inColor(owned.contains(id.text()) ? have : lack, equip["name"_k].text());
    }
    return names;
}

void showSuit(eng::Component& button, const Row& suit) {
    // A piece without a suit hides the whole button, and nothing below runs for it.
    button.setVisible(static_cast<bool>(suit));
    if (!suit) return;
    const auto owned = game_data->getEquipData().getOwnSuitEquip(suit);
    // Two owned pieces of a group of four read as 2/4 behind the name.
    button.setTitle(suit["name"_k].text() + "（" + std::to_string(owned.size()) + "/" +
                    std::to_string(suit["equip_group"_k].size()) + "）");
    auto lines = button.get<eng::Text>("lb_suit");
    lines->setText(game_data->getEquipData().getSuitInfoText(suit));
    // The height depends on the text just set, so this cannot move up. Lines that start at 40 and
    // measure 60 make a button 106 high.
    button.setHeight(lines->y() + lines->textSize().height + 6);
    // Suit and owned pieces are copied, so the tip lists what was owned when the button was
    // filled. The button is held by reference, as the handler is its own.
    button.onClick([&button, suit, owned] {
        commonDetailTips(button, {.text = piecesOf(suit, owned), .popupDirection = eng::UiRoot::Side::Auto});
    });
}

// Which race a piece is bound to; a kind that is still to be forged may get one.
void showExclusive(eng::Component& part, const Value& piece) {
    const bool forged = !piece.isNone();
    // Hidden only for a forged piece that is not exclusive. A kind without a record shows the
    // default texts.
    part.setVisible(!forged || piece.integer("exclusive"_k) == 1);
    const std::string race = piece.text("exclusive_country"_k, "0");
    // A record without a race, or with "0", counts as not yet bound and keeps the default texts
    // too.
    const bool bound = forged && race != "0";
    const std::string name = bound ? _("country_" + race) : "";
    // Race "3" takes picture 3, a forged piece without a race takes picture 1, and a kind still to
    // be forged has none.
    part.setIcon(forged ? "ui://Common/common_text_cnt_" + (race == "0" ? "1" : race) : "");
    part.setTitle(bound ? _("card_eq_exclusive_label", {name}) : _("equip_exclusive_default_label"));
    part.get<eng::Text>("lb_exclusive")
        ->setText(bound ? _("card_eq_exclusive_desc", {name}) : _("equip_exclusive_default_desc"));
}

}  // namespace

std::string equipPosition(const Row& equip) {
    const std::vector<std::string> positions = texts("equip_pos_array");
    const std::int64_t sort = equip["sort"_k].integer();
    // The sort counts from 1. With four names, 4 gives the last one, while 0 and 5 give an empty
    // text.
    return sort >= 1 && sort <= std::ssize(positions) ? positions[sort - 1] : "";
}

void showEquipAttributes(eng::List& list, const Row& equip, const Value& piece) {
    std::vector<EquipData::AttrInfo> lines;
    for (const Value& entry : equip["attr"_k].items()) {
        lines.push_back(game_data->getEquipData().getEquipAttrInfo(entry, piece));
        // An attribute whose config was not found would leave an empty row, so it is taken out
        // again.
        if (!lines.back().config) lines.pop_back();
    }
    // Counted before the lines move into the renderer, since afterwards the vector no longer holds
    // them.
    const std::size_t count = lines.size();
    list.onRender([lines = std::move(lines)](int index, eng::Component& row) {
        const EquipData::AttrInfo& line = lines[index];
        const std::string icon = line.config["icon"_k].text();
        row.setIcon(icon.empty() ? "" : res_utils::getIcon(icon));
        row.setTitle(line.name);
        row.get<eng::Text>("lb_value")->setText(line.valueStr);
    });
    list.setCount(static_cast<std::ptrdiff_t>(count));
}

void showEquipTraits(eng::Component& info, const Row& equip, const Value& piece) {
    const int grade = equip["quality"_k].integer();
    // A grade without a Quality leaves the name and the frame as they are in the layout.
    if (const Quality* quality = qualityOf(grade)) {
        info.get<eng::Text>("lb_quality")->setText(quality->name);
        info.get<eng::Picture>("sp_quality")
            ->setUrl("ui://Equip/equip_quality_rect_bg_" + std::to_string(grade));
    }
    info.get<eng::Text>("lb_level")->setVar("level", equip["lv"_k].text());
    info.get<eng::Text>("lb_sort")->setVar("sort", equipPosition(equip));
    auto attributes = info.get<eng::List>("list_attr");
    showEquipAttributes(*attributes, equip, piece);
    // Only after the rows are in, as the list takes its height from them.
    attributes->sizeToContent();
    showSuit(*info.get<eng::Component>("suit"), getTableConfig("equip_suit")[equip["suit_id"_k].text()]);
}

void showEquipInfo(eng::Component& info, const Row& equip, const Value& piece) {
    // The table key is text and goods want a number. The count of 0 is never seen, because the
    // cell hides it.
    createMaterial({rules::GOODS_TYPE::TYPE_EQUIP, Value(equip.key().toText()).integer(), 0},
                   *info.get<eng::Component>("cell"), {.hideName = true, .hideNum = true, .notip = true});
    const Quality* quality = qualityOf(equip["quality"_k].integer());
    info.get<eng::Text>("lb_name")->setText(
        inColor(quality ? quality->onPaper : eng::Color(), equip["name"_k].text()));
    showExclusive(*info.get<eng::Component>("exclusive"), piece);
    showEquipTraits(info, equip, piece);
}

}  // namespace app

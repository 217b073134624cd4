/*
 * Turns ids and records into the pictures of small portrait components. Each function looks up a
 * design row in the config tables and writes its icon and quality into named children of the
 * component it is given. Players go through updateAvatar, characters and enemies through
 * setPfbHead, and cards through updateCardItemNode.
 */
#include "app/ui/portraits.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/ui/component.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

namespace {

// Every player has one of the first row until they choose.
std::string iconOf(const Table& table, const Value& id) {
    // An id without a row falls back to row 1, which also covers a record that names no portrait
    // yet.
    Row row = table[static_cast<int>(id.integer())];
    return res_utils::getIcon((row ? row : table[1])["icon"_k].text());
}

// Characters are tried first, so an id found in both tables counts as a character. An enemy takes
// two steps: its own row only names a `show_id`, and the row under that in "enemy_show" has the
// looks.
Row characterOrEnemy(std::string_view id) {
    if (Row character = getTableConfig("character_detail")[id]) return character;
    Row enemy = getTableConfig("enemy")[id];
    return getTableConfig("enemy_show")[enemy["show_id"_k].text()];
}

}  // namespace

void updateAvatar(eng::Component& avatar, const Value& record) {
    const Value& player = record.isNone() ? game_data->getUserStatusData() : record;
    // Records name the same thing by two different keys; the first one wins where it is present.
    auto either = [&](Key first, Key second) { return player.has(first) ? player[first] : player[second]; };
    avatar.get<eng::Picture>("icon")->setUrl(
        iconOf(getTableConfig("player_icon"), either("avatar"_k, "ico"_k)));
    avatar.get<eng::Picture>("frame")->setUrl(
        iconOf(getTableConfig("player_icon_frame"), either("icon_frame"_k, "frame"_k)));
}

Row setPfbHead(eng::Component& head, std::string_view id, std::optional<int> level) {
    Row row = characterOrEnemy(id);
    setPfbHead(head, row);
    // Without a level the label keeps the text it had.
    if (level) head.get<eng::Text>("lb_level")->setText(*level);
    return row;
}

void setPfbHead(eng::Component& head, Row row) {
    head.get<eng::Picture>("pfb_icon/icon")
        ->setUrl(res_utils::getHeadIcon(row ? row["small_img"_k].text() : "new_head_chushinv"));
    head.get<eng::Picture>("sp_quality")
        ->setUrl("ui://Common/form_mul_head_fq" + (row ? row["quality"_k].text() : "1"));
}

void updateCardItemNode(eng::Component& cell, const Value& card, Row character) {
    if (!character) character = getTableConfig("character_detail")[card["cid"_k].text()];
    eng::Component* head = &cell;
    if (cell.component() == "com_ga_queue_card") {
        // In the queue card the head is a nested component, so the pictures below go there;
        // otherwise the cell itself is the head.
        head = cell.get<eng::Component>("card").get();
        cell.get<eng::Text>("name")->setText(character["name"_k].text());
        cell.get<eng::Text>("country")->setText(_("country_" + character["country"_k].text()));
        cell.get<eng::Text>("quality")->setText(_("card_star_hans_" + card["star_lv"_k].text()) + " " +
                                                card["lv"_k].text() + "级");
    }
    // Both picture paths are built from the row; without one the pictures stay as they were.
    if (!character) return;
    head->get<eng::Picture>("sp_character_quality")
        ->setUrl("ui://Common/character_quality_frame2_" + character["quality"_k].text());
    head->get<eng::Picture>("sp_character_head_icon")
        ->setUrl("res/icon/" + character["icon"_k].text() + ".png");
}

}  // namespace app

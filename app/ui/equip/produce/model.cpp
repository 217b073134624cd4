/*
 * Keeps the state of the workshop: the queue with its end time, the page and tab, and the chosen
 * place in the stock groups. Queue data passes through readQueue(), whether it comes on entering
 * or with a later answer. The groups are rebuilt from the player's items on each refresh, and the
 * selection is then found again by item id because places shift.
 */
#include "app/ui/equip/produce/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::equip::produce {

void Model::onEnter() {
    materialList.clear();
    for (const config::MaterialLv& recipe : config_tables->all<config::MaterialLv>())
        if (recipe.time > 0) materialList.push_back(&recipe);
    std::ranges::sort(materialList, {}, &config::MaterialLv::id);
    readQueue(data());
    open(static_cast<Page>(std::clamp<std::int64_t>(params().integer("pageIndex"_k, 1), 1, 3)),
         params().integer("synthesizeIdx"_k) == 1 ? Kind::Drawings : Kind::Materials);
    // Has to follow open(), which clears the selection and builds the groups that are searched
    // here.
    select(placeOf(m_groups, params().text("itemid"_k)));
}

void Model::readQueue(const Value& data) {
    produceQueue = data["seq"_k].isList() ? data["seq"_k] : Value::list();
    // Stored as a moment in server time, so timeLeft() counts down without further answers.
    m_endTime = game_data->getServerTime() + data.integer("lefttime"_k);
}

std::int64_t Model::timeLeft() const {
    return produceQueue.empty() ? 0 : std::max<std::int64_t>(0, m_endTime - game_data->getServerTime());
}

void Model::open(Page page, Kind kind) {
    m_page = page;
    m_kind = kind;
    m_selection = {};
    refreshStock();
}

void Model::refreshStock() {
    const config::MaterialLv* chosen = selected();
    // A chip can stand in two groups, and group indices move when the first group comes or goes,
    // so the name is what identifies the group.
    const std::string group = chosen ? m_groups[m_selection.group].name : "";
    m_groups = stockOf(kind());
    if (chosen) m_selection = placeOf(m_groups, chosen->id, group);
}

std::int64_t Model::owned() const {
    return selected() ? game_data->player->countItemForId(selected()->id) : 0;
}

std::int64_t Model::batches() const {
    if (m_page == Page::Resolve) return owned();
    // With 25 owned and 10 taken per piece this gives 2. The lower bound of 1 keeps a recipe that
    // takes 0 from dividing by zero.
    return selected() && selected()->made() ? owned() / std::max(1, selected()->takes()) : 0;
}

}  // namespace app::ui::equip::produce

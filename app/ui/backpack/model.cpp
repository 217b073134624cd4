#include "app/ui/backpack/model.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::backpack {

void Model::openTab(int tab) {
    m_tab = std::clamp(tab, 1, TABS);
    select(0);
}

void Model::select(int row) {
    m_row = std::max(0, std::min(row, static_cast<int>(list().size()) - 1));
    if (const Entry* entry = selected()) setUseNum(std::min(m_useNum, entry->goods.count));
}

const Entry* Model::selected() const { return list().empty() ? nullptr : &list()[m_row]; }

void Model::used(const std::string& item) {
    setUseNum(std::min(m_useNum, game_data->player->countItemForId(item)));
    reload();
}

// The selected entry stays selected, wherever it stands now; where it is used up, the next one in its place.
void Model::reload() {
    const std::string id = selected() ? selected()->id : "";
    m_bag = getBackpackList();
    const auto same = std::ranges::find(list(), id, &Entry::id);
    select(same == list().end() ? m_row : static_cast<int>(same - list().begin()));
}

// The town builds the bag again with the same parameters: the link must be gone by then.
Model::Link Model::takeLink() {
    Link link{.callback = m_params["callback"_k]};
    const int tab = tabOf(m_params.integer("task_type"_k));
    m_params.erase("callback"_k);
    m_params.erase("task_type"_k);
    if (!link.callback.isFunction()) return {};
    if (tab > 0) openTab(tab);
    link.row = rowOf(m_params["items"_k]);
    select(std::max(0, link.row));
    return link;
}

// Of the first of these items, or else of the first entry that is any of them.
int Model::rowOf(const Value& items) const {
    auto find = [this](auto matches) {
        const auto found = std::ranges::find_if(
            list(), [&](const Entry& entry) { return entry.item && matches(Value(entry.goods.id)); });
        return found == list().end() ? -1 : static_cast<int>(found - list().begin());
    };
    const int first = find([&](const Value& id) { return eng::sameId(id, items[0]); });
    if (first >= 0) return first;
    return find([&](const Value& id) {
        return std::ranges::any_of(items.items(), [&](const Value& item) { return eng::sameId(id, item); });
    });
}

}  // namespace app::ui::backpack

/*
 * Splits the server's hot spring records into those who bathe and those who wait, and sends the
 * screen's requests. A whole answer passes through read(), on entering and after reload(), and
 * builds both lists anew; take() changes one bather in between. collect() and savePlace() leave
 * the lists as they are, so what they change on the server shows here after a later reload() or
 * take().
 */
#include "app/ui/hot_springs/model.h"

#include <algorithm>
#include <tuple>

#include "app/rules/contains.h"
#include "app/rules/effects.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::hot_springs {

namespace {

constexpr int FREE[] = {0, 3};  // `status` of a character: idle, in treatment

// Tuples compare from left to right, so a later value counts when those before it are equal:
// quality 4 with 1 star ranks above quality 3 with 5.
auto rankOf(const Bather& bather) {
    const Row row = bather.row();
    const Value& card = bather.card();
    return std::make_tuple(row["quality"_k].integer(), card.integer("star"_k), card.integer("level"_k),
                           row["avata_animation"_k].text(), card["total_fight"_k].num("total"_k));
}

}  // namespace

void Model::read(const Value& records) {
    m_waiting.clear();
    m_bathing.clear();
    for (const auto& [key, record] : records.entries()) {
        const std::string id = key.toText();
        const Value& card = game_data->player->getCardByID(id);
        // A record without a card, or whose character has another status, lands in neither list.
        if (!card.isMap() || !rules::contains(FREE, card.integer("status"_k))) continue;
        Bather bather = Bather::read(id, record);
        // The pool is asked first, so a bather who still lacks vigour isn't listed as waiting too.
        if (bather.inPool())
            m_bathing.push_back(std::move(bather));
        else if (bather.missing() > 0)
            m_waiting.push_back(std::move(bather));
    }
    std::ranges::sort(m_waiting, std::greater(), rankOf);
}

const Bather* Model::bather(const std::string& id) const {
    // The pointer leads into m_bathing, so it is good until the next read().
    const auto found = std::ranges::find(m_bathing, id, &Bather::config_id);
    return found == m_bathing.end() ? nullptr : &*found;
}

// The second effect of the building's level.
std::size_t Model::getMaxHoles() const {
    const auto* level =
        buildings::level(buildings::KIND_HOT_SPRING, buildings::playerLevel(buildings::KIND_HOT_SPRING));
    // Without a level for the building the pool counts one hole.
    return level ? static_cast<std::size_t>(level->effect[1][rules::BONUS::VALUE].integer()) : 1;
}

bool Model::take(const Value& record) {
    const std::string id = record.text("config_id"_k);
    const auto found = std::ranges::find(m_bathing, id, &Bather::config_id);
    if (found == m_bathing.end()) return false;
    found->take(record);
    return true;
}

void Model::reload(bool quietly, std::function<void()> loaded) {
    auto request = std::make_shared<NetParams>("hotspring_index", Value(),
                                               [this, loaded = std::move(loaded)](const Value& answer) {
                                                   read(answer);
                                                   loaded();
                                               });
    if (quietly) request->setNoLoading();
    getNetData(request);
}

void Model::collect(std::function<void(const Value& reward)> collected, std::function<void()> failed) {
    auto request = std::make_shared<NetParams>(
        "hotspring_complate", Value(),
        [collected = std::move(collected)](const Value& answer) { collected(answer["reward"_k]); });
    request->failed = std::move(failed);
    getNetData(request);
}

void Model::savePlace(const std::string& id, const std::string& position) {
    getNetData("hotspring_change_position", Value::map({{"character_id", id}, {"position", position}}));
}

Value Model::takePointer() {
    // Copied out before the erase, so a second call finds no pointer.
    const Value pointer = m_params["callback"_k];
    m_params.erase("callback"_k);
    return pointer;
}

}  // namespace app::ui::hot_springs

/*
 * Keeps the owned costumes and the slots they are worn in, and answers what is worn, owned or
 * complete as a suit. Slots hold costume ids, while shops and suits speak of designs, so the
 * questions about worn designs go from slot to costume to its c_id. Two kinds of server record
 * fill the same fields.
 */
#include "app/vo/fashion_data.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/fashion.h"

namespace app {

namespace {

const char* const FACE = "2";

}  // namespace

void FashionData::updateByFashionIndex(const Value& answer) {
    setFashionDressed(answer["dressed"_k]);
    // Without the field this falls back to 1, whereas setFashionInfo keeps the value it had.
    dress_action = answer.integer("dress_action"_k, 1);
    suits_saved = answer["suits_saved"_k];
    setFashions(answer["fashions"_k]);
}

void FashionData::setFashionInfo(const Value& info) {
    setFashionDressed(info["fashion_dressed"_k]);
    setFashions(info["fashions"_k]);
    dress_action = info.integer("fashion_dress_action"_k, dress_action);
}

std::vector<std::string> FashionData::getFashionDressedIds() const {
    std::vector<std::string> designs;
    // A slot whose costume isn't among the owned ones is skipped. So a costume that
    // removeFashionByIds takes away no longer counts as worn, though its slot still names it.
    for (const auto& [slot, costume] : dressed.entries())
        if (const Value& owned = fashions[costume.text()]; !owned.isNone())
            designs.push_back(owned.text("c_id"_k));
    return designs;
}

void FashionData::removeFashionByIds(const Value& ids) {
    for (const Value& id : ids.items()) fashions.erase(id.text());
}

int FashionData::countItemForId(const Value& design) const {
    auto owned = fashions.entries();
    // Counts costumes, not designs: two costumes with the same c_id give 2.
    return static_cast<int>(std::count_if(owned.begin(), owned.end(), [&](const Value::Entry& costume) {
        return eng::sameId(costume.value["c_id"_k], design);
    }));
}

FashionData::Status FashionData::getShopFashionStatus(const Value& design) const {
    auto worn = getFashionDressedIds();
    // Asked first, because a worn design is also an owned one and would otherwise come out as
    // OWNED.
    if (std::find(worn.begin(), worn.end(), design.text()) != worn.end()) return WORN;
    return hasFashion(design) ? OWNED : NOT_OWNED;
}

std::string FashionData::isDressedSuit() const {
    auto worn = getFashionDressedIds();
    auto wears = [&](int design) {
        return std::find(worn.begin(), worn.end(), std::to_string(design)) != worn.end();
    };
    // The first complete suit in table order wins. A suit with an empty list is passed over, since
    // all_of holds for an empty range and would report it as worn.
    for (const auto& suit : config_tables->all<config::FashionSuit>())
        if (!suit.fashion_list.empty() &&
            std::all_of(suit.fashion_list.begin(), suit.fashion_list.end(), wears))
            return suit.id;
    return "";
}

std::string FashionData::getDressSuitActionId() const { return dress_action == 2 ? isDressedSuit() : ""; }

int FashionData::getDressFaceId() const {
    const Value& face = fashions[dressed.text(FACE)];
    // With no face worn, or a design that the table lacks, nothing is found and the answer is 0.
    auto* design = config_tables->find<config::FashionDetail>(face.text("c_id"_k));
    return design ? design->animation_part_female : 0;
}

}  // namespace app

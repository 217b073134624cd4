/*
 * Lets the player try materials on a character without spending them. Placing takes one from the
 * amount left and runs its experience through rules::grown; removing does both in reverse, so the
 * preview follows the placed list step by step. The real growth stays untouched here and is the
 * base that progress is measured against.
 */
#include "app/ui/card/levelup/star/plan.h"

#include <algorithm>

namespace app::ui::card::levelup::star {

const Material* Plan::find(const std::string& item) const {
    const auto found = std::ranges::find(m_materials, item, &Material::id);
    return found == m_materials.end() ? nullptr : &*found;
}

Plan::Placed Plan::place(const std::string& item) {
    const auto material = std::ranges::find(m_materials, item, &Material::id);
    if (m_placed.size() >= PLACES) return Placed::NoPlace;
    // Asks the preview, not the real star, so the materials already placed count towards the
    // limit.
    if (m_preview.stage >= rules::HIGHEST_STAR) return Placed::AtHighestStar;
    if (material == m_materials.end() || material->amount < 1) return Placed::NoneLeft;
    --material->amount;
    m_placed.push_back(item);
    m_preview = rules::grown(m_preview, material->exp, rules::HIGHEST_STAR, m_needed);
    return Placed::Yes;
}

// With duplicates the first one goes and the later ones move up a place: A, B, A without an A
// leaves B, A.
void Plan::remove(const std::string& item) {
    const auto placed = std::ranges::find(m_placed, item);
    const auto material = std::ranges::find(m_materials, item, &Material::id);
    if (placed == m_placed.end() || material == m_materials.end()) return;
    m_placed.erase(placed);
    ++material->amount;
    m_preview = rules::grown(m_preview, -material->exp, rules::HIGHEST_STAR, m_needed);
}

double Plan::gathered() const {
    const double need = m_real.stage < rules::HIGHEST_STAR ? m_needed(m_real.stage) : 0;
    return need > 0 ? m_real.exp / need : 0;
}

Plan::Progress Plan::progress() const {
    const double need = m_preview.stage < rules::HIGHEST_STAR ? m_needed(m_preview.stage) : 0;
    if (need <= 0) return {};
    // Past the real star nothing was gathered before, so the whole experience counts as added. On
    // the same star with 100 needed, 30 real and 80 previewed give 0.3 and 0.5.
    const double gathered = m_preview.stage == m_real.stage ? m_real.exp : 0;
    return {gathered / need, (m_preview.exp - gathered) / need};
}

double Plan::sum(double Material::*what) const {
    double sum = 0;
    // place() takes only ids that are in m_materials, so find() has a result for each of them.
    for (const std::string& item : m_placed) sum += find(item)->*what;
    return sum;
}

}  // namespace app::ui::card::levelup::star

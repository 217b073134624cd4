#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/rules/growth.h"

namespace app::ui::card::levelup::star {

struct Material {
    std::string id;
    std::int64_t amount = 0;  // what is left beside the placed ones
    double exp = 0, luck = 0;
    bool special = false;  // fragments of characters, which the player may want to keep
};

// What a character's stars would be with the materials that are placed.
class Plan {
  public:
    static constexpr std::size_t PLACES = 6;

    Plan() = default;
    Plan(rules::Growth real, std::function<double(int star)> needed, std::vector<Material> materials)
        : m_real(real), m_preview(real), m_needed(std::move(needed)), m_materials(std::move(materials)) {}

    enum class Placed { Yes, AtHighestStar, NoneLeft, NoPlace };
    Placed place(const std::string& item);
    void remove(const std::string& item);

    const rules::Growth& real() const { return m_real; }
    const rules::Growth& preview() const { return m_preview; }
    double gathered() const;  // the share of the way from the real star to the next
    // The way from the star that the materials lead to: what is gathered already, and what they add.
    struct Progress {
        double gathered = 0, added = 0;
    };
    Progress progress() const;

    const std::vector<Material>& materials() const { return m_materials; }
    const std::vector<std::string>& placed() const { return m_placed; }
    const Material* find(const std::string& item) const;
    double exp() const { return sum(&Material::exp); }
    double luck() const { return sum(&Material::luck); }

  private:
    double sum(double Material::*what) const;

    rules::Growth m_real, m_preview;
    std::function<double(int)> m_needed;
    std::vector<Material> m_materials;
    std::vector<std::string> m_placed;
};

}  // namespace app::ui::card::levelup::star

#pragma once

#include <array>
#include <functional>
#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/card/levelup/star/model.h"
#include "engine/scene/sprite.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::card::levelup::star {

enum class Msg { Place = 1, Remove, StarUp, Automatic, Recipe, GetItem };

// A circle in which the materials lie, with the character's stars above it, and the materials beside it.
class View : public PopOf<Model> {
  public:
    void refresh();
    // The materials run together and are gone.
    void playGathering(std::function<void()> ended);
    // The new stars, with what they bring, until a touch.
    void showResult(int from, int to);

  private:
    void onCreate() override;
    void createCircle();
    void placeCircle();
    void showPlaced();
    void showStars();
    void showMaterial(int index, eng::Component& row);

    struct Star {
        eng::Ref<eng::FillSprite> preview, real;
        eng::Ref<eng::Text> tip;
    };
    eng::Ref<eng::Component> m_circle;
    eng::Ref<eng::Skeleton> m_altar;
    std::array<Star, rules::HIGHEST_STAR> m_stars;
    std::array<eng::Ref<eng::Component>, Plan::PLACES> m_places;
    eng::Ref<eng::Component> m_sums;
    eng::Ref<eng::List> m_materials;
    std::size_t m_shown = 0;  // places that were filled when it was last shown
};

}  // namespace app::ui::card::levelup::star

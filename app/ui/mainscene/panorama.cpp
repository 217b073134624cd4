/*
 * Builds the town from layers that move at different speeds and stands the buildings on them. The
 * constructor makes the layers from front to back, each with its animation and its buildings, and
 * then places them for the first time. placeLayers works out each layer's scale and position from
 * the scroll state of the base class. It pairs m_layers with LAYERS by index, so both must keep
 * the same order and length.
 */
#include "app/ui/mainscene/panorama.h"

#include <algorithm>

#include "app/rules/building_kinds.h"
#include "app/ui/ui_effect.h"
#include "engine/base/context.h"
#include "engine/base/random.h"

namespace app::ui::mainscene {

using namespace eng;
using building::BuildingNode;
using building::BuildingPlace;

namespace {

constexpr float WIDTH = 2874;
constexpr float EDGE = 30;  // that a layer reaches over the screen at least

struct Layer {
    const char* skeleton;
    float width;
};
// The order is from front to back, and a building names its layer by the position here, counted
// from 1: layer 5 is "zbg4". A layer put in between shifts the numbers of those behind it.
constexpr Layer LAYERS[] = {
    {"zbg1", 2874}, {"zbg2", 2824}, {"zbg3", 2652}, {"qiao", 2376},  {"zbg4", 2376},    {"zbg5", 2226},
    {"zbg6", 2033}, {"zbg7", 2033}, {"zbg8", 1834}, {"zbg81", 1708}, {"liuxing", 1624}, {"zbg9", 1644},
};
const char* const SHOOTING_STARS = "liuxing";

// Where the progress bar lies on the slot "jindu".
constexpr building::MarkPlaces bar(Vec2 place) { return {.name = {}, .bar = place}; }

using namespace buildings;

constexpr BuildingPlace BUILDINGS[] = {
    {KIND_MAIN, "jianzhu2", 5, {0, -133}, 20, {300, 200}, {0, 50}, {-105, 34}, false, bar({0, -67})},
    {KIND_SUMMON, "jianzhu5", 3, {-235, -105}, 20, {300, 250}, {0, 100}, {-105, 178}, false, bar({0, 13})},
    {KIND_SEALS, "jianzhu9", 7, {0, 170}, 20, {300, 150}, {-30, 60}, {-118, 55}, false, bar({-30, -22})},
    {KIND_HISTORY, "jianzhu8", 9, {293, 135}, 20, {300, 150}, {-30, 90}, {-110, 90}, false, bar({-30, 45})},
    {KIND_ARENA, "jianzhu4", 5, {1253, -177}, 20, {}, {}, {-99, 53}},
    {KIND_SHOP, "jianzhu3", 5, {857, -220}, 20, {300, 250}, {0, 100}, {-110, 92}, false, bar({0, -2})},
    {KIND_WORKSHOP, "jianzhu7", 5, {-508, -80}, 20, {300, 200}, {0, 70}, {-140, 40}, false, bar({0, -12})},
    {KIND_MAP, "jianzhu1", 7, {745, 0}, 0, {300, 150}, {0, -20}, {-90, 97}, false, bar({0, -87})},
    {KIND_ALLIANCE, "jianzhu6", 6, {363, -47}, 0, {300, 150}, {50, 90}, {-60, 80}, false, bar({50, 8})},
};

// Now and then a star falls one way, now and then another.
void fallOnAndOn(Skeleton& stars) {
    // Each end starts the next fall, so the stars go on without a loop flag; only the first fall
    // is fixed.
    stars.onComplete([&stars](const SkeletonReport&) {
        stars.play(context().random->range(1, 2) == 1 ? "action" : "action2");
    });
    stars.play("action");
}

}  // namespace

Panorama::Panorama(Size screen) : building::BuildingPanorama(screen, WIDTH) {
    for (int index = 1; index <= static_cast<int>(std::size(LAYERS)); ++index) addLayer(index);
    placeLayers();
}

void Panorama::addLayer(int index) {
    const Layer& layer = LAYERS[index - 1];
    auto node = make<Node>();
    m_layers.push_back(node);
    // Depth falls with the index: the first layer gets 9 and the twelfth -2.
    content()->add(node, 10 - index);
    // Without a picture the layer is still kept, so the indexes stay in step with LAYERS.
    if (auto picture = createAnim(layer.skeleton)) {
        // The picture lies at 10 among the layer's children: a building with a higher order stands
        // before it, one with a lower order behind it.
        node->add(picture, 10);
        if (layer.skeleton == std::string_view(SHOOTING_STARS))
            fallOnAndOn(*picture);
        else
            picture->play("action", true);
    }
    for (const BuildingPlace& place : BUILDINGS) {
        if (place.layer != index) continue;
        auto building = make<BuildingNode>(place);
        node->add(building, place.order);
        m_buildings.push_back(building);
    }
}

void Panorama::placeLayers() {
    const float screen = size().width;
    for (std::size_t i = 0; i < m_layers.size(); ++i) {
        const float width = LAYERS[i].width;
        // A window wider than a far layer has it stand still and reach over the edges.
        const bool narrow = width < screen + EDGE;
        // On a screen 1700 wide, "zbg9" with 1644 is narrower than 1730 and grows by 1730 / 1644,
        // about 1.05. A wide layer keeps its size and shifts by its difference from WIDTH: "zbg2"
        // by 50 times scrolled(), the first layer not at all, as it is as wide as the content.
        m_layers[i]->setScale(narrow ? (screen + EDGE) / width : 1);
        m_layers[i]->setPosition(narrow ? offset().x + screen / 2 : LAYER_X + scrolled() * (WIDTH - width),
                                 HEIGHT / 2);
    }
}

}  // namespace app::ui::mainscene

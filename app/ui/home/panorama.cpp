/*
 * Builds the home as a stack of layers that slide at different speeds while the player scrolls,
 * which gives it depth. The constructor walks the LAYERS table once and makes a node for each row,
 * holding either a plain picture or a building measured by HOUSES. After that placeLayers()
 * derives each position, and the pose of some skeletons, from scrolled() alone. It reads m_layers
 * and LAYERS by the same index, so the two must stay in step.
 */
#include "app/ui/home/panorama.h"

#include "app/rules/building_kinds.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/ui/ui_effect.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace app::ui::home {

using namespace eng;
using building::BuildingNode;
using building::BuildingPlace;

namespace {

constexpr float WIDTH = 2108;

struct Layer {
    const char* skeleton;
    float way;     // to the left, beyond the content, from one end to the other
    int kind = 0;  // of its building
    bool posed = false;
};
// The order of the rows is the drawing order, from back to front, and a row's place counted from 1
// becomes its layer number. A kind other than 0 makes the row a building, and that kind then needs
// a row in HOUSES too.
constexpr Layer LAYERS[] = {
    {"shan", -159.1f},         {"shu2", -141.32f},      {"tingzi", -104.16f},
    {"deng1", -61.29f},        {"shu1", 111.65f, 6},    {"fengling", 234.85f, 2},
    {"langan", 111.95f},       {"zhencha", 234.85f, 5}, {"home", 234.85f, 0, true},
    {"tianyuan", 234.85f, 24}, {"lianzi", 272.6f},      {"shuzhuangtai", 234.85f, 19},
    {"rigui", 234.85f, 4},     {"tujian", 422.15f, 18}, {"zhuozi", 440.05f, 0, true},
    {"xianglu", 391.65f, 3},   {"npc", 391.65f},        {"tuzhi", 440.05f, 25, true},
};
const char* const AVATAR_LAYER = "npc";

// A building is drawn and touched about its middle; `board` is the place of its name from there.
struct House {
    int kind;
    Size hit;
    float middle;  // from the slot "name"
    Vec2 board;
};
constexpr House HOUSES[] = {
    {buildings::KIND_RALLIES, {200, 200}, 50, {70, 70}},
    {buildings::KIND_SCIENCE, {200, 200}, 50, {70, 70}},
    {buildings::KIND_SCOUTS, {200, 200}, 50, {85, 70}},
    {buildings::KIND_HELP, {200, 200}, -50, {-80, 70}},
    {buildings::KIND_HOT_SPRING, {280, 200}, -50, {70, 70}},
    {buildings::KIND_COSTUMES, {300, 400}, 100, {75, 70}},
    {buildings::KIND_FIELD, {300, 400}, 100, {20, 70}},
    {buildings::KIND_BUILDERS, {150, 140}, 50, {70, 70}},
    {buildings::KIND_PAINTINGS, {}, 0, {70, 70}},
};

// The search result is dereferenced at once, so this may be asked only about kinds listed in
// HOUSES.
const House& houseOf(int kind) { return *std::ranges::find(HOUSES, kind, &House::kind); }

}  // namespace

Panorama::Panorama(Size screen) : BuildingPanorama(screen, WIDTH) {
    for (int index = 1; index <= static_cast<int>(std::size(LAYERS)); ++index) addLayer(index);
    // Places the layers for the first time. The base constructor can't do it through the virtual
    // call, because this class's override isn't in force until the base is built.
    placeLayers();
}

void Panorama::addLayer(int index) {
    const Layer& layer = LAYERS[index - 1];
    auto node = make<Node>();
    // Stored before the early returns below, so a row whose picture fails to load still has its
    // node and the later rows keep their index.
    m_layers.push_back(node);
    content()->add(node, index);
    if (layer.kind) return addBuilding(*node, index);
    auto picture = createAnim(layer.skeleton);
    if (!picture) return;
    node->add(picture);
    if (layer.posed)
        m_posed.push_back(picture);
    else
        building::stand(*picture);
    // The string_view makes this compare the letters and not the two pointers. The figure hangs on
    // the picture's slot and so moves with its animation; it stays hidden until
    // View::refreshRole() shows it.
    if (layer.skeleton == std::string_view(AVATAR_LAYER)) {
        m_avatar = fashion_utils::createFashionNode();
        m_avatar->setScale(0.8f);
        m_avatar->setPosition(100, -300);
        m_avatar->setVisible(false);
        picture->slot("name")->add(m_avatar);
    }
}

void Panorama::addBuilding(Node& layer, int index) {
    const Layer& row = LAYERS[index - 1];
    const House& house = houseOf(row.kind);
    // The marks below are measured from this point too. For the rallies that puts the name at 50 +
    // 70 = 120 to the right, for the help building at -50 - 80 = -130, on the other side.
    const Vec2 middle{house.middle, 0};
    auto building = make<BuildingNode>(BuildingPlace{.kind = row.kind,
                                                     .skeleton = row.skeleton,
                                                     .layer = index,
                                                     .position = {},
                                                     .order = 0,
                                                     .hitSize = house.hit,
                                                     .hitCentre = middle,
                                                     .menu = {},
                                                     .onLayer = true,
                                                     .marks = {.name = middle + house.board,
                                                               .bar = middle + Vec2{0, -10},
                                                               .lock = middle + Vec2{0, 30},
                                                               .help = middle + Vec2{0, 150},
                                                               .lockScale = 0.7f}});
    layer.add(building);
    m_buildings.push_back(building);
    if (row.posed)
        m_posed.push_back(std::static_pointer_cast<Skeleton>(building->skeleton().shared_from_this()));
    else
        building::stand(building->skeleton());
    if (row.kind != buildings::KIND_FIELD) return;
    auto arrow = make<Sprite>("#build_tianyuan_arrow.png");
    arrow->setPosition(-60, 0);
    // Ten points to the right and back again, one second for each round.
    arrow->run(forever([] { return sequence(moveBy(0.5f, {10, 0}), moveBy(0.5f, {-10, 0})); }));
    building->skeleton().slot("name")->add(arrow);
}

void Panorama::placeLayers() {
    constexpr float posedSeconds = 5;
    // A positive way carries a layer to the left as the home scrolls, a negative one to the right.
    // Halfway, a way of 234.85 has moved its layer by about 117 points.
    for (std::size_t i = 0; i < m_layers.size(); ++i)
        m_layers[i]->setPosition(LAYER_X - scrolled() * LAYERS[i].way, HEIGHT / 2);
    // These skeletons don't play by themselves: their moment in the action follows the scroll, so
    // halfway they show second 2.5, and scrolling back runs them backwards.
    for (const auto& layer : m_posed) layer->poseAt("action3", posedSeconds * scrolled());
}

// addBuilding() puts each building directly on its layer's node, so the parent is that layer. The
// kind must have a building here.
void Panorama::setStanding(int kind, bool stands) { building(kind)->parent()->setVisible(stands); }

}  // namespace app::ui::home

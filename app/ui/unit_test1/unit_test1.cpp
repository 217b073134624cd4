// For developers: four layers of a bamboo grove that pass by at speeds of their own, at a quarter of their
// size.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "engine/scene/shapes.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::unit_test1 {

namespace {

// STEP is added to the offset at every tick of EVERY seconds, so the offset grows by about 400 a
// second.
constexpr float SCALE = 0.25f, STEP = 4, CONTENT = 8641, ROUND = 7017;
constexpr double EVERY = 0.01;

struct Layer {
    const char* name;
    // The width that the layer is stretched to, which also sets its speed in pass().
    float width;
};
constexpr Layer LAYERS[] = {{"zhulin_4", 2036}, {"zhulin_3", 4061}, {"zhulin_2", 7017}, {"zhulin_1", 14894}};

class View : public SceneOf<dataBase> {
    void onEnter() override {
        m_screen = u_view->size();
        auto grove = quarter();
        // m_layers must keep the order of LAYERS, because pass() pairs the two by index.
        for (const Layer& layer : LAYERS) {
            m_layers.push_back(looping("res/anim_effect/test/" + std::string(layer.name), "action"));
            // Stretches sideways only: a skeleton 1018 wide gets a horizontal scale of 2 to fill
            // 2036.
            m_layers.back()->setScale(layer.width / m_layers.back()->bounds().width, 1);
            grove->add(m_layers.back());
        }
        // These two are added to the view itself and not to the grove, so they keep their full
        // size and stand still while the layers pass.
        for (const auto& figure :
             {looping("res/anim/battle_guyu", "run"), looping("res/anim_effect/test/lw_yinghua", "action")}) {
            figure->setPosition(middle());
            u_view->add(figure);
        }
        // A translucent red field the size of the screen, shrunk like the grove: it shows how much
        // of the grove a screen would cover at full size.
        quarter()->add(eng::make<eng::ColorLayer>(eng::Color{255, 0, 0, 100}, m_screen));
        grove->every(EVERY, [this](double) { pass(); });
    }

    // Of a widget, whose origin is its upper left corner.
    eng::Vec2 middle() const { return {m_screen.width / 2, -m_screen.height / 2}; }

    // A node of the screen's size in its middle.
    eng::Ref<eng::Node> quarter() {
        auto node = eng::make<eng::Node>();
        node->setSize(m_screen);
        // With the anchor in its middle, the node shrinks towards the middle of the screen and not
        // towards a corner.
        node->setAnchor({0.5f, 0.5f});
        node->setPosition(middle());
        node->setScale(SCALE);
        u_view->add(node);
        return node;
    }

    static eng::Ref<eng::Skeleton> looping(const std::string& path, const char* action) {
        auto figure = eng::Skeleton::load(path);
        figure->play(action, true);
        return figure;
    }

    // Moves all layers from one shared offset. On a screen 1334 wide the offset runs up to 4348
    // and then starts again from 0, as 4352 would pass the limit of 4349.
    void pass() {
        m_offset += STEP;
        if (m_offset > ROUND - 2 * m_screen.width) m_offset = 0;
        // A wider layer moves faster. On a screen 1334 wide, a step of 4 moves "zhulin_4" by about
        // 5.1 and "zhulin_1" by about 12.2, which gives the impression of depth.
        for (std::size_t i = 0; i < std::size(LAYERS); ++i)
            m_layers[i]->setPosition(
                {m_offset + m_offset * LAYERS[i].width / (CONTENT - m_screen.width), m_screen.height / 2});
    }

    eng::Size m_screen;
    std::vector<eng::Ref<eng::Skeleton>> m_layers;
    float m_offset = 0;
};

}  // namespace

Screen screen() { return screenOf<dataBase, ControlOf<dataBase, View>, View>(); }

}  // namespace app::ui::unit_test1

#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

using namespace eng;

namespace {

constexpr int count = 5000;

Vec2 placeOf(int sprite, int frame) {
    int step = sprite * 37 + frame * 3;
    return {static_cast<float>(step % 1334), static_cast<float>((sprite * 53 + frame) % 750)};
}

Pixels spot() { return {24, 24, std::vector<Color>(24 * 24, Color{200, 160, 80, 255})}; }

// The same picture from vertices that only have to be filled in.
class Direct {
  public:
    explicit Direct(ImageRef image) : m_image(std::move(image)), m_vertices(4 * count) {
        for (std::uint16_t i = 0; i < count; ++i)
            for (int corner : {0, 1, 2, 2, 3, 0})
                m_indices.push_back(static_cast<std::uint16_t>(4 * i + corner));
    }

    void draw(Canvas& canvas, int frame) {
        Vec2 low = m_image->uv({0, 1}), high = m_image->uv({1, 0});
        for (int i = 0; i < count; ++i) {
            Vec2 place = placeOf(i, frame);
            Vertex* corner = &m_vertices[static_cast<std::size_t>(4 * i)];
            corner[0] = {place + Vec2{-12, -12}, low, {}};
            corner[1] = {place + Vec2{12, -12}, {high.x, low.y}, {}};
            corner[2] = {place + Vec2{12, 12}, high, {}};
            corner[3] = {place + Vec2{-12, 12}, {low.x, high.y}, {}};
        }
        canvas.triangles(m_image->texture, m_vertices, m_indices);
    }

  private:
    ImageRef m_image;
    std::vector<Vertex> m_vertices;
    std::vector<std::uint16_t> m_indices;
};

}  // namespace

int main() {
    Driver driver({.graphics = Graphics::Offscreen});
    Director& director = *context().director;
    ImageRef image = context().textures->pack("spot", spot());
    auto scene = make<Node>();
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < count; ++i) scene->add(sprites.emplace_back(make<Sprite>(image)));
    director.replaceScene(scene);

    Direct direct(image);
    int frame = 0;
    return bench::run({{
        .name = "5,000 moving sprites",
        .ours =
            [&] {
                ++frame;
                for (int i = 0; i < count; ++i)
                    sprites[static_cast<std::size_t>(i)]->setPosition(placeOf(i, frame));
                director.step(1.0 / 60);
                director.draw();
            },
        .yardstick =
            [&] {
                Canvas& canvas = director.canvas();
                canvas.begin(director.size(), 1334, 750);
                direct.draw(canvas, ++frame);
                canvas.end();
            },
        .aim = 1.3,
    }});
}

/*
 * Measures what it costs to move 5,000 sprites through the scene, against writing the same corners
 * straight into an array. Both sides take their positions from placeOf(int) and use one packed
 * image, so the difference is the work of the scene. The driver must exist first, as the director
 * and the textures are reached through its context.
 */
#include "app/utils/runtime_options.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

using namespace eng;

namespace {

constexpr int COUNT = 5000;

// Scatters the sprites over 1334 by 750 without chance, so each run gets the same picture. Sprite
// 100 lands at 3700 % 1334 = 1032 and 5300 % 750 = 50. The pairs repeat only after 500,250
// sprites, so no two of the 5,000 coincide.
Vec2 placeOf(int sprite) {
    return {static_cast<float>(sprite * 37 % 1334), static_cast<float>(sprite * 53 % 750)};
}

Pixels spot() { return {24, 24, std::vector<Color>(24 * 24, Color{200, 160, 80, 255})}; }

// The same vertices, which only have to be filled in.
class Direct {
  public:
    explicit Direct(ImageRef image) : m_image(std::move(image)), m_vertices(4 * COUNT) {}

    // Sprite i owns the four vertices from 4 * i on. The offsets of 12 are half of the 24 pixels
    // that spot() gives the image, so they change together.
    void fill() {
        const Place image = placeOf(*m_image);
        Vec2 low = image.uv({0, 1}), high = image.uv({1, 0});
        for (int i = 0; i < COUNT; ++i) {
            Vec2 place = placeOf(i);
            Vertex* corner = &m_vertices[4 * i];
            corner[0] = {place + Vec2{-12, -12}, low, {}};
            corner[1] = {place + Vec2{12, -12}, {high.x, low.y}, {}};
            corner[2] = {place + Vec2{12, 12}, high, {}};
            corner[3] = {place + Vec2{-12, 12}, {low.x, high.y}, {}};
        }
        bench::keep(m_vertices.front());
    }

  private:
    ImageRef m_image;
    std::vector<Vertex> m_vertices;
};

}  // namespace

int main() {
    Driver driver(app::runtimeOptions({.graphics = Graphics::Offscreen}));
    Director& director = *context().director;
    ImageRef image = context().textures->pack("spot", spot());
    auto scene = make<Node>();
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < COUNT; ++i) scene->add(sprites.emplace_back(make<Sprite>(image)));
    director.replaceScene(scene);

    Direct direct(image);
    // All are placed anew each time, and yet every frame is as the last one, which then isn't drawn again:
    // the rasteriser takes no part.
    return bench::run({{
        .name = "5,000 moving sprites",
        .ours =
            [&] {
                for (int i = 0; i < COUNT; ++i) sprites[i]->setPosition(placeOf(i));
                director.step(1.0 / 60);
                director.draw();
            },
        .yardstick = [&] { direct.fill(); },
        .aim = 50,
    }});
}

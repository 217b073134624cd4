/*
 * Draws small scenes into an offscreen window and compares single pixels, and tries the picture
 * readers and the Skyline packer by themselves. A test writes its pictures below the temporary
 * folder with addPicture, puts nodes on the fixture's scene, and reads the window back through
 * expectSpots or driver.picture(). Tests that provoke errors take the reports before TearDown,
 * which fails on any that remain.
 */
#include <SDL_timer.h>
#include <lz4.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include <jpeglib.h>

#include "engine/draw/picture_file.h"
#include "engine/draw/textures.h"
#include "engine/draw/window_frame.h"
#include "engine/scene/backdrop.h"
#include "engine/scene/label.h"
#include "engine/scene/render_node.h"
#include "engine/scene/shapes.h"
#include "engine/scene/sprite.h"
#include "engine/ui/rectangle.h"
#include "tests/scene/stage.h"

using namespace eng;

namespace {

constexpr Color white{255, 255, 255, 255}, black{0, 0, 0, 255}, red{255, 0, 0, 255}, blue{0, 0, 255, 255};

// A window with a pixel a point.
class Pictures : public Stage {
  protected:
    Pictures() : Stage(Graphics::Offscreen) {}

    struct Spot {
        int x, y;  // from the upper left
        Color color;
    };
    // Spots count from the top, node positions from the bottom: spot y 30 shows world y 750 - 30 =
    // 720. The differences of red, green and blue are added up and may reach 6, which leaves room
    // for rounding; alpha is not compared.
    void expectSpots(std::initializer_list<Spot> spots) {
        Pixels shown = driver.picture();
        ASSERT_EQ(shown.width, 1334);
        for (const Spot& spot : spots) {
            Color is = shown.at(spot.x, spot.y);
            int away =
                std::abs(is.r - spot.color.r) + std::abs(is.g - spot.color.g) + std::abs(is.b - spot.color.b);
            EXPECT_LE(away, 6) << spot.x << "," << spot.y << ": " << +is.r << " " << +is.g << " " << +is.b;
        }
    }
};

// Grey, 8 × 8, with its last round said over and over.
std::string progressiveJpeg(int rounds) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // With bytes null the library allocates the buffer, and the caller has to free it.
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = jpeg.image_height = 8;
    jpeg.input_components = 1;
    jpeg.in_color_space = JCS_GRAYSCALE;
    jpeg_set_defaults(&jpeg);
    jpeg_simple_progression(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    JSAMPLE row[8] = {0, 255, 0, 200, 0, 100, 0, 50};
    for (JSAMPROW rows = row; jpeg.next_scanline < 8;) jpeg_write_scanlines(&jpeg, &rows, 1);
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    std::string all(reinterpret_cast<char*>(bytes), size);
    std::free(bytes);
    // FF DA starts a scan and FF D9 ends the picture. Inside compressed data FF is followed by a
    // zero, so rfind meets the marker of the last scan. That scan is appended without the end
    // marker, which then follows once.
    const std::string end = "\xFF\xD9", round = all.substr(all.rfind("\xFF\xDA"), std::string::npos);
    all.resize(all.size() - end.size());
    for (int i = 0; i < rounds; ++i) all += round.substr(0, round.size() - end.size());
    return all + end;
}

}  // namespace

TEST_F(Pictures, BlendTintGreyAndFadeWithAllBelow) {
    addPicture("half.png", plain(40, 40, {255, 0, 0, 128}));
    put<ColorLayer>({0, 0}, blue, Size{1334, 750});
    auto parent = put<Node>({100, 700});
    parent->setOpacity(0.5f);
    parent->setTint({255, 128, 255, 255});
    parent->add(make<ColorLayer>(white, Size{40, 40}));
    put<Sprite>({320, 720}, "half.png");
    auto grey = put<Node>({400, 700});
    grey->setGrey(true);
    grey->add(make<ColorLayer>(red, Size{40, 40}));
    // White tinted to (255, 128, 255) and laid at half over blue gives (128, 64, 255), so tint and
    // opacity reach the children. Red at alpha 128 over blue gives (128, 0, 127). Grey keeps 0.299
    // of red: 255 × 0.299 = 76.
    expectSpots({{50, 30, blue},
                 {120, 30, {128, 64, 255, 255}},
                 {320, 30, {128, 0, 127, 255}},
                 {420, 30, {76, 76, 76, 255}}});
}

TEST_F(Pictures, AreClippedByRectanglesAndCircles) {
    auto outer = put<ClipNode>({100, 600}, Size{100, 100});
    auto inner = make<ClipNode>(Size{100, 100});
    inner->setPosition(50, 50);
    inner->add(make<ColorLayer>(white, Size{300, 300}));
    outer->add(inner);
    auto round = put<ClipNode>({300, 600}, Size{});
    round->setCircle({50, 50}, 30);
    round->add(make<ColorLayer>(red, Size{100, 100}));
    auto spotlight = put<ColorLayer>({500, 400}, white, Size{300, 300});
    spotlight->setHole({150, 150}, 50, 100);
    // The two clips share x 150 to 200 and, from the top, y 50 to 100. The circle's centre is
    // (350, 100): y 72 is 28 away and inside, y 68 is 32 away and outside, and (328, 78) is 31.1
    // away, where a square would still let it through. The hole's centre is (650, 200): 45 away is
    // clear, 105 away is white.
    expectSpots({{175, 75, white},
                 {125, 75, black},
                 {175, 125, black},
                 {225, 75, black},  // the common part
                 {350, 100, red},
                 {350, 72, red},
                 {350, 68, black},
                 {328, 78, black},
                 {650, 200, black},
                 {650, 155, black},
                 {650, 95, white},
                 {510, 60, white}});
}

TEST_F(Pictures, KeepTheirPlaceInSheetsNineSlicesAndFills) {
    Pixels corners =
        plain(30, 30, white);  // a red pixel frame of 10 around white, its upper left corner blue
    for (int y = 0; y < 30; ++y)
        for (int x = 0; x < 30; ++x)
            if (x < 10 || y < 10 || x >= 20 || y >= 20) corners.at(x, y) = x < 10 && y < 10 ? blue : red;
    addPicture("res/textures/sheet/frame.png", corners);
    // Nothing is written under this plist name; the frame comes from the picture in the folder
    // named like the sheet.
    context().textures->addSheet("res/textures/sheet.plist");

    auto stretched = put<Sprite>({200, 650}, "#frame.png");
    stretched->setMiddle({10, 10, 10, 10});
    stretched->setSize({200, 100});
    auto bar = put<FillSprite>({400, 650}, "#frame.png");
    bar->setSize({100, 100});
    bar->setAmount(0.5f);
    auto turning = put<FillSprite>({600, 650}, "#frame.png", FillWay::Clockwise);
    turning->setAmount(0.25f);
    // The stretched sprite spans (100, 50) to (300, 150). Stretched as a whole, its blue corner
    // would grow to 67 × 33 and cover (130, 80); in nine slices it stays 10 × 10. The bar spans x
    // 350 to 450 and is cut at 400, not squeezed, so white reaches up to the cut. The clockwise
    // quarter is the upper right one around (600, 100).
    expectSpots({{105, 55, blue},
                 {130, 80, white},
                 {270, 120, white},
                 {295, 100, red},
                 {105, 145, red},
                 {375, 100, red},
                 {398, 100, white},
                 {402, 100, black},
                 {607, 92, red},
                 {593, 92, black},
                 {607, 108, black}});
}

TEST_F(Pictures, DrawnIntoOthersStandUpright) {
    auto low = make<ColorLayer>(red, Size{100, 50});  // the lower half
    auto target = put<RenderNode>({200, 600}, Size{100, 100});
    target->paint(*low);
    put<ColorLayer>({400, 550}, blue, Size{100, 50});
    ImageRef all = director().capture(0.5f);
    EXPECT_EQ(all->size, (Size{1334, 750}));
    auto copy = put<Sprite>({667 + 400, 375}, all);  // everything again, 400 points to the right
    // The target spans y 100 to 200 from the top, so red belongs below 150; upside down it would
    // show at 130. The copy takes x 200 to 600 and x 450 to 850.
    expectSpots({{200, 130, black}, {200, 170, red}, {600, 170, red}, {850, 170, blue}, {850, 130, black}});
    copy->setImage(director().canvas().blurred(*all, 10));
    expectSpots({{850, 175, blue}, {850, 230, black}});
}

TEST_F(Pictures, StandStillBehindAWindow) {
    auto backdrop = put<Backdrop>({0, 0});
    auto figure = make<ColorLayer>(red, Size{100, 100});
    backdrop->add(figure);
    backdrop->setOpacity(0.5f);
    expectSpots({{50, 700, {128, 0, 0, 255}}});
    backdrop->show(Backdrop::Shows::Picture);
    expectSpots({{50, 700, {128, 0, 0, 255}}});
    // The backdrop shows a picture it keeps, so moving the figure changes nothing until the window
    // gets another size.
    figure->setPosition(200, 0);
    expectSpots({{50, 700, {128, 0, 0, 255}}, {250, 700, black}});
    driver.runtime().resize(1000, 750);  // another window needs another picture
    // expectSpots insists on a width of 1334, so the resized window is read directly.
    EXPECT_EQ(driver.picture().at(50, 700), black);
    EXPECT_GT(driver.picture().at(250, 700).r, 100);
    figure->setPosition(400, 0);
    backdrop->show(Backdrop::Shows::All);
    EXPECT_GT(driver.picture().at(450, 700).r, 100);
    backdrop->show(Backdrop::Shows::Nothing);
    EXPECT_EQ(driver.picture().at(450, 700), black);
}

TEST_F(Pictures, OfABorderLeaveTheInsideClear) {
    put<ColorLayer>({0, 0}, blue, Size{1334, 750});
    float x = 100;
    for (float corner : {0.f, 20.f}) {
        auto frame = make<Rectangle>();
        frame->setSize(100, 100);
        // This y counts downwards: -650 is 650 up, which puts the upper edge 100 from the top of
        // the window.
        frame->setXY(x, -650);
        frame->setColor({0, 0, 0, 0});
        frame->setLine(red);
        frame->setLineWidth(8);
        frame->setCorner(corner);
        scene->add(frame);
        x += 200;
    }
    // With a corner of 20 the arc's centre is (320, 120); (302, 102) is 25.5 away and therefore
    // outside, while the square frame is red at the same place.
    expectSpots({{104, 150, red},
                 {102, 102, red},
                 {150, 150, blue},
                 {304, 150, red},
                 {302, 102, blue},
                 {350, 104, red},
                 {350, 150, blue}});
}

TEST_F(Pictures, AreHiddenByNoOtherThatFails) {
    class Failing : public Node {
        void draw(Canvas& canvas, const Affine& world, Color) override {
            // Throws with a clip and a grey level still pushed. If either stayed, the red square
            // at x 100 would be cut away or turn grey.
            canvas.pushClip(world, {0, 0, 10, 10});
            canvas.pushGrey();
            throw Fault("no picture");
        }
    };
    put<Failing>({0, 0});
    put<ColorLayer>({100, 700}, red, Size{40, 40});
    expectSpots({{120, 30, red}});
    driver.step(3);
    EXPECT_THAT(driver.takeReports(), testing::ElementsAre(testing::HasSubstr("no picture")));
}

TEST_F(Pictures, MissingOrBrokenAreToldOnceAndStandOut) {
    std::ofstream(folder.path() + "broken.png") << "\x89PNG but no more";
    addPicture("broken.png", plain(1, 1, white));
    std::ofstream(folder.path() + "Resources/broken.png") << "\x89PNG but no more";
    // Its second part claims to be longer than the file.
    addPicture("cut.png", plain(1, 1, white));
    // 8 bytes of signature and 25 of the first chunk: length, type, 13 bytes of data and checksum.
    const std::string head = readFile(folder.path() + "Resources/cut.png")->substr(0, 33);
    // Claims 256 bytes of data and has 2. The explicit length of 10 keeps the zero bytes in the
    // string.
    std::ofstream(folder.path() + "Resources/cut.png") << head << std::string("\0\0\1\0bKGD\1\1", 10);
    auto cut = put<Sprite>({400, 700}, "cut.png");
    cut->setSize({40, 40});
    EXPECT_GT(driver.picture().at(400, 50).r, 200) << "it stands out as soon as it is drawn";
    EXPECT_EQ(driver.takeReports().size(), 1u);

    for (int i = 0; i < 2; ++i) {
        put<Sprite>({100, 700}, "nowhere.png");
        put<Sprite>({200, 700}, "broken.png");
        put<Sprite>({300, 700}, "#no frame.png");
    }
    EXPECT_EQ(context().textures->find("nowhere.png"), nullptr);
    // Six sprites and a lookup, but one report for each of the three names.
    auto reports = driver.takeReports();
    ASSERT_EQ(reports.size(), 3u);
    EXPECT_THAT(reports[0], testing::HasSubstr("nowhere.png"));
    EXPECT_THAT(reports[1], testing::HasSubstr("broken.png"));
    Pixels shown = driver.picture();
    for (int x : {100, 200, 300}) EXPECT_GT(shown.at(x, 50).r, 200) << x;
}

TEST_F(Pictures, AreKeptUntilNobodyHoldsThem) {
    Textures& textures = *context().textures;
    for (const char* name : {"held.png", "loose.png", "kept.png"}) addPicture(name, plain(100, 100, red));
    ImageRef held = textures.image("held.png");
    ImageRef seen;
    textures.load("loose.png", [&](ImageRef image) { seen = image; });
    textures.image("kept.png");
    textures.retain("kept.png");
    EXPECT_EQ(seen, nullptr);
    driver.step();
    ASSERT_NE(seen, nullptr);
    // Emptying seen leaves the part as the only holder of loose.png.
    ImageRef part = std::exchange(seen, nullptr)->part({0, 0, 50, 50});
    textures.freeUnused();
    EXPECT_EQ(textures.list().size(), 3u) << "a part holds the whole";
    part.reset();
    textures.freeUnused();
    // held.png stays through the reference in the test, kept.png through retain, although the test
    // holds no reference to it.
    EXPECT_THAT(textures.list(),
                testing::ElementsAre(testing::EndsWith("held.png"), testing::EndsWith("kept.png")));
}

// What was not drawn for longest makes room for others, and is there again as soon as it is drawn.
TEST_F(Pictures, ComeBackWhenTheBudgetHasTakenThem) {
    addPicture("small.png", plain(40, 40, red));
    auto shown = put<Node>({0, 0});
    // One image comes from a file, one is a part of it, and one was given as pixels in memory.
    // Together with the label's character, all have to come back.
    for (const auto& [x, image] : {std::pair{100.f, context().textures->image("small.png")},
                                   {200.f, context().textures->image("small.png")->part({0, 0, 20, 20})},
                                   {300.f, context().textures->pack("large", plain(1000, 1000, blue))}}) {
        auto sprite = make<Sprite>(image);
        sprite->setPosition(x, 700);
        sprite->setSize({40, 40});
        shown->add(sprite);
    }
    auto label = make<Label>("字", 40.f);
    label->setPosition(400, 700);
    shown->add(label);
    const Pixels before = driver.picture();
    expectSpots({{100, 50, red}, {200, 50, red}, {300, 50, blue}});

    shown->setVisible(false);
    std::vector<ImageRef> others;
    // Each is 1800 × 1800 × 4 = 12,960,000 bytes, about 156 million for twelve. others holds them
    // all, so room has to come from pictures that are still held, and the hidden ones have gone
    // undrawn for longest.
    for (int i = 0; i < 12; ++i) {
        auto other = put<Sprite>({600, 300}, context().textures->pack("other", plain(1800, 1800, white)));
        driver.step();
        driver.picture();
        EXPECT_LE(textureBytes(), Atlas::BUDGET);
        others.push_back(other->image());
        other->dispose();
    }
    // Off the card although its sprites still hold it, and looking it up does not bring it back.
    EXPECT_FALSE(pixelsOf(*context().textures->image("small.png"))->onCard());
    driver.step();
    shown->setVisible(true);
    EXPECT_EQ(driver.picture().colors, before.colors);
}

TEST_F(Pictures, AreDrawnAgainOnlyWhenSomethingHasChanged) {
    auto layer = put<ColorLayer>({100, 600}, red, Size{40, 40});
    auto painted = put<RenderNode>({300, 620}, Size{40, 40});
    const auto changed = [] {
        director().draw();
        return WindowFrame::wasDrawn();
    };
    EXPECT_TRUE(changed());
    EXPECT_FALSE(changed());
    expectSpots({{120, 130, red}, {300, 130, black}});
    layer->setPosition(110, 600);
    EXPECT_TRUE(changed());
    // The node stays where it is and only its content changes. The layer lives no longer than this
    // statement.
    painted->paint(*make<ColorLayer>(blue, Size{40, 40}));
    EXPECT_TRUE(changed()) << "the same triangles show another picture";
    EXPECT_FALSE(changed());
    expectSpots({{140, 130, red}, {300, 130, blue}});
}

TEST_F(Pictures, AreReadFromTheirPackedPixelsWhereThoseAreWhole) {
    // The picture file is red and its packed pixels are blue, so the colour tells which was read.
    const Pixels packed = plain(30, 20, blue);
    const auto* colors = reinterpret_cast<const char*>(packed.colors.data());
    std::string block(200, 0);
    block.resize(static_cast<std::size_t>(LZ4_compress_default(colors, block.data(), 30 * 20 * 4, 200)));
    // Width 30 and height 20, four bytes each with the lowest first, then the LZ4 block. The
    // explicit length of 8 is needed because of the zero bytes.
    const std::string whole = std::string("\x1e\0\0\0\x14\0\0\0", 8) + block;
    float x = 100;
    // One is whole, one lacks its last 2 bytes, and one claims a width of 2,147,483,647. The
    // latter two fall back to the red picture without a report.
    for (const auto& [name, bytes] : {std::pair<std::string, std::string>{"whole.png", whole},
                                      {"cut.png", whole.substr(0, whole.size() - 2)},
                                      {"huge.png", "\xff\xff\xff\x7f" + whole.substr(4)}}) {
        addPicture(name, plain(30, 20, red));
        ASSERT_TRUE(context().files->writable().write("Resources/" + name + PACKED_ENDING, bytes));
        put<Sprite>({x, 700}, name);
        x += 100;
    }
    expectSpots({{100, 50, blue}, {200, 50, red}, {300, 50, red}});
}

// What a small file claims is looked at before any of it is unpacked.
TEST(PictureFiles, AreRefusedWhereTheyWouldFillTheMemory) {
    using namespace std::string_literals;
    const std::string png = "\x89PNG\r\n\x1a\n\0\0\0\rIHDR"s, rest(40, 0);
    // The sizes claimed are 8192 × 8192, 65536 × 1, 0 × 0 and 65535 × 65535. The second has fewer
    // pixels than the 300 × 300 pictures of other tests, so a side is limited by itself. The JPEG
    // is recognised by its bytes, as every case is written to a.png.
    const std::pair<std::string, const char*> cases[] = {
        {png + "\0\0\x20\0\0\0\x20\0"s + rest, "too large"},
        {png + "\0\x01\0\0\0\0\0\x01"s + rest, "too large"},
        {png + rest, "broken"},
        {"\xFF\xD8\xFF\xC0\0\x11\x08\xFF\xFF\xFF\xFF"s + rest, "too large"},
        {"<svg width='60000' height='60000'/>" + rest, "neither PNG nor JPEG"},
        {"GIF89a\xFF\xFF\xFF\xFF" + rest, "neither PNG nor JPEG"},
    };
    TempFolder folder;
    for (const auto& [bytes, reason] : cases) {
        std::ofstream(folder.path() + "a.png", std::ios::binary) << bytes;
        const auto size = readPictureSize(folder.path() + "a.png");
        const auto pixels = readPicture(folder.path() + "a.png");
        ASSERT_FALSE(size || pixels) << reason;
        EXPECT_THAT(size.error(), testing::HasSubstr(reason));
        EXPECT_THAT(pixels.error(), testing::HasSubstr(reason));
    }
}

// Each round goes over the whole picture, and costs the sender a few bytes.
TEST(PictureFiles, OfEndlessRoundsAreRefused) {
    TempFolder folder;
    const std::string file = folder.path() + "a.jpg";
    for (const int rounds : {10, 1000}) {
        std::ofstream(file, std::ios::binary) << progressiveJpeg(rounds);
        EXPECT_EQ(static_cast<bool>(readPicture(file)), rounds == 10) << rounds;
    }
}

TEST(Skyline, PacksWithoutOverlaps) {
    constexpr int side = 512;
    Skyline room(side);
    std::vector<bool> taken(side * side);
    int pixels = 0;
    for (int i = 0; i < 2000; ++i) {
        // Widths run from 5 to 64 and heights from 5 to 54. 2000 of these cover far more than the
        // square, so take has to fail at times, and a smaller one may still fit later.
        const int width = 5 + i * 37 % 60, height = 5 + i * 23 % 50;
        const auto spot = room.take(width, height);
        if (!spot) continue;
        pixels += width * height;
        // Has to hold before the loops below use the spot as an index into taken.
        ASSERT_TRUE(spot->x + width <= side && spot->y + height <= side);
        for (int y = spot->y; y < spot->y + height; ++y)
            for (int x = spot->x; x < spot->x + width; ++x) {
                ASSERT_FALSE(taken[y * side + x]);
                taken[y * side + x] = true;
            }
    }
    EXPECT_GT(pixels, side * side * 8 / 10);
}

// While pictures are read on another thread, the window goes on showing what it showed.
TEST_F(Pictures, ShowTogetherOnceAllAreThere) {
    for (const char* name : {"a.png", "b.png"}) addPicture(name, plain(300, 300, red));
    Textures textures(Textures::Reading::Background);
    put<ColorLayer>({0, 0}, blue, Size{1334, 750});
    const auto shown = [] {
        director().draw();
        return WindowFrame::wasDrawn();
    };
    ASSERT_TRUE(shown());
    put<Sprite>({200, 550}, textures.image("a.png"));
    put<Sprite>({600, 550}, textures.image("b.png"));
    // The new pictures are not on the card yet, so the frame is not drawn and the blue one stays.
    EXPECT_FALSE(shown());
    // step is called by hand, as this store is the test's own. The limit of 1000 ends the wait if
    // the picture does not come.
    for (int i = 0; i < 1000 && !pixelsOf(*textures.image("b.png"))->onCard(); ++i) {
        SDL_Delay(1);
        textures.step();
    }
    EXPECT_TRUE(shown());
    expectSpots({{200, 200, red}, {600, 200, red}});
}

TEST_F(Pictures, AreReadInTheBackground) {
    for (const char* name : {"a.png", "b.png"}) addPicture(name, plain(300, 300, red));
    Textures textures(Textures::Reading::Background);
    std::vector<std::string> seen;
    for (const char* name : {"a.png", "b.png", "a.png"})
        textures.load(name, [&](const ImageRef& image) { seen.push_back(image->name); });
    Life ended;
    textures.load(
        "b.png", [&](const ImageRef&) { FAIL() << "for an owner that is gone"; }, ended.alive());
    // Ended before the first step, so the callback is dropped even if the picture has been read by
    // then.
    ended.end();
    for (int i = 0; i < 1000 && seen.size() < 3; ++i) {
        SDL_Delay(1);
        textures.step();
    }
    // The test does not rely on the order in which the reads finish. a.png counts twice because
    // each request has its own callback.
    std::sort(seen.begin(), seen.end());
    EXPECT_THAT(seen, testing::ElementsAre(testing::EndsWith("/a.png"), testing::EndsWith("/a.png"),
                                           testing::EndsWith("/b.png")));
}

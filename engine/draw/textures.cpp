/*
 * Finds pictures by address and keeps them in m_images under their resolved file. find() reads
 * only the size; the pixels come later from the source handed to ImagePixels, or through the
 * reader if there is one. step() belongs to each frame: it moves the atlas on, takes in what the
 * reader has finished and calls back those who wait since load().
 */
#include "engine/draw/textures.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/picture_file.h"
#include "engine/draw/picture_reader.h"
#include "engine/store/files.h"

namespace eng {

namespace {

Pixels whiteDisc(int side) {
    Pixels pixels{side, side, {}};
    float radius = static_cast<float>(side) / 2;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            float way =
                std::hypot(static_cast<float>(x) + 0.5f - radius, static_cast<float>(y) + 0.5f - radius);
            // Full inside, with a soft edge one pixel wide. At side 8 the pixel (0, 3) has its
            // centre 3.54 from the middle, so 0.46 of 255 gives 118, the same in all four channels
            // as premultiplied white.
            auto light = static_cast<std::uint8_t>(255 * std::clamp(radius - way, 0.f, 1.f));
            pixels.colors.push_back({light, light, light, light});
        }
    return pixels;
}

}  // namespace

Textures::Textures(Reading reading) : m_atlas(std::make_shared<Atlas>()) {
    IMG_Init(IMG_INIT_PNG);  // now, not by two threads at once
    if (reading == Reading::Background) m_reader = std::make_unique<PictureReader>();
}

Textures::~Textures() = default;

// --- addresses

// A picture is kept by its file, so that two addresses of one file share it, and a file that an update brings
// is read anew.
std::string Textures::resolve(std::string_view address) const {
    const Files& files = *context().files;
    if (!address.starts_with('#')) {
        std::string name(address);
        // Pictures from put() need no file, so a known name comes before the search.
        return m_images.contains(name) ? name : files.fullPath(name);
    }
    // The sheet added last wins.
    for (auto sheet = m_sheets.rbegin(); sheet != m_sheets.rend(); ++sheet)
        if (std::string file = files.fullPath(*sheet + "/" + std::string(address.substr(1))); !file.empty())
            return file;
    return {};
}

void Textures::addSheet(std::string_view path) {
    std::size_t name = path.rfind('/') + 1;  // 0 without a folder
    // The search for the dot starts at the file's name, so dots in folders do not count:
    // "a.b/icons.png" gives "a.b/icons".
    std::string folder(path.substr(0, std::min(path.size(), path.find('.', name))));
    if (std::find(m_sheets.begin(), m_sheets.end(), folder) == m_sheets.end()) m_sheets.push_back(folder);
}

// --- finding and loading

ImageRef Textures::find(std::string_view address) {
    const std::string file = resolve(address);
    if (file.empty()) return nullptr;
    ImageRef& image = m_images[file].image;
    if (image) return image;
    if (const Expected<PixelSize> size = readPictureSize(file)) {
        auto pixels = std::make_shared<ImagePixels>(m_atlas, size->width, size->height,
                                                    [file] { return readPicture(file); });
        if (m_reader)
            pixels->readsLater([reader = m_reader.get(), file, picture = std::weak_ptr(pixels)] {
                reader->ask(file, picture);
            });
        return image = imageOf(file, std::move(pixels));
    } else {
        warnOnce("picture is broken: " + size.error());
    }
    return image = standIn();
}

ImageRef Textures::image(std::string_view address) {
    if (ImageRef found = find(address)) return found;
    warnOnce("picture not found: " + std::string(address));
    return standIn();
}

void Textures::load(const std::string& address, std::function<void(ImageRef)> done, Alive owner) {
    const ImageRef image = find(address);
    const bool ready = !m_reader || !image || pixelsOf(*image)->onCard();
    const std::string file = ready ? "" : image->name;
    if (!ready) m_reader->ask(file, std::static_pointer_cast<ImagePixels>(image->hold));
    m_waiting.push_back({address, file, std::move(done), owner, ready});
}

void Textures::step() {
    m_atlas->nextFrame();
    if (m_reader)
        for (const std::string& file : m_reader->bring())
            for (Waiting& waiting : m_waiting) waiting.ready |= waiting.file == file;
    if (m_waiting.empty()) return;
    auto later =
        std::stable_partition(m_waiting.begin(), m_waiting.end(), [](const Waiting& w) { return w.ready; });
    // Taken out before any is called, since a callback may call load() and add to m_waiting. The
    // stable partition keeps the order of the requests.
    std::vector<Waiting> ready(std::move_iterator(m_waiting.begin()), std::move_iterator(later));
    m_waiting.erase(m_waiting.begin(), later);
    for (const Waiting& waiting : ready)
        if (waiting.owner) guarded("picture loaded", [&] { waiting.done(image(waiting.address)); });
}

ImageRef Textures::standIn() {
    constexpr int side = 48;
    if (!m_standIn) m_standIn = pack("stand-in", loudSquares(side, side));
    return m_standIn;
}

// --- pictures made here

ImageRef Textures::pack(const std::string& name, const Pixels& pixels) {
    return pack(name, pixels.width, pixels.height, [pixels] { return pixels; });
}

ImageRef Textures::pack(const std::string& name, int width, int height, ImagePixels::Source source) {
    return imageOf(name, std::make_shared<ImagePixels>(m_atlas, width, height, std::move(source)));
}

void Textures::put(const std::string& address, ImageRef image) { m_images[address].image = std::move(image); }

const Image& Textures::white() {
    if (!m_white) {
        // The middle of a larger spot: no neighbour mixes in.
        ImageRef spot = pack("white", {4, 4, std::vector<Color>(16)});
        m_white = spot->part({1.5f, 1.5f, 1, 1});
    }
    return *m_white;
}

const Image& Textures::disc(float radius) {
    // Radius 10 passes over 4 and 8 and takes 16, a side of 32. Beyond the largest kind the
    // largest is given.
    std::size_t kind = 0;  // sides of 8, 16 … 256
    while (kind + 1 < m_discs.size() && static_cast<float>(4 << kind) < radius) ++kind;
    if (!m_discs[kind]) m_discs[kind] = pack("disc", whiteDisc(8 << kind));
    return *m_discs[kind];
}

// --- what is kept

void Textures::retain(const std::string& address) {
    // Only a picture that is already kept can be marked; otherwise nothing happens.
    if (auto entry = m_images.find(resolve(address)); entry != m_images.end()) entry->second.retained = true;
}

void Textures::freeUnused() {
    std::erase_if(m_images, [](const auto& item) {
        const Entry& entry = item.second;
        return !entry.retained && entry.image.use_count() <= 1 && entry.image->hold.use_count() <= 1;
    });
}

// Retained ones go too; images in other hands live on through their own references.
void Textures::purge() { m_images.clear(); }

std::vector<std::string> Textures::list() const {
    std::vector<std::string> addresses;
    for (const auto& [address, entry] : m_images) addresses.push_back(address);
    std::sort(addresses.begin(), addresses.end());
    return addresses;
}

}  // namespace eng

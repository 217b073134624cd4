#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/life.h"
#include "engine/draw/atlas.h"

namespace eng {

class PictureReader;

// All pictures, by address: a file of the search path ("res/icon/a.png") or, after a '#', a frame of the
// sheets added so far ("#common_redot.png"). Only the size is read at first, the pixels when they are drawn.
// What is missing or broken is told once with its name and gives a loud stand-in, so callers never see none.
class Textures {
  public:
    enum class Reading { Background, AtOnce };  // how load() works; AtOnce: the same every time
    explicit Textures(Reading reading = Reading::Background);
    ~Textures();

    bool readsInBackground() const { return m_reader != nullptr; }

    ImageRef image(std::string_view address);
    ImageRef find(std::string_view address);  // none, and not a word, where there is no such picture
    // Reads the pixels too, in the background, and answers on the frame loop, with the stand-in if need be.
    void load(const std::string& address, std::function<void(ImageRef)> done, Alive owner = {});

    // A sheet is the folder of its frames: "res/textures/mine.plist" names the folder "res/textures/mine".
    // Of two frames with one name the sheet added last gives its own.
    void addSheet(std::string_view path);

    void put(const std::string& address, ImageRef image);  // a picture made here, such as a captured one
    ImageRef pack(const std::string& name, const Pixels& pixels);  // the same from pixels
    ImageRef pack(const std::string& name, int width, int height, ImagePixels::Source source);
    void retain(const std::string& address);  // stays known for the rest of the run, once it was loaded
    void freeUnused();                        // all that nobody else holds
    void purge();                             // forgets every picture; those in use live on
    std::vector<std::string> list() const;    // what is kept, by file

    const Image& white();             // one white point, for plain colours
    const Image& disc(float radius);  // a white disc, sharp up to about this radius in pixels
    void step();                      // called once a frame: takes in what was read meanwhile

  private:
    struct Entry {
        ImageRef image;
        bool retained = false;
    };
    struct Waiting {
        std::string address, file;
        std::function<void(ImageRef)> done;
        Alive owner;
        bool ready;
    };
    std::string resolve(std::string_view address) const;  // where it is kept; empty: there is none
    ImageRef standIn();

    std::shared_ptr<Atlas> m_atlas;
    std::unordered_map<std::string, Entry> m_images;  // by full path, or by the address of put()
    std::vector<std::string> m_sheets;
    std::vector<Waiting> m_waiting;
    std::unique_ptr<PictureReader> m_reader;
    ImageRef m_standIn, m_white;
    std::array<ImageRef, 6> m_discs;
};

}  // namespace eng

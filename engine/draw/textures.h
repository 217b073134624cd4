#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/life.h"
#include "engine/draw/texture.h"

namespace eng {

// All pictures, by address: a file of the search path ("res/icon/a.png") or, after a '#', a frame of the
// sheets added so far ("#common_redot.png"). Small pictures are packed into shared textures. What is missing
// or broken is told once with its name and gives a loud stand-in, so callers never see none.
class Textures {
  public:
    Textures();
    ~Textures();

    ImageRef image(std::string_view address);
    ImageRef find(std::string_view address);  // none, and not a word, where there is no such picture
    // Reads in the background and answers on the frame loop, with the stand-in if need be.
    void load(const std::string& address, std::function<void(ImageRef)> done, Alive owner = {});

    // A sheet is the folder of its frames: "res/textures/mine.plist" names the folder "res/textures/mine".
    // Of two frames with one name the sheet added last gives its own.
    void addSheet(std::string_view path);

    void put(const std::string& address, ImageRef image);  // a picture made here, such as a captured one
    void retain(const std::string& address);               // stays for the rest of the run
    void freeUnused();                                     // all that nobody else holds
    void purge();                                          // forgets every picture; those in use live on
    std::vector<std::string> list() const;                 // the addresses of all that is kept

    const Image& white();  // one white point, for plain colours
    const Image& disc();   // a white disc, for round shapes
    void update();         // called once a frame: takes in what was read meanwhile

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng

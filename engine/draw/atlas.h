#pragma once

#include <memory>
#include <vector>

#include "engine/draw/image_pixels.h"

namespace eng {

// Keeps pictures on the graphics card within a budget. Small ones share textures, so that what shows together
// is drawn together. A texture goes as soon as nobody holds anything of it, and the one that was not drawn
// for longest goes when the budget is spent.
class Atlas {
  public:
    static constexpr int PAGE_SIDE = 2048, LARGEST = 512;
    static constexpr std::size_t BUDGET = 80 << 20;

    void nextFrame();  // called once a frame, before anything is drawn

  private:
    friend class ImagePixels;

    void place(ImagePixels& picture, const Pixels& pixels);
    std::shared_ptr<Page> open(int width, int height);
    void makeRoom(std::size_t bytes);
    void joinSparsePages();
    bool hasRoom() const;                     // for what is only likely to be drawn
    const std::shared_ptr<Texture>& clear();  // shows nothing, whatever part of it is drawn

    std::vector<std::weak_ptr<Page>> m_pages;
    std::shared_ptr<Texture> m_clear;
    unsigned m_frame = 1;
};

std::size_t textureBytes();  // that all textures on the graphics card take

}  // namespace eng

#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/draw/image_pixels.h"

namespace eng {

// Unpacks picture files on a thread of its own, in the order in which they were asked for.
class PictureReader {
  public:
    PictureReader();
    ~PictureReader();

    void ask(const std::string& file, const std::weak_ptr<ImagePixels>& picture);
    // Brings what is ready to the graphics card, as much as a frame has time for. Gives the files.
    std::vector<std::string> bring();

  private:
    struct Reading {
        std::string file;
        std::vector<std::weak_ptr<ImagePixels>> pictures;
        std::optional<Expected<Pixels>> pixels;  // once they are read
    };
    void work();

    std::mutex m_mutex;
    std::condition_variable m_news;
    std::deque<Reading> m_readings;
    bool m_ending = false;
    std::thread m_thread;
};

}  // namespace eng

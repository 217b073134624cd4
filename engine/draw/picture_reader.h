#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/draw/pixels.h"

namespace eng {

// Unpacks picture files on a thread of its own, in the order in which they were asked for.
class PictureReader {
  public:
    struct Result {
        std::string file;
        Expected<Pixels> pixels;
    };
    PictureReader();
    ~PictureReader();

    void ask(std::string file);
    std::vector<Result> take();  // what is ready

  private:
    void work();

    std::mutex m_mutex;
    std::condition_variable m_news;
    std::deque<std::string> m_asked;
    std::vector<Result> m_ready;
    bool m_ending = false;
    std::thread m_thread;
};

}  // namespace eng

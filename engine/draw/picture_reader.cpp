#include "engine/draw/picture_reader.h"

namespace eng {

PictureReader::PictureReader() : m_thread([this] { work(); }) {}

PictureReader::~PictureReader() {
    {
        std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_news.notify_one();
    m_thread.join();
}

void PictureReader::ask(std::string file) {
    {
        std::lock_guard lock(m_mutex);
        m_asked.push_back(std::move(file));
    }
    m_news.notify_one();
}

std::vector<PictureReader::Result> PictureReader::take() {
    std::lock_guard lock(m_mutex);
    return std::exchange(m_ready, {});
}

void PictureReader::work() {
    std::unique_lock lock(m_mutex);
    while (true) {
        m_news.wait(lock, [this] { return m_ending || !m_asked.empty(); });
        if (m_ending) return;
        std::string file = std::move(m_asked.front());
        m_asked.pop_front();
        lock.unlock();
        Expected<Pixels> pixels = readPicture(file);
        lock.lock();
        m_ready.push_back({std::move(file), std::move(pixels)});
    }
}

}  // namespace eng

/*
 * Lets one thread unpack files while another asks for them and collects the results. A Reading
 * stays in the queue from ask() to bring(), and work() fills in its pixels in between. The mutex
 * guards the queue and m_ending, but is let go during the slow steps.
 */
#include "engine/draw/picture_reader.h"

#include "engine/draw/picture_file.h"

namespace eng {

// m_thread is declared last, so all that work() uses exists before it starts.
PictureReader::PictureReader() : m_thread([this] { work(); }) {}

PictureReader::~PictureReader() {
    {
        std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_news.notify_one();
    m_thread.join();
}

void PictureReader::ask(const std::string& file, const std::weak_ptr<ImagePixels>& picture) {
    {
        std::lock_guard lock(m_mutex);
        auto same = std::ranges::find(m_readings, file, &Reading::file);
        // A file already in the queue is not read twice; the picture joins those waiting.
        if (same == m_readings.end()) same = m_readings.insert(same, Reading{file, {}, {}});
        same->pictures.push_back(picture);
    }
    m_news.notify_one();
}

std::vector<std::string> PictureReader::bring() {
    constexpr std::size_t enough = 1'000'000;  // pixels
    std::vector<std::string> files;
    // Checked before each picture, so the last may go over: two of 900,000 pixels both come.
    for (std::size_t pixels = 0; pixels < enough;) {
        std::unique_lock lock(m_mutex);
        if (m_readings.empty() || !m_readings.front().pixels) break;
        const Reading read = std::move(m_readings.front());
        m_readings.pop_front();
        lock.unlock();
        if (*read.pixels) pixels += (*read.pixels)->colors.size();
        for (const auto& waiting : read.pictures)
            if (const auto picture = waiting.lock()) picture->bring(*read.pixels);
        files.push_back(read.file);
    }
    return files;
}

void PictureReader::work() {
    std::unique_lock lock(m_mutex);
    auto next = [this] {
        return std::ranges::find_if(m_readings, [](const Reading& reading) { return !reading.pixels; });
    };
    while (true) {
        m_news.wait(lock, [&] { return m_ending || next() != m_readings.end(); });
        if (m_ending) return;
        // A copy, as the queue may change while unlocked.
        const std::string file = next()->file;
        lock.unlock();
        Expected<Pixels> pixels = readPicture(file);
        lock.lock();
        // Looked up again for the same reason. It is still there, since bring() takes only
        // readings that have pixels.
        std::ranges::find(m_readings, file, &Reading::file)->pixels = std::move(pixels);
    }
}

}  // namespace eng

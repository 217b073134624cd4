#pragma once

#include <AL/al.h>
#include <sndfile.h>

#include <memory>
#include <string>
#include <vector>

namespace eng {

// A sound on the disk, decoded from its beginning to its end.
class SoundFile {
  public:
    explicit SoundFile(const std::string& path);
    // A damaged file can claim any length and rate.
    explicit operator bool() const {
        constexpr double longest = 1800;  // seconds
        constexpr int highestRate = 192'000;
        return m_file && (m_info.channels == 1 || m_info.channels == 2) && m_info.samplerate > 0 &&
               m_info.samplerate <= highestRate && length() < longest;
    }
    // Whether it may be decoded as a whole: a few bytes can hold half an hour of silence.
    bool isShort() const { return m_info.frames <= 8'000'000; }

    double length() const { return static_cast<double>(m_info.frames) / m_info.samplerate; }
    int rate() const { return m_info.samplerate; }
    // Fills an OpenAL buffer with the next seconds; false when nothing is left.
    bool read(ALuint buffer, double seconds);
    void rewind() { sf_seek(m_file.get(), 0, SEEK_SET); }

  private:
    struct End {
        void operator()(SNDFILE* file) const { sf_close(file); }
    };
    SF_INFO m_info = {};
    std::unique_ptr<SNDFILE, End> m_file;
    std::vector<short> m_samples;
};

}  // namespace eng

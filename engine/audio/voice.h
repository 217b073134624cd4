#pragma once

#include <deque>

#include "engine/audio/audio.h"
#include "engine/audio/sound_file.h"

namespace eng {

// A short sound, decoded once.
struct Audio::Sample {
    explicit Sample(SoundFile& file) : length(file.length()) {
        alGenBuffers(1, &buffer);
        file.read(buffer, length + 1);
    }
    ~Sample() { alDeleteBuffers(1, &buffer); }
    ALuint buffer = 0;
    double length;
};

// One sound that plays: an effect out of its sample, or music decoded piece by piece on the way.
class Audio::Voice {
  public:
    Voice(std::shared_ptr<Sample> sample, bool loop);
    Voice(SoundFile file, bool loop);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    bool usable() const { return m_source != 0; }
    void play() { alSourcePlay(m_source); }
    void hold() { alSourcePause(m_source); }
    void release();  // goes on where it was held
    void setVolume(float volume) { alSourcef(m_source, AL_GAIN, volume); }
    void feed();  // keeps music supplied
    bool ended() const;
    double length() const { return m_length; }
    double position() const;

    bool paused = false;
    std::function<void()> onEnd;
    Alive owner;

  private:
    Voice(double length, bool loop);
    void queue(ALuint buffer);
    ALint ask(ALenum what) const;

    ALuint m_source = 0;
    double m_length;
    bool m_loop;
    std::shared_ptr<Sample> m_sample;
    std::unique_ptr<SoundFile> m_file;
    std::vector<ALuint> m_buffers;
    double m_played = 0;  // seconds of the pieces that are through
};

}  // namespace eng

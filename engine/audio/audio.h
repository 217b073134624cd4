#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/life.h"

namespace eng {

using SoundId = int;  // -1: nothing plays; never used again
enum class SoundState { Ended = 0, Playing = 1, Paused = 2 };

// One music and many effects at a time, from ogg, wav and mp3 files found by Files. An unknown or ended sound
// takes every call and does nothing. Without a device, and when told to be silent, all times pass exactly as
// step() is told, so that a run repeats.
class Audio {
  public:
    enum class Output { Device, Silent };
    explicit Audio(Output output = Output::Device);
    ~Audio();
    Audio(const Audio&) = delete;
    Audio& operator=(const Audio&) = delete;

    SoundId playMusic(std::string_view file, bool loop);  // ends the music before it
    SoundId playEffect(std::string_view file, bool loop = false);
    void stop(SoundId id);
    void pause(SoundId id);
    void resume(SoundId id);
    SoundState state(SoundId id) const;
    void setVolume(SoundId id, float volume);  // 0 to 1
    double length(SoundId id) const;           // seconds
    double position(SoundId id) const;
    // Called in the frame after the sound played out; a stopped one reports nothing.
    void onEnd(SoundId id, std::function<void()> callback, Alive owner = {});

    void pauseMusic();
    void resumeMusic();
    // Silences everything, also what starts meanwhile. Sounds that were paused on their own stay so
    // afterwards.
    void pauseAll();
    void resumeAll();

    void preload(std::string_view file);  // an effect, so that its first play needs no reading
    void forget(std::string_view file);
    void forgetAll() { m_samples.clear(); }  // what plays goes on
    void step(double seconds);               // once a frame

  private:
    class Device;
    class Voice;
    struct Sample;
    SoundId start(std::unique_ptr<Voice> voice);
    Voice* find(SoundId id) const;
    std::shared_ptr<Sample> sample(std::string_view file);
    void reportEnded();

    std::unique_ptr<Device> m_device;
    std::map<std::string, std::shared_ptr<Sample>> m_samples;  // by full path
    std::map<SoundId, std::unique_ptr<Voice>> m_voices;
    SoundId m_last = 0, m_music = -1;
    bool m_paused = false;
};

}  // namespace eng

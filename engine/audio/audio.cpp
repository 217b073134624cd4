/*
 * Plays sounds as voices kept by id, which stop() drops at once and step() drops after they have
 * ended. Effects share decoded samples cached by full path; music is decoded on the way and
 * depends on step(), which lets time pass, feeds the playing voices and then reports the ended
 * ones. A sound is silent when it is paused itself or when everything is, and the two flags are
 * kept apart so that lifting one leaves the other in force.
 */
#include "engine/audio/audio.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/audio/voice.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/store/files.h"

namespace eng {

// The sound card, or without one a mixer that works as far as it is told and throws the result away.
class Audio::Device {
  public:
    explicit Device(Output output) {
        if (output == Output::Device) m_device = alcOpenDevice(nullptr);
        // A card that can't be opened ends up in the same silent mode as Output::Silent.
        m_silent = !m_device;
        if (m_silent) m_device = alcLoopbackOpenDeviceSOFT(nullptr);
        // A loopback device must be told its format with the context. It has to match what pass()
        // renders: mono shorts at RATE.
        const ALCint plain[] = {ALC_FORMAT_CHANNELS_SOFT,
                                ALC_MONO_SOFT,
                                ALC_FORMAT_TYPE_SOFT,
                                ALC_SHORT_SOFT,
                                ALC_FREQUENCY,
                                RATE,
                                0};
        m_context = alcCreateContext(m_device, m_silent ? plain : nullptr);
        alcMakeContextCurrent(m_context);
    }
    ~Device() {
        // The context is let go before it is destroyed, and the device closes last because it
        // can't close while it has a context.
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(m_context);
        alcCloseDevice(m_device);
    }

    void pass(double seconds) {
        if (!m_silent) return;
        // The fraction of a sample is carried over, or the sound would fall behind the clock: 1/60
        // s is 133.3 samples, of which 133 are rendered and 0.3 waits for the next call.
        m_due += seconds * RATE;
        const auto samples = static_cast<ALCsizei>(m_due);
        m_due -= samples;
        m_heard.resize(std::max<std::size_t>(m_heard.size(), samples));
        alcRenderSamplesSOFT(m_device, m_heard.data(), samples);
    }

  private:
    static constexpr ALCint RATE = 8000;  // nobody listens
    ALCdevice* m_device = nullptr;
    ALCcontext* m_context = nullptr;
    bool m_silent = false;
    double m_due = 0;  // samples
    std::vector<short> m_heard;
};

Audio::Audio(Output output) : m_device(std::make_unique<Device>(output)) {}

Audio::~Audio() {
    m_voices.clear();  // while there is a context
    m_samples.clear();
}

SoundId Audio::playMusic(std::string_view file, bool loop) {
    // The old music ends even if the new file turns out to be missing. m_music is then -1, an id
    // no voice has, so pauseMusic and resumeMusic do nothing.
    stop(m_music);
    const std::string path = context().files->fullPath(file);
    SoundFile sound(path);
    if (!sound) {
        warnOnce("no sound in " + std::string(file));
        return m_music = -1;
    }
    return m_music = start(std::make_unique<Voice>(std::move(sound), loop));
}

SoundId Audio::playEffect(std::string_view file, bool loop) {
    const std::shared_ptr<Sample> found = sample(file);
    return found ? start(std::make_unique<Voice>(found, loop)) : -1;
}

SoundId Audio::start(std::unique_ptr<Voice> voice) {
    if (!voice->usable()) return -1;  // more sounds than the card can mix
    voice->play();
    // The voice is started and then held at once, because release() only wakes a source in the
    // paused state; one that never started would stay silent after resumeAll.
    if (m_paused) voice->hold();
    m_voices[++m_last] = std::move(voice);
    return m_last;
}

std::shared_ptr<Audio::Sample> Audio::sample(std::string_view file) {
    const std::string path = context().files->fullPath(file);
    // This makes an empty entry straight away. The failing path erases it, after which the
    // reference must not be used; the next call then tries the file again.
    std::shared_ptr<Sample>& kept = m_samples[path];
    if (kept) return kept;
    SoundFile sound(path);
    if (sound && sound.isShort()) return kept = std::make_shared<Sample>(sound);
    m_samples.erase(path);
    warnOnce((sound ? "too long for an effect: " : "no sound in ") + std::string(file));
    return nullptr;
}

Audio::Voice* Audio::find(SoundId id) const {
    const auto found = m_voices.find(id);
    return found == m_voices.end() ? nullptr : found->second.get();
}

// Destroying the voice stops its source and drops its callback uncalled.
void Audio::stop(SoundId id) { m_voices.erase(id); }

void Audio::pause(SoundId id) {
    Voice* voice = find(id);
    if (!voice) return;
    voice->paused = true;
    voice->hold();
}

void Audio::resume(SoundId id) {
    Voice* voice = find(id);
    // A sound that was not paused on its own is left alone. While everything is paused only the
    // flag is cleared, and resumeAll() wakes the voice later.
    if (!voice || !voice->paused) return;
    voice->paused = false;
    if (!m_paused) voice->release();
}

SoundState Audio::state(SoundId id) const {
    const Voice* voice = find(id);
    if (!voice) return SoundState::Ended;
    // A voice that has played out still counts as playing until reportEnded() removes it.
    return voice->paused || m_paused ? SoundState::Paused : SoundState::Playing;
}

void Audio::setVolume(SoundId id, float volume) {
    if (Voice* voice = find(id)) voice->setVolume(volume);
}

double Audio::length(SoundId id) const {
    const Voice* voice = find(id);
    return voice ? voice->length() : 0;
}

double Audio::position(SoundId id) const {
    const Voice* voice = find(id);
    return voice ? voice->position() : 0;
}

void Audio::onEnd(SoundId id, std::function<void()> callback, Alive owner) {
    Voice* voice = find(id);
    if (!voice) return;
    voice->onEnd = std::move(callback);
    voice->owner = std::move(owner);
}

void Audio::pauseMusic() { pause(m_music); }
void Audio::resumeMusic() { resume(m_music); }

void Audio::pauseAll() {
    m_paused = true;
    for (const auto& [id, voice] : m_voices) voice->hold();
}

void Audio::resumeAll() {
    m_paused = false;
    for (const auto& [id, voice] : m_voices)
        if (!voice->paused) voice->release();
}

void Audio::preload(std::string_view file) { sample(file); }
void Audio::forget(std::string_view file) { m_samples.erase(context().files->fullPath(file)); }

void Audio::step(double seconds) {
    constexpr double SLICE = 0.1;  // shorter than what is decoded ahead
    // A long step is cut up so that music is fed in between: 0.25 s passes as 0.1, 0.1 and 0.05.
    // Voices on hold are not fed, since feed() may start a source again.
    for (; seconds > 0; seconds -= SLICE) {
        m_device->pass(std::min(seconds, SLICE));
        for (const auto& [id, voice] : m_voices)
            if (state(id) == SoundState::Playing) voice->feed();
    }
    reportEnded();
}

void Audio::reportEnded() {
    // Ended voices leave the map before any callback runs, because a callback may start or stop
    // sounds and so change the map. They live until the end of this method, so no callback is
    // destroyed while it runs.
    std::vector<std::unique_ptr<Voice>> ended;
    for (auto& [id, voice] : m_voices)
        if (voice->ended()) ended.push_back(std::move(voice));
    // Moving a voice out left a null entry behind.
    std::erase_if(m_voices, [](const auto& entry) { return !entry.second; });
    for (const auto& voice : ended)
        if (voice->onEnd && voice->owner) guarded("end of a sound", voice->onEnd);
}

}  // namespace eng

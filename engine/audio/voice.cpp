/*
 * Drives one OpenAL source for each voice. An effect attaches its whole sample and leaves looping
 * to OpenAL; music queues up to four pieces, and feed() must come often enough to refill those
 * that are through. Whether a voice has ended is read from the source, so feed() has to restart
 * music that merely ran dry before anyone asks.
 */
#include "engine/audio/voice.h"

#include <cmath>

namespace eng {

namespace {
constexpr double PIECE = 0.25;  // seconds; a frame may take this long before music breaks off
constexpr int PIECES = 4;
}  // namespace

Audio::Voice::Voice(double length, bool loop) : m_length(length), m_loop(loop) {
    // Clears an older error, so that the check below speaks of this source alone. A source left at
    // 0 makes the voice unusable.
    alGetError();
    alGenSources(1, &m_source);
    if (alGetError() != AL_NO_ERROR) m_source = 0;
}

Audio::Voice::Voice(std::shared_ptr<Sample> sample, bool loop) : Voice(sample->length, loop) {
    m_sample = std::move(sample);
    alSourcei(m_source, AL_BUFFER, static_cast<ALint>(m_sample->buffer));
    alSourcei(m_source, AL_LOOPING, loop);
}

Audio::Voice::Voice(SoundFile file, bool loop) : Voice(file.length(), loop) {
    m_file = std::make_unique<SoundFile>(std::move(file));
    m_buffers.resize(PIECES);
    alGenBuffers(PIECES, m_buffers.data());
    for (const ALuint buffer : m_buffers) queue(buffer);
}

Audio::Voice::~Voice() {
    alSourceStop(m_source);
    alSourcei(m_source, AL_BUFFER, 0);  // or the buffers could not go
    alDeleteSources(1, &m_source);
    alDeleteBuffers(static_cast<ALsizei>(m_buffers.size()), m_buffers.data());
}

void Audio::Voice::release() {
    // Playing a source that already plays would start it from the beginning, and one that has
    // stopped would sound again.
    if (ask(AL_SOURCE_STATE) == AL_PAUSED) play();
}

void Audio::Voice::queue(ALuint buffer) {
    bool filled = m_file->read(buffer, PIECE);
    // At the end of the file a loop goes on from its beginning. Without one the buffer stays out
    // of the queue, which runs empty and lets the source stop.
    if (!filled && m_loop) {
        m_file->rewind();
        filled = m_file->read(buffer, PIECE);
    }
    if (filled) alSourceQueueBuffers(m_source, 1, &buffer);
}

void Audio::Voice::feed() {
    if (!m_file) return;
    for (ALint done = ask(AL_BUFFERS_PROCESSED); done > 0; --done) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(m_source, 1, &buffer);
        ALint bytes = 0, channels = 1;
        alGetBufferi(buffer, AL_SIZE, &bytes);
        alGetBufferi(buffer, AL_CHANNELS, &channels);
        // The length is taken from the buffer, as the last piece may be short: 44100 bytes of
        // stereo at 44100 Hz are 11025 frames, or 0.25 s.
        m_played +=
            static_cast<double>(bytes) / (channels * static_cast<int>(sizeof(short))) / m_file->rate();
        queue(buffer);
    }
    // Stopped with pieces still queued means that feeding came too late; stopped with none means
    // the music is over.
    const bool ranDry = ask(AL_SOURCE_STATE) == AL_STOPPED && ask(AL_BUFFERS_QUEUED) > 0;
    if (ranDry) play();
}

bool Audio::Voice::ended() const { return ask(AL_SOURCE_STATE) == AL_STOPPED; }

double Audio::Voice::position() const {
    ALfloat offset = 0;
    alGetSourcef(m_source, AL_SEC_OFFSET, &offset);
    // The source counts from the start of its queue, so the pieces already taken out are added. A
    // loop of 10 s that has run for 23 s is at 3.
    const double position = m_played + offset;
    return m_loop && m_length > 0 ? std::fmod(position, m_length) : position;
}

ALint Audio::Voice::ask(ALenum what) const {
    ALint value = 0;
    alGetSourcei(m_source, what, &value);
    return value;
}

}  // namespace eng

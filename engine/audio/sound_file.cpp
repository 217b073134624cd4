/*
 * Reads a sound through libsndfile as 16-bit samples and copies it, one stretch after another,
 * into OpenAL buffers.
 */
#include "engine/audio/sound_file.h"

namespace eng {

// sf_open fills m_info, which is therefore declared before m_file; the other way round its
// initialiser would wipe the result.
SoundFile::SoundFile(const std::string& path) : m_file(sf_open(path.c_str(), SFM_READ, &m_info)) {}

bool SoundFile::read(ALuint buffer, double seconds) {
    // A quarter second of stereo at 44100 Hz is 11025 frames, or 22050 samples. Near the end fewer
    // frames come back, and only those are handed on.
    const auto wanted = static_cast<sf_count_t>(seconds * m_info.samplerate);
    m_samples.resize(static_cast<std::size_t>(wanted) * m_info.channels);
    const sf_count_t frames = sf_readf_short(m_file.get(), m_samples.data(), wanted);
    if (frames <= 0) return false;
    const ALenum format = m_info.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16;
    const auto bytes = static_cast<ALsizei>(frames * m_info.channels * sizeof(short));
    alBufferData(buffer, format, m_samples.data(), bytes, m_info.samplerate);
    return true;
}

}  // namespace eng

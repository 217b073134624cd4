/*
 * Runs the sound engine with a silent output and a clock moved by hand. Each test writes its own
 * sound files, starts them with playEffect() or playMusic() and follows the returned ids through
 * state(), position() and length(); an id of -1 means that nothing was started. The fixture puts
 * its file store into the global context before a sound is asked for, and pass() then moves the
 * engine on in small steps.
 */
#include "engine/audio/audio.h"

#include <gmock/gmock.h>
#include <sndfile.h>

#include <filesystem>
#include <fstream>

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/store/files.h"

using namespace testing;
using eng::SoundState;

namespace {

struct AudioTest : Test {
    // The process id keeps test programs that run side by side out of each other's folder.
    const std::string folder = TempDir() + "sounds" + std::to_string(getpid());
    std::optional<eng::Files> files;
    eng::Audio audio{eng::Audio::Output::Silent};

    AudioTest() {
        std::filesystem::create_directories(folder);
        files.emplace(folder + "/writable", std::vector<std::string>{folder}, "res/");
        eng::context().files = &*files;
    }
    ~AudioTest() override {
        // The context points into this fixture, so it is emptied before files is destroyed.
        eng::context() = {};
        std::filesystem::remove_all(folder);
    }

    std::string sound(const std::string& name, double seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16,
                      int rate = 44100) {
        SF_INFO info = {
            .frames = 0, .samplerate = rate, .channels = 2, .format = format, .sections = 0, .seekable = 0};
        SNDFILE* file = sf_open((folder + "/" + name).c_str(), SFM_WRITE, &info);
        // Frames are reckoned at 44100 a second whatever the rate, with two samples each: one
        // second makes 88200 samples and 44100 frames. With a rate of 500'000'000, 0.1 seconds
        // still give a small file of 4410 frames.
        const std::vector<short> silence(2 * static_cast<std::size_t>(seconds * 44100));
        sf_writef_short(file, silence.data(), static_cast<sf_count_t>(silence.size() / 2));
        sf_close(file);
        return name;
    }
    void pass(double seconds) {
        // A time of 0.5 makes 30 steps. The 0.001 keeps a rest from rounding from adding one more.
        for (; seconds > 0.001; seconds -= 1.0 / 60) audio.step(1.0 / 60);
    }
};

TEST_F(AudioTest, PlaysEveryFormatForItsLengthAndTellsTheEnd) {
    const std::string names[] = {sound("a.wav", 1), sound("b.ogg", 1, SF_FORMAT_OGG | SF_FORMAT_VORBIS),
                                 sound("c.mp3", 1, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III)};
    for (const std::string& name : names)
        for (const bool music : {false, true}) {
            const eng::SoundId id = music ? audio.playMusic(name, false) : audio.playEffect(name);
            int ends = 0;
            audio.onEnd(id, [&] { ++ends; });
            // The margin is for formats that work in whole blocks, as MP3 does. The 0.5 + 0.6 =
            // 1.1 seconds that pass below go beyond the longest it allows, 1.06.
            EXPECT_NEAR(audio.length(id), 1, 0.06) << name;
            pass(0.5);
            EXPECT_NEAR(audio.position(id), 0.5, 0.05) << name;
            EXPECT_EQ(audio.state(id), SoundState::Playing);
            EXPECT_EQ(ends, 0);
            pass(0.6);
            EXPECT_EQ(audio.state(id), SoundState::Ended) << name;
            EXPECT_EQ(ends, 1);
        }
}

// A few kilobytes can hold half an hour of silence.
TEST_F(AudioTest, OnlyMusicMayBeLong) {
    // As 16-bit stereo, 190 seconds unpack to 190 * 44100 * 4 = 33516000 bytes.
    const std::string name = sound("long.flac", 190, SF_FORMAT_FLAC | SF_FORMAT_PCM_16);
    std::string warning;
    eng::setWarningHook([&](const std::string& told) { warning = told; });
    EXPECT_EQ(audio.playEffect(name), -1);
    // The hook refers to a local variable, so it is removed before that goes.
    eng::setWarningHook({});
    EXPECT_EQ(warning, "too long for an effect: long.flac");
    EXPECT_NE(audio.playMusic(name, false), -1);
}

TEST_F(AudioTest, WhatCannotPlayGivesMinusOneAndHarmsNobody) {
    std::ofstream(folder + "/broken.ogg") << "no sound at all";
    sound("a second of gigabytes.wav", 0.1, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 500'000'000);
    int warnings = 0;
    eng::setWarningHook([&](const std::string&) { ++warnings; });
    for (const char* name : {"missing.ogg", "broken.ogg", "a second of gigabytes.wav"}) {
        EXPECT_EQ(audio.playEffect(name), -1);
        EXPECT_EQ(audio.playMusic(name, true), -1);
    }
    eng::setWarningHook({});
    EXPECT_GT(warnings, 0);
    // A caller may pass on the -1 of a failed start without looking at it; it reads as a sound
    // that has ended.
    audio.stop(-1);
    audio.pause(-1);
    audio.resume(-1);
    EXPECT_EQ(audio.state(-1), SoundState::Ended);
}

TEST_F(AudioTest, OneMusicReplacesTheOtherWhileEffectsOverlap) {
    const std::string name = sound("a.wav", 2);
    const eng::SoundId first = audio.playMusic(name, true), second = audio.playMusic(name, true);
    const eng::SoundId effects[] = {audio.playEffect(name), audio.playEffect(name)};
    pass(5.5);
    EXPECT_EQ(audio.state(first), SoundState::Ended);
    EXPECT_EQ(audio.state(second), SoundState::Playing);
    // Two full rounds of 2 seconds and 1.5 of the third.
    EXPECT_NEAR(audio.position(second), 1.5, 0.1);
    for (const eng::SoundId id : effects) EXPECT_EQ(audio.state(id), SoundState::Ended);
}

TEST_F(AudioTest, PausingAllLeavesWhatWasPausedBefore) {
    const std::string name = sound("a.wav", 2);
    const eng::SoundId music = audio.playMusic(name, true), effect = audio.playEffect(name);
    audio.pauseMusic();
    audio.pauseAll();
    // Started during the pause, so it waits too: the 3 seconds leave it at 0, and one second after
    // resumeAll() it is at 1. The music was paused on its own and waits for resumeMusic().
    const eng::SoundId late = audio.playEffect(name);
    pass(3);
    EXPECT_EQ(audio.state(effect), SoundState::Paused);
    EXPECT_EQ(static_cast<int>(audio.state(late)), 2);
    audio.resumeAll();
    EXPECT_EQ(audio.state(music), SoundState::Paused);
    EXPECT_EQ(audio.state(effect), SoundState::Playing);
    audio.resumeMusic();
    pass(1);
    EXPECT_NEAR(audio.position(music), 1, 0.1);
    EXPECT_NEAR(audio.position(late), 1, 0.1);
}

TEST_F(AudioTest, AForgottenFileIsReadAgain) {
    const std::string name = sound("a.wav", 1);
    const eng::SoundId playing = audio.playEffect(name);
    // The file on disk is now 2 seconds long, but the 1 second read before is used until forget().
    // A sound that is already playing goes on through both.
    sound(name, 2);
    EXPECT_NEAR(audio.length(audio.playEffect(name)), 1, 0.01);
    audio.forget(name);
    EXPECT_NEAR(audio.length(audio.playEffect(name)), 2, 0.01);
    EXPECT_EQ(audio.state(playing), SoundState::Playing);
}

}  // namespace

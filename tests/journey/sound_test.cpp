// What the player hears, as far as the settings allow.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/utils/game_sound.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/store/files.h"
#include "engine/store/key_value_store.h"
#include "tools/drive/client_driver.h"

using app::game_sound;
using app::GameSound;
using eng::SoundState;

namespace {

// Checks which sound plays, pauses or ends as requests and settings change. The tests keep the ids
// that game_sound returns and ask for their state later, or compare the name of the current music.
// Settings are written straight into the store and apply to the next request. The driver lets time
// pass and opens the windows that change the music.
class Sound : public testing::Test {
  protected:
    static void set(const char* setting, bool on) { eng::context().store->set(setting, on); }
    drive::ClientDriver client;
};

TEST_F(Sound, MusicGoesOnWhenItIsAskedForAgainAndGivesWayToAnother) {
    const eng::SoundId music = game_sound->playSound(GameSound::Group::Bg, "audio/bgm/login.ogg", true);
    client.wait(1);
    game_sound->playBgmByKey("login");
    // A track started afresh would stand near 0; about 1 second shows that the request by key kept
    // the running one.
    EXPECT_NEAR(game_sound->getAudioCurrentTime(music), 1, 0.1);
    game_sound->stopBGM();
    EXPECT_EQ(game_sound->getState(music), SoundState::Paused);
    // An unknown key changes nothing, so the paused track neither resumes nor ends.
    game_sound->playBgmByKey("no such key");
    EXPECT_EQ(game_sound->getState(music), SoundState::Paused);
    game_sound->playBgmByKey("login");
    EXPECT_EQ(game_sound->getState(music), SoundState::Playing);

    set(app::ui_const::SETTINGS::MUSIC_BG, false);
    // With music switched off, the request for another track is ignored and the present one plays
    // on. The same request ends it once the setting is back.
    game_sound->playBgmByKey("battle");
    EXPECT_EQ(game_sound->getState(music), SoundState::Playing);
    set(app::ui_const::SETTINGS::MUSIC_BG, true);
    game_sound->playBgmByKey("battle");
    EXPECT_EQ(game_sound->getState(music), SoundState::Ended);
}

TEST_F(Sound, MusicComesBackAfterAVoiceHasTakenItsChannel) {
    game_sound->playBgmByKey("login");
    // The voice displaces the music. Both ways back, asking for the same key and resumeBGM(), have
    // to end the voice.
    auto speak = [] { return game_sound->playSound(GameSound::Group::Story, "audio/bgm/battle.ogg"); };
    eng::SoundId voice = speak();
    game_sound->playBgmByKey("login");
    EXPECT_EQ(game_sound->getState(voice), SoundState::Ended);
    voice = speak();
    game_sound->resumeBGM();
    EXPECT_EQ(game_sound->getState(voice), SoundState::Ended);
}

TEST_F(Sound, AWindowHandsTheMusicBack) {
    client.signIn();
    client.enterTown();
    const std::string ofTown = game_sound->music();
    for (const char* window : {"chat", "formation_mul", "hot_springs"}) {
        client.open(window);
        client.wait(0.5);
        // This comes first to show that the window really changed the music; otherwise its return
        // would prove nothing.
        EXPECT_NE(game_sound->music(), ofTown) << window;
        app::rootController->closeView(window);
        client.wait(0.5);
        EXPECT_EQ(game_sound->music(), ofTown) << window;
    }
    // Another screen has taken over before the window has gone.
    game_sound->playBgmByKey("beizhan");
    game_sound->playBgmByKey("battle");
    // The revert names a track that is no longer the current one, so it must leave "battle" alone.
    game_sound->revertBgm("beizhan");
    EXPECT_EQ(game_sound->music(), "audio/bgm/battle.ogg");
}

TEST_F(Sound, InterfaceSoundsOverlapAndCanBeSwitchedOff) {
    const eng::SoundId first = game_sound->playUISound("open"), second = game_sound->playUISound("close");
    EXPECT_EQ(game_sound->getState(first), SoundState::Playing);
    EXPECT_EQ(game_sound->getState(second), SoundState::Playing);
    game_sound->stopAll();
    EXPECT_EQ(game_sound->getState(first), SoundState::Ended);

    set(app::ui_const::SETTINGS::SOUND_EFFECT, false);
    // -1 stands for no sound. The third argument of playUISound gets past the setting, yet an
    // unknown key still gives -1.
    EXPECT_EQ(game_sound->playAnimSound("open"), -1);
    EXPECT_NE(game_sound->playUISound("open", false, true), -1);
    EXPECT_EQ(game_sound->playUISound("nothing", false, true), -1);
}

}  // namespace

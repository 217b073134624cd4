#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/game_context.h"
#include "engine/audio/audio.h"

namespace app {

// The game's one sound service: background music by key, interface sounds, story and chat voices, as far as
// the player's settings allow. What is missing is logged and silent.
class GameSound {
  public:
    enum class Group { Bg, Story, Ui, Chat };  // the first two hold one sound, the others any number

    // --- background music
    // A pop-up that plays its key on entering hands the music back with revertBgm when it closes; one that
    // stops it, with resumeBGM. Music that already plays goes on.
    void playBgmByKey(std::string_view key, bool noStack = false);
    void revertBgm(std::string_view key);  // in the meantime another screen may have taken over
    void playGameBgm(const std::string& file, bool loop = true);
    void stopBGM();  // the player switched the music off …
    void resumeBGM();
    std::string music();  // the file that plays or is paused, "" in silence

    // --- single sounds: an id, or -1 when nothing plays
    eng::SoundId playUISound(std::string_view name, bool loop = false, bool force = false,
                             std::string_view directory = "audio/ui/");
    eng::SoundId playAnimSound(std::string_view name) { return playUISound(name); }
    eng::SoundId playStorySound(std::string_view name);
    eng::SoundId playChatSound(const std::string& path) { return playSound(Group::Chat, path); }
    // A sound that plays: what has ended, and -1, takes every call and does nothing.
    void stop(eng::SoundId id);
    void pause(eng::SoundId id);
    void resume(eng::SoundId id);
    eng::SoundState getState(eng::SoundId id) const;
    void setVolume(eng::SoundId id, float volume);   // 0 to 1
    double getAudioDuration(eng::SoundId id) const;  // seconds
    double getAudioCurrentTime(eng::SoundId id) const;
    void setAudioFinishCallback(eng::SoundId id, std::function<void()> callback);

    // --- groups
    eng::SoundId playSound(Group group, const std::string& path, bool loop = false);
    void stopGroup(Group group);
    void pauseGroup(Group group);
    void resumeGroup(Group group);
    void setAudioVolumeByGroup(Group group, float volume);
    void stopAll();
    void pauseAll();
    void resumeAll();

    static void loadAllSound();  // those that must not wait for the disk
    static bool checkMusicFlag();
    static bool checkSoundEffectFlag();

  private:
    struct Playing {
        std::string path;
        eng::SoundId audioId;
    };
    void forgetEnded(std::vector<Playing>& sounds);

    std::map<Group, std::vector<Playing>> audioGroupInfos;
    std::vector<std::string> bgmKeyStack;
    std::string backgroundMusicName;  // last asked for, played or not
};

}  // namespace app

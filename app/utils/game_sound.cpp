/*
 * Finds the file for a music key or a sound name, starts it and keeps its id under its group.
 * Sounds of every group start in playSound(); Bg and Story hold one each and go through
 * playMusic(), the rest through playEffect(). bgmKeyStack remembers which keys asked for music, so
 * revertBgm() can go back to the one before, while backgroundMusicName keeps the last file even
 * when the music is switched off. The group lists may hold sounds that have ended until
 * forgetEnded() drops them.
 */
#include "app/utils/game_sound.h"

#include <algorithm>
#include <array>

#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/store/files.h"
#include "engine/store/key_value_store.h"

namespace app {

namespace {

struct Music {
    std::string_view key, file;
};
constexpr std::array<Music, 6> BGM{{{"battle", "battle"},
                                    {"beizhan", "beizhan"},
                                    {"login", "login"},
                                    {"mainscene", "bg"},
                                    {"wenquan", "wenquan"},
                                    {"wodejia", "wodejia"}}};

constexpr const char* EFFECT[] = {"audio/effect/button_onclick.mp3", "audio/effect/exams_pipa.mp3"};

eng::Audio& audio() { return *eng::context().audio; }

bool holdsOne(GameSound::Group group) {
    return group == GameSound::Group::Bg || group == GameSound::Group::Story;
}

}  // namespace

// A setting that was never stored counts as on.
bool GameSound::checkMusicFlag() { return eng::context().store->boolean(ui_const::SETTINGS::MUSIC_BG, true); }
bool GameSound::checkSoundEffectFlag() {
    return eng::context().store->boolean(ui_const::SETTINGS::SOUND_EFFECT, true);
}

void GameSound::loadAllSound() {
    for (const char* file : EFFECT)
        if (eng::context().files->exists(file)) audio().preload(file);
}

void GameSound::playBgmByKey(std::string_view key, bool noStack) {
    auto music = std::ranges::find(BGM, key, &Music::key);
    if (music == BGM.end()) return;
    const std::string file = std::string(music->file) + ".ogg";
    log::info("game_sound:playBgmByKey ---->>>>:%s", {file});
    playGameBgm(file);
    // Pushed even if the key is on top already or the music is off, so each such call needs its
    // own revertBgm().
    if (!noStack) bgmKeyStack.emplace_back(key);
}

// With mainscene, battle, wenquan on the stack, reverting battle only takes it out and wenquan
// plays on; reverting wenquan then starts mainscene, the file bg.ogg. When the last key goes, the
// music is left as it is.
void GameSound::revertBgm(std::string_view key) {
    const auto latest = std::ranges::find(bgmKeyStack.rbegin(), bgmKeyStack.rend(), key);
    if (latest == bgmKeyStack.rend()) return;
    const bool plays = latest == bgmKeyStack.rbegin();
    // base() of a reverse iterator points one place further on, so one step is needed to erase the
    // key that was found.
    bgmKeyStack.erase(std::next(latest).base());
    // The key is still on the stack, so it is played without a second push.
    if (plays && !bgmKeyStack.empty()) playBgmByKey(std::string(bgmKeyStack.back()), true);
}

void GameSound::playGameBgm(const std::string& file, bool loop) {
    // Kept before the setting is checked, so resumeBGM() can start this file once music is
    // allowed.
    backgroundMusicName = file;
    if (!checkMusicFlag()) return log::info("playGameBgm checkMusicFlag is False!");
    const std::string path = "audio/bgm/" + file;
    auto& playing = audioGroupInfos[Group::Bg];
    forgetEnded(playing);  // a story voice may have taken its channel
    if (playing.empty() || playing.front().path != path)
        playSound(Group::Bg, path, loop);
    else if (audio().state(playing.front().audioId) == eng::SoundState::Paused)
        audio().resume(playing.front().audioId);
}

// Only a pause: the entry stays in the group, and resumeBGM() goes on from there.
void GameSound::stopBGM() { audio().pauseMusic(); }

void GameSound::resumeBGM() {
    auto& playing = audioGroupInfos[Group::Bg];
    forgetEnded(playing);
    if (!playing.empty())
        audio().resumeMusic();
    else if (!backgroundMusicName.empty())
        playGameBgm(std::string(backgroundMusicName));
}

std::string GameSound::music() {
    auto& playing = audioGroupInfos[Group::Bg];
    forgetEnded(playing);
    return playing.empty() ? "" : playing.front().path;
}

eng::SoundId GameSound::playUISound(std::string_view name, bool loop, bool force,
                                    std::string_view directory) {
    if (!force && !checkSoundEffectFlag()) return -1;
    std::string file = std::string(directory) + std::string(name) + ".ogg";
    // Swaps the four characters of ".ogg": click.ogg is tried again as click.wav.
    if (!eng::context().files->exists(file)) file.replace(file.size() - 4, 4, ".wav");
    if (!eng::context().files->exists(file)) {
        log::warning("GROUP_UI, effectFileFullPath not exist, path:%s", {file});
        return -1;
    }
    return playSound(Group::Ui, file, loop);
}

eng::SoundId GameSound::playStorySound(std::string_view name) {
    if (name.empty()) {
        log::error("game_sound:playStorySound filename is nil!");
        return -1;
    }
    return playSound(Group::Story, "audio/voice/" + std::string(name) + ".mp3");
}

void GameSound::stop(eng::SoundId id) { audio().stop(id); }
void GameSound::pause(eng::SoundId id) { audio().pause(id); }
void GameSound::resume(eng::SoundId id) { audio().resume(id); }
eng::SoundState GameSound::getState(eng::SoundId id) const { return audio().state(id); }
void GameSound::setVolume(eng::SoundId id, float volume) { audio().setVolume(id, volume); }
double GameSound::getAudioDuration(eng::SoundId id) const { return audio().length(id); }
double GameSound::getAudioCurrentTime(eng::SoundId id) const { return audio().position(id); }
void GameSound::setAudioFinishCallback(eng::SoundId id, std::function<void()> callback) {
    audio().onEnd(id, std::move(callback));
}

eng::SoundId GameSound::playSound(Group group, const std::string& path, bool loop) {
    if (!eng::context().files->exists(path)) {
        log::info("game_sound:playSound not exist filePath:%s", {path});
        return -1;
    }
    // The group's own previous sound goes first; an entry of the other music group stays in its
    // list, though its channel is now taken.
    if (holdsOne(group)) stopGroup(group);
    const eng::SoundId id = holdsOne(group) ? audio().playMusic(path, loop) : audio().playEffect(path, loop);
    if (id == -1) {
        log::error(holdsOne(group) ? "game_sound:playSound GROUP_STORY play2d err -1"
                                   : "game_sound:playSound GROUP_UI play2d err -1 filePath:%s",
                   {path});
        return -1;
    }
    auto& sounds = audioGroupInfos[group];
    // Without this the list of a group with many short sounds would keep growing.
    forgetEnded(sounds);
    sounds.push_back({path, id});
    return id;
}

void GameSound::forgetEnded(std::vector<Playing>& sounds) {
    std::erase_if(sounds,
                  [](const Playing& one) { return audio().state(one.audioId) == eng::SoundState::Ended; });
}

void GameSound::stopGroup(Group group) {
    // The group's list is emptied first, so the loop walks a list that nothing else can change.
    for (const Playing& one : std::exchange(audioGroupInfos[group], {})) {
        audio().stop(one.audioId);
        if (group == Group::Story) audio().forget(one.path);
    }
}

void GameSound::pauseGroup(Group group) {
    for (const Playing& one : audioGroupInfos[group]) audio().pause(one.audioId);
}
void GameSound::resumeGroup(Group group) {
    for (const Playing& one : audioGroupInfos[group]) audio().resume(one.audioId);
}
// Reaches the sounds in the list now; one that starts later is not given this volume.
void GameSound::setAudioVolumeByGroup(Group group, float volume) {
    for (const Playing& one : audioGroupInfos[group]) audio().setVolume(one.audioId, volume);
}

// A group added to the enum has to be named here, too.
void GameSound::stopAll() {
    for (Group group : {Group::Bg, Group::Ui, Group::Story, Group::Chat}) stopGroup(group);
}

void GameSound::pauseAll() { audio().pauseAll(); }
void GameSound::resumeAll() { audio().resumeAll(); }

}  // namespace app

/*
 * Plays an interface sound by its bare name, unless the player's saved setting, on by default, is
 * off.
 */
#include "app/game_sound.h"

#include "app/ui/ui_const.h"
#include "app/utils/log.h"
#include "engine/audio/audio.h"
#include "engine/base/context.h"
#include "engine/store/files.h"
#include "engine/store/key_value_store.h"

namespace app {

void GameSound::playUISound(std::string_view name) {
    if (!eng::context().store->boolean(ui_const::SETTINGS::SOUND_EFFECT, true)) return;
    std::string file = "audio/ui/" + std::string(name) + ".ogg";
    // Both endings have four characters: "audio/ui/tap.ogg" becomes "audio/ui/tap.wav", and a miss
    // there too is logged.
    if (!eng::context().files->exists(file)) file.replace(file.size() - 4, 4, ".wav");
    if (!eng::context().files->exists(file))
        return log::warning("GROUP_UI, effectFileFullPath not exist, path:%s", {file});
    eng::context().audio->playEffect(file);
}

}  // namespace app

/*
 * Binds a skeleton to an animation model in both directions. The constructor loads the files and
 * puts a listener on the model, which leads through stateChange to playAction and starts the
 * action that the model's state names. What the skeleton reports goes the other way: listen writes
 * it into the model's loopCount and actionEnd before it calls the listeners set from outside. If
 * nothing could be loaded, m_skeleton stays null, the model gets an errorMsg and the playing
 * methods do nothing.
 */
#include "app/ui/battle/animation.h"

#include "app/utils/game_const.h"
#include "app/utils/game_sound.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/store/files.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

std::string Animation::retriveAnimationPath(std::string_view fileName) {
    const std::string name(fileName);
    for (const std::string& folder : {string_config->getLanguageName() + "/",
                                      StringConfig::getDefaultLanguageName() + "/", std::string()}) {
        const std::string path = "anim/" + folder + name;
        // Both files must lie in the same folder; one that holds only half of the pair is passed
        // over for the next.
        if (eng::context().files->exists(path + ".json") && eng::context().files->exists(path + ".atlas"))
            return path;
    }
    return "";
}

Animation::Animation(ModelPtr model) : m_model(std::move(model)) {
    const std::string path = retriveAnimationPath(m_model->jsonName);
    if (!path.empty()) m_skeleton = eng::Skeleton::load(path, {.scale = m_model->scale});
    if (!m_skeleton || m_skeleton->empty()) {
        m_skeleton = nullptr;
        m_model->errorMsg =
            eng::formatText("[Animation]Error Animation:ctor animtion not found:%s", {m_model->jsonName});
        log::info("%s", {m_model->errorMsg});
        return;
    }
    // Comes before the first stateChange, so that reports of the very first action are already
    // heard.
    listen();
    setTimeScale(game_switches().global_rhythm);
    if (m_model->flipx) m_skeleton->setScale(-1, 1);
    add(m_skeleton);
    // The model is shared and can outlive this node, so the life token is tested before anything
    // of the node is touched.
    m_model->addStateListener(this, [this, alive = life().alive()](std::optional<bool> isPersist) {
        return alive && stateChange(isPersist);
    });
    // The listener hears only later changes; the state that the model already has is played here,
    // looping.
    stateChange({});
    updateWidthAndHeight();
}

Animation::~Animation() { m_model->removeStateListener(this); }

void Animation::destroy() {
    m_model->removeStateListener(this);
    dispose();
}

void Animation::listen() {
    m_skeleton->onEvent([this](const eng::SkeletonEvent& event) {
        if (m_event) m_event(event);
    });
    m_skeleton->onComplete([this](const eng::SkeletonReport& report) {
        m_model->loopCount = report.loops;
        // The model's own loop flag counts here, not the one given to playAction. It is set before
        // m_complete runs, so that listener already sees it.
        if (!m_model->loop) m_model->actionEnd = true;
        if (m_complete) m_complete(report.animation);
    });
    m_skeleton->onEnd([this](const eng::SkeletonReport& report) {
        m_model->loopCount = report.loops;
        if (m_end) m_end(report.animation);
    });
}

bool Animation::stateChange(std::optional<bool> isPersist) {
    return playAction(m_model->state, isPersist.value_or(true));
}

bool Animation::playAction(const std::string& name, bool loop, int track) {
    if (name.empty() || !m_skeleton) return false;
    if (findAnimation(name)) {
        // The two names are sorted as in setMix, so one entry serves both directions. The fade has
        // to be set before play.
        auto mix = m_mixes.find(std::minmax(m_skeleton->playing(track), name));
        m_skeleton->setFade(mix == m_mixes.end() ? 0 : mix->second);
        return m_skeleton->play(name, loop, track);
    }
    // Taken out of the model before it is tried: if the substitute is missing too, the next call
    // finds none and falls back to STAND.
    if (const std::string substitute = std::exchange(m_model->substitute_state, ""); !substitute.empty()) {
        m_model->changeState(substitute, loop);
    } else {
        log::error("animfile:%s not found animation's action:%s", {m_model->jsonName, name});
        m_model->changeState(STAND);
    }
    return false;
}

void Animation::setTimeScale(double scale) {
    if (m_skeleton) m_skeleton->setTimeScale(static_cast<float>(scale));
}

void Animation::setMix(const std::string& first, const std::string& second, float seconds) {
    m_mixes[std::minmax(first, second)] = seconds;
}

void Animation::pause() const {
    if (m_skeleton) m_skeleton->setPaused(true);
}

void Animation::resume() const {
    if (m_skeleton) m_skeleton->setPaused(false);
}

void Animation::updateWidthAndHeight() {
    if (!m_skeleton) return;
    const eng::Rect bounds = m_skeleton->bounds();
    m_model->width = bounds.width;
    m_model->height = bounds.height;
}

bool playBattleSound(const eng::SkeletonEvent& event) {
    if (event.name != "sound") return false;
    game_sound->playUISound(event.text, false, false, "audio/battle/");
    return true;
}

}  // namespace app::ui::battle

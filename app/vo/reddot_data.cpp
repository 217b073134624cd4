/*
 * Puts the answers of RedDots on the registered buttons. New data and its display are separate
 * steps: updateRedDotStatus only merges, and updateKey later asks the key's question again. An
 * answer other than the remembered one is drawn on the key's buttons and handed on to its parents.
 */
#include "app/vo/reddot_data.h"

#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "engine/base/errors.h"

namespace app {

void ReddotData::Observer::dropGone() {
    std::erase_if(buttons, [](const Button& button) {
        auto node = button.node.lock();
        return !node || node->disposed();
    });
}

ReddotData::Observer& ReddotData::observer(std::string_view key, std::string_view param) {
    return observers[std::string(key) + std::string(param)];
}

void ReddotData::registerButtonWithKey(const eng::Ref<eng::Node>& button, std::string_view key,
                                       std::string_view param, RedDotPlace place, bool forceRefresh) {
    Observer& observed = observer(key, param);
    observed.dropGone();
    observed.buttons.push_back({button, place});
    bool changed = updateKey(key, param);
    // A change has already drawn the new button along with the others. Without one it is drawn
    // here from the remembered value, which is missing only for an unknown key.
    if (!changed || forceRefresh) setRedDot(button, observed.value.value_or(false), place);
}

void ReddotData::unregisterButtonWithKey(std::string_view key, std::string_view param) {
    observers.erase(std::string(key) + std::string(param));
}

void ReddotData::updateRedDotStatus(const Value& redDots) {
    log::dump("updateRedDotStatus", redDots);
    redDotData.merge(redDots);
}

bool ReddotData::updateKey(std::string_view key, std::string_view param) {
    Observer& observed = observer(key, param);
    auto redDot = redDotKeys().find(key);
    if (redDot == redDotKeys().end()) {
        eng::warnOnce("no red dot is called \"" + std::string(key) + "\": app/vo/red_dots.cpp has them all");
        return false;
    }
    bool value = redDot->second.isSet(*this);
    // A new observer holds no value, which equals neither answer, so even a first "no" is drawn
    // and reaches the parents.
    if (observed.value == value) return false;
    observed.value = value;

    observed.dropGone();
    for (const Button& button : observed.buttons) setRedDot(button.node.lock(), value, button.place);
    for (const std::string& parent : redDot->second.parents) updateKey(parent);
    return true;
}

void ReddotData::updateKeyAll() {
    for (const auto& [key, redDot] : redDotKeys()) updateKey(key);
}

}  // namespace app

/*
 * Takes a screen from the request to its control: createModel() stores what it is opened with, and
 * onCreate() calls ready() at once or when late data is in.
 */
#include "app/frame/screen_model.h"

#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/frame/screen.h"

namespace app {

void ScreenModel::createModel(const ScreenEntry& entry, Value params, Value alias, bool multiple) {
    m_entry = &entry;
    m_name = entry.name;
    if (!params.isNone()) m_params = std::move(params);
    m_alias = std::move(alias);
    ismulity = multiple;
    onCreate();
}

void ScreenModel::ready() {
    // The wish may have lapsed during the wait; then no control is made.
    if (!rootController->isStillWanted(*this)) return;
    auto control = m_entry->screen().control();
    control->m_model = shared_from_this();
    m_control = control;
    onEnter();
    rootController->createControl(control, *m_entry);
}

}  // namespace app

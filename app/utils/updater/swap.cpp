#include "app/utils/updater/updater.h"

namespace app::updater {

namespace {

const char* const IN_USE = "Resources";
const char* const STAGING = "Resources_tmp";
const char* const ASIDE = "Resources_old";

}  // namespace

eng::Outcome swapIn(const eng::Folder& writable) {
    if (auto removed = writable.removeFolder(ASIDE); !removed) return removed;
    const bool hadOne = writable.isFolder(IN_USE);
    if (hadOne)
        if (auto moved = writable.rename(IN_USE, ASIDE); !moved) return moved;
    if (auto moved = writable.rename(STAGING, IN_USE); !moved) {
        if (hadOne)
            if (auto back = writable.rename(ASIDE, IN_USE); !back) return back;
        return moved;
    }
    return writable.removeFolder(ASIDE);
}

// The old folder aside and none in use: the program ended between the two steps.
void repairSwap(const eng::Folder& writable) {
    if (!writable.isFolder(ASIDE)) return;
    const eng::Outcome done =
        writable.isFolder(IN_USE) ? writable.removeFolder(ASIDE) : writable.rename(ASIDE, IN_USE);
    if (!done) eng::warnOnce(done.error());
}

}  // namespace app::updater

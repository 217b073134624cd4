#include "app/utils/updater/swap.h"

#include "engine/base/errors.h"

namespace app::updater {

namespace {

const char* const ASIDE = "Resources_old";  // the folder in use, for the moment of the swap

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
    // The new folder is in use, whatever becomes of the old one: the next start removes it again.
    if (auto removed = writable.removeFolder(ASIDE); !removed) eng::warnOnce(removed.error());
    return eng::Done();
}

void repairSwap(const eng::Folder& writable) {
    if (!writable.isFolder(ASIDE)) return;
    const eng::Outcome done =
        writable.isFolder(IN_USE) ? writable.removeFolder(ASIDE) : writable.rename(ASIDE, IN_USE);
    if (!done) eng::warnOnce(done.error());
}

eng::Outcome removeDownloads(const eng::Folder& writable) {
    eng::Outcome result = eng::Done();
    for (const char* folder : {IN_USE, STAGING, ASIDE})
        if (auto removed = writable.removeFolder(folder); !removed) result = removed;
    return result;
}

}  // namespace app::updater

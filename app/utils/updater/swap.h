#pragma once

#include "engine/store/folder.h"

namespace app::updater {

// Below the writable folder: what the last complete update brought, and what one under way has fetched.
inline constexpr const char* IN_USE = "Resources";
inline constexpr const char* STAGING = "Resources_tmp";

// Puts the staged folder in the place of the one in use. On failure the old one stays in use.
eng::Outcome swapIn(const eng::Folder& writable);

// Brings a swap that was cut off to an end. Before anything is read from the folder in use.
void repairSwap(const eng::Folder& writable);

// All that updates have brought: the resources of the program itself count again.
eng::Outcome removeDownloads(const eng::Folder& writable);

}  // namespace app::updater

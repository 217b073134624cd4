#pragma once

#include "devserver/http/front.h"
#include "engine/store/folder.h"

namespace dev {

// A file of a hot update. A version.json in the folder is served as it stands; without one it is made of what
// lies there. Without a folder it lists nothing.
Response updateFile(const eng::Folder* folder, const std::string& name, const std::string& packageUrl);

}  // namespace dev

#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/expected.h"
#include "engine/skeleton/rig.h"

namespace eng {

// The skeletons read so far, shared by all nodes that show them. Reached as context().skeletons.
class SkeletonCache {
  public:
    // Paths without their endings; without an atlas the one beside the skeleton. Never null: what is missing
    // or broken is told once with its name and gives an empty rig.
    std::shared_ptr<const Rig> load(std::string_view path, std::string_view atlas = {});

    void freeUnused();  // all that no node shows
    void purge() { m_rigs.clear(); }

  private:
    std::map<std::string, std::shared_ptr<const Rig>, std::less<>> m_rigs;
};

}  // namespace eng

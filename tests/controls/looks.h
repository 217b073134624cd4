#pragma once

#include <map>
#include <set>

#include "engine/scene/node.h"

namespace drive {

// What a player sees of a tree of nodes, to tell whether it has changed by more than it does by itself.
class Looks {
  public:
    explicit Looks(const eng::Node& root) { look(root); }

    // The nodes that look another way here.
    std::set<const eng::Node*> changedSince(const Looks& former) const;

  private:
    void look(const eng::Node& node);

    std::map<const eng::Node*, std::string> m_nodes;
};

}  // namespace drive

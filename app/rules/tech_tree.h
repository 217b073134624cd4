#pragma once

#include <map>
#include <vector>

namespace app::rules {

// The technologies of one tree in columns, each behind those that it needs. Technologies of other trees play
// no part in it.
class TechTree {
  public:
    struct Node {
        int id = 0;
        std::vector<int> needs;    // of this tree, ascending
        std::vector<int> follows;  // those that need it
        int column = 0;            // from 0: the longest way to it
        float y = 0;               // of its middle
    };

    // `needs`: what the first level of each technology needs.
    TechTree(const std::map<int, std::vector<int>>& needs, float height);

    const std::vector<std::vector<Node>>& columns() const { return m_columns; }  // from the top
    const Node* find(int id) const;

  private:
    void place(float height);
    float middleOfFollowers(const Node& node, float fallback) const;

    std::vector<std::vector<Node>> m_columns;
};

}  // namespace app::rules

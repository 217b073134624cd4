#include "app/rules/tech_tree.h"

#include <algorithm>

namespace app::rules {

namespace {

using Node = TechTree::Node;

// The design data cannot hold a ring, but a damaged table must not hang the client.
int columnOf(std::map<int, Node>& nodes, Node& node, int depth = 0) {
    if (node.column >= 0) return node.column;
    int column = 0;
    if (depth < static_cast<int>(nodes.size()))
        for (int needed : node.needs)
            column = std::max(column, columnOf(nodes, nodes.at(needed), depth + 1) + 1);
    return node.column = column;
}

}  // namespace

TechTree::TechTree(const std::map<int, std::vector<int>>& needs, float height) {
    std::map<int, Node> nodes;
    for (const auto& [id, needed] : needs) nodes[id] = {.id = id, .column = -1};
    for (const auto& [id, needed] : needs)
        for (int other : needed)
            if (other != id && nodes.contains(other)) {
                nodes[id].needs.push_back(other);
                nodes[other].follows.push_back(id);
            }
    for (auto& [id, node] : nodes) {
        std::ranges::sort(node.needs);
        const auto column = static_cast<std::size_t>(columnOf(nodes, node));
        if (m_columns.size() <= column) m_columns.resize(column + 1);
    }
    // Within a column those come first whose needs are near; ids decide between equals.
    for (const auto& [id, node] : nodes) m_columns[node.column].push_back(node);
    const auto reach = [&nodes](const Node& node) {
        int farthest = 0;
        for (int needed : node.needs) farthest = std::max(farthest, node.column - nodes.at(needed).column);
        return farthest;
    };
    for (auto& column : m_columns) std::ranges::stable_sort(column, {}, reach);
    place(height);
}

const TechTree::Node* TechTree::find(int id) const {
    for (const auto& column : m_columns)
        for (const Node& node : column)
            if (node.id == id) return &node;
    return nullptr;
}

// The fullest column is spread over the height, and so is everything to its right; to its left each
// technology stands in the middle of what follows it.
void TechTree::place(float height) {
    const auto fullest = std::ranges::max_element(m_columns, {}, &std::vector<Node>::size);
    for (auto column = fullest; column != m_columns.end(); ++column)
        for (std::size_t i = 0; i < column->size(); ++i)
            (*column)[i].y = static_cast<float>(i + 1) * height / static_cast<float>(column->size() + 1);
    for (auto column = fullest; column != m_columns.begin();) {
        --column;
        for (std::size_t i = 0; i < column->size(); ++i) {
            const float spread = static_cast<float>(i + 1) * height / static_cast<float>(column->size() + 1);
            (*column)[i].y = middleOfFollowers((*column)[i], spread);
        }
    }
}

// A technology that leads nowhere in the next column is spread like the others.
float TechTree::middleOfFollowers(const Node& node, float fallback) const {
    std::vector<float> places;
    const auto next = static_cast<std::size_t>(node.column + 1);
    if (next < m_columns.size())
        for (const Node& other : m_columns[next])
            if (std::ranges::find(other.needs, node.id) != other.needs.end()) places.push_back(other.y);
    return places.empty() ? fallback : (places.front() + places.back()) / 2;
}

}  // namespace app::rules

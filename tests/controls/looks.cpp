/*
 * Writes what can be seen of each visited node into one string, walking down from the root, so
 * that two such records taken at different times can be compared node by node.
 */
#include "tests/controls/looks.h"

#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "engine/ui/text_input.h"

namespace drive {

// Uses the nodes as keys and does not follow them, so former may name some that no longer exist.
std::set<const eng::Node*> Looks::changedSince(const Looks& former) const {
    std::set<const eng::Node*> changed;
    for (const auto& [node, look] : m_nodes)
        if (const auto same = former.m_nodes.find(node); same != former.m_nodes.end() && same->second != look)
            changed.insert(node);
    return changed;
}

// What is made or thrown away shows in its parent, which has other children then.
void Looks::look(const eng::Node& node) {
    const eng::Vec2 place = node.position();
    // Nothing below a hidden node is recorded, so changes there do not count until it is shown.
    if (!node.visible()) {
        m_nodes.emplace(&node, "hidden");
        return;
    }
    std::string look;
    // Rounding swallows tiny shifts: an opacity of 0.501 and one of 0.504 both give 50.
    for (const float part : {place.x, place.y, node.scale().x * 100, node.opacity() * 100})
        look += std::to_string(std::lround(part)) + ' ';
    if (node.grey()) look += "grey ";
    if (const auto* text = dynamic_cast<const eng::Text*>(&node)) look += text->text();
    if (const auto* input = dynamic_cast<const eng::TextInput*>(&node)) look += input->text();
    if (const auto* picture = dynamic_cast<const eng::Picture*>(&node))
        look += picture->url() + ' ' + std::to_string(picture->fillAmount());
    for (const auto& child : node.children()) {
        look += ' ' + std::to_string(reinterpret_cast<std::uintptr_t>(child.get()));
        this->look(*child);
    }
    m_nodes.emplace(&node, std::move(look));
}

}  // namespace drive

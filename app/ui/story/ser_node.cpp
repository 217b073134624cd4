/*
 * Creates the nodes that show the entries of a frame, and does what all of them share: place,
 * look, taps and leaving. getNode() finds the type by the entry's "nodetype", names the node after
 * it and runs execute() before handing it out. Filters change the node itself, so setFilter()
 * first puts place, opacity, tint and blur back, and setScenePosition() applies the current filter
 * anew. A blur is merely stored until visit() draws the node by way of a picture of its own.
 */
#include "app/ui/story/ser_node.h"

#include <algorithm>

#include "app/ui/story/filters.h"
#include "app/ui/story/nodes.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/draw/canvas.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::story {

namespace {

struct Type {
    const char* name;
    eng::Ref<SerNode> (*create)();
};
// getNode() compares these names exactly with "nodetype"; a new kind of node needs a row here
// before an entry can name it.
constexpr Type TYPES[] = {
    {"BgNode", createBgNode},
    {"RoleNode", createRoleNode},
    {"AnimSerNode", createAnimSerNode},
    {"IntroNode", createIntroNode},
    {"DialogNode", createDialogNode},
    {"AsideNode", createAsideNode},
    {"BranchNode", createBranchNode},
    {"SelectDialogNode", createSelectDialogNode},
    {"StoryEndNode", createStoryEndNode},
    {"TitleNode", createTitleNode},
    {"TransSceneNode", createTransSceneNode},
    {"FontNode", createFontNode},
    {"ImgSerNode", createImgSerNode},
};

}  // namespace

SerNode::SerNode() {
    setSize(eng::context().director->size());
    setAnchor({0.5f, 0.5f});
}

void SerNode::onTap(std::function<void()> tapped) {
    setTouchListener({.began = [](const eng::Touch&) { return eng::Claim::Swallow; },
                      .ended = [tapped = std::move(tapped)](const eng::Touch&) { tapped(); },
                      .coversAll = true});
    setCommand(eng::Command::GoOn);
}

void SerNode::setFilter(std::string_view type) {
    // Actions stop before the reset, or a movement or fade still running would go on changing the
    // values set below.
    stopActions();
    setPosition(m_place);
    setOpacity(1);
    setTint({});
    m_blur = {};
    const auto filter = std::ranges::find(filters(), type, &Filter::type);
    // A type that is not in the list leaves the plain look and an empty name, just as no filter
    // does.
    m_filter = filter == filters().end() ? "" : type;
    if (!m_filter.empty()) filter->execute(*this);
}

void SerNode::setScenePosition(eng::Vec2 position) {
    m_place = position;
    // The copy matters: setFilter() assigns to m_filter while it still reads `type`, which would
    // otherwise be a view into that same string.
    setFilter(std::string(m_filter));
}

void SerNode::setMoveScale(float factor) {
    constexpr float LEAST = 0.3f, MOST = 10;
    // The limits hold for the result, not for the factor: at scale 8 a factor of 2 gives 10.
    setScale(std::clamp(scale().x * factor, LEAST, MOST), std::clamp(scale().y * factor, LEAST, MOST));
}

double SerNode::kickout() {
    constexpr float FADE = 1;
    run(eng::sequence(eng::fadeTo(FADE, 0, eng::ease::sineOut), eng::disposeNode()));
    return FADE;
}

// A soft node is drawn aside first, as it stands on the screen.
void SerNode::visit(eng::Canvas& canvas, const eng::Affine& parent, eng::Color color) {
    if (!visible() || m_blur.radius <= 0) return Node::visit(canvas, parent, color);
    const eng::Size screen = eng::context().director->size();
    // A softer picture needs less detail: 3 samples at radius 6 give a fineness of 0.5, while at
    // radius 2 the 1.5 is held at 1.
    const float fineness = std::clamp(static_cast<float>(m_blur.samples) / m_blur.radius, 0.1f, 1.f);
    const eng::ImageRef sharp = eng::Canvas::newTarget(screen, fineness);
    canvas.beginTarget(*sharp);
    // The colour is left out here and given to the blurred picture below; passed in both places it
    // would count twice.
    Node::visit(canvas, parent, {});
    canvas.endTarget();
    canvas.image(*canvas.blurred(*sharp, m_blur.radius), {}, {0, 0, screen.width, screen.height}, color);
}

eng::Ref<SerNode> getNode(const Value& entry) {
    const std::string name = entry.text("nodetype"_k);
    if (name.empty()) return nullptr;
    for (const Type& type : TYPES) {
        if (name != type.name) continue;
        auto node = type.create();
        node->setName(name);
        node->execute(entry);
        return node;
    }
    log::error("there is no story node %s", {name});
    return nullptr;
}

}  // namespace app::ui::story

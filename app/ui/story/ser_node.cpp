#include "app/ui/story/ser_node.h"

#include "app/ui/story/nodes.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::story {

namespace {

struct Type {
    const char* name;
    std::shared_ptr<SerNode> (*create)();
};
constexpr Type TYPES[] = {
    {"BgNode", createBgNode},       {"RoleNode", createRoleNode},     {"AnimSerNode", createAnimSerNode},
    {"IntroNode", createIntroNode}, {"DialogNode", createDialogNode}, {"AsideNode", createAsideNode},
};

}  // namespace

SerNode::SerNode() {
    setSize(eng::context().director->size());
    setAnchor({0.5f, 0.5f});
}

std::shared_ptr<SerNode> getNode(const Value& entry) {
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

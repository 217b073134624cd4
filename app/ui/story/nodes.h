#pragma once

#include <memory>

#include "app/ui/story/ser_node.h"

// All kinds of nodes that an entry can name. Each stands in a file of its own.
namespace app::ui::story {

std::shared_ptr<SerNode> createBgNode();
std::shared_ptr<SerNode> createRoleNode();
std::shared_ptr<SerNode> createAnimSerNode();
std::shared_ptr<SerNode> createIntroNode();
std::shared_ptr<SerNode> createDialogNode();
std::shared_ptr<SerNode> createAsideNode();

}  // namespace app::ui::story

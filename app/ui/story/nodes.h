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
std::shared_ptr<SerNode> createBranchNode();
std::shared_ptr<SerNode> createSelectDialogNode();
std::shared_ptr<SerNode> createStoryEndNode();
std::shared_ptr<SerNode> createTitleNode();
std::shared_ptr<SerNode> createTransSceneNode();
std::shared_ptr<SerNode> createFontNode();
std::shared_ptr<SerNode> createImgSerNode();

}  // namespace app::ui::story

#pragma once

#include <memory>

#include "app/ui/story/ser_node.h"

// All kinds of nodes that an entry can name. Each stands in a file of its own.
namespace app::ui::story {

eng::Ref<SerNode> createBgNode();
eng::Ref<SerNode> createRoleNode();
eng::Ref<SerNode> createAnimSerNode();
eng::Ref<SerNode> createIntroNode();
eng::Ref<SerNode> createDialogNode();
eng::Ref<SerNode> createAsideNode();
eng::Ref<SerNode> createBranchNode();
eng::Ref<SerNode> createSelectDialogNode();
eng::Ref<SerNode> createStoryEndNode();
eng::Ref<SerNode> createTitleNode();
eng::Ref<SerNode> createTransSceneNode();
eng::Ref<SerNode> createFontNode();
eng::Ref<SerNode> createImgSerNode();

}  // namespace app::ui::story

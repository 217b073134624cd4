#pragma once

#include <map>
#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/friend/my_friend/model.h"
#include "engine/ui/tree.h"

namespace eng {
class Text;
}

namespace app::ui::friend_::my_friend {

enum class Msg { LookAt = 1 };  // with the record of a player in the tree

class View : public PopOf<Model> {
  public:
    Page page() const { return m_page; }
    void showPage(Page page);

    void buildTree();
    void refreshGroupList(GroupConst group);  // nothing where there is no tree
    void setPlayerInfo();
    void refreshSearchResult();

  private:
    void onCreate() override;
    void setUpPlayer();
    void setUpSearch();
    // A button that posts a message with the player shown.
    void postsPlayer(const char* button, Key msg);
    void toggles(const char* button, Key msg, Key state);

    Page m_page = Page::Tree;
    eng::Ref<eng::Tree> m_tree;
    std::map<GroupConst, eng::Tree::ItemRef> m_folders;
};

}  // namespace app::ui::friend_::my_friend

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/list.h"

namespace eng {

// A list of folders that open and close. The owner describes the items; a folder is filled when it opens for
// the first time.
class Tree : public List {
  public:
    struct Item {
        int tag = 0;  // the owner's own number
        bool folder = false;
        bool open = false;
        std::vector<std::shared_ptr<Item>> items;
        int depth = 0;  // set by the tree
    };
    using ItemRef = std::shared_ptr<Item>;
    using OnItem = Handler<const ItemRef&, Component&>;  // with the row

    static ItemRef folder(int tag) { return std::make_shared<Item>(Item{tag, true, false, {}, 0}); }
    static ItemRef leaf(int tag) { return std::make_shared<Item>(Item{tag, false, false, {}, 0}); }

    void setRows(std::string folderUrl, std::string leafUrl);
    void onFill(std::function<void(Item& folder)> fill) { m_fill = std::move(fill); }
    void onRenderItem(OnItem render);
    // A tap on a folder has opened or closed it before.
    void onClickTreeItem(OnItem handler) { m_itemClicked = std::move(handler); }
    void setItems(std::vector<ItemRef> items);  // the top ones
    void setOpen(const ItemRef& folder, bool open);

  private:
    void listOpen(const std::vector<ItemRef>& items, int depth);
    void relist();
    void clickedLine(int index);

    std::vector<ItemRef> m_items;  // the top ones
    std::vector<ItemRef> m_lines;  // all that open folders show, in order
    std::function<void(Item&)> m_fill;
    OnItem m_itemClicked;
};

}  // namespace eng

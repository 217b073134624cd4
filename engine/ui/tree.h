#pragma once

#include <memory>

#include "engine/ui/list.h"

namespace eng {

// A list of folders that open and close. A folder is filled when it opens for the first time.
class Tree : public List {
  public:
    struct Item {
        int tag = 0;  // the owner's own number
        bool folder = false;
        bool open = false;
        int depth = 0;
        std::vector<std::shared_ptr<Item>> items;
        bool filled = false;
    };
    using ItemRef = std::shared_ptr<Item>;

    void setRows(std::string folderUrl, std::string leafUrl);
    void setItems(std::vector<ItemRef> items);  // the top ones
    void onFill(std::function<void(Item& folder)> fill) { m_fill = std::move(fill); }
    void onRenderItem(std::function<void(const Item& item, Component& row)> render);
    // A tap on a folder opens or closes it first.
    void onClickTreeItem(std::function<void(const Item& item, Component& row)> handler);
    void setOpen(const ItemRef& folder, bool open);
    static ItemRef folder(int tag) { return make(tag, true); }
    static ItemRef leaf(int tag) { return make(tag, false); }

  private:
    static ItemRef make(int tag, bool folder);
    void flatten();

    std::vector<ItemRef> m_items;  // top ones
    std::vector<ItemRef> m_lines;  // those in open folders, as listed
    std::function<void(Item&)> m_fill;
};

}  // namespace eng

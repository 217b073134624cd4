/*
 * Fills three lists and a tree with sample rows. Each list gets its render handler first and its
 * count afterwards, and the handler derives a row's content from its index alone, so rows can be
 * drawn in any order. The tree works likewise from the tag of each item.
 */
#include "app/gallery/pages.h"
#include "engine/store/files.h"
#include "engine/ui/ui.h"

namespace app::gallery {

using namespace eng;

namespace {

std::string numbered(const char* before, int number, const char* after = "") {
    return before + std::to_string(number) + after;
}

// All icons whose name begins so.
std::vector<std::string> icons(std::string_view kind) {
    std::vector<std::string> found = context().files->list("icon");
    // Filtering comes before the folder is put in front, as afterwards no name would begin with
    // the kind.
    std::erase_if(
        found, [&](const std::string& name) { return !name.starts_with(kind) || !name.ends_with(".png"); });
    for (std::string& name : found) name = "icon/" + name;
    return found;
}

void fillDisciples(List& list) {
    // The files are listed once, when the handler is made, and the rows take turns with the
    // pictures found.
    list.onRender([faces = icons("character_img_icon_")](int index, Component& row) {
        row.setIcon(faces[static_cast<std::size_t>(index) % faces.size()]);
        row.setTitle(numbered("弟子 ", index + 1));
        // Falls by 9 a row and stays positive to the end: the last index, 9999, gives 100000 -
        // 89991 = 10009.
        row.get<Text>("power")->setVar("num", 100'000 - index * 9);
    });
    list.setCount(10'000);
    list.select(0);
}

void fillGoods(List& list) {
    list.onRender([goods = icons("icon_item_")](int index, Component& row) {
        // Runs through the numbers 1 to 5: index 4 gives 5 and index 5 gives 1 again.
        row.get<Picture>("quality")->setUrl(numbered("ui://Common/common_material_bg_", 1 + index % 5));
        row.setIcon(goods[static_cast<std::size_t>(index) % goods.size()]);
        row.setTitle((index + 1) * 3);
    });
    list.setCount(300);
}

void fillPages(List& list) {
    list.onRender([skills = icons("skill_icon_")](int index, Component& row) {
        row.setIcon(skills[static_cast<std::size_t>(index * 7) % skills.size()]);
        row.setTitle(numbered("第 ", index + 1, " 页，左右滑动"));
    });
    list.setCount(6);
}

void fillTree(Tree& tree) {
    static const char* const halls[] = {"外门", "内门", "长老阁"};
    tree.setRows("ui://Gallery/folder", "ui://Gallery/leaf");
    tree.onFill([](Tree::Item& hall) {
        // The tag also sets the size: hall 0 gets 4 leaves and hall 2 gets 6.
        for (int i = 1; i <= 4 + hall.tag; ++i) hall.items.push_back(Tree::leaf(i));
    });
    tree.onRenderItem([](const Tree::ItemRef& item, Component& row) {
        // A tag means two things here: for a folder the index into halls, for a leaf its seat
        // number from 1. A further folder in setItems needs a further name in halls.
        row.setTitle(item->folder ? Markup(halls[item->tag]) : Markup(numbered("第 ", item->tag, " 席")));
    });
    tree.setItems({Tree::folder(0), Tree::folder(1), Tree::folder(2)});
}

}  // namespace

void fillLists(Component& page) {
    fillDisciples(*page.get<List>("rows"));
    fillGoods(*page.get<List>("goods"));
    fillPages(*page.get<List>("pages"));
    fillTree(*page.get<Tree>("tree"));
}

}  // namespace app::gallery

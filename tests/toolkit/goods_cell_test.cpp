// Cells of goods, which lists use again and again, and the tips that they open.
#include "app/ui/goods_cell.h"

#include "app/ui/detail_tips.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// All that can be seen of a node.
std::string look(const eng::Node& node) {
    // A hidden node counts as absent together with its children, so a reused cell may keep
    // leftovers as long as they are hidden.
    if (!node.visible()) return "";
    std::string all = node.name() + " " + eng::numberText(node.scale().x);
    // Colour and height are included because a fill can change them, and the next one must put
    // them back.
    if (auto* text = dynamic_cast<const eng::Text*>(&node))
        all += " '" + text->text() + "' " + std::to_string(text->color().r) + eng::numberText(text->y());
    if (auto* picture = dynamic_cast<const eng::Picture*>(&node)) all += " " + picture->url();
    all += "\n";
    for (const auto& child : node.children()) all += look(*child);
    return all;
}

class GoodsCellTest : public Toolkit {
  protected:
    std::string tips() {
        const auto shown = rootController->uiRoot()->topPopup();
        return shown ? words(*shown) : "";
    }
};

TEST_F(GoodsCellTest, ACellUsedAgainLooksLikeANewOne) {
    // Each fill is put over each, itself included: 9 x 9 = 81 pairs. An option that a fill sets,
    // such as half scale, a hidden name or another colour, must not survive into the next. Add new
    // options here to have them covered.
    const std::vector<std::pair<rules::Goods, MaterialOptions>> fills = {
        {{1, 7, 500}, {}},
        {{2, 101, 3}, {}},
        {{2, 905, 1}, {.selloff = "-20%"}},
        {{1, 3, 10}, {.scale = 0.5f}},
        {{3, 1011, 1}, {.character_id = "20001"}},
        {{2, 181011, 1}, {.hideName = true, .hideNum = true}},
        {{2, 1506, 1}, {.hideQuality = true, .nameColor = eng::Color{1, 2, 3}, .pageId = 1}},
        {{4, 20003, 1}, {.notip = true}},
        {{17, 100101, 1}, {}},
    };
    auto cell = show("common_material_item");
    for (const auto& before : fills)
        for (const auto& [goods, options] : fills) {
            ASSERT_TRUE(createMaterial(before.first, *cell, before.second));
            createMaterial(goods, *cell, options);
            // The model is a cell made fresh for the same goods and options.
            EXPECT_EQ(look(*cell), look(*createMaterial(goods, options)));
        }
}

TEST_F(GoodsCellTest, SaysWhatItIs) {
    struct Case {
        rules::Goods goods;
        const char* says;
    };
    for (const Case& each : {Case{{1, 7, 500}, "500|水晶|"}, Case{{2, 101, 3}, "1,000|3|1000仙果|"},
                             Case{{2, 905, 1}, "30分钟|1|30分钟建造加速|"}})
        EXPECT_EQ(words(*createMaterial(each.goods)), each.says);

    auto cell = show("common_material_item");
    createMaterial({2, 101, 3}, *cell);
    // Unknown goods are refused before the cell is touched: it still shows the fruit from the line
    // above.
    EXPECT_FALSE(createMaterial({2, 999999, 3}, *cell));
    EXPECT_FALSE(createMaterial({9, 1, 3}));
    EXPECT_THAT(words(*cell), HasSubstr("1000仙果"));
}

TEST_F(GoodsCellTest, ATapShowsTheLatestGoodsOnce) {
    auto cell = show("common_material_item");
    // Filling again must replace the tap's action, not add to it. "15万仙果" does not contain "1万仙果",
    // so the second check can match only leftovers of an earlier fill.
    for (int id : {102, 103, 104}) createMaterial({2, id, 1}, *cell);
    tap(*cell);
    EXPECT_THAT(tips(), HasSubstr("15万仙果"));
    EXPECT_THAT(tips(), Not(HasSubstr("1万仙果")));

    // With supplement set, the tap opens that screen in place of the tips.
    createMaterial({2, 101, 1}, *cell, {.supplement = true, .supplementItem = rules::Goods{1, 3, 1}});
    tap(*cell);
    EXPECT_THAT(tips(), IsEmpty());
    EXPECT_TRUE(rootController->find("supplement"));
}

TEST_F(GoodsCellTest, WhoHearsTapsOnTheRowsGetsThem) {
    auto list = eng::make<eng::List>();
    list->setSize(600, 200);
    list->setRow("ui://Common/common_material_item");
    list->onRender([](int index, eng::Component& row) { createMaterial({2, 101 + index, 1}, row); });
    list->setCount(1);
    int clicked = -1;
    list->onClickItem([&](int index, eng::Component&) { clicked = index; });
    show(list);
    driver.step();
    // The list's own click handler gets the tap, and the cell opens no tips over it.
    tap(*list->row(0));
    EXPECT_EQ(clicked, 0);
    EXPECT_THAT(tips(), IsEmpty());

    bool heard = false;
    auto cell = show("common_material_item", 100, 300);
    // The listener is there before the cell is filled, and filling must respect it.
    cell->onClick([&] { heard = true; });
    createMaterial({2, 101, 1}, *cell);
    tap(*cell);
    EXPECT_TRUE(heard);
    EXPECT_THAT(tips(), IsEmpty());
}

TEST_F(GoodsCellTest, TipsStayOnTheScreenWithTheirArrowOverTheTarget) {
    struct Case {
        float x, left, right;  // 0: wherever
        float y = 300;
    };
    // At x 1300 and 0 the bubble is held at the screen's edge, while the arrow still points at the
    // target's middle, 1310 and 10. At 650 no edge is checked. The last case, at y 10, leaves no
    // room above, so the bubble must start at 10 + 20 = 30 or lower.
    for (const Case& each : {Case{1300, 0, 1324}, Case{0, -5, 0}, Case{650, 0, 0}, Case{650, 0, 0, 10}}) {
        auto target = show(eng::make<eng::Component>(), each.x, each.y);
        target->setSize(20, 20);
        commonDetailTips(*target, {.text = "一二三四五六七八九十一二三四五六七八九十"});
        auto bubble = std::dynamic_pointer_cast<eng::Widget>(rootController->uiRoot()->topPopup());
        auto arrow = std::dynamic_pointer_cast<eng::Widget>(bubble->child("arrow"));
        const eng::Rect frame = bubble->screenFrame();
        if (each.left) EXPECT_FLOAT_EQ(frame.x, each.left);
        if (each.right) EXPECT_FLOAT_EQ(frame.x + frame.width, each.right);
        EXPECT_FLOAT_EQ(arrow->screenFrame().centre().x, target->screenFrame().centre().x);
        // Above the target the bubble may reach one unit past its top edge, 301 for a target at
        // 300.
        if (each.y == 300)
            EXPECT_LE(frame.y + frame.height, 301);
        else
            EXPECT_GE(frame.y, each.y + target->height());  // no room above
    }
}

}  // namespace

// Where the blocks of the world map lie.
#include <gmock/gmock.h>

#include "app/rules/world_map.h"

using namespace app::rules;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Lists the neighbours as "column-row" in the order they are given, which the tests check too. The
// id must be valid, since the result of reading it is used unchecked.
std::vector<std::string> around(const char* id) {
    std::vector<std::string> ids;
    for (const Block& block : Block::read(id)->neighbours()) ids.push_back(block.id());
    return ids;
}

TEST(MapGeometry, APointPicksTheDiamondItLiesIn) {
    struct Case {
        eng::Vec2 point;
        Block block;
    };
    // Diamonds are 150 wide and 75 high, and odd rows sit 75 further right. (300, 112.5) is the
    // corner shared by {1, 2} and {2, 2}, and the right one takes it. Points near the edge may
    // fall to blocks outside the map, with negative numbers.
    for (const Case& c : {Case{{75, 37.5f}, {0, 0}}, Case{{150, 75}, {0, 1}}, Case{{300, 112.5f}, {2, 2}},
                          Case{{10, 5}, {-1, -1}}, Case{{145, 5}, {0, -1}}, Case{{5, 72}, {-1, 1}}})
        EXPECT_EQ(blockAt(c.point), c.block) << c.point.x << " " << c.point.y;
    for (int row = 0; row < MAP_ROWS; ++row)
        for (int column = 0; column < MAP_COLUMNS; ++column)
            EXPECT_EQ(blockAt(Block{column, row}.middle()), (Block{column, row}));
}

// Row 16 touches columns 15 and 16 of the odd rows beside it, row 17 columns 16 and 17 of the even
// ones.
TEST(MapGeometry, NeighboursFollowTheShiftOfOddRowsAndEndWithTheMap) {
    EXPECT_THAT(around("16-16"),
                ElementsAre("15-16", "15-17", "16-18", "16-17", "17-16", "16-15", "16-14", "15-15"));
    EXPECT_THAT(around("16-17"),
                ElementsAre("15-17", "16-18", "16-19", "17-18", "17-17", "17-16", "16-15", "16-16"));
    EXPECT_THAT(around("0-0"), ElementsAre("0-2", "0-1", "1-0"));
    EXPECT_THAT(around("42-106"), ElementsAre("41-106", "42-105", "42-104", "41-105"));
}

TEST(MapGeometry, OnlyAPlaceOnTheMapIsABlock) {
    // Columns run from 0 to 42 and rows from 0 to 106. Signs, leading zeros and blanks are refused
    // too.
    for (const char* id :
         {"", "0", "-", "5", "43-0", "0-107", "-1-5", "1--5", "01-5", "5-6-7", "a-b", "5- 6"})
        EXPECT_FALSE(Block::read(id)) << id;
    EXPECT_EQ(Block::read("42-106"), (Block{42, 106}));
}

TEST(MapGeometry, AViewTouchesTheRoomsOnBothSidesOfABorder) {
    // Nine rooms of 2150 by 1350, three to a row: this view ends exactly on the corner where four
    // meet.
    EXPECT_THAT(roomsInView({0, 0}, {2150, 1350}), ElementsAre(0, 1, 3, 4));
    EXPECT_THAT(roomsInView({10, 10}, {1344, 760}), ElementsAre(0));
    EXPECT_THAT(roomsInView({-50, -50}, {9000, 9000}), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8));
    EXPECT_THAT(roomsInView({7000, 0}, {8000, 500}), IsEmpty());
}

}  // namespace

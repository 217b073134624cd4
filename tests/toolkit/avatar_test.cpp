// The layered avatar: what is worn covers the plain layers, and all of it moves as one.
#include "app/ui/fashion/fashion_utils.h"

#include "engine/skeleton/skeleton.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int FEMALE = 2, MALE = 1, HAIR = 1;

class AvatarTest : public Toolkit {
  protected:
    eng::Ref<eng::Node> create(int gender, const Value& costumes = {}) {
        auto avatar = fashion_utils::createFashionNode(costumes, gender);
        layer(0)->add(avatar);
        return avatar;
    }
};

// What covers the plain layers, as "name order", from the back.
std::vector<std::string> worn(const eng::Node& avatar) {
    // A plain layer's name ends in 0, as girl_toufahou0 does, and its cover has the same name
    // without the digit.
    std::vector<std::string> worn;
    for (const auto& layer : avatar.children())
        if (!layer->name().ends_with('0'))
            worn.push_back(layer->name() + " " + std::to_string(layer->order()));
    return worn;
}
std::vector<std::string> hidden(const eng::Node& avatar) {
    std::vector<std::string> hidden;
    for (const auto& layer : avatar.children())
        if (!layer->visible()) hidden.push_back(layer->name());
    return hidden;
}

TEST_F(AvatarTest, ACostumeCoversItsLayersInStepWithTheBody) {
    auto avatar = create(FEMALE);
    EXPECT_EQ(avatar->children().size(), 23u);
    // Gives the body a head start. A cover that began at 0 would stand at 0.5 after the second
    // wait; 1.3 + 0.5 = 1.8 shows that it joined at the body's time.
    driver.wait(1.3);
    fashion_utils::replacePart(*avatar, HAIR, 3, FEMALE);
    EXPECT_THAT(worn(*avatar), ElementsAre("girl_toufahou 3", "girl_toufazhong 15", "girl_toufaqian 19"));
    EXPECT_THAT(hidden(*avatar), ElementsAre("girl_toufahou0", "girl_toufazhong0", "girl_toufaqian0"));
    driver.wait(0.5);
    for (const auto& layer : avatar->children())
        EXPECT_NEAR(std::dynamic_pointer_cast<eng::Skeleton>(layer)->time(), 1.8, 0.05) << layer->name();

    // Style 0 takes the covers away and must also show the plain layers again.
    fashion_utils::replacePart(*avatar, HAIR, 0, FEMALE);
    EXPECT_THAT(worn(*avatar), IsEmpty());
    EXPECT_THAT(hidden(*avatar), IsEmpty());
}

TEST_F(AvatarTest, TheLaterOfTwoCostumesShows) {
    auto hair = [](const eng::Node& avatar) {
        return std::dynamic_pointer_cast<eng::Skeleton>(avatar.child("boy_toufahou"))->bounds();
    };
    auto first = create(MALE, Value::list({100101}));
    auto second = create(MALE, Value::list({"101101"}));
    // Ids may be numbers or text, and an unknown one is passed over without stopping those after
    // it. Both costumes cover the same three layers, so 3 covers and not 6 remain.
    auto avatar = create(MALE, Value::list({100101, "no such costume", "101101"}));
    EXPECT_EQ(worn(*avatar).size(), 3u);
    // The bounds stand for the artwork. They differ between the two costumes, so they tell which
    // one is shown.
    EXPECT_EQ(hair(*avatar), hair(*second));
    EXPECT_NE(hair(*avatar), hair(*first));

    fashion_utils::resetAndReplaceFashion(*avatar, {}, MALE);
    EXPECT_THAT(worn(*avatar), IsEmpty());
    EXPECT_THAT(hidden(*avatar), IsEmpty());
}

TEST_F(AvatarTest, WhatHasNoArtworkLooksPlain) {
    auto avatar = create(FEMALE);
    fashion_utils::replacePart(*avatar, HAIR, 999, FEMALE);
    // Even style 999 puts three covers on the hair. The two calls below must leave that count at
    // 3, neither adding a cover nor taking one off.
    EXPECT_EQ(worn(*avatar).size(), 3u);
    const int jacket = 8;  // covers no layer
    fashion_utils::replacePart(*avatar, jacket, 1, FEMALE);
    fashion_utils::replacePart(*avatar, fashion_utils::Layer::BODY, 1, FEMALE);
    EXPECT_EQ(worn(*avatar).size(), 3u);
}

}  // namespace

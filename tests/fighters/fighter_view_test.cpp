// Fighters on the field: their skeletons, bars, icons and effects, the camera that shows them.
#include "app/ui/battle/battle_utils.h"
#include "app/ui/battle/camera.h"
#include "app/utils/game_const.h"
#include "engine/scene/director.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using namespace app::ui::battle;
using namespace app::BATTLE_CONST;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// One place for CAMP1 and two for CAMP2, so a third fighter of CAMP2 finds none; the test of the
// builders counts on that.
const BattleUtils::Slots SLOTS{{CAMP1, {{952, 365}}}, {CAMP2, {{382, 365}, {173, 223}}}};

class Fighters : public Toolkit {
  protected:
    // Built from a record like those of the server, so the builder is tried along with it. at("r")
    // throws if the builder made no fighter of the record.
    RolePtr fighter(const char* config = "20003", int side = CAMP1, bool monster = false) {
        const Value record = Value::map({{"config_id", config},
                                         {"is_monster", monster},
                                         {"maxhp", 100},
                                         {"hp", 100},
                                         {"index", 1},
                                         {"side", side}});
        return BattleUtils::create_mission_team_by_server(Value::map({{"r", record}}), SLOTS).at("r");
    }
    // The view is also added to the layer it was made for, so it takes part in the scene while
    // time goes by.
    eng::Ref<RoleAnimation> enter(const RolePtr& role) {
        auto view = eng::make<RoleAnimation>(role, layer(0));
        layer(0)->add(view);
        return view;
    }
    // Lets the owner's clock tick while time goes by.
    void play(RoleAnimation& view, double seconds) {
        // Each round moves the driver two steps for a thirtieth of a second and then ticks the
        // view once, as its owner would. Without the tick the view would not notice changes such
        // as isDead.
        for (double passed = 0; passed < seconds; passed += 1. / 30) {
            driver.step(2);
            view.tick();
        }
    }
};

TEST_F(Fighters, AFighterPlaysItsActionsAndStandsAgain) {
    const RolePtr role = fighter();
    auto view = enter(role);
    // Events of the skeleton and names of finished actions go into one list, so a single check
    // covers both.
    std::vector<std::string> seen;
    view->addUserEventListener(
        [&](const RolePtr&, const eng::SkeletonEvent& event) { seen.push_back(event.name); });
    view->addCompleteListener([&](const RolePtr&, const std::string& action) {
        seen.push_back(action);
        return false;
    });
    bool born = false;
    // The debut begins at once; the callback and the return to STAND come only when its action has
    // played out.
    view->birth([&] { born = true; });
    EXPECT_EQ(role->state, DEBUT);
    play(*view, 1);
    EXPECT_TRUE(born);
    EXPECT_EQ(role->state, STAND);

    role->changeState(SKILL[0], false);
    play(*view, 1.2);
    // Other entries, such as the debut, may be in the list too, and the order is left open.
    EXPECT_THAT(seen, testing::IsSupersetOf({"move", "blood", "attack"}));
    EXPECT_EQ(role->state, STAND);

    role->changeState(DEAD, false);
    play(*view, 1.5);
    EXPECT_FALSE(view->isWaitDelete()) << "nobody has called it dead";
    // The falling action being over is not enough: the view waits to be deleted only once the
    // model is marked dead, and notices that at its next tick.
    role->isDead = true;
    view->tick();
    EXPECT_TRUE(view->isWaitDelete());
}

TEST_F(Fighters, SkeletonsFaceTheOtherSide) {
    for (int side : {CAMP1, CAMP2}) {
        auto view = enter(fighter("20003", side));
        // CAMP1 stands on the right, at x 952, so its bullets must start to the left of the
        // fighter.
        const bool shootsLeft = view->getBulletPos().x < view->position().x;
        EXPECT_EQ(shootsLeft, side == CAMP1);
    }
}

TEST_F(Fighters, HitPointsFollowWhatIsShown) {
    const RolePtr role = fighter();
    auto view = enter(role);
    // The rows build on each other, starting from 100. Taking 99.7 leaves 0.3, which counts as 1;
    // 30 more stops at 0; healing 500 stops at 100. A plain 0 shows no number, a miss shows one
    // without harm, and the last blow adds two nodes while hp falls to 95.
    struct {
        double value, hp;
        int numbers;
        int type = HTP_NOR;
    } const cases[] = {{-99.7, 1, 1}, {-30, 0, 1},           {500, 100, 1},
                       {0, 100, 0},   {0, 100, 1, HTP_MISS}, {-5, 95, 2, HTP_ZHONG_JI}};
    for (const auto& one : cases) {
        const std::size_t before = view->children().size();
        view->changedCurrentHp(one.value, one.type);
        EXPECT_EQ(role->hp, one.hp) << one.value;
        EXPECT_EQ(view->children().size(), before + one.numbers) << one.value;
    }
    const std::size_t left = view->children().size();
    play(*view, 3);
    // The rows above add 1 + 1 + 1 + 0 + 1 + 2 = 6 nodes, and the view must have dropped them all.
    EXPECT_EQ(view->children().size(), left - 6) << "all of them go";
}

TEST_F(Fighters, TheNumbersOfOneMomentStandAboveEachOther) {
    auto view = enter(fighter());
    // No time passes between the blows, so the numbers would cover each other if they were not
    // moved apart.
    for (int blow = 0; blow < 3; ++blow) view->changedCurrentHp(-5);
    std::vector<float> heights;
    for (const auto& child : view->children())
        if (dynamic_cast<const eng::Skeleton*>(child.get())) heights.push_back(child->position().y);
    ASSERT_EQ(heights.size(), 3u);
    // Sorted because only the gaps count, not which blow's number stands highest.
    std::ranges::sort(heights);
    for (std::size_t i = 1; i < heights.size(); ++i) EXPECT_GT(heights[i] - heights[i - 1], 30);
}

TEST_F(Fighters, WhoFallsWhenItsBlowEndsDoesNotStandAgain) {
    const RolePtr role = fighter();
    auto view = enter(role);
    view->addCompleteListener([](const RolePtr& who, const std::string& action) {
        // The listener changes the state while the view is still finishing the skill. The view
        // must not put STAND over it afterwards.
        if (action == SKILL[0]) who->changeState(DEAD, false);
        return false;
    });
    role->changeState(SKILL[0], false);
    play(*view, 2);
    EXPECT_EQ(role->state, DEAD);
}

// Goes through the tree depth first, a node before its children, so the amounts come in the order
// in which the bars were added.
void collectBars(const eng::Node& node, std::vector<float>& amounts) {
    if (auto* bar = dynamic_cast<const eng::FillSprite*>(&node)) amounts.push_back(bar->amount());
    for (const auto& child : node.children()) collectBars(*child, amounts);
}

TEST_F(Fighters, AWoundedFighterComesWithItsWounds) {
    const RolePtr role = fighter();
    // Set before the view is made: the bars must start at 25 / 100 = 0.25 instead of running down
    // from full.
    role->hp = 25;
    std::vector<float> bars;
    collectBars(*enter(role), bars);
    EXPECT_THAT(bars, ElementsAre(0.25f, 0.25f, 0.f)) << "hit points, the bar behind them, energy";
}

TEST_F(Fighters, BuffIconsCloseUp) {
    BuffPool pool;
    auto buff = [](const std::string& id, const char* effect = "11001") {
        rules::BufferModel buff;
        buff.instantID = id;
        buff.effectID = effect;
        return buff;
    };
    // An effect id of "0" takes no place in the pool.
    EXPECT_FALSE(pool.addone(buff("none", "0")));
    for (int i = 0; i < BuffPool::m_buffMaxCount; ++i) EXPECT_TRUE(pool.addone(buff(std::to_string(i))));
    EXPECT_FALSE(pool.addone(buff("more")));
    // A full pool still takes a buff whose instance it already holds, since that needs no new
    // place.
    EXPECT_TRUE(pool.addone(buff("3"))) << "in place of its own";
    EXPECT_TRUE(pool.removeone(buff("3")));
    EXPECT_FALSE(pool.removeone(buff("3")));
    // One has been removed from the full pool, so m_buffMaxCount is 12. The x below belongs to a
    // row of 11.
    EXPECT_EQ(pool.count(), 11u);
    EXPECT_EQ(pool.position().x, -36);
}

TEST_F(Fighters, FrostStopsTheSkeleton) {
    auto view = enter(fighter());
    // A rhythm other than 1 tells whether thawing goes back to the game's speed or merely to 1. It
    // is shared, so the last line sets it back.
    game_switches().global_rhythm = 1.5;
    view->buffStateChange(true, BUFFER_FROZEN);
    EXPECT_EQ(view->getTimeScale(), 0);
    view->buffStateChange(false, BUFFER_FROZEN);
    EXPECT_EQ(view->getTimeScale(), 1.5);
    game_switches().global_rhythm = 1;
}

TEST_F(Fighters, EffectsGoWhenTheyAreOver) {
    auto view = enter(fighter());
    const EffectPtr once = BattleUtils::createEffect("11001"), stays = BattleUtils::createEffect("12001");
    EXPECT_TRUE(view->addEffect(once));
    EXPECT_TRUE(view->addEffect(stays));
    play(*view, 3);
    // An effect that plays once removes itself, which is why removing it again finds nothing. The
    // other one waits until it is told to go.
    EXPECT_TRUE(once->actionEnd);
    EXPECT_FALSE(view->removeEffect(once));
    EXPECT_EQ(stays->state, BF_ACT_WAIT);
    stays->changeState(BF_ACT_REMOVE, false);
    play(*view, 1);
    EXPECT_FALSE(view->removeEffect(stays));
    EXPECT_FALSE(view->addEffect(BattleUtils::createEffect("unknown")));
}

TEST_F(Fighters, BuildersFollowTheRecords) {
    // The records leave things out on purpose: the first has neither hp nor maxhp and gets 9527,
    // the second has only maxhp and starts full with 50. Side -1 fills the places of CAMP2 in
    // order.
    const Value team = Value::list(
        {Value::map({{"id", "a"}, {"cid", "20003"}, {"side", -1}}),
         Value::map({{"id", "b"}, {"cid", "100111"}, {"is_monster", true}, {"side", -1}, {"maxhp", 50}}),
         Value::map({{"id", "c"}, {"cid", "20003"}, {"side", -1}, {"hp", 5}})});
    const auto roles = BattleUtils::create_pvp_team_by_server(team, SLOTS);
    ASSERT_EQ(roles.size(), 3u);
    EXPECT_EQ(roles[0]->hp, 9527);
    EXPECT_EQ(roles[0]->jsonName, "battle_ali");
    EXPECT_EQ(roles[1]->hp, 50);
    EXPECT_EQ(roles[1]->jsonName, "battle_xiaoguai1");
    EXPECT_EQ(roles[1]->getPosition(), (eng::Vec2{173, 223}));
    EXPECT_EQ(roles[2]->x, -350) << "no slot is left";

    const RolePtr monster = BattleUtils::create_monster_by_id("100111");
    EXPECT_EQ(monster->index, "100111-0");
    // Without a record the hit points come from the configuration, not the 50 given above.
    EXPECT_EQ(monster->hp, 450);

    // The angle has the opposite sign of the usual one: up is -90, down is 90. Straight left must
    // give -180, not 180.
    struct {
        eng::Vec2 to;
        float angle;
    } const ways[] = {{{10, 0}, 0}, {{0, 10}, -90}, {{0, -10}, 90}, {{-10, 0}, -180}};
    for (const auto& way : ways) EXPECT_FLOAT_EQ(BattleUtils::getBulletAngle({}, way.to), way.angle);
}

TEST_F(Fighters, TheCameraFramesCasterAndTargets) {
    const RolePtr caster = fighter(), near = fighter("20003", CAMP2), friendly = fighter(), last = fighter();
    near->setPosition({173, 223});
    last->setPosition({1161, 223});
    // Keyed by the bare address of the model; the camera asks by reference and has to be given the
    // view of that very fighter.
    std::map<const RoleModel*, eng::Ref<RoleAnimation>> views;
    for (const RolePtr& role : {caster, near, friendly, last}) views[role.get()] = enter(role);
    auto field = eng::make<eng::Node>();
    field->setSize({1334, 750});
    // Anchored in its middle and placed at the middle of 1334 by 750, so scaling the field keeps
    // the centre in place.
    field->setAnchor({0.5f, 0.5f});
    field->setPosition(667, 375);
    eng::context().director->scene()->add(field);

    Camera camera;
    camera.init(field, [&](const RoleModel& role) { return views[&role].get(); });
    const Camera::Frame frame = camera.getFightMinBoundingBox(*caster, {near});
    // The box spans both positions, with 208 added left and right, 115 below and 276 above, which
    // makes it 1195 wide and 533 high.
    EXPECT_EQ(frame.box, (eng::Rect{173 - 208, 223 - 115, 952 - 173 + 416, 365 - 223 + 276 + 115}));
    // The tighter direction decides: 1334 / 1195 = 1.116, while the height would allow 750 / 533 =
    // 1.407. For the last fighter the width is 1404, and 1334 / 1404 gives 0.95.
    EXPECT_NEAR(frame.scale, 1.116, 0.001);
    EXPECT_NEAR(camera.getFightMinBoundingBox(*last, {near}).scale, 0.95, 0.001) << "a step back shows both";

    int calls = 0;
    camera.cameraFocus(*caster, {friendly}, [&] { ++calls; });
    // Checked without a wait: the callback comes during the call, as no camera move has to end
    // first.
    EXPECT_EQ(calls, 1) << "nothing to be framed on the own side";
    camera.cameraFocus(*caster, {near}, [&] { ++calls; });
    driver.wait(1.5);
    EXPECT_EQ(calls, 2);
    // Once the move is over, the middle of the box must lie in the middle of the screen.
    const eng::Vec2 middle = field->toWorld().apply(frame.box.centre());
    EXPECT_NEAR(middle.x, 667, 0.1);
    EXPECT_NEAR(middle.y, 375, 0.1);
    // Kept while the camera is close, to show that the next call neither moves it on nor sends it
    // back.
    const eng::Vec2 close = field->position();
    camera.cameraFocus(*caster, {friendly}, [&] { ++calls; });
    EXPECT_EQ(calls, 3);
    driver.wait(0.7);
    EXPECT_EQ(field->position(), close) << "a skill on the own side leaves the camera where it is";
    camera.resetCamera([&] { ++calls; });
    driver.wait(0.7);
    EXPECT_EQ(calls, 4);
}

}  // namespace

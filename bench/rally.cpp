// The battlefield of a large rally: sixty fighters a side, all of them moving.
#include "app/rules/battle/rally_queue.h"
#include "app/ui/battle/battle_utils.h"
#include "app/ui/battle_ga_pvp/field.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/packages.h"
#include "tools/drive/client_driver.h"

namespace {

using namespace app::ui::battle_ga_pvp;
using app::Value;

constexpr int FIGHTERS = 60;

// Builds a whole side from server-like records. Ids run up from camp * 100, so camp 1 gets 100 to
// 159 and camp -1 gets -100 to -41, and none is shared between the sides. The eight characters
// take turns, fighter 8 being the same as fighter 0, and only fighter 0 leads.
Team teamOf(int camp) {
    const char* const characters[] = {"20001", "20002", "20003", "20004", "30001", "30002", "40001", "50003"};
    Value records = Value::list();
    for (int i = 0; i < FIGHTERS; ++i)
        records.push(Value::map({{"id", camp * 100 + i},
                                 {"cid", characters[static_cast<std::size_t>(i) % std::size(characters)]},
                                 {"side", camp},
                                 {"is_leader", i == 0}}));
    app::rules::RallyQueue queue(camp, {667, 375});
    return app::ui::battle::BattleUtils::create_pvp_team_by_server(records, {{camp, queue.places()}});
}

}  // namespace

int main() {
    bench::fillPixelsApart();
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50});
    client.signIn();
    client.open("unit_test");
    client.wait(1);
    // The package is held before anything is created from it.
    eng::context().packages->hold("ui/BattleMPVP");
    auto screen = eng::context().packages->create("BattleMPVP", "Main");
    auto corner = eng::make<eng::Node>();  // layouts count from the upper left
    corner->setPosition(0, eng::context().director->size().height);
    corner->add(screen);
    eng::context().director->scene()->add(corner);
    Field field(*screen->get<eng::Component>("battleField"),
                {[](const auto&, const auto&) {}, [](const auto&, const auto&) {}});
    field.setEnds(-4500, 6000);
    // Both camps go through the same steps: the roles of a team are created on the field first,
    // then the team is connected.
    for (int camp : {1, -1}) {
        const Team team = teamOf(camp);
        for (const RolePtr& role : team) field.createSingleRole(role, Field::Ally);
        field.connectTeam(team);
    }
    // The middle of the two ends set above: (-4500 + 6000) / 2 = 750.
    field.lookAt(750);
    client.wait(1);
    return bench::run({{.name = "drawn frame of a rally, 60 fighters a side",
                        .ours =
                            [&] {
                                // The limit covers all three together: the engine's step, the
                                // field's own tick and the drawing.
                                client.engine().step();
                                field.tick();
                                eng::context().director->draw();
                            },
                        .limit = 360e-6}});
}

// What a new player is given for nothing on the first steps: a face and a companion.
#include "app/rules/contains.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/characters.h"

namespace dev {

namespace {

// No other character can be had through character_guide_call.
constexpr std::string_view COMPANIONS[] = {"40004", "40009", "40010", "40011"};

// Kept with the player, so that the free companion is given once.
struct FirstSteps {
    bool hasCompanion = false;
};

bool isFirstLook(const std::string& id) { return id.size() == 5 && id.starts_with("90"); }

// The costumes are stored under keys of their own and not by design, hence the search through all
// of them.
bool ownsCostume(const Player& player, const std::string& id) {
    for (const auto& [key, costume] : player.fashion.entries())
        if (costume.text("config_id") == id) return true;
    return false;
}

}  // namespace

// A face takes the place of the one that is worn.
Answer api::add_and_equip_guide_fashion(World& world, Player& player, const Value& args) {
    const std::string id = args.text("fashion_id");
    const auto& designs = world.table("fashion_detail");
    // The pattern of the id keeps other costumes from being had for nothing, and the table must
    // know the design as well.
    if (!isFirstLook(id) || designs[id].isNone()) return wrongArguments();
    // A face that is owned already is just put on, so calling again gives no second one.
    if (!ownsCostume(player, id)) give(world, player, listOf(Goods::Costume, id, 1));
    for (const auto& [key, costume] : player.fashion.entries()) {
        Value record = costume;
        const std::string worn = record.text("config_id");
        // Costumes of the same sort are taken off and the chosen one is put on; those of other
        // sorts keep their status.
        if (designs[worn]["sort"].integer() == designs[id]["sort"].integer())
            record.set("status", worn == id ? 1 : 0);
    }
    return player.fashion;
}

Answer api::character_guide_call(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    if (!app::rules::contains(COMPANIONS, id)) return wrongArguments();
    // Reads the old mark and sets it in one step. The id was checked before, so a wrong one
    // doesn't use up the gift.
    if (std::exchange(player.part<FirstSteps>().hasCompanion, true)) return refuse(126, "已经邀请过道灵了");
    addCharacter(world, player, id);
    return {};
}

}  // namespace dev

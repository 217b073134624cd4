/*
 * Turns a player's possessions and progress into data and puts such data back. One list of names
 * and fields serves both ways: belongingsOf sends each field through `written`, giveBack through
 * `read`. Campaign stars and mails with unclaimed rewards go beside the list, since they need
 * steps of their own. After reading, giveBack works out the characters anew and then brings
 * unfinished work in the town to its end.
 */
#include "devserver/world/players/belongings.h"

#include <algorithm>
#include <concepts>

#include "app/rules/building_kinds.h"
#include "app/rules/hot_spring.h"
#include "app/rules/mail_rewards.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/builders.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/hot_spring.h"
#include "devserver/world/town/research.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

// The one list of what is kept: `field` gets each thing with the name that it has in the data.
void forEach(Player& player, const auto& field) {
    // These names are keys in stored data. Under a changed name the old entry isn't found, and
    // giveBack then passes over the field.
    field("status", player.status);
    field("characters", player.characters);
    field("items", player.packages);
    field("equips", player.equips);
    field("buildings", player.buildings);
    field("costumes", player.fashion);
    field("guide", player.guide);

    Builders& builders = player.part<Builders>();
    field("builders", builders.owned);
    field("builder_until", builders.hiredUntil);

    Research& research = player.part<Research>();
    field("technologies", research.levels);
    field("research", research.running);
    field("research_seconds", research.seconds);
    field("research_until", research.endTime);

    Tasks& tasks = player.part<Tasks>();
    field("main_task", tasks.main);
    field("side_tasks", tasks.side);
    field("deeds", tasks.deeds);

    Scouts& scouts = player.part<Scouts>();
    field("explored", scouts.explored);
    field("blocks", scouts.blocks);
    field("boxes", scouts.boxes);

    Office& office = officeOf(player);
    field("office", office.level);
    field("title", office.title);

    // Teams count from 1, so the keys run from "team_1" and "leader_1".
    for (int number = 1; number <= MOST_TEAMS; ++number) {
        Team& team = *teamOf(player, number);
        field("team_" + std::to_string(number), team.cards);
        field("leader_" + std::to_string(number), team.leader);
    }
}

template <class T>
Value written(const T& kept) {
    // Whatever a Value can be made from is passed on without a clone, so the result may share
    // contents with the player.
    if constexpr (std::constructible_from<Value, T>) {
        return kept;
    } else {
        // Only maps have a mapped_type. They become maps with their keys, while lists and sets
        // both become lists; the elements go through `written` again, which covers nested
        // containers.
        constexpr bool byKey = requires { typename T::mapped_type; };
        Value all = byKey ? Value::map() : Value::list();
        for (const auto& one : kept)
            if constexpr (byKey)
                all.set(one.first, written(one.second));
            else
                all.push(written(one));
        return all;
    }
}

// What a map doesn't tell stays: it is new in today's rules.
void read(const Value& from, Value& into) { into.merge(from.clone()); }
void read(const Value& from, std::string& into) { into = from.text(); }
void read(const Value& from, eng::Arithmetic auto& into) {
    into = static_cast<std::remove_reference_t<decltype(into)>>(from.num());
}
// Maps of numbers keep entries that the data lacks: {a: 1, b: 1} reading {a: 3} ends as {a: 3, b:
// 1}. Other maps are emptied first.
template <class Key, class T>
void read(const Value& from, std::map<Key, T>& into) {
    if constexpr (!std::is_arithmetic_v<T>) into.clear();  // deeds, which are there once they were done
    for (const auto& [name, value] : from.entries()) {
        Key key;
        // The key is converted by the overload for its own type, just as the value is.
        read(name.toText(), key);
        read(value, into[key]);
    }
}
void read(const Value& from, auto& into) {  // a list or a set
    into.clear();
    // Inserting at the end fits both kinds: a list keeps the order of the data, and a set takes
    // the position as a mere hint.
    for (const Value& one : from.items()) into.insert(into.end(), one.text());
}

// A digit for each chapter, as beginCampaign takes them.
std::string starsOf(Player& player) {
    // Chapters with 2, 3 and 1 stars give "231". One character per chapter holds only while a star
    // count stays within 0 to 9.
    std::string stars;
    for (const auto& [id, chapter] : player.part<Campaign>().passed)
        stars += static_cast<char>('0' + chapter.star);
    return stars;
}

// What was going on in the town comes to its end: at its time, or now where that is simpler.
void endWork(World& world, Player& player) {
    for (const auto& [id, building] : player.buildings.entries())
        if (building.integer("status") == 1) hastenBuilding(world, player, building, 0);
    // All that is still queued in the workshop counts as done at once. `material` shares its
    // contents with the building's record, so emptying `seq` changes the building; without that
    // the products would be queued and done at the same time.
    if (Value material = buildingOf(player, app::buildings::KIND_WORKSHOP)["material"]; material.isMap()) {
        for (const Value& product : material["seq"].items()) Value(material["done"]).push(product);
        material.set("seq", Value::list());
    }
    // Baths aren't among the stored fields, only the characters' status is. They are therefore
    // made anew from it, each with the whole vigour that its character lacks, and then fetched
    // together.
    auto& baths = player.part<HotSpring>().baths;
    baths.clear();
    for (const auto& [id, character] : player.characters.entries())
        if (character.integer("status") == app::rules::IN_TREATMENT)
            baths[id.toText()] = {.amount = static_cast<double>(missingVigour(player, id.toText()))};
    if (!baths.empty()) fetchBathers(world, player);
}

}  // namespace

Value belongingsOf(Player& player) {
    Value all = Value::map({{"chapters", starsOf(player)}});
    forEach(player, [&](const std::string& name, const auto& kept) { all.set(name, written(kept)); });
    Value rewards = Value::list();
    // Only mails with something left to claim are kept; giveBack replaces just these and leaves
    // the player's other mails alone.
    for (const Value& mail : player.part<Mailbox>().mails)
        if (app::rules::hasUnclaimed(mail)) rewards.push(mail);
    all.set("rewards", rewards);
    return all;
}

bool giveBack(World& world, Player& player, const Value& belongings) {
    // Both sides are compared as JSON text. If they agree, nothing is touched and the answer is
    // false.
    if (eng::writeJson(belongingsOf(player)) == eng::writeJson(belongings)) return false;
    // Reading a Value merges, so goods that the player has now but the data lacks would otherwise
    // stay. Status, buildings and guide aren't emptied, which lets entries survive that are new
    // since the data was written.
    for (Value* owned : {&player.characters, &player.packages, &player.equips, &player.fashion})
        *owned = Value::map();
    // Has to be taken before the status is read, which brings the alliance id of the old data.
    const std::int64_t alliance = player.alliance();
    forEach(player, [&](const std::string& name, auto& kept) {
        if (belongings.has(name)) read(belongings[name], kept);
    });
    if (player.alliance() != 0 && allianceOf(world, player.alliance()).isNone())
        player.status.set("guild_id", alliance);  // it has got another id
    if (starsOf(player) != belongings.text("chapters")) beginCampaign(player, belongings.text("chapters"));
    auto& mails = player.part<Mailbox>().mails;
    // The present unclaimed mails go first, or those from the data would come on top of them and
    // could be claimed twice.
    std::erase_if(mails, app::rules::hasUnclaimed);
    for (const Value& mail : belongings["rewards"].items()) mails.push_back(mail.clone());
    // Newest first; mails of the same time keep their order.
    std::ranges::stable_sort(mails, std::greater(), [](const Value& mail) { return mail.num("ts"); });
    // Comes after the whole list is read, because realms depend on the technologies. endWork
    // follows, as it asks for the vigour that characters lack.
    for (const auto& [id, character] : player.characters.entries())
        refreshCharacter(world, player, id.toText());  // by today's tables
    endWork(world, player);
    return true;
}

}  // namespace dev

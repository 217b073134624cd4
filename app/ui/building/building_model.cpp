/*
 * Holds one entry for each function building of a screen and keeps it in line with the server's
 * records. The constructor fills in what the tables know; updateBuildData() then adds level, times
 * and production from a record. Entries are shared pointers, so whoever holds one sees the later
 * changes. For the workshop, readWorkshop() works out from a queue what is done and what is still
 * being made.
 */
#include "app/ui/building/building_model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/toast.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"
#include "app/vo/tech_data.h"
#include "engine/base/text.h"

namespace app::ui::building {

namespace {

constexpr std::size_t NAME_BYTES = 9;  // three Chinese characters

// Gathers the level range from all rows of the kind: rows 0 to 20 give minlv 0, maxlv 20 and
// needlvup. Without a row the entry keeps maxlv 0 and an empty title.
BuildingRef makeEntry(int kind) {
    auto entry = std::make_shared<BuildingEntry>();
    entry->config_id = kind;
    entry->visible = kind != buildings::KIND_ARENA && kind != buildings::KIND_PAINTINGS;
    for (const config::BuildLv& row : config_tables->all<config::BuildLv>()) {
        if (row.bid != kind) continue;
        entry->title = row.name;
        entry->story = row.story;
        entry->minlv = std::min(entry->minlv, row.level);
        entry->maxlv = std::max(entry->maxlv, row.level);
        entry->needlvup = entry->needlvup || row.level == 0;
    }
    return entry;
}

// Level 0 alone does not tell whether the building can be unlocked; that depends on the conditions
// of level 1.
BuildingEntry::Status statusOf(int kind, int level) {
    if (level >= 1) return BuildingEntry::Status::Built;
    return buildings::canReach(kind, 1) ? BuildingEntry::Status::CanUnlock : BuildingEntry::Status::Locked;
}

// The record tells of it before the player has seen a technology.
std::optional<Production> runningResearch(const Value& sent) {
    TechData& tech = *game_data->player->techData;
    // What the technology data already knows is not overwritten; the record only fills the gap.
    if (tech.getUpgradingTechInfo().config_id.empty() && !sent.empty()) tech.setUpgradingTech(sent);
    if (!tech.hasUpgradingTech()) return std::nullopt;
    const Research& research = tech.getUpgradingTechInfo();
    return Production{research.endtime, research.totaltime, research.name, research.icon};
}

Production productionOf(const Value& job, std::int64_t ends) {
    Production running{.endtime = ends, .totaltime = job.integer("time"_k)};
    // An item missing from the table leaves name and icon empty, and the text is then just the
    // number, such as "x10".
    if (const auto* item = config_tables->find<config::Item>(job.text("config_id"_k))) {
        running.name = eng::cutToBytes(item->name, NAME_BYTES);
        running.icon = item->icon;
    }
    running.name += "x" + std::to_string(job.integer("num"_k, 10));
    return running;
}

}  // namespace

BuildingModel::BuildingModel(std::initializer_list<int> kinds) {
    for (int kind : kinds) {
        // A kind listed several times gets ascending sorts: three times the same kind gives 1, 2
        // and 3. The entry is added only after the search, so it does not find itself.
        BuildingRef entry = makeEntry(kind);
        while (getBuildDataById(kind, entry->sort)) ++entry->sort;
        func_cfg.push_back(entry);
    }
}

BuildingRef BuildingModel::getBuildDataById(int kind, int sort) const {
    auto found = std::ranges::find_if(
        func_cfg, [&](const auto& entry) { return entry->config_id == kind && entry->sort == sort; });
    return found == func_cfg.end() ? nullptr : *found;
}

BuildingRef BuildingModel::updateBuildData(const Value& record) {
    const int kind = record.integer("config_id"_k);
    // Only farms are told apart by the record's sort; all other kinds are looked up as number 1.
    const bool several = kind == buildings::KIND_FARM;
    auto entry = getBuildDataById(kind, several ? static_cast<int>(record.integer("sort"_k)) : 1);
    // This screen may not show the building at all, so callers have to expect null.
    if (!entry) return nullptr;
    entry->id = record["id"_k];
    entry->level = record.integer("level"_k);
    entry->lefttime = record.integer("lefttime"_k);
    entry->totaltime = static_cast<std::int64_t>(buildings::stepSeconds(record));
    // The entry lives on from record to record, so old kinds of help must go before the new ones
    // are added.
    entry->can_help.clear();
    for (const Value& help : record["can_help"_k].items()) entry->can_help.push_back(help.integer());
    entry->status = statusOf(kind, entry->level);
    entry->soak_over = record.boolean("soak_over"_k);
    if (kind == buildings::KIND_SCIENCE) entry->children = runningResearch(record["pti"_k]);

    // A record without "material" says nothing about the workshop's work, so what is known of it
    // stays.
    if (kind == buildings::KIND_WORKSHOP && record.has("material"_k)) {
        Workshop workshop = readWorkshop(record["material"_k], game_data->getServerTime());
        entry->children = std::move(workshop.running);
        entry->build_rewards = std::move(workshop.done);
    }
    return entry;
}

void BuildingModel::askForHelp(BuildingEntry& entry) {
    for (int kind : entry.can_help)
        getNetData("guild_help_request", Value::map({{"target_type", kind}, {"target_id", entry.id}}),
                   [](const Value&) { addMoveTips(_("alliance_cooperation_requested")); });
    // Marks the record as well, while clearing can_help below changes only this entry. Asking
    // again then sends nothing.
    game_data->setBuildingHelpedByBid(entry.id);
    entry.can_help.clear();
}

void BuildingModel::loadRedDots() { getNetData("check_main_town_badge"); }

// Replays the queue up to the given time, so jobs that have ended since the server wrote it count
// as done.
Workshop readWorkshop(const Value& material, std::int64_t serverTime) {
    Workshop workshop;
    auto addDone = [&](const Value& job) {
        workshop.done.push_back({rules::GOODS_TYPE::TYPE_ITEM, job.integer("config_id"_k), 1});
    };
    for (const Value& job : material["done"_k].items()) addDone(job);
    // With no time left nothing is running, and only the finished goods are returned.
    if (material.integer("lefttime"_k) <= 0) return workshop;

    std::int64_t begins = 0, ends = material.integer("endtime"_k);
    for (const Value& job : material["seq"_k].items()) {
        // "endtime" belongs to the first job; each later one ends its own duration after the one
        // before. With an end at 100, jobs of 60 and a server time of 170, the ends are 100, 160
        // and 220: two are done, the third runs.
        if (begins != 0) ends = begins + job.integer("time"_k);
        // The first job that ends later is the running one; those behind it have not begun and are
        // left out.
        if (ends > serverTime) {
            workshop.running = productionOf(job, ends);
            break;
        }
        addDone(job);
        begins = ends;
    }
    return workshop;
}

}  // namespace app::ui::building

// The design tables: loading all of them, the memory they take, and a field read by name against a plain
// struct.

#include <malloc.h>

#include <cstdio>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/utils/string_config.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/store/files.h"

namespace {

using namespace app;

// Asks for each table by name and drops the answer; what stays in memory is up to the tables
// object passed in.
void loadAll(ConfigTables& tables) {
    for (const std::string& name : game_config_field::names()) tables.get(TableName(name));
}

// Takes the growth of the allocated heap while the shared tables load, in millions of bytes. It
// must run before anything else reads these tables, or their memory would already be in the first
// reading and the growth come out too small. Exactly 17 MB still counts as met.
bool fitsInMemory() {
    constexpr double AIM = 17;
    const std::size_t before = mallinfo2().uordblks;
    loadAll(*config_tables);
    const double megabytes = static_cast<double>(mallinfo2().uordblks - before) / 1e6;
    std::printf("%-44s ours %6.1f MB  aim %.0f MB  %s\n", "all tables in memory", megabytes, AIM,
                megabytes <= AIM ? "met" : "MISSED");
    return megabytes <= AIM;
}

}  // namespace

int main() {
    // The context keeps only a pointer to this local, so it has to live as long as tables are
    // read.
    eng::Files files("/nowhere", {"."}, "res/");
    eng::context().files = &files;
    string_config.set(std::make_shared<StringConfig>());
    config_tables.set(std::make_shared<ConfigTables>());
    const bool small = fitsInMemory();

    const Table& rows = getTableConfig("item");
    // Made after the memory was measured, so the structs don't count towards it.
    const auto& structs = config_tables->all<config::Item>();
    const int failed = bench::run({
        {
            .name = "all tables from their files",
            .ours =
                [] {
                    // A new object for each run: the shared one has been loaded above and would
                    // not show the cost of loading.
                    ConfigTables tables;
                    loadAll(tables);
                },
            .limit = 0.011,
        },
        {
            .name = "rows of one quality, by field name",
            .ours =
                [&] {
                    int found = 0;
                    // The comparison adds 1 or 0. The yardstick counts by the same condition over
                    // the structs, so the two loops differ only in how they reach the field.
                    for (Row row : rows) found += row["quality"_k].num() == 3;
                    bench::keep(found);
                },
            .yardstick =
                [&] {
                    int found = 0;
                    for (const config::Item& item : structs) found += item.quality == 3;
                    bench::keep(found);
                },
            .aim = 6,
            .steps = static_cast<int>(rows.size()),
        },
        {
            .name = "rows of one icon, by field name",
            .ours =
                [&] {
                    int found = 0;
                    for (Row row : rows) found += row["icon"_k].view() == "icon_item_301";
                    bench::keep(found);
                },
            .yardstick =
                [&] {
                    int found = 0;
                    for (const config::Item& item : structs) found += item.icon == "icon_item_301";
                    bench::keep(found);
                },
            .aim = 2.5,
            .steps = static_cast<int>(rows.size()),
        },
    });
    // Too much memory fails the bench with 1 whatever the timings say; otherwise their result
    // decides.
    return small ? failed : 1;
}

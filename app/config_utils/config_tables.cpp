/*
 * Reads design tables from their JSON files when they are first asked for and keeps them in slots.
 * ConfigTables::get finds the slot, and if it is empty runs load and then translate before it
 * stores the table. The functions of game_config_field look only at the files in the folder and
 * load nothing.
 */
#include "app/config_utils/config_tables.h"

#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/store/files.h"

namespace app {

namespace {

constexpr std::string_view FOLDER = "config/", ENDING = ".json";

// Fields whose texts a language table may translate.
struct Translated {
    std::string_view table;
    const char* field;
};
constexpr Translated Local_Fields[] = {{"mine", "name"}, {"npc", "name"}, {"character_detail", "name"}};

// By language code. The game ships none of these tables.
constexpr const char* Locale_ConfigNames[] = {"lg_EN", "lg_CN", "lg_TW"};

std::string fileOf(std::string_view name) { return std::string(FOLDER).append(name).append(ENDING); }

eng::Expected<Table> read(std::string_view name) {
    // A file that can't be read and one that can't be parsed both end as an error, which load logs
    // and turns into an empty table.
    auto file = eng::context().files->readJson(fileOf(name));
    return file ? Table::read(*file) : eng::Error{file.error()};
}

Table load(std::string_view name) {
    auto table = read(name);
    if (table) return std::move(*table);
    log::warning("找不到配置文件:%s", {name});
    log::info("%s", {table.error()});
    return {};
}

void translate(Table& table) {
    // The language table comes straight from load, not through get, so it takes no slot. The
    // language code is an index into Locale_ConfigNames and must be 0 to 2.
    for (const Translated& entry : Local_Fields)
        if (entry.table == table.name())
            table.translate(entry.field, load(Locale_ConfigNames[string_config->getLanguageCode()]));
}

}  // namespace

const Table& ConfigTables::get(TableName name) {
    static const Table none;
    auto& kept = slotOf(name).table;
    if (!kept) {
        Table table = load(name.text());
        // Leaves the slot unfilled, so a file that has no rows is also read again at each call.
        if (table.empty()) return none;
        translate(table);
        kept = std::make_unique<const Table>(std::move(table));
    }
    return *kept;
}

void ConfigTables::clearConfigCache() {
    // The old slots are moved aside, not destroyed, because references handed out earlier point
    // into their tables. The new vector needs its full size at once, as slotOf indexes it modulo
    // SLOTS.
    m_former.push_back(std::exchange(m_slots, std::vector<Slot>(SLOTS)));
}

std::vector<std::string> game_config_field::names() {
    std::vector<std::string> names;
    for (const std::string& file : eng::context().files->list(FOLDER))
        if (file.ends_with(ENDING)) names.push_back(file.substr(0, file.size() - ENDING.size()));
    return names;
}

bool game_config_field::has(std::string_view name) { return eng::context().files->exists(fileOf(name)); }

}  // namespace app

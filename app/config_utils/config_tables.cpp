#include "app/config_utils/config_tables.h"

#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/store/files.h"

namespace app {

namespace {

// Fields whose texts a language table may translate.
struct Translated {
    TableName table;
    const char* field;
};
constexpr Translated Local_Fields[] = {{"mine", "name"}, {"npc", "name"}, {"character_detail", "name"}};

// By language code. The game ships none of these tables.
constexpr const char* Locale_ConfigNames[] = {"lg_EN", "lg_CN", "lg_TW"};

eng::Expected<Table> read(const std::string& name) {
    auto file = eng::context().files->readJson("config/" + name + ".json");
    return file ? Table::read(*file) : eng::Error{file.error()};
}

Table load(const std::string& name) {
    auto table = read(name);
    if (table) return std::move(*table);
    log::warning("找不到配置文件:%s", {name});
    log::info("%s", {table.error()});
    return {};
}

void translate(Table& table) {
    for (const Translated& entry : Local_Fields)
        if (entry.table.text() == table.name())
            table.translate(entry.field, load(Locale_ConfigNames[string_config->getLanguageCode()]));
}

}  // namespace

const Table& ConfigTables::get(TableName name) {
    static const Table none;
    auto& kept = m_tables[name.index()];
    if (!kept) {
        Table table = load(std::string(name.text()));
        if (table.empty()) return none;
        translate(table);
        kept = std::make_unique<const Table>(std::move(table));
    }
    return *kept;
}

void ConfigTables::clearConfigCache() {
    std::ranges::move(m_tables, std::back_inserter(m_formerTables));
    std::ranges::move(m_records, std::back_inserter(m_formerRecords));
}

}  // namespace app

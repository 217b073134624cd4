#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table.h"
#include "app/config_utils/table_name.h"
#include "app/game_context.h"

namespace app {

// The design tables of res/config, each read on first use and kept until the next hot update.
class ConfigTables {
  public:
    // A table that can't be read gives a warning and is empty; the next call tries again.
    const Table& get(TableName name);

    // Rows as structs, for tables that carry rules; the structs stand beside this file. All rows in their
    // order, or the one of a key: config_tables->find<config::Item>("101").
    template <class Record>
    const std::vector<Record>& all();
    template <class Record>
    const Record* find(std::string_view key) {
        const Table& table = get(Record::TABLE);  // first: its keys exist once it is read
        auto existing = Key::existing(key);
        auto place = existing ? table.placeOf(*existing) : std::nullopt;
        return place ? &all<Record>()[*place] : nullptr;
    }

    // The next call of each table reads its file again. Rows and records that are in use stay valid.
    void clearConfigCache();

  private:
    struct Slot {
        std::uint64_t name = 0;
        std::unique_ptr<const Table> table;
        std::shared_ptr<void> records;
    };
    // Where the name's number says, or behind it. There are many more slots than names.
    Slot& slotOf(TableName name) {
        std::size_t at = name.number() % SLOTS;
        while (m_slots[at].name && m_slots[at].name != name.number()) at = (at + 1) % SLOTS;
        m_slots[at].name = name.number();
        return m_slots[at];
    }

    static constexpr std::size_t SLOTS = 1024;
    std::vector<Slot> m_slots = std::vector<Slot>(SLOTS);
    std::vector<std::vector<Slot>> m_former;
};

// The registry of all design tables: the files of res/config.
namespace game_config_field {
std::vector<std::string> names();
bool has(std::string_view name);
}  // namespace game_config_field

inline const Table& getTableConfig(TableName name) { return config_tables->get(name); }

template <class Record>
const std::vector<Record>& ConfigTables::all() {
    static const std::vector<Record> none;
    const Table& table = get(Record::TABLE);
    if (table.empty()) return none;
    auto& kept = slotOf(Record::TABLE).records;
    if (!kept) {
        auto records = std::make_shared<std::vector<Record>>();
        records->reserve(table.size());
        for (Row row : table) records->emplace_back().read(config::RecordReader(table, row));
        kept = std::move(records);
    }
    return *static_cast<const std::vector<Record>*>(kept.get());
}

}  // namespace app

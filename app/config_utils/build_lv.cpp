/*
 * Turns a row of the building-level table into a BuildLv, with the text that lists its required
 * buildings parsed into gates.
 */
#include "app/config_utils/build_lv.h"

#include "engine/base/text.h"

namespace app::config {

std::vector<BuildGate> BuildGate::readList(std::string_view text) {
    std::vector<BuildGate> gates;
    for (std::string_view item : eng::split(text, ",")) {
        std::size_t hyphen = item.find('-');
        // An item without a hyphen is skipped, so "11-2,0" leaves the one gate {11, 2}. A half
        // that is no whole number counts as 0.
        if (hyphen == item.npos) continue;
        gates.push_back({static_cast<int>(eng::parseWhole(item.substr(0, hyphen)).value_or(0)),
                         static_cast<int>(eng::parseWhole(item.substr(hyphen + 1)).value_or(0))});
    }
    return gates;
}

void BuildLv::read(const RecordReader& field) {
    // The cell is text, so it goes into a local first and is parsed after the reader has filled
    // it.
    std::string gates;
    id = field.key();
    field("bid", bid);
    field("level", level);
    field("name", name);
    field("story", story);
    field("des", des);
    field("effect", effect);
    field("combat", combat);
    field("build_id", gates);
    field("need_item", need_item);
    field("need_time", need_time);
    build_id = BuildGate::readList(gates);
}

}  // namespace app::config

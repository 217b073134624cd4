#pragma once

#include <string>
#include <string_view>

#include "app/game_context.h"
#include "engine/ui/markup.h"

// Mails as the server keeps them. Each says its category, the tab it belongs to, and its kind.
namespace app::ui::mail {

inline const Value& recordOf(const Value& item) { return item["email"_k]["msg"_k]; }
inline int categoryOf(const Value& record) { return record.integer("category"_k); }
inline int kindOf(const Value& record) { return record.integer("subcategory"_k); }
bool isFight(const Value& record);
inline bool isRead(const Value& record) { return record.integer("st"_k) != 0; }

int positionOf(const Value& items, const Value& item);  // of the same mail, or -1

Value bodyOf(const Value& record);  // what a report tells; a map without anything for a player's mail

// What the mail says: a player's own words, or the kind's template filled from the report.
eng::Markup textOf(const Value& record);

// {key} by the value of that key, which is no mark-up whatever it holds.
std::string fillTemplate(std::string_view text, const Value& body);
std::string truncatMenuMsg(std::string_view subject);  // as much of its first line as a list shows

}  // namespace app::ui::mail

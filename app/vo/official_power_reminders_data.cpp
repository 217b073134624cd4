/*
 * Sorts the server's reminders by kind and prepares what a screen needs of each: texts, icon and
 * latest end. init() rebuilds the whole result from the raw list, which it keeps so that
 * updateData() can run it again. The texts name the penalty, which is put together from the design
 * tables.
 */
#include "app/vo/official_power_reminders_data.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/utils/string_config.h"

namespace app {

namespace {

// By the server's type: the kind on the screen and the penalty that it brings.
struct Kind {
    int type;
    int id;
    // Key of the row in the table `official_power`.
    int penalty;
};
constexpr Kind KINDS[] = {{4, 1, 1}, {6, 2, 2}, {8, 3, 3}, {10, 4, 4}};

}  // namespace

void OfficialPowerRemindersData::init(const Value& reminders) {
    reminderBackendData = reminders;
    reminderData = Value::list();
    for (const Kind& kind : KINDS) {
        Value list = Value::list();
        for (Value reminder : reminders.items()) {
            if (reminder.num("type"_k) != kind.type) continue;
            std::string text = "official_power_reminder_type_" + std::to_string(kind.type);
            std::string penalty = getDebuffStrByType(kind.penalty);
            // The text of kind 1 takes the penalty alone; the others take the sender's name first,
            // so the order of the arguments matters.
            reminder.set("content"_k,
                         kind.id == 1 ? _(text, {penalty}) : _(text, {reminder["from_name"_k], penalty}));
            list.push(reminder);
        }
        // A kind without reminders gets no entry, so a position in the result does not tell the
        // kind; `id` does.
        if (list.empty()) continue;
        reminderData.push(Value::map({{"data", list},
                                      {"expire", getItemCountdown(list)},
                                      {"icon", "main_power_reminders_" + std::to_string(kind.id) + ".png"},
                                      {"id", kind.id}}));
    }
}

std::string OfficialPowerRemindersData::getDebuffStrByType(int penalty) const {
    if (!game_config_field::has("official_power")) return "";  // not among the tables of today
    Row power = getTableConfig("official_power")[std::to_string(penalty)];
    std::string value = power["reduce_value"_k].text();
    if (power["reduce_value"_k].num() == 0) return "";

    const Value& property = power["reduce_property"_k];
    // With a `reduce_sort` of 1 the property is a key of the currency table, otherwise a number of
    // an attribute.
    if (power["reduce_sort"_k].num() == 1)
        return _("off_t1") + getTableConfig("currency")[property.text()]["name"_k].text() + _("off_reduce") +
               value;

    const Table& attributes = getTableConfig("base_attr");
    int attribute = property.integer();
    // A number beyond the size of the attribute table marks a percentage, and its last two digits
    // give the attribute. With 30 attributes, 105 means attribute 5 with "%" after the value,
    // while 5 means the same one without it.
    bool percent = attribute > static_cast<int>(attributes.size());
    if (percent) attribute %= 100;
    return _("off_t1") + attributes[attribute]["name"_k].text() + _("off_lower") + value +
           (percent ? "%" : "");
}

std::int64_t OfficialPowerRemindersData::getItemCountdown(const Value& reminders) {
    // Starts below any real time, so an empty list yields -1.
    std::int64_t last = -1;
    for (const Value& reminder : reminders.items()) last = std::max(last, reminder.integer("expire"_k));
    return last;
}

}  // namespace app

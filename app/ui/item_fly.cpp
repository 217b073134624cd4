/*
 * Turns a flight of goods into a plain value and back, so that it can travel as the parameters of
 * the screen that shows it. openItemFly writes it with params(), and read() takes the same keys
 * apart again; a key changed in one has to change in the other.
 */
#include "app/ui/item_fly.h"

#include "app/frame/root_controller.h"

namespace app {

namespace {

Value write(eng::Vec2 point) { return Value::map({{"x", point.x}, {"y", point.y}}); }

eng::Vec2 readPoint(const Value& point) {
    return {static_cast<float>(point.num("x"_k)), static_cast<float>(point.num("y"_k))};
}

}  // namespace

ItemFly ItemFly::read(const Value& params) {
    ItemFly fly;
    for (const Value& entry : params["data_list"_k].items()) {
        const Value& end = entry["end_pos"_k];
        // A missing end stays missing and does not become the point 0, 0, so whoever reads it can
        // tell the two apart.
        fly.data_list.push_back({.item = rules::Goods::read(entry["item"_k]),
                                 .start_pos = readPoint(entry["start_pos"_k]),
                                 .end_pos = end.isNone() ? std::nullopt : std::optional(readPoint(end))});
    }
    const Value& times = params["times"_k];
    // The time already in the new object serves as the default, so a caller may give one of the
    // two times, or none.
    fly.first_T = static_cast<float>(times.num("first_T"_k, fly.first_T));
    fly.sec_T = static_cast<float>(times.num("sec_T"_k, fly.sec_T));
    return fly;
}

Value ItemFly::params() const {
    Value list = Value::list();
    for (const FlyEntry& entry : data_list)
        list.push(Value::map({{"item", entry.item.value()},
                              {"start_pos", write(entry.start_pos)},
                              {"end_pos", entry.end_pos ? write(*entry.end_pos) : Value()}}));
    return Value::map({{"data_list", list}, {"times", Value::map({{"first_T", first_T}, {"sec_T", sec_T}})}});
}

void openItemFly(const ItemFly& fly) { rootController->openView("item_fly", fly.params(), {}, true); }

}  // namespace app

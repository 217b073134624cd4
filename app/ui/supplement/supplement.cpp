/*
 * Turns a list of goods into the parameters of the "supplement" view and opens that view.
 * `openSupplement` builds its parameters with `supplementParams`, so a pop that passes them on
 * hands over the same format.
 */
#include "app/ui/supplement/supplement.h"

#include "app/frame/root_controller.h"

namespace app {

Value supplementParams(const std::vector<rules::Goods>& needItems, std::function<void()> closed) {
    Value needs = Value::list();
    for (const rules::Goods& need : needItems) needs.push(need.value());
    Value params = Value::map({{"needItems", needs}});
    // Without `closed` the "callback" key is not set at all.
    if (closed)
        params.set("callback"_k, Value::Function([closed = std::move(closed)](const Value&) {
                       closed();
                       return Value();
                   }));
    return params;
}

void openSupplement(const std::vector<rules::Goods>& needItems, std::function<void()> closed) {
    rootController->openView("supplement", supplementParams(needItems, std::move(closed)));
}

}  // namespace app

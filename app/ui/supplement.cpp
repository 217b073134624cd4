/*
 * Opens the supplement screens through rootController, with what is needed and the closing
 * callback packed into a map of parameters.
 */
#include "app/ui/supplement.h"

#include "app/frame/root_controller.h"

namespace app {

namespace {

Value callbackOf(std::function<void()> closed) {
    // An empty std::function throws when it is called, so it isn't wrapped; the parameter is then
    // an empty value.
    if (!closed) return {};
    return Value::Function([closed = std::move(closed)](const Value&) {
        closed();
        return Value();
    });
}

}  // namespace

Value supplementParams(const std::vector<rules::Goods>& needItems, std::function<void()> closed) {
    // With no needs this stays an empty list, for which SupplementModel::onCreate() puts in the
    // four resources.
    Value needs = Value::list();
    for (const rules::Goods& need : needItems) needs.push(need.value());
    return Value::map({{"needItems", needs}, {"callback", callbackOf(std::move(closed))}});
}

void openSupplement(const std::vector<rules::Goods>& needItems, std::function<void()> closed) {
    rootController->closeView("guide_pop");  // a step that can't be paid begins anew when this closes
    rootController->openView("supplement", supplementParams(needItems, std::move(closed)));
}

void openSupplementSkip(std::int64_t item, std::int64_t needNum, std::function<void()> closed) {
    rootController->openView(
        "supplement_skip",
        Value::map({{"itemid", item}, {"needNum", needNum}, {"callback", callbackOf(std::move(closed))}}));
}

}  // namespace app

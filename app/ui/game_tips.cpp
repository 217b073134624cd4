/*
 * Carries a question for the dialog through the frame, which takes the parameters of a view as a
 * Value map and not as a struct. openGameTips packs the question with params() and opens the view,
 * and read() turns such a map back into a question. Both must use the same keys, or a field gets
 * lost on the way.
 */
#include "app/ui/game_tips.h"

#include "app/frame/root_controller.h"

namespace app {

GameTips GameTips::read(const Value& params) {
    auto text = [&](Key key) { return eng::Markup::source(params.text(key)); };
    GameTips question{.content = text("content"_k),
                      .cost = rules::Goods::read(params["cost"_k]),
                      .checkbox_key = params.text("checkbox_key"_k),
                      .title = text("title"_k),
                      .confirm_text = text("confirm_text"_k),
                      .cancel_text = text("cancel_text"_k),
                      .m_priority = static_cast<int>(params.integer("m_priority"_k))};
    // In the map the answer is a number: yes goes out as 1 and no as 0, and the wrapper in
    // params() takes 1 alone as yes.
    if (Value callback = params["callback"_k]; callback.isFunction())
        question.callback = [callback](bool confirmed) { callback(confirmed ? 1 : 0); };
    return question;
}

Value GameTips::params() const {
    Value params = Value::map({{"content", content.source()},
                               {"checkbox_key", checkbox_key},
                               {"title", title.source()},
                               {"confirm_text", confirm_text.source()},
                               {"cancel_text", cancel_text.source()},
                               {"m_priority", m_priority}});
    // An empty cost or callback leaves its key out, so that read() finds nothing there.
    if (cost) params.set("cost"_k, cost.value());
    if (callback)
        params.set("callback"_k, Value::Function([callback = callback](const Value& answer) {
                       callback(answer.num() == 1);
                       return Value();
                   }));
    return params;
}

void openGameTips(const GameTips& question) {
    rootController->openView("common.game_tips", question.params());
}

}  // namespace app

/*
 * Runs typed lines against the table from commands() and answers with toasts or with messages on
 * the GM channel. execCommand finds the command by its first word and hands it up to three more.
 * forEach works through a list with pauses; its state is a shared Batch that goes from one timer
 * to the next until the list is done or the player changes.
 */
#include "app/ui/chat/gm_test_api.h"

#include <algorithm>
#include <memory>

#include "app/frame/toast.h"
#include "app/services/game_chat.h"
#include "app/ui/chat/control.h"
#include "app/utils/build_settings.h"
#include "app/utils/chat_const.h"
#include "app/utils/timer_service.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/text.h"

namespace app::ui::chat::GM_test_api {

void execCommand(const std::string& line) {
    const bool open = build_settings().GAME_REGION != "prd";
    if (open && line == "help") return showHelp();
    std::vector<std::string_view> words = eng::split(line, " ");
    // Repeated blanks would otherwise leave empty words that shift the arguments.
    std::erase(words, "");
    const auto known = std::ranges::find_if(
        commands(), [&words](const Command& command) { return !words.empty() && words[0] == command.word; });
    if (!open || known == commands().end()) return addMoveTips("不支持的命令:" + line);
    // A place past the end gives an empty Value, so one argument arrives with two empty ones
    // behind it.
    const auto word = [&words](std::size_t place) {
        return place < words.size() ? Value(words[place]) : Value();
    };
    known->run({word(1), word(2), word(3)});
    addMoveTips("正在执行命令:" + line);
}

void showHelp() {
    std::string list;
    for (const Command& command : commands())
        list += std::string(list.empty() ? "" : "\n") + command.word + "\n\t" + command.help;
    sendContentToGM(list);
}

void sendContentToGM(const std::string& content) {
    const Value message = Control::testNewMessage(content, CHAT_CONST::CH_GM);
    Value sender = message["usr"_k];
    sender.merge(Value::map({{"job", 0}, {"lv", 1}, {"ico", game_data->getUserStatusByKey("avatar"_k)}}));
    game_chat->appendMsg(message);
}

namespace {

struct Batch {
    std::vector<Value> elements;
    std::function<void(const Value&)> handle;
    std::function<void()> atEnd;
    double pause;
    // Holding the old player keeps its address from being reused, so the comparison in goOn stays
    // sound.
    std::shared_ptr<Player> player = game_data->player;  // for whom it was asked
    std::size_t next = 0;
};

// Each timer handles one element, then sets the next. Three elements with a pause of 0.1 are
// handled at about 0.1, 0.2 and 0.3 seconds, and atEnd follows at 0.4. After a change of player,
// atEnd is not called either.
void goOn(const std::shared_ptr<Batch>& batch) {
    scheduler->performWithDelay(
        [batch] {
            if (batch->player != game_data->player) return;
            if (batch->next < batch->elements.size()) {
                batch->handle(batch->elements[batch->next++]);
                goOn(batch);
            } else if (batch->atEnd) {
                batch->atEnd();
            }
        },
        batch->pause);
}

}  // namespace

void forEach(std::vector<Value> elements, std::function<void(const Value&)> handle,
             std::function<void()> atEnd, double pause) {
    goOn(std::make_shared<Batch>(Batch{std::move(elements), std::move(handle), std::move(atEnd), pause}));
}

}  // namespace app::ui::chat::GM_test_api

#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "app/game_context.h"

// The developers' console: the texts that are typed on the GM channel. In the region of the players it knows
// no command. What a command has begun goes on when the chat is closed, and ends with the account.
namespace app::ui::chat::GM_test_api {

void execCommand(const std::string& line);
void showHelp();
void sendContentToGM(const std::string& content);  // an answer, on the GM channel of this device only

// What is typed behind the command: texts, none where there is no more.
struct Words {
    Value first, second, third;
};
struct Command {
    const char* word;
    const char* help;
    void (*run)(const Words&);
};
std::span<const Command> commands();

// One element after each pause, whether or not the server has answered to the last.
void forEach(std::vector<Value> elements, std::function<void(const Value&)> handle,
             std::function<void()> atEnd = {}, double pause = 0.1);

}  // namespace app::ui::chat::GM_test_api

#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace app::ui::story {

// Everything that changes on the screen in one step of a story. Each of its slots ("bg", "dialog",
// "charAnims", "aside", "intro", "effect") may hold an entry: "nodetype" names the node that shows it,
// "zorder" its layer.
struct Frame {
    std::int64_t order = 0;
    Value entries = Value::map();
};

// Turns the lines of a story into frames. Lines of one order share a frame, in which the first that wants a
// slot gets it.
class FrameMaker {
  public:
    std::vector<Frame> make(const Value& lineIds, const Table& lines, std::string soundPath);

  private:
    void apply(Row line, Frame& frame);
    void offerBackground(Row line, Frame& frame);
    void place(const std::string& cast);
    void offerDialogue(Row line, std::int64_t sort, const std::string& text, Frame& frame) const;
    Value speaker(Row line) const;

    Value m_cast;    // who stands on the stage, by slot
    Value m_old_bg;  // of the line before; none at first
    std::string m_soundPath;
};

}  // namespace app::ui::story

/*
 * Builds the frames of a story from rows of a config table. make() looks the rows up by id, sorts
 * them by order and hands them one by one to apply(), which offers entries to the slots of the
 * newest frame. The cast and the last background pass from row to row in members, so the rows have
 * to be applied in sorted order. A dialogue row reads the cast just after place() has updated it,
 * both for the figures on the stage and to find out who speaks.
 */
#include "app/ui/story/frames.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/base/text.h"

namespace app::ui::story {

namespace {

// Kinds of lines. Up to the fourth they are dialogues, each in a box of its own style.
enum Sort { LAST_DIALOGUE = 4, ASIDE = 5, INTRO = 6, EFFECT = 8 };

constexpr int BEHIND = -1, STAGE = 2, DIALOGUE = 3;

// The same text has two meanings: as a speaker it is the player, within a cast a slot that stays
// empty.
const char* const PLAYER = "-1";
const char* const NOBODY = "-1";
const char* const EFFECT_ACTION = "attack";

// A row that comes too late for a slot loses only its entry. What it did to the cast and the old
// background still counts for the rows after it.
void offer(Frame& frame, Key slot, const Value& entry) {
    if (!frame.entries.has(slot)) frame.entries.set(slot, entry);
}

std::int64_t orderOf(const Row& line) { return line["order"_k].integer(); }

}  // namespace

std::vector<Frame> FrameMaker::make(const Value& lineIds, const Table& lines, std::string soundPath) {
    m_soundPath = std::move(soundPath);
    m_cast = Value::map();
    std::vector<Row> story;
    for (const Value& id : lineIds.items()) {
        if (const Row line = lines[id.text()])
            story.push_back(line);
        else
            log::error("story detail key error, key=%s not in config script_detail", {id});
    }
    // Has to be stable: rows of equal order keep their sequence from the id list, and that decides
    // which of them gets a slot.
    std::ranges::stable_sort(story, {}, orderOf);

    std::vector<Frame> frames;
    for (const Row& line : story) {
        // Equal orders lie side by side after the sort, so a look at the last frame is enough:
        // orders 1, 1, 3 give two frames.
        if (frames.empty() || frames.back().order != orderOf(line)) frames.push_back({orderOf(line)});
        apply(line, frames.back());
    }
    return frames;
}

void FrameMaker::apply(Row line, Frame& frame) {
    offerBackground(line, frame);
    const std::int64_t sort = line["sort"_k].integer();
    const std::string text = line[game_data->isMale() ? "param4_1"_k : "param4_2"_k].text();
    const std::string param1 = line["param1"_k].text();
    // In an effect row param1 is the name of the animation, which must not be read as a cast.
    if (sort != EFFECT) place(param1);
    // A sort that no case takes, such as 7, still leaves its background and its cast.
    if (sort >= 1 && sort <= LAST_DIALOGUE)
        offerDialogue(line, sort, text, frame);
    else if (sort == ASIDE)
        offer(frame, "aside"_k, Value::map({{"nodetype", "AsideNode"}, {"content", text}}));
    else if (sort == INTRO)
        offer(frame, "intro"_k, Value::map({{"nodetype", "IntroNode"}, {"title", text}}));
    else if (sort == EFFECT)
        offer(frame, "effect"_k,
              Value::map({{"nodetype", "AnimSerNode"},
                          {"path", "anim_effect/"},
                          {"anim", param1},
                          {"action", text.empty() ? EFFECT_ACTION : text},
                          {"isLoop", false},
                          {"lock", true}}));
}

void FrameMaker::offerBackground(Row line, Frame& frame) {
    offer(frame, "bg"_k,
          Value::map({{"nodetype", "BgNode"},
                      {"zorder", BEHIND},
                      {"name", line["bg"_k]},
                      {"bg_effect", line["bg_effect"_k]},
                      {"bgm", line["bgm"_k]},
                      {"old_bg", m_old_bg}}));
    // Only after the offer, so that the entry carries the background of the row before, and the
    // next row finds this one.
    m_old_bg = line["bg"_k].text();
}

// One name for each slot from the left. An empty first one keeps those who stand there.
void FrameMaker::place(const std::string& cast) {
    if (cast.empty()) return;
    const auto names = eng::split(cast, ",");
    if (!names.front().empty()) m_cast = Value::map();
    for (std::size_t i = 0; i < names.size(); ++i) {
        // Empty places still count in the width of the cast: "12,-1,15" puts 12 at {1, 3} and 15
        // at {3, 3}, with a gap between them.
        if (names[i].empty() || names[i] == NOBODY) continue;
        const std::string slot = std::to_string(i + 1);
        m_cast.set(slot, Value::map({{"c_id", names[i]}, {"cur_pos", Value::list({i + 1, names.size()})}}));
    }
}

void FrameMaker::offerDialogue(Row line, std::int64_t sort, const std::string& text, Frame& frame) const {
    std::string sound = line["param5"_k].text();
    if (!sound.empty() && !m_soundPath.empty()) sound = m_soundPath + "/" + sound;
    const Value dialog = Value::map({{"text", text}, {"sound", sound}, {"charSpeakers", speaker(line)}});
    offer(frame, "dialog"_k,
          Value::map({{"nodetype", "DialogNode"}, {"zorder", DIALOGUE}, {"sort", sort}, {"dialog", dialog}}));
    if (m_cast.empty()) return;
    // The entry gets a clone, because later rows go on changing m_cast.
    offer(frame, "charAnims"_k,
          Value::map({{"nodetype", "RoleNode"}, {"zorder", STAGE}, {"charAnims", m_cast.clone()}}));
}

// None where nobody speaks, or somebody whom no table knows.
Value FrameMaker::speaker(Row line) const {
    const std::string param = line["param1_1"_k].text();
    const std::string who = param.substr(0, param.find('_'));
    if (who == PLAYER) return Value::map({{"name", _("story_me")}});
    // The part before the first underscore is tried as a slot first. With "2_x" and somebody in
    // slot 2, the name comes from that one's c_id and the index is "2"; with slot 2 empty, "2"
    // itself is looked up as an npc and there is no index.
    const Value& onStage = m_cast[who];
    const Row npc = getTableConfig("npc")[onStage.isNone() ? who : onStage.text("c_id"_k)];
    if (!npc) return {};
    return Value::map({{"name", npc["name"_k]},
                       {"icon", npc["icon"_k]},
                       {"index", onStage.isNone() ? Value() : Value(who)}});
}

}  // namespace app::ui::story

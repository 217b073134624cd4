#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// A step of the tutorial. One without drama and animation points at a target of the calling screen.
struct Guide {
    static constexpr TableName TABLE = "guide";

    int id = 0;  // team x 100 + step
    int team_id = 0;
    int go_to = 0;                 // the step from which the tutorial resumes when the town is entered
    std::string story;             // a row of "script", played when this step is reached
    std::string drama_1, drama_2;  // what is said to a male and to a female player
    std::string drama_role;        // "1": the player speaks
    std::string drama_type;        // style of the box, "1" to "4"
    std::string character;         // who speaks: a row of "npc"; "-1" nobody, "" the one before
    bool is_avater = false;        // shown by the icon instead of the animation
    std::string animation, action;
    std::string is_rep;   // "1": the action repeats
    bool isauto = false;  // the end of the animation goes on by itself
    std::string anim_text;
    std::string bg_anim, bg_action;

    void read(const RecordReader& field) {
        id = static_cast<int>(eng::parseWhole(field.key()).value_or(0));
        field("team_id", team_id);
        field("go_to", go_to);
        field("story", story);
        field("drama_1", drama_1);
        field("drama_2", drama_2);
        field("drama_role", drama_role);
        field("drama_type", drama_type);
        field("character", character);
        field("is_avater", is_avater);
        field("animation", animation);
        field("action", action);
        field("is_rep", is_rep);
        field("isauto", isauto);
        field("anim_text", anim_text);
        field("bg_anim", bg_anim);
        field("bg_action", bg_action);
    }
};

}  // namespace app::config

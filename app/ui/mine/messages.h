#pragma once

namespace app::ui::mine {

// To the world map, from its view and from the windows over it. It also hears what the push channel tells of
// the map (MSG_WILD) and
//     "movedHome"         the player's home stands elsewhere now
//     "mineDetailClose"   a block's or temple's inside was closed
//     "execGuide"         the tutorial's present step is one of the map's
enum class Msg {
    Search = 1,        // {guildName}, or {searchType, searchLevel}
    OpenBlock = 2,     // {width, height, fromSearch, search_guild}: column and row
    Explore = 3,       // a block's id
    ShowControls = 4,  // whether all of them
    OpenSearch = 5,
    OpenAreas = 6,
    Look = 7,  // the map shows another part
};

}  // namespace app::ui::mine

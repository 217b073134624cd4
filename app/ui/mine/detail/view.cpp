/*
 * Shows one block: its flag, the mines of teams by position, the alliance mines by number, and the
 * portraits of scouts and teams. onCreate builds the map, the flag and the tip; showBlock then
 * brings the sprites in line with the model and can be called after each change. Sprites are kept
 * in maps and reused, and place alone sets their coordinates. Clicks go out as messages or open a
 * tip.
 */
#include "app/ui/mine/detail/view.h"

#include "app/ui/mine/team_portraits.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::mine::detail {

namespace {

constexpr float FLAG_Y = 300;

float screenWidth() { return eng::context().director->size().width; }

// Two rows of five: odd positions stand in the lower one.
eng::Vec2 placeOf(int position) {
    // With a width of 1100, position 7 has column 2 and row 1: x is 150 + 400 = 550 and y is 350 +
    // 190 = 540. Positions 0 to 9 all get different spots; 10 would fall on that of 0.
    return {150 + static_cast<float>(position % 5) * screenWidth() / 5.5f,
            350 + static_cast<float>(position % 2) * 190};
}

}  // namespace

void setBackgroundImg(eng::Component& map, int area) {
    map.get<eng::Picture>("loader_bg")->setUrl("ui://Mine/mine_map_bg_" + std::to_string(area));
}

void View::onCreate() {
    m_map = get<eng::Component>("com_map");
    setBackgroundImg(*m_map, model().getCurrentArea());
    postOnClick("btn_close", MSG_CLOSE);
    get<eng::Text>("test_lbl_block_id")->setVar("block_id", model().blockId());

    m_flag = std::make_unique<Flag>(createObject("Mine", "com_flag"));
    postOnClick(m_flag->component(), Msg::OpenFlag);
    m_flag->component()->setName("flag");
    m_map->add(m_flag->component());

    m_tip = std::make_unique<MiningTip>([this](Key msg, const MineEntry& mine) {
        // The message carries its own copy of the entry, independent of the model's list.
        post(msg, Value::object(std::make_shared<MineEntry>(mine)));
    });
    u_view->onSize([this] { place(); });
}

void View::showBlock() {
    if (const auto root = u_view->root()) root->hidePopups();
    for (const MineEntry& mine : model().getMineDataList()) createMineOnMap(mine);
    // Collected first, because removeMineOnMap erases from m_mines, which would break the loop
    // over it.
    std::vector<int> gone;
    for (const auto& [position, sprite] : m_mines)
        if (!model().mineAt(position)) gone.push_back(position);
    for (int position : gone) removeMineOnMap(position);
    setFlagData(model().block());
    showGuildMines();
    // Comes last, since sprites that were just created have no coordinates yet.
    place();
}

// Everything keeps its part of the window's width.
void View::place() {
    constexpr float ASIDE = 300, GUILD_MINES_Y = 100;
    m_flag->component()->setXY(screenWidth() / 2, FLAG_Y);
    for (const auto& [position, mine] : m_mines) {
        const eng::Vec2 place = placeOf(position);
        mine->component()->setXY(place.x, place.y);
    }
    // Number 1 stands 300 from the left edge, any other number 300 from the right.
    for (const auto& [number, mine] : m_guildMines)
        mine->component()->setXY(number == 1 ? ASIDE : screenWidth() - ASIDE, GUILD_MINES_Y);
}

void View::createMineOnMap(const MineEntry& mine) {
    const int position = mine.position();
    // The lookup makes an empty entry for a new position, which is filled just below; a known
    // position keeps its sprite and only gets new data.
    std::unique_ptr<Mine>& sprite = m_mines[position];
    if (!sprite) {
        sprite = std::make_unique<Mine>(createObject("Mine", "com_mine"));
        sprite->component()->setName(std::to_string(position));
        // Only the position is kept, so that a tap shows the mine's data of that moment.
        sprite->onClick([this, position] { showTip(position); });
        m_map->add(sprite->component());
    }
    sprite->setMineData(mine);
}

// An empty mine sinks away; a new one may already stand in its place then.
void View::removeMineOnMap(int position) {
    // This copy of the reference keeps the component usable after erase has destroyed its Mine.
    const auto component = m_mines[position]->component();
    m_mines.erase(position);
    // The handler points to the erased Mine and must not run during the transition. The name is
    // cleared next, so that a new mine can carry it.
    component->onClick(nullptr);
    component->setName("");
    component->transition("t0").play([component = component.get()] { component->dispose(); });
}

void View::showGuildMines() {
    for (const GuildMine& mine : model().getGuildMineList()) {
        std::unique_ptr<Mine>& sprite = m_guildMines[mine.mine_index];
        if (!sprite) {
            sprite = std::make_unique<Mine>(createObject("Mine", "com_mine"));
            sprite->component()->setName("xianmen" + std::to_string(mine.mine_index));
            m_map->add(sprite->component());
        }
        sprite->setMineData(mine);
        // Set at each refresh, because unlike the handler of a team mine it holds a copy of the
        // data, which would grow old.
        sprite->onClick([this, mine, component = sprite->component().get()] {
            showGuildMineTips(mine, *component, createObject("Mine", "com_mine_guild_tips"),
                              [this, mine] { post("openAlliance"_k, mine.guildId); });
        });
    }
}

void View::showTip(int position) {
    // The mine may have left the model since it was drawn; then a tap does nothing.
    if (const MineEntry* mine = model().mineAt(position))
        m_tip->show(*mine, m_mines[position]->component(), createObject("Mine", "com_mine_mining_tips"));
}

void View::tick(bool shines) {
    // Follows the mine whose tip was shown last; once that is gone from the model, there is
    // nothing to count.
    const MineEntry* mine = model().mineAt(m_tip->position());
    if (!mine) return;
    m_tip->updateCountdown(*mine);
    if (shines) m_tip->playMiningProgressAnim();
}

// The position must belong to a mine that showBlock has already drawn, for the entry is used
// without a check.
void View::showSearchResult(int position) { m_mines[position]->showArrowAnimation(); }

void View::showPortraits(const Value& scouts, const Value& teams) {
    constexpr float MIDDLE = 100, Y = 180, APART = 30;
    // The list is emptied as the old portraits are disposed of, so each call starts from nothing.
    for (const auto& portrait : std::exchange(m_portraits, {})) portrait->dispose();
    for (const Value& scout : scouts.items()) m_portraits.push_back(scoutPortrait(scout));
    for (const Value& team : teams.items()) m_portraits.push_back(teamPortrait(team));
    // The row is centred on 100 and filled from right to left, scouts first: three portraits stand
    // at 130, 100 and 70, a single one at 100.
    float x = MIDDLE + APART / 2 * (static_cast<float>(m_portraits.size()) - 1);
    for (const auto& portrait : m_portraits) {
        portrait->setPosition(eng::atXY(x, Y));
        m_flag->component()->add(portrait, 1);
        x -= APART;
    }
}

}  // namespace app::ui::mine::detail

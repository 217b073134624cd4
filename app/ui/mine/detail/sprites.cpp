/*
 * Draws the two kinds of things that stand in a block: the owner's flag or fort, and the mines.
 * Both classes wrap a finished component and fill it from a record, and may be filled again and
 * again: cloth, animations and arrow are replaced or kept, not piled up. Flag turns the block's
 * status into a cloth and an animation. Mine has one method for team mines and one for those of
 * alliances, which share the animation.
 */
#include "app/ui/mine/detail/sprites.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/guild_flag.h"
#include "app/ui/ui_effect.h"
#include "app/utils/ui_const.h"
#include "engine/scene/sprite.h"

namespace app::ui::mine::detail {

namespace {

// One skeleton holds the flag's status animations and the arrow over a mine.
constexpr const char* STATES = "zhuangtai";

// Engine nodes stand by the lower left corner of a widget.
eng::Vec2 fromFoot(const eng::Widget& widget, float x, float y) { return {x, y - widget.height()}; }

}  // namespace

// --- the flag

Flag::Flag(eng::Ref<eng::Component> component) : m_component(std::move(component)) {
    const auto frame = m_component->get<eng::Picture>("loader_flag");
    m_flag = eng::make<eng::Node>();
    // The middle of the frame's lower edge: for a frame 200 wide and 300 high, that is (100,
    // -300).
    m_flag->setPosition(fromFoot(*frame, frame->width() / 2, 0));
    auto staff = eng::make<eng::Sprite>("res/textures/mine/mine_guild_flag.png");
    staff->setAnchor({0.78f, 0});
    m_flag->add(staff);
    frame->add(m_flag);
    // Creates the first cloth. setStatus uses m_cloth without a check, so it has to exist from
    // here on.
    setGuildIcon("");

    m_status = createAnim(STATES);
    if (m_status) m_component->get<eng::Picture>("loader_status")->setContent(m_status);
}

// Until an owner is known it is the flag of the monsters.
void Flag::setGuildIcon(const std::string& code) {
    constexpr float HEIGHT = 147;
    // An empty code keeps the cloth that hangs there; only the very first call turns it into the
    // monsters' flag.
    if (m_cloth && code.empty()) return;
    if (m_cloth) m_cloth->removeFromParent();
    m_cloth = getFlagNode(code.empty() ? "monster" : code);
    m_cloth->setScale(1);
    m_cloth->setPosition(0, HEIGHT);
    m_flag->add(m_cloth);
}

void Flag::setStatus(const char* animation, bool clothShown) {
    m_cloth->setVisible(clothShown);
    if (!m_status) return;
    m_status->setVisible(animation != nullptr);
    // Refreshes come often, and an animation that is running already is not started over.
    if (animation && m_status->playing() != animation) m_status->play(animation, true);
}

void Flag::setFlagData(const Value& block) {
    using namespace ui_const;
    const bool owned = block.num("guild_id"_k) != 0, fort = block.integer("is_fort"_k) != 0;
    m_component->get<eng::Widget>("group_guild")->setVisible(owned);
    m_component->get<eng::Text>("lbl_guild_name")
        ->setText("[" + block.text("guild_short_name"_k) + "] " + block.text("guild_name"_k));
    m_component->get<eng::Widget>("sp_mine_fort")->setVisible(fort);
    // Only the flag gives way to the fort. The status animation hangs in a loader of its own and
    // stays visible for both.
    m_flag->setVisible(!fort);
    // A record without a status changes names and shape, but leaves cloth and animation as they
    // were.
    if (!block.has("status"_k)) return;

    const auto status = block.integer("status"_k);
    // With monsters or during construction guild_icon is not read, and the cloth stays the one set
    // before.
    if (status != BUILD_STATUS::Monster && status != BUILD_STATUS::Building)
        setGuildIcon(block.text("guild_icon"_k));
    // Free land and construction hide the cloth but not the staff. Statuses not named here show
    // the cloth without an animation.
    switch (status) {
        case BUILD_STATUS::Monster:
            return setStatus("guaiwu", true);
        case BUILD_STATUS::None:
            return setStatus(nullptr, false);
        case BUILD_STATUS::Building:
            return setStatus("jianzao", false);
        case BUILD_STATUS::Burning:
            return setStatus("qiranshao", true);
        default:
            return setStatus(nullptr, true);
    }
}

// --- mines

void Mine::setAnimation(const char* skeleton, const Row& config) {
    // By the kind of goods; those of alliances begin at 9.
    constexpr const char* ACTIONS[] = {"action4", "action3", "action2", "action5", "action1"};
    constexpr int FIRST = 3, FIRST_OF_ALLIANCE = 9;
    auto frame = m_component->get<eng::Picture>("loader_mine_anim");
    // The animation is set once in a mine's life, so later data neither restarts it nor changes
    // its kind.
    if (frame->child("mine")) return;
    const auto kind = Value(config["resource"_k].text()).integer();
    // Both series map onto the same actions: 3 and 9 give place 0, "action4", while 4 and 10 give
    // place 1, "action3". Kinds such as 2 or 8 fall outside the table, at -1 and 5, and get no
    // animation.
    const auto place = kind - (kind >= FIRST_OF_ALLIANCE ? FIRST_OF_ALLIANCE : FIRST);
    auto mine = createAnim(skeleton);
    if (!mine || place < 0 || place >= std::ssize(ACTIONS)) return;
    mine->setName("mine");
    mine->setPosition(fromFoot(*frame, frame->width() / 2, 40));
    mine->play(ACTIONS[place], true);
    frame->add(mine);
}

void Mine::setMineData(const MineEntry& mine) {
    setAnimation("gerenkuang", mine.config);
    m_component->get<eng::Widget>("group_mine_level")->setVisible(true);
    m_component->get<eng::Text>("lbl_mine_level")->setVar("level", mine.config["level"_k].text());
    const Miner miner = mine.minerType();
    // The number of the Miner value selects the page here and names the status icon below, so
    // renumbering the enum would affect both.
    m_component->controller("miner").select(static_cast<int>(miner));
    m_component->get<eng::Widget>("group_avatar")->setVisible(miner != Miner::None);
    if (miner == Miner::None) return;
    m_component->get<eng::Text>("lbl_miner_name")->setText(mine.data.text("miner_role_name"_k));
    Row leader = getTableConfig("character_detail")[mine.leader()];
    // The portrait needs a row for the leader in the table; without one, or for somebody else's
    // team, the picture is emptied.
    const bool own = miner == Miner::Player && leader;
    m_component->get<eng::Widget>("com_avatar/frame")->setVisible(false);
    m_component->get<eng::Picture>("com_miner_card_avatar/icon")
        ->setUrl(own ? "res/icon/" + leader["small_img"_k].text() + ".png" : "");
    m_component->get<eng::Picture>("loader_mining_status_icon")
        ->setUrl("ui://Mine/mine_sp_mine_status_" + std::to_string(static_cast<int>(miner)));
}

void Mine::setMineData(const GuildMine& mine) {
    setAnimation("xianmenkuang", mine.config);
    m_component->get<eng::Widget>("group_mine_level")->setVisible(false);
    m_component->get<eng::Widget>("group_avatar")->setVisible(false);
}

void Mine::onClick(std::function<void()> clicked) {
    // The handler holds this Mine by pointer, so whoever destroys the Mine while its component
    // lives on has to clear the handler.
    m_component->onClick([this, clicked = std::move(clicked)] {
        hideArrow();
        clicked();
    });
}

void Mine::showArrowAnimation() {
    auto arrow = createAnim(STATES);
    if (!arrow) return;
    // The old arrow goes first, so that the name "arrow" stands for at most one child. If no new
    // one could be created, the old one stays.
    hideArrow();
    arrow->setName("arrow");
    arrow->setPosition(fromFoot(*m_component, 80, 140));
    arrow->play("jiantou", true);
    m_component->add(arrow, 1);
}

void Mine::hideArrow() {
    if (auto arrow = m_component->child("arrow")) arrow->dispose();
}

}  // namespace app::ui::mine::detail

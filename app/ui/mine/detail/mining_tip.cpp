/*
 * Fills, places and refreshes the bubbles that open at a mine's picture. MiningTip looks after one
 * bubble at a time for the mines of teams: show() fills it, wires its buttons, opens it and then
 * moves it into place, and updateCountdown() keeps its numbers current while somebody gathers. A
 * tap on a button closes the bubble and posts a message with the mine to the owner. The bubble for
 * an alliance's mine is a free function that keeps no state.
 */
#include "app/ui/mine/detail/mining_tip.h"

#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/rules/duration.h"
#include "app/rules/numbers.h"
#include "app/ui/mine/place.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"

namespace app::ui::mine::detail {

namespace {

constexpr int ABOUT_GUILD_MINES = 15, ABOUT_MINES = 16;  // rows of the table "notice"

// Where the bubble lies, and how far it is moved along the mine so that it stays on the screen.
enum class Side { Above = 1, Left = 3, Right = 4 };  // numbers of the pointers
struct Placement {
    Side side;
    float offset = 0;
};

// Positions not listed, such as 1 or 3, get a centred bubble above the mine. Position 5 shifts it
// 90 to the right, position 9 shifts it 130 to the left.
Placement placementOf(int position) {
    switch (position) {
        case 5:
            return {Side::Above, 90};
        case 9:
            return {Side::Above, -130};
        case 2:
        case 4:
        case 8:
            return {Side::Left};
        case 6:
        case 10:
            return {Side::Right};
        default:
            return {Side::Above};
    }
}

// Rounds down, so 99.7 shows as 99.
std::string wholePart(double amount) { return rules::withSeparators(std::floor(amount)); }

// The tip must already hang under a root, whose size sets the limits. On a root 750 wide, a tip
// 300 wide may have x from 6 to 444. The inner max keeps the upper limit from falling below the
// lower one, which std::clamp does not allow; an oversized tip then starts at the edge.
void keepOnScreen(eng::Component& tip, eng::Vec2 xy) {
    const auto root = tip.root();
    constexpr float EDGE = 6;
    tip.setXY(std::clamp(xy.x, EDGE, std::max(EDGE, root->width() - tip.width() - EDGE)),
              std::clamp(xy.y, EDGE, std::max(EDGE, root->height() - tip.height() - EDGE)));
}

}  // namespace

void MiningTip::show(const MineEntry& mine, const eng::Ref<eng::Component>& sprite,
                     eng::Ref<eng::Component> tip) {
    // The old bubble has to close before m_tip is replaced, as hide() finds it through that
    // member.
    hide();
    m_tip = std::move(tip);
    m_position = mine.position();
    fill(mine);
    wire(mine);
    // Runs when the popup closes by whatever way. The life token is tested before any member is
    // touched, and the comparison keeps the late closing of an old bubble from clearing a newer
    // one.
    auto hidden = [this, shown = m_tip.get(), alive = m_life.alive()] {
        if (alive && m_tip.get() == shown) m_tip = nullptr;  // the screen may have gone with it
    };
    sprite->root()->showPopup(m_tip, *sprite, eng::UiRoot::Side::Auto, hidden);
    // Comes after showPopup, because placing needs the root and replaces the automatic position.
    place(mine, *sprite);
    updateCountdown(mine);
}

// m_tip is emptied first, so a second call does nothing and the popup's closing callback finds
// nothing left to clear.
void MiningTip::hide() {
    if (const auto tip = std::exchange(m_tip, nullptr))
        if (const auto root = tip->root()) root->hidePopup(tip);
}

int MiningTip::position() const { return m_tip ? m_position : 0; }

void MiningTip::fill(const MineEntry& mine) {
    // The page is the number of the Miner value, from 0 for nobody to 3 for the player, so enum
    // and pages must keep the same order.
    m_tip->controller("status").select(static_cast<int>(mine.minerType()));
    m_tip->get<eng::Text>("lbl_name")->setText(mine.config["name"_k].text());
    Row goods = getTableConfig("currency")[mine.config["resource"_k].text()];
    m_tip->get<eng::Picture>("loader_mine_anim")->setUrl(res_utils::getIcon(goods["bigicon"_k].text()));
    // The full amount; updateCountdown replaces it with the rest while somebody gathers.
    m_tip->get<eng::Text>("lbl_storage")->setText(wholePart(mine.amount()));

    const bool somebody = mine.minerType() != Miner::None;
    auto link = m_tip->get<eng::Widget>("loader_more_info_role");
    link->setVisible(somebody);
    m_tip->get<eng::Text>("lbl_miner")
        ->setText(
            somebody ? withAlliance(mine.data.text("miner_guild_name"_k), mine.data.text("miner_role_name"_k))
                     : _("common_blank"));
    // A guild name alone is not enough: the block must also be linked, or the owner stays blank.
    const bool owned = mine.blockEnabled && !mine.data.text("block_guild_name"_k).empty();
    m_tip->get<eng::Text>("lbl_guild_name")
        ->setText(owned ? "[" + mine.guildShortName + "]" : _("common_blank"));
    addRules(*m_tip, ABOUT_MINES, "status2");
}

void MiningTip::wire(const MineEntry& mine) {
    const bool own = mine.minerType() == Miner::Player;
    const std::pair<const char*, Key> buttons[] = {
        {"btn_mine", static_cast<int>(own ? Msg::StopMining : Msg::StartMining)},
        {"btn_attack", static_cast<int>(Msg::Attack)},
        {"btnShare", "Share"_k},
        {"btn_scout", "Scout"_k},
        {"loader_more_info_role", static_cast<int>(Msg::ShowMiner)}};
    // The handler keeps its own copy of the mine, since the model rebuilds its list whenever block
    // data arrives.
    for (const auto& [button, msg] : buttons)
        m_tip->get<eng::Widget>(button)->onClick([this, msg = msg, mine] {
            hide();
            m_post(msg, mine);
        });
}

void MiningTip::place(const MineEntry& mine, const eng::Widget& sprite) {
    constexpr float MINER = 60;  // a miner's portrait stands above the mine
    const auto [side, offset] = placementOf(mine.position());
    const eng::Rect at = sprite.screenFrame();
    const float middle = at.y + (at.height - m_tip->height()) / 2;
    eng::Vec2 xy;
    if (side == Side::Above) {
        // With a mine at x 300 and 100 wide, a tip 260 wide and offset 90, x is 300 - 80 + 90 =
        // 310.
        xy = {at.x + (at.width - m_tip->width()) / 2 + offset, at.y - m_tip->height()};
        if (mine.minerType() != Miner::None) xy.y -= MINER;
    } else {
        xy = {side == Side::Left ? at.x - m_tip->width() : at.x + at.width, middle};
    }
    keepOnScreen(*m_tip, xy);
    // The pointer stays at the mine.
    auto pointer = m_tip->get<eng::Widget>("sp_pop_direction_" + std::to_string(static_cast<int>(side)));
    pointer->setVisible(true);
    // Measured from where the tip ended up after keepOnScreen. A mine with its middle at 60, a tip
    // at 6 and a pointer 20 wide give 60 - 6 - 10 = 44.
    if (side == Side::Above)
        pointer->setX(at.x + at.width / 2 - m_tip->x() - pointer->width() / 2);
    else
        pointer->setY(at.y + at.height / 2 - m_tip->y() - pointer->height() / 2);
}

void MiningTip::updateCountdown(const MineEntry& mine) {
    if (!m_tip || mine.minerType() == Miner::None) return;
    // Once the time is up the bubble closes. This also keeps a total time of 0 away from the
    // division below.
    if (mine.remainTime() <= 0) return hide();
    m_tip->get<eng::Text>("lbl_progress_title")
        ->setText(_("alliance_science_lefttime") + "：" +
                  time_util::convertSecondToString(std::floor(mine.remainTime()),
                                                   time_util::DurationStyle::DaysClock));
    m_tip->get<eng::Text>("lbl_progress_title2")
        ->setText(_("mine_storage_left") + wholePart(mine.currentAmount()) + "/" + wholePart(mine.amount()));
    // The rest is rounded up while the gathered part is rounded down, so the two add up: of 100
    // with 33.4 gathered, they show 67 and 33.
    m_tip->get<eng::Text>("lbl_storage")->setText(wholePart(std::ceil(mine.amount() - mine.currentAmount())));
    m_tip->get<eng::Picture>("loader_progress")
        ->setFillAmount(static_cast<float>(1 - mine.remainTime() / mine.totalTime()));
}

// Page 0 means that nobody gathers, so there is no progress to animate.
void MiningTip::playMiningProgressAnim() {
    if (m_tip && m_tip->controller("status").page() != 0) m_tip->transition("t1").play();
}

void showGuildMineTips(const GuildMine& mine, const eng::Widget& sprite, const eng::Ref<eng::Component>& tip,
                       std::function<void()> openAlliance) {
    const std::string icon = mine.config["icon"_k].text();
    tip->get<eng::Text>("lbl_name")->setText(mine.config["name"_k].text());
    tip->get<eng::Text>("lbl_buff")
        ->setText(_("mine_guild_mine_buff", {std::llround(mine.config["yield"_k].num() * rules::HOUR)}));
    tip->get<eng::Picture>("loader_guild_mine_icon")->setUrl(res_utils::getIcon(icon));
    tip->get<eng::Picture>("loader_mine_anim")->setUrl(res_utils::getIcon("big" + icon));
    const bool owned = mine.blockEnabled && !mine.guild.empty();
    tip->get<eng::Text>("lbl_guild_name")
        ->setText(owned ? "[" + mine.guildShortName + "]" + mine.guild : _("common_blank"));
    auto link = tip->get<eng::Widget>("loader_more_info");
    link->setVisible(owned);
    const auto root = sprite.root();
    // The reference is weak because the handler lives in the tip, which must not keep its root
    // alive. Popups close before the alliance opens.
    link->onClick([root = std::weak_ptr(root), open = std::move(openAlliance)] {
        if (const auto shown = root.lock()) shown->hidePopups();
        open();
    });
    addRules(*tip, ABOUT_GUILD_MINES);
    tip->get<eng::Widget>("sp_pop_direction_" + std::to_string(mine.mine_index))->setVisible(true);

    // The pointer is nearer to the screen's edge, and so is the mine.
    const float anchor = mine.mine_index == 1 ? 0.19f : 0.81f;
    const eng::Rect at = sprite.screenFrame();
    root->showPopup(tip, sprite, eng::UiRoot::Side::Below);
    keepOnScreen(*tip, {at.x + at.width / 2 - tip->width() * anchor, at.y + at.height + 20});
}

}  // namespace app::ui::mine::detail

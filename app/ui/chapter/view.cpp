/*
 * Shows the chapters as a row of cards of which at most one is open, and reports taps to the
 * controller. Cards are made once on entering; their contents are refilled by showRewards()
 * whenever the model changes. Each card keeps a share from 0 to 1 of how far it is open, and
 * layOut() derives widths, places and picture heights from these shares. Animation therefore only
 * moves the shares and lays out again, which a change of the row's size does too.
 */
#include "app/ui/chapter/view.h"

#include "app/ui/chapter/rewards.h"
#include "app/utils/res_utils.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/scene/action.h"

namespace app::ui::chapter {

namespace {

constexpr float CLOSED = 163, OPEN = 432, GAP = 20;

}  // namespace

void View::onCreate() {
    postOnClick("btn_back", MSG_CLOSE);
    get<eng::Text>("lb_title")
        ->setText(game_data->player->chapter_data->getChapterTotalCfg()["name"_k].text());
    postOnClick("btn_onekey", "GetChapterReward"_k, 0);
    // It went with the screen that had it, when this one comes back after a battle.
    if (auto picture = model().params()["bg"_k].object<eng::Node>(); picture && !picture->disposed())
        get<eng::Picture>("bg")->setContent(picture);
    m_row = get<eng::Component>("cards");
    m_row->onSize([this] { layOut(); });
}

// The cards must exist before showRewards(), which fills as many as there are. The furthest
// chapter that may be fought is open at once, without animation.
void View::onEnter() {
    const int count = static_cast<int>(model().chapters().size());
    for (int position = 1; position <= count; ++position) addCard(position);
    showRewards();
    if (count > 0) {
        m_open = model().openBound();
        Card& card = m_cards[m_open - 1];
        card.open = 1;
        card.item->controller("c1").select("open");
    }
    layOut();
}

void View::showRewards() {
    for (int position = 1; position <= std::ssize(m_cards); ++position) showChapter(position);
    get<eng::Widget>("btn_onekey")->setEnabled(model().hasRewards());
}

// Null without cards. Otherwise the position must lie between 1 and the number of cards, as
// openBound() does.
eng::Ref<eng::Widget> View::goButton(int position) const {
    return m_cards.empty() ? nullptr : m_cards[position - 1].item->get<eng::Widget>("detail/btn_go");
}

void View::addCard(int position) {
    auto item = createObject("Chapter", "chapter_item");
    item->setName("chapter" + std::to_string(position));
    item->onClick([this, position] { toggle(position); });
    item->get<eng::Widget>("detail/btn_go")->onClick([this, position](eng::UiEvent& event) {
        // Without this the tap would also reach the card's own handler and toggle it.
        event.stop();
        // The button of a closed chapter is only grey and still takes taps, so the bound is
        // checked here, with the model's state at that moment.
        if (position <= model().openBound()) post("ChapterItem"_k, model().chapter(position).id);
    });
    item->get<eng::Widget>("btn_gift")->onClick([this, position](eng::UiEvent& event) {
        event.stop();
        // The gift can be tapped in every state, but a request goes out only while a reward is
        // waiting.
        if (model().chapter(position).rewardWaits()) post("GetChapterReward"_k, position);
    });
    m_row->scroll().items()->add(item);
    m_cards.push_back({item});

    constexpr float LATER = 0.1f;
    // The card stays invisible until its delayed transition: the first starts after 0.1 s, the
    // third after 0.3 s.
    item->setOpacity(0);
    std::function<void()> entered;
    // One card alone reports, so "finish" is posted once per entrance; cards further along may
    // still be coming in.
    if (position == 1) entered = [this] { post("finish"_k); };
    item->transition("t1").play(entered, {.delay = LATER * static_cast<float>(position)});
}

void View::showChapter(int position) {
    const Model::Chapter& chapter = model().chapter(position);
    const ChapterResult& result = chapter.info.server;
    eng::Component& card = *m_cards[position - 1].item;
    const bool open = position <= model().openBound();
    card.setTitle(chapter.info.chapter["name"_k].text());
    const std::string stars = "ui://Chapter/chapter_star_" + std::to_string(result.star);
    card.get<eng::Picture>("star")->setUrl(stars);
    card.get<eng::Picture>("detail/star")->setUrl(stars);
    auto picture = card.get<eng::Picture>("frame/picture");
    picture->setUrl(res_utils::getImage(chapter.info.chapter["battle_icon"_k].text()));
    picture->setGrey(!open);
    // Picture 0 stands for a chapter without a star, 1 for a reward that waits, 2 for one already
    // collected today.
    const int gift = result.star == 0 ? 0 : chapter.rewardWaits() ? 1 : 2;
    card.get<eng::Component>("btn_gift")->setIcon("ui://Chapter/chapter_gift_bag_" + std::to_string(gift));
    card.get<eng::Text>("detail/limit")->setVar("num", chapter.info.chapter["queue_max"_k].text());
    card.get<eng::Widget>("detail/btn_go")->setGrey(!open);
    showFirstRewards(*card.get<eng::Component>("detail/firstR"), chapter.info, 0.5f);
    showStarRewards(*card.get<eng::Component>("detail/generalR"), chapter.info, 0.5f);
}

// --- the row

void View::toggle(int position) {
    constexpr float TIME = 0.5f;
    // Tapping the open card leaves nothing to open, so the loop only closes it. Tapping another
    // closes the old one and opens the new one side by side.
    const int opening = m_open == position ? 0 : position;
    for (int one : {m_open, opening}) {
        if (one == 0) continue;
        Card& card = m_cards[one - 1];
        // Starting from the present share rather than from 0 or 1 avoids a jump when a card is
        // tapped while it is still partly open.
        const float from = card.open, to = one == opening ? 1.f : 0.f;
        card.item->controller("c1").select(one == opening ? "open" : "closed");
        card.item->run(eng::tween(TIME, [this, at = one - 1, from, to](eng::Node&, float share) {
            m_cards[at].open = from + (to - from) * share;
            layOut();
        }));
    }
    // Set only after the loop, which needs the old value to find the card to close.
    m_open = opening;
}

// In the middle, with room for one open card; a narrow screen scrolls to that one.
void View::layOut() {
    const auto count = static_cast<float>(m_cards.size());
    constexpr float PICTURE = 464, RAISED = 44;  // the rewards of an open card leave the enemy in view
    // Four cards need 3 * 183 + 432 = 981. A row 1200 wide starts them at 109.5, one 900 wide at
    // 0. Room for an open card is reckoned even when all are closed, so the row's start does not
    // shift.
    float x = std::max(0.f, (m_row->width() - ((count - 1) * (CLOSED + GAP) + OPEN)) / 2);
    for (const Card& card : m_cards) {
        card.item->setWidth(CLOSED + (OPEN - CLOSED) * card.open);
        card.item->setXY(x, 0);
        auto picture = card.item->get<eng::Picture>("frame/picture");
        // The picture rises by as much as it grows, so its lower edge stays at 464.
        picture->setY(-RAISED * card.open);
        picture->setHeight(PICTURE + RAISED * card.open);
        x += card.item->width() + GAP;
    }
    // Runs on every step of the animation too, so the opening card is kept in view while it
    // widens.
    if (m_open > 0) m_row->scroll().toShow(*m_cards[m_open - 1].item);
}

}  // namespace app::ui::chapter

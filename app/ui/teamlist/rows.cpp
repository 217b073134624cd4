/*
 * Fills one list row with either a team or a scouting bird, and drives the texts and the bar that
 * change with time. A team is first boiled down to a TeamLook, from which its target, times and
 * buttons are written; a bird is written straight from its own fields. Rows are used again for
 * other entries, so running countdowns are stopped before new ones start. Clicks and the end of a
 * bird's trip leave through the events given at construction.
 */
#include "app/ui/teamlist/rows.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/guild_flag.h"
#include "app/ui/portraits.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::teamlist {

namespace {

enum Page { TEAM, BIRD };

// The card's record gives the level; the config row that setPfbHead returns gives the name.
void showMember(const std::string& card, eng::Component& cell) {
    const Value& record = game_data->player->getCardByID(card);
    const Row character = setPfbHead(*cell.get<eng::Component>("pfb_head"), card, record.integer("level"_k));
    cell.get<eng::Text>("lbCardName")->setText(character["name"_k].text());
}

}  // namespace

// The widgets of one row, found by name in one place for both kinds of entry. The controller is
// held by reference, so the parts must not outlive their row.
struct Rows::Parts {
    explicit Parts(eng::Component& row)
        : page(row.controller("status")),
          members(row.get<eng::List>("list_card")),
          status(row.get<eng::Picture>("sp_status")),
          doing(row.get<eng::Text>("lb_des")),
          place(row.get<eng::Text>("lb_pos")),
          separator(row.get<eng::Widget>("sp_line")),
          aim(row.get<eng::Text>("lb_aim")),
          countdown(row.get<eng::Text>("lb_countdown")),
          bar(row.get<eng::ProgressBar>("pgb")),
          icon(row.get<eng::Picture>("sp_pos")),
          head(row.get<eng::Component>("comHead")),
          bird(row.get<eng::Component>("comBird")),
          go(row.get<eng::Widget>("btnSkip")),
          disband(row.get<eng::Widget>("btnFire")),
          recall(row.get<eng::Widget>("btnRevert")) {}

    eng::Controller& page;
    eng::Ref<eng::List> members;
    eng::Ref<eng::Picture> status;
    eng::Ref<eng::Text> doing, place;
    eng::Ref<eng::Widget> separator;
    eng::Ref<eng::Text> aim, countdown;
    eng::Ref<eng::ProgressBar> bar;
    eng::Ref<eng::Picture> icon;
    eng::Ref<eng::Component> head, bird;
    eng::Ref<eng::Widget> go, disband, recall;

    // Covers the three widgets that may carry a countdown: a rally's text, a bird's text and the
    // gathering bar. A row that changes its entry would otherwise still be written by the old one.
    void stopTimes(Countdowns& countdowns) const {
        countdowns.stop(*doing);
        countdowns.stop(*countdown);
        countdowns.stop(*bar);
    }
    // An empty place hides the brackets and the separator along with it. Picture 3 gives a url
    // ending in status_3.
    void showState(int picture, const std::string& at) const {
        status->setUrl("ui://Common/common_teamlist_status_" + std::to_string(picture));
        place->setVisible(!at.empty());
        separator->setVisible(!at.empty());
        place->setText("(" + at + ")");
    }
};

void Rows::showTeam(const Team& team, const Target& target, eng::Component& row) {
    Parts& parts = row.parts<Parts>();
    const TeamLook look = TeamLook::of(team, target);
    parts.page.select(TEAM);
    parts.showState(team.status, look.place);

    // Empty and closed slots are left out, so that cell numbers run without gaps: a queue of "a",
    // "", CLOSED_SLOT, "b" gives two cells, "a" and "b".
    std::vector<std::string> cards;
    for (const std::string& card : team.queue)
        if (!card.empty() && card != Team::CLOSED_SLOT) cards.push_back(card);
    // The renderer keeps its own copy of the cards, since the local vector ends with this method.
    parts.members->onRender([cards](int index, eng::Component& cell) { showMember(cards[index], cell); });
    parts.members->setCount(cards.size());

    showTarget(look, parts);
    showTime(look, parts);

    const bool idle = team.status == ui_const::TEAM_STATUS::IDLE;
    parts.disband->setVisible(idle);
    parts.recall->setVisible(!idle);
    // Both buttons fire the same event with a copy of the team, and the receiver tells by the
    // status what to do. The copy stays valid when the model replaces its list.
    for (const auto& button : {parts.disband, parts.recall})
        button->onClick([this, team] { m_events.fire(team); });
    parts.go->setVisible(!look.goTo.empty());
    parts.go->onClick([this, screen = look.goTo, block = look.block] { m_events.go(screen, block); });
}

// A character's head, an alliance's flag or a picture.
void Rows::showTarget(const TeamLook& look, Parts& parts) const {
    // Without an aim both name and head are empty, and the look's own icon is shown. An aim with a
    // character wins over one with a flag.
    const std::string head = look.aim ? look.aim->character_id : "";
    parts.aim->setText(look.aim ? look.aim->name : "");
    parts.icon->setVisible(head.empty());
    parts.head->setVisible(!head.empty());
    if (!head.empty()) {
        setPfbHead(*parts.head, head);
    } else if (look.aim && look.aim->flag) {
        parts.icon->setContent(getFramedFlag(*look.aim->flag, 56));
    } else {
        parts.icon->setUrl(look.aim ? look.aim->icon : look.icon);
    }
}

void Rows::showTime(const TeamLook& look, Parts& parts) {
    // Stopping comes first, or an old countdown could write over the text set next.
    parts.stopTimes(m_countdowns);
    parts.doing->setText(eng::Markup::source(look.doing));
    parts.bar->setVisible(look.finish > 0);
    if (look.rallyEnds > 0)
        m_countdowns.start(parts.doing, look.rallyEnds, [label = parts.doing.get()](std::int64_t left) {
            label->setText(
                richText("team_list_status4", {time_util::calcLastHMS(static_cast<double>(left))}));
        });
    if (look.finish <= 0) return;
    // The bar fills as time runs out: from 1000 to 1600 the length is 600, and with 150 seconds
    // left the value is 450.
    const auto length = static_cast<double>(look.finish - look.start);
    parts.bar->setMax(length);
    m_countdowns.start(parts.bar, look.finish, [bar = parts.bar.get(), length](std::int64_t left) {
        bar->setValue(length - static_cast<double>(left));
        bar->setTitle(time_util::calcLastHMS(static_cast<double>(left)));
    });
}

void Rows::showBird(const Bird& bird, eng::Component& row) {
    Parts& parts = row.parts<Parts>();
    parts.page.select(BIRD);
    parts.showState(scoutPicture(bird.status), bird.place);
    parts.bird->setIcon("res/icon/character_explore_team_" + std::to_string(bird.id) + ".png");
    parts.aim->setText(bird.aim);
    parts.doing->setText(richText("explore_status_" + std::to_string(bird.status)));
    parts.stopTimes(m_countdowns);
    // The countdown runs to the bird's return and then calls birdIsBack, so the owner of the list
    // can take the row away.
    m_countdowns.start(
        parts.countdown, bird.back,
        [label = parts.countdown.get()](std::int64_t left) {
            label->setText(time_util::convertSecondToString(static_cast<double>(left),
                                                            time_util::DurationStyle::MinutesClock));
        },
        m_events.birdIsBack);
}

}  // namespace app::ui::teamlist

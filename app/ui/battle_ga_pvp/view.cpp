/*
 * Shows the battle screen: a plate of strength for each camp, the watching player's own teams, the
 * field with its figures, and the ranking. onCreate() builds these parts and passes the figures'
 * events on to the control. showCamps() then sets up a stage, with a tour of both leaders in the
 * first and without it in later ones, and calls back when play may begin. The ranking keeps the
 * full list of scores and a filtered one, from which the rows are drawn.
 */
#include "app/ui/battle_ga_pvp/view.h"

#include "app/rules/formation.h"
#include "app/ui/battle_ga_pvp/control.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

namespace {

constexpr float FIELD_MARGIN = 250;
constexpr int TEAMS = 5, RANK_FILTERS = 3;
constexpr double POPUP_PAUSE = 0.2;

}  // namespace

// A camp's plate: its bar, its leader, the greatest value the bar can reach and the number of
// changes still waiting to rise.
struct BattleMPVPView::Yuanqi {
    Yuanqi(const eng::Ref<eng::Component>& plate, eng::Vec2 popup)
        : plate(plate),
          avatar(plate->get<eng::Component>("avatar")),
          name(plate->get<eng::Text>("lbGuild")),
          bar(plate->get<eng::ProgressBar>("bar")),
          popup(popup) {}

    void show(double value) const {
        // The maximum goes first, so that the bar takes the value against the right range.
        bar->setMax(greatest);
        bar->setValue(value);
        bar->setTitle(_("battle_yuanqi_val", {value, greatest}));
    }

    eng::Ref<eng::Component> plate, avatar;
    eng::Ref<eng::Text> name;
    eng::Ref<eng::ProgressBar> bar;
    eng::Vec2 popup;  // where changes rise
    double greatest = 0;
    int waiting = 0;
};

void BattleMPVPView::onCreate() {
    m_attackers = std::make_shared<Yuanqi>(get<eng::Component>("com_yuanqi_r"), eng::Vec2{0, -126});
    m_defenders = std::make_shared<Yuanqi>(get<eng::Component>("com_yuanqi_l"), eng::Vec2{382, -126});
    get<eng::Button>("btnBack")->setIcon("ui://BattleCommon/bc_text_zhanli");
    postOnClick("btnBack", MSG_CLOSE);
    postOnClick("btnRankWin", "ShowRank"_k);
    postOnClick("btnChat", "OpenChat"_k);
    createRank();

    // Holds as long as this view is opened by a BattleMPVPControl; the listeners keep the
    // reference, so the control must outlive the field's figures.
    auto& battle = static_cast<BattleMPVPControl&>(control());
    m_field = std::make_unique<Field>(*get<eng::Component>("battleField"),
                                      Field::Listener{[&battle](const auto& role, const auto& event) {
                                                          battle.handleRoleAnimationEvent(role, event);
                                                      },
                                                      [&battle](const auto& role, const auto& action) {
                                                          battle.handleRoleAnimationComplete(role, action);
                                                      }});
    // Leaders keeps a reference to the field, so the field must exist first.
    m_leaders = std::make_unique<Leaders>(*m_field);
    setCampInfo();
    setMineFightTeam();
}

// --- camps

BattleMPVPView::Yuanqi& BattleMPVPView::yuanqi(int camp) const {
    return camp == CAMP1 ? *m_attackers : *m_defenders;
}

void BattleMPVPView::setStage(int stage) {
    get<eng::Text>("lbStage")->setText(_("battle_ga_pvp_stage", {stage}));
}

void BattleMPVPView::setCampInfo() {
    const Value& fatigue = model().getFatigue();
    // Both maxima have to be known before changeYuanQiVal(), because show() writes them into bar
    // and title.
    m_attackers->greatest = fatigue.num("atk_max_fatigue"_k);
    m_defenders->greatest = fatigue.num("def_max_fatigue"_k);
    changeYuanQiVal(fatigue["atk_fatigue"_k], fatigue["def_fatigue"_k]);

    for (int camp : {CAMP1, CAMP2}) {
        const Value& leader = model().getBattleLeaderInfo(camp);
        const Yuanqi& plate = yuanqi(camp);
        plate.avatar->setVisible(leader.isMap());
        if (!leader.isMap()) continue;
        updateAvatar(*plate.avatar, Value::map({{"avatar", leader["role_avatar"_k]},
                                                {"icon_frame", leader["role_frame"_k]}}));
        plate.name->setText(withAlliance(leader.text("guild_short_name"_k), leader.text("role_name"_k)));
    }
    // A target without an owner has no leader to show; its own name and picture take that place.
    if (model().getBattleLeaderInfo(CAMP2).isMap()) return;
    const GaData::AimShowInfo aim = game_data->gaData->getGaAimShowInfo(model().rally().aim_info);
    m_defenders->name->setText(aim.name);
    get<eng::Picture>("aim")->setUrl(aim.icon);
}

void BattleMPVPView::changeYuanQiVal(const Value& attackers, const Value& defenders) {
    // A side whose value is missing or no number keeps what its bar shows.
    if (attackers.isNumber()) m_attackers->show(attackers.num());
    if (defenders.isNumber()) m_defenders->show(defenders.num());
}

double BattleMPVPView::getLeaderMaxFatigue(int camp) const { return yuanqi(camp).greatest; }

// One after the other where several come at once.
void BattleMPVPView::showYuanqiChange(double value, int camp) {
    if (value == 0) return;
    Yuanqi& plate = yuanqi(camp);
    // The delay grows with the changes already waiting: three at once rise after 0, 0.2 and 0.4
    // seconds. The count is taken back first thing in the callback, so it stays right even if the
    // animation can't be made.
    plate.plate->after(POPUP_PAUSE * plate.waiting++, [&plate, value] {
        --plate.waiting;
        auto carrier = createAnimation(
            "shanghai_shuzi",
            {.action = "yuanqi", .loop = false, .folder = "ui_ef/battle", .removeSelf = true});
        if (!carrier) return;
        auto label = eng::make<eng::Label>(Value(value).text(), 20, "ui_bold");
        label->setColor({255, 1, 0});
        label->setOutline({255, 244, 226});
        carrier->slot("yuanqi")->add(label);
        carrier->setPosition(plate.popup);
        plate.plate->add(carrier);
    });
}

void BattleMPVPView::setMineFightTeam() const {
    const Value& teams = model().getMineFightTeam();
    for (int number = 0; number < TEAMS; ++number) {
        const auto panel = get<eng::Component>("t" + std::to_string(number + 1));
        const Value& team = teams[number];
        panel->setVisible(!team.empty());
        panel->get<eng::Text>("index")->setText(_("battle_team_index", {number + 1}));
        // The first card's star_lv decides how many slots are open for the whole team.
        const int open = rules::Formation::slotsOpenedBy(team[0].integer("star_lv"_k));
        for (int slot = 0; slot < rules::Formation::SLOTS; ++slot) {
            const auto place = panel->get<eng::Component>("slot" + std::to_string(slot + 1));
            const Value& card = team[slot];
            // A card wins over the rest. If 3 slots are open, an empty slot 0, 1 or 2 is idle and
            // those from 3 on are locked.
            place->controller("state").select(card.isMap() ? "card" : slot < open ? "idle" : "lock");
            if (card.isMap())
                setPfbHead(*place->get<eng::Component>("pfbHead"), card.text("cid"_k), card.integer("lv"_k));
        }
    }
}

// --- the field

void BattleMPVPView::createRole(const RolePtr& role) {
    // The player's own figure is told by the nickname; this goes before the camp, so it is never
    // shown as a mere ally.
    const bool own = eng::sameId(role->name, game_data->getUserStatusByKey("nickname"_k));
    m_field->createSingleRole(role, own                                 ? Field::Own
                                    : role->camp == model().getMyCamp() ? Field::Ally
                                                                        : Field::Enemy);
}

void BattleMPVPView::showCamps(const Camp& attackers, const Camp& defenders, int stage,
                               std::function<void()> then) {
    // The ends take in at least the window, from 0 to its width. With the defenders ending at -300
    // the left end is -550; ending at 400 they would give 150, so it stays at 0. This must precede
    // any lookAt().
    m_field->setEnds(std::min(0.f, defenders.end - FIELD_MARGIN),
                     std::max(u_view->width(), attackers.end + FIELD_MARGIN));
    for (const Camp* camp : {&attackers, &defenders}) {
        for (const RolePtr& role : *camp->team) createRole(role);
        if (camp->connected) m_field->connectTeam(*camp->team);
    }
    // The first stage leaves scale and shields to others: introduce() lets the leaders grow, and
    // the duel brings the shields.
    if (stage == 1) return introduce(*attackers.team, *defenders.team, std::move(then));
    for (const Camp* camp : {&attackers, &defenders}) {
        if (!camp->connected || camp->team->empty()) continue;
        const RolePtr& leader = camp->team->front();
        if (RoleAnimation* figure = m_field->getRoleAnimation(leader))
            figure->setScale(Leaders::scaleOf(*camp->team));
        m_leaders->addHudun(leader);
    }
    m_field->lookAt(u_view->width() / 2);
    then();
}

// First a look at the defenders, then at the attackers: their leaders grow by their camp's strength.
void BattleMPVPView::introduce(const Team& attackers, const Team& defenders, std::function<void()> then) {
    constexpr float LOOK = 1, ATTACKERS_TO_DOUBLE = 30;
    // An empty team is passed over, but the times in the sequence below stay the same. A leader
    // without a figure is still looked at.
    const auto present = [this](const Team& team, float way, float pause, float scale) {
        if (team.empty()) return;
        m_field->lookAt(team.front()->x, way);
        if (RoleAnimation* figure = m_field->getRoleAnimation(team.front()))
            figure->run(eng::sequence(eng::delay(pause), eng::scaleTo(LOOK, scale, eng::ease::sineInOut)));
    };
    // The defenders' leader is in view at once and grows from second 1 to 2. At second 3 the view
    // moves to the attackers, whose leader grows until 4, and at 5 it returns to the middle.
    present(defenders, 0, LOOK, Leaders::scaleOf(defenders));
    u_view->run(eng::sequence(
        eng::delay(3 * LOOK),
        eng::call([=] { present(attackers, LOOK / 2, 0, Leaders::scaleOf(attackers, ATTACKERS_TO_DOUBLE)); }),
        eng::delay(2 * LOOK), eng::call([this, then = std::move(then)] {
            m_field->lookAt(u_view->width() / 2, LOOK / 2);
            // Called as the view starts back to the middle, not when it has arrived.
            then();
        })));
}

// --- ranking

void BattleMPVPView::createRank() {
    const auto panel = get<eng::Component>("comScoreRank");
    m_rank = panel->get<eng::List>("list");
    m_rank->onRender([this](int index, eng::Component& row) {
        // index counts within the filtered list, so places are numbered anew under each filter.
        const Score& score = m_shown[index];
        row.get<eng::Text>("place")->setText(index + 1);
        row.get<eng::Text>("name")->setText(score.name);
        row.get<eng::Text>("defeated")->setText(_("battle_ga_rank_defeated", {score.defeated}));
    });
    for (int filter = 0; filter < RANK_FILTERS; ++filter)
        panel->get<eng::Button>("btnFitler" + std::to_string(filter))->onClick([this, filter] {
            filterRank(filter);
        });
    get<eng::Widget>("beside_rank")->onClick([this] {
        // Hidden at once, so that a second click can't start the closing again.
        get<eng::Widget>("beside_rank")->setVisible(false);
        u_view->transition("rankwin").playBackwards();
    });
}

void BattleMPVPView::showScoreRank(std::vector<Score> scores) {
    m_scores = std::move(scores);
    // Each opening begins with the full list, whichever filter was chosen before.
    filterRank(0);
    // The area beside the panel takes clicks only after the panel has come in, so it can't be
    // closed halfway.
    u_view->transition("rankwin").play([this] { get<eng::Widget>("beside_rank")->setVisible(true); });
}

// 0: all, 1: the attackers, 2: the defenders.
void BattleMPVPView::filterRank(int filter) {
    const auto panel = get<eng::Component>("comScoreRank");
    for (int other = 0; other < RANK_FILTERS; ++other)
        panel->get<eng::Button>("btnFitler" + std::to_string(other))->setSelected(other == filter);
    m_shown.clear();
    // For filter 0 this camp has no effect, since the condition below lets each score pass.
    const int camp = filter == 1 ? CAMP1 : CAMP2;
    std::ranges::copy_if(m_scores, std::back_inserter(m_shown),
                         [&](const Score& score) { return filter == 0 || score.camp == camp; });
    panel->controller("state").select(m_shown.empty() ? "empty" : "list");
    // Set after m_shown has been filled, because both the count and the rows are read from it.
    m_rank->setCount([this] { return std::ssize(m_shown); });
}

}  // namespace app::ui::battle_ga_pvp

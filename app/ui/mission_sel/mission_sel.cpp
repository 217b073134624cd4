// What the current chapter holds: who waits there, how strong they are, and what there is to win.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/battle/battle_utils.h"
#include "app/ui/chapter/rewards.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/ui/ui.h"

namespace app::ui::mission_sel {

namespace {

// Both match numbered components of the layout, comRole1 to comRole3 and the three condition
// lines.
constexpr int WAVES = 3, STARS = 3;
constexpr float APART = 286, NEARER = 1.2f;  // those who lead the waves
constexpr eng::Color MET{138, 198, 117}, UNMET{177, 161, 184};
constexpr eng::Color STRONGER{212, 86, 89}, WEAKER{104, 192, 61}, EQUAL{186, 186, 186};  // than the player

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

// Keeps no state of its own: chapter and enemies are looked up from the player and the tables at
// each call.
class Model : public dataBase {
  public:
    static ChapterData::ChapterInfo chapter() { return game_data->player->chapter_data->getChapterInfo(); }
    // Enemy ids, wave by wave.
    static std::vector<Value> getDefenderInfo() {
        std::vector<Value> waves;
        // The chapter names only teams; each id leads to a row of enemy_team, whose list of
        // enemies makes one wave.
        for (const Value& team : chapter().chapter["monster_team"_k].items())
            waves.push_back(getTableConfig("enemy_team")[team.asKey()]["enemy_team"_k]);
        return waves;
    }
};

class View : public PopOf<Model> {
  public:
    // Shows one figure for each wave, the first enemy in its list. Figures are added without
    // taking earlier ones out, so it is meant for one call on a view.
    void setEnemyQueue(const std::vector<Value>& waves) {
        for (int wave = 1; wave <= WAVES; ++wave) {
            auto box = get<eng::Component>(numbered("comRole", wave));
            box->setVisible(wave <= std::ssize(waves));
            // Also guards the access below, as a hidden box has no wave behind it.
            if (!box->visible()) continue;
            // Centres the boxes in use: three waves need no shift, two move by 286 / 2 = 143, and
            // a single one by 286, to the middle place.
            box->setShift({static_cast<float>(WAVES - std::ssize(waves)) * APART / 2, 0});
            const std::string leader = waves[wave - 1][0].text();
            auto figure =
                eng::make<battle::RoleAnimation>(battle::BattleUtils::create_monster_by_id(leader, wave));
            figure->addShadow();
            figure->setNameLayerVisible(false);
            figure->setPosition({});
            figure->setScale(NEARER);
            box->get<eng::Component>("stand")->add(figure);
            // Drawn anew each time, so the badge says nothing about the wave and may change when
            // the screen is opened again.
            box->get<eng::Widget>("badge")->setVisible(eng::context().random->range(1, 3) == 1);
        }
    }

    // The land of the fight, without the leaves in front.
    void showLand(const std::string& scenery) {
        constexpr int FARTHEST = 4, NEAREST = 2;
        constexpr float SCALE = 0.7f;
        auto land = get<eng::Component>("land");
        // Goes from far to near because what is added later lies in front: for "zhulin" that is
        // zhulin_4, zhulin_3, zhulin_2. Picture 1 is left out.
        for (int layer = FARTHEST; layer >= NEAREST; --layer) {
            auto picture = createAnimation(numbered((scenery + "_").c_str(), layer),
                                           {.action = "action", .folder = "ui_ef/battle"});
            // A layer without its animation is skipped and the others still appear.
            if (!picture) continue;
            picture->setScale(SCALE);
            picture->setPosition(eng::atXY(land->width() / 2, land->height() / 2));
            land->add(picture);
        }
    }

    void setChapterBaseInfo(Row chapter) {
        get<eng::Text>("lb_name")->setText(chapter["name"_k].text());
        constexpr double OWN = 1500, MARGIN = 300;
        const double enemy = chapter["suggest_fight"_k].num();
        auto hint = get<eng::Text>("lb_hint");
        // From 1800 up the hint is tip 1 in the stronger colour, from 1200 down it is tip 2 in the
        // weaker one, and anything between gets tip 3.
        const bool strong = enemy >= OWN + MARGIN, weak = enemy <= OWN - MARGIN;
        hint->setText(_(numbered("mission_suggest_tip_", strong ? 1 : weak ? 2 : 3)));
        hint->setColor(strong ? STRONGER : weak ? WEAKER : EQUAL);
    }

    void setConditionDesc(const ChapterData::ChapterInfo& chapter) {
        for (int number = 1; number <= STARS; ++number) {
            const auto at = static_cast<std::size_t>(number - 1);
            auto line = get<eng::Text>(numbered("cond_desc", number));
            // The server's list counts from 0, the components from 1.
            const bool met = chapter.server.cond[number - 1].num() > 0;
            // A chapter with fewer conditions leaves the line empty, but its colour and star are
            // still set.
            line->setText(at < chapter.conditions.size() ? chapter.conditions[at].desc : "");
            line->setColor(met ? MET : UNMET);
            // met goes in as a number, so the picture's name ends in 1 or 0.
            get<eng::Picture>(numbered("cond_star", number))
                ->setUrl(numbered("ui://Mission_sel/mission_pass_cond_star", met));
            // These stars show the count, not which condition was met: with conditions 1 and 3 met
            // and a star count of 2, stars 1 and 2 are lit here.
            get<eng::Picture>(numbered("star", number))
                ->setUrl(numbered("ui://Mission_sel/mission_sel_cur_star", number <= chapter.server.star));
        }
    }

    void showRewards(const ChapterData::ChapterInfo& info) {
        chapter::showFirstRewards(*get<eng::Component>("firstR"), info, 0.56f);
        chapter::showStarRewards(*get<eng::Component>("generalR"), info, 0.56f);
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btnClose", MSG_CLOSE);
        postOnClick("btn_explore", "Explore"_k);
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The formation screen takes the place of this one instead of opening on top of it.
        on("Explore"_k, [this] { replaceBy("formation_mul"); });
    }
    void onEnter() override {
        // Read once and handed to each part of the view, so that rewards, conditions and name come
        // from the same state of the chapter.
        const ChapterData::ChapterInfo chapter = Model::chapter();
        view().showLand(chapter.chapter["battle_map"_k].text());
        view().setEnemyQueue(Model::getDefenderInfo());
        view().showRewards(chapter);
        view().setConditionDesc(chapter);
        view().setChapterBaseInfo(chapter.chapter);
    }
};

}  // namespace

// ChapterCommon is named as a second package next to the screen's own.
Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mission_sel", .component = "Main", .alsoUses = {"ChapterCommon"}, .transfer = true});
}

}  // namespace app::ui::mission_sel

/*
 * Builds the badges of teams and scouts from one common frame and fills in their pictures.
 * emptyBadge() gives the two sprites names, and show() finds them again by these names, which is
 * how an existing badge can change without being rebuilt.
 */
#include "app/ui/mine/badges.h"

#include "app/utils/res_utils.h"
#include "app/vo/team.h"
#include "engine/scene/shapes.h"

namespace app::ui::mine {

namespace {

constexpr const char *PORTRAIT = "avatar", *STATUS = "status";

eng::Ref<eng::Sprite> addPicture(eng::Node& to, const char* name, eng::Vec2 place) {
    auto picture = eng::make<eng::Sprite>();
    picture->setName(name);
    picture->setPosition(place);
    picture->setScale(0.5f);
    to.add(picture);
    return picture;
}

// The portrait is cut to a circle of radius 30 and lies at -1, behind the frame, so that the
// frame's rim covers its edge. The anchor is the middle of the lower edge.
eng::Ref<eng::Node> emptyBadge() {
    constexpr eng::Vec2 HOLE{35, 47}, STATUS_AT{58, 30};
    constexpr float RADIUS = 30;
    auto badge = eng::make<eng::Sprite>("res/textures/mine/mine_sp_status_mining.png");
    badge->setAnchor({0.5f, 0});
    auto hole = eng::make<eng::ClipNode>();
    hole->setCircle(HOLE, RADIUS);
    addPicture(*hole, PORTRAIT, HOLE);
    badge->add(hole, -1);
    addPicture(*badge, STATUS, STATUS_AT);
    return badge;
}

// Takes only a node that emptyBadge() has built, as both names must be found in it.
void show(eng::Node& badge, const std::string& portrait, std::int64_t status) {
    const auto picture = [&](const char* name) {
        return std::dynamic_pointer_cast<eng::Sprite>(badge.descendant(name));
    };
    picture(PORTRAIT)->setImage(res_utils::getIcon(portrait));
    picture(STATUS)->setImage("res/ui/Common/common_teamlist_status_" + std::to_string(status) + ".png");
}

}  // namespace

eng::Ref<eng::Node> teamBadge(const Value& team) {
    auto badge = emptyBadge();
    updateTeamBadge(*badge, team);
    return badge;
}

void updateTeamBadge(eng::Node& badge, const Value& team) {
    show(badge, "character_img_small_" + team.text("leaderCId"_k), team.integer("status"_k));
}

eng::Ref<eng::Node> scoutBadge(const Value& scout) {
    auto badge = emptyBadge();
    // A team's status names its picture directly, while a scout's is first turned into a picture
    // number.
    show(*badge, "character_explore_team_" + scout.text("id"_k), scoutPicture(scout.integer("status"_k)));
    return badge;
}

}  // namespace app::ui::mine

/*
 * Builds the small round portraits that stand for teams and scouts on the map. Both kinds start
 * from the same empty portrait, a frame with a face behind a round hole and a status picture, and
 * show then fills in the two images. A team's portrait can be filled again later through
 * updateTeamPortrait, which finds the pictures by their names.
 */
#include "app/ui/mine/team_portraits.h"

#include "app/utils/res_utils.h"
#include "app/vo/team.h"
#include "engine/scene/shapes.h"

namespace app::ui::mine {

namespace {

constexpr const char *FACE = "avatar", *STATUS = "status";

eng::Ref<eng::Sprite> addPicture(eng::Node& to, const char* name, eng::Vec2 place) {
    auto picture = eng::make<eng::Sprite>();
    picture->setName(name);
    picture->setPosition(place);
    picture->setScale(0.5f);
    to.add(picture);
    return picture;
}

eng::Ref<eng::Node> emptyPortrait() {
    constexpr eng::Vec2 HOLE{35, 47}, STATUS_AT{58, 30};
    constexpr float RADIUS = 30;
    auto portrait = eng::make<eng::Sprite>("res/textures/mine/mine_sp_status_mining.png");
    portrait->setAnchor({0.5f, 0});
    auto hole = eng::make<eng::ClipNode>();
    hole->setCircle(HOLE, RADIUS);
    addPicture(*hole, FACE, HOLE);
    // Order -1 puts the face behind the frame, whose edge then covers the rim of the hole.
    portrait->add(hole, -1);
    addPicture(*portrait, STATUS, STATUS_AT);
    return portrait;
}

void show(eng::Node& portrait, const std::string& face, std::int64_t status) {
    const auto picture = [&](const char* name) {
        // Searches deeper than the direct children, since the face hangs in the clipping node.
        return std::dynamic_pointer_cast<eng::Sprite>(portrait.descendant(name));
    };
    picture(FACE)->setImage(res_utils::getIcon(face));
    picture(STATUS)->setImage("res/ui/Common/common_teamlist_status_" + std::to_string(status) + ".png");
}

}  // namespace

eng::Ref<eng::Node> teamPortrait(const Value& team) {
    auto portrait = emptyPortrait();
    updateTeamPortrait(*portrait, team);
    return portrait;
}

// The portrait has to be one that teamPortrait made, because the two named pictures must be there.
void updateTeamPortrait(eng::Node& portrait, const Value& team) {
    show(portrait, "character_img_small_" + team.text("leaderCId"_k), team.integer("status"_k));
}

eng::Ref<eng::Node> scoutPortrait(const Value& scout) {
    auto portrait = emptyPortrait();
    // Scout 2 gets "character_explore_team_2". Its status passes through scoutPicture, while a
    // team's goes into the picture's name unchanged.
    show(*portrait, "character_explore_team_" + scout.text("id"_k), scoutPicture(scout.integer("status"_k)));
    return portrait;
}

}  // namespace app::ui::mine

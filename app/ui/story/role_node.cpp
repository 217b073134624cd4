// The stage with the characters who take part in a dialogue.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/story/nodes.h"
#include "app/ui/ui_effect.h"

namespace app::ui::story {

namespace {

constexpr float MARGIN = 0.1f;      // of the screen's width, on either side of the stage
constexpr float BELOW_MIDDLE = 50;  // of the screen stands the waist of a figure

class RoleNode : public SerNode {
  public:
    void execute(const Value& data) override {
        const Value& cast = data["charAnims"_k];
        clear(cast);
        for (const auto& [slot, member] : cast.entries()) {
            const std::string id = member.text("c_id"_k);
            auto figure = child(id);
            if (!figure) figure = bringOn(id);
            if (figure) figure->setPosition(placeOf(member["cur_pos"_k]), figure->position().y);
        }
    }

  private:
    // Newcomers bring everybody on again. Without one, those who are not named any more leave.
    void clear(const Value& cast) {
        const auto present = children();
        const bool newcomers = std::ranges::any_of(
            cast.entries(), [this](const Value::Entry& entry) { return !child(entry.value.text("c_id"_k)); });
        for (const auto& figure : present) {
            const bool stays = std::ranges::any_of(cast.entries(), [&](const Value::Entry& entry) {
                return entry.value.text("c_id"_k) == figure->name();
            });
            if (newcomers || !stays) figure->dispose();
        }
    }

    eng::Ref<eng::Node> bringOn(const std::string& id) {
        const std::string animation = getTableConfig("npc")[id]["img_animation"_k].text();
        auto figure = createAnim(animation, {}, {}, "res/anim/");
        if (!figure) return nullptr;
        figure->play("action1", true);
        figure->setName(id);
        figure->setPosition(0, size().height / 2 - BELOW_MIDDLE - waistOf(*figure));
        add(figure);
        return figure;
    }

    // In the middle of its part of the stage: {2, 3} is the second of three.
    float placeOf(const Value& position) const {
        const auto part = static_cast<float>(position[0].num()),
                   parts = static_cast<float>(position[1].num());
        return size().width * (MARGIN + (part - 0.5f) * (1 - 2 * MARGIN) / std::max(1.f, parts));
    }
};

}  // namespace

eng::Ref<SerNode> createRoleNode() { return eng::make<RoleNode>(); }

}  // namespace app::ui::story

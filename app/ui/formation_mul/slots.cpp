/*
 * Draws the shown team in up to three places and turns taps and drags into two callbacks. Each
 * show() reads the model afresh, fills the slots and then has place() arrange them. A drag changes
 * nothing in the model: dragged() sends the item home and reports the two slots, so a swap is seen
 * at the next show(). The layout's own positions are kept in m_places, and each slot's home is
 * worked out from them.
 */
#include "app/ui/formation_mul/slots.h"

#include "app/ui/battle/battle_utils.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace app::ui::formation_mul {

namespace {

eng::Vec2 between(eng::Vec2 one, eng::Vec2 other) { return (one + other) * 0.5f; }

}  // namespace

// The handlers capture this, so the object must stay at one address for as long as the layout can
// send events.
Slots::Slots(const eng::Component& layout, Events events) : m_events(std::move(events)) {
    for (int slot = 1; slot <= rules::Formation::SLOTS; ++slot) {
        const auto at = static_cast<std::size_t>(slot - 1);
        auto item = layout.get<eng::Component>("carditem" + std::to_string(slot));
        m_places[at] = item->position();
        item->onClick([this, slot] { m_events.tapped(slot); });
        item->onDragEnd([this, slot] { dragged(slot); });
        m_slots[at].item = item;
    }
}

void Slots::show(const Model& model, Change change) {
    // With no team shown an empty formation takes its place, so the slots are still cleared and
    // arranged.
    const rules::Formation team = model.shown() ? model.formation(model.shown()) : rules::Formation();
    for (int slot = 1; slot <= rules::Formation::SLOTS; ++slot) {
        Slot& one = m_slots[slot - 1];
        showCard(one, team.card(slot), model.card(team.card(slot)));
        // A team without a leader has 0 here, and max() then puts the leader's signs on slot 1.
        const bool leads = slot == std::max(1, team.leader());
        for (const char* sign : {"u_leader", "lb_leader"})
            one.item->get<eng::Widget>(sign)->setVisible(leads);
    }
    place(team.openSlots(), change);
}

void Slots::showCard(Slot& slot, const std::string& character, const CardEntry* card) {
    showFigure(slot, character, card);
    slot.item->setDraggable(!character.empty());
    slot.item->get<eng::Widget>("empty")->setVisible(character.empty());
    auto bar = slot.item->get<eng::ProgressBar>("progYuanqi");
    auto text = slot.item->get<eng::Text>("lbYuanqi");
    bar->setVisible(card);
    text->setVisible(card);
    if (!card) return;
    const Value& properties = card->data["propertys"_k];
    const double vigour = properties.num("fatigueVule"_k), limit = properties.num("maxfatigue"_k);
    // The bar's maximum is kept at 1 or more, so a missing or zero limit gives no empty range; the
    // text still shows the limit as it is.
    bar->setMax(std::max(1., limit));
    bar->setValue(vigour);
    text->setText(_("common_ability_20") + "：" + Value(vigour).text() + "/" + Value(limit).text());
}

void Slots::showFigure(Slot& slot, const std::string& character, bool known) {
    // The same character keeps its figure, so a refresh doesn't build it anew. Otherwise the old
    // figure or silhouette goes first, even when the slot becomes empty.
    if (slot.character == character) return;
    slot.character = character;
    if (slot.figure) slot.figure->destroy();
    slot.figure = nullptr;
    if (slot.silhouette) std::exchange(slot.silhouette, nullptr)->dispose();
    if (character.empty()) return;
    if (!known) {
        constexpr float CHEST = 90;
        slot.silhouette = eng::make<eng::Sprite>(res_utils::getHeadIcon("new_head_chushinv"));
        slot.silhouette->setPosition(0, CHEST);
        slot.item->get<eng::Component>("stand")->add(slot.silhouette);
        return;
    }
    slot.figure = eng::make<battle::RoleAnimation>(battle::BattleUtils::create_own_role_simple(character));
    slot.figure->setName("roleAnim");
    slot.figure->setNameLayerVisible(false);
    slot.item->get<eng::Component>("stand")->add(slot.figure);
}

// The open places stand in the middle. Those that a new leader opens appear while the leader makes room.
void Slots::place(int open, Change change) {
    const auto& [left, middle, right] = m_places;
    // With x at 0, 100 and 200 in the layout, two open places stand at 50 and 150, and a single
    // one at 100. Entries past the open count belong to hidden slots.
    const std::array<eng::Vec2, 3> places =
        open == 3   ? m_places
        : open == 2 ? std::array{between(left, middle), between(middle, right), right}
                    : std::array{middle, middle, middle};
    for (std::size_t at = 0; at < m_slots.size(); ++at) {
        Slot& slot = m_slots[at];
        // Visibility has to be read before setVisible() below, or no slot would count as newly
        // appearing.
        const bool shows = static_cast<int>(at) < open, appears = shows && !slot.item->visible();
        slot.item->setVisible(shows);
        // A glide or fade still running from the last call would work against the new position,
        // and a fade cut short would leave the item half transparent.
        slot.item->stopActions();
        slot.item->setOpacity(1);
        slot.home = places[at];
        if (change == Change::Moves && !appears) {
            slot.item->run(eng::moveTo(0.3f, slot.home, eng::ease::quadOut));
            continue;
        }
        slot.item->setXY(slot.home.x, -slot.home.y);
        if (change == Change::None) continue;
        // Reached just by a slot that appears during a move: it is set down at its home and fades
        // in there.
        slot.item->setOpacity(0);
        slot.item->run(eng::fadeIn(0.5f));
    }
}

void Slots::dragged(int from) {
    Slot& slot = m_slots[from - 1];
    // The drop point is taken before the item starts for home. The first other visible slot whose
    // frame holds it gets the drop; elsewhere the item merely returns.
    const eng::Vec2 drop = slot.item->frame().centre();
    slot.item->run(eng::moveTo(0.15f, slot.home, eng::ease::quadOut));
    for (int to = 1; to <= rules::Formation::SLOTS; ++to) {
        const Slot& other = m_slots[to - 1];
        if (to != from && other.item->visible() && other.item->frame().contains(drop))
            return m_events.dropped(from, to);
    }
}

}  // namespace app::ui::formation_mul

/*
 * Builds the title above a fighter from sprites, a label and the buff pool, and moves its parts
 * when values change. Hit points use two fill bars on one background: the front one jumps to the
 * new share, and the one behind slides after it so that the loss stays visible for a moment. The
 * name's place depends on whether the hit point bar is shown. Speech appears in a bubble that
 * removes itself.
 */
#include "app/ui/battle/role_title.h"

#include "engine/scene/action.h"

namespace app::ui::battle {

using eng::make;
using eng::Sprite;

namespace {

constexpr float NAME_ABOVE = 25, BUFFS_ABOVE = 8, SPEECH_ABOVE = 28;
constexpr int NAME_SIZE = 18;
constexpr float EASE_WAIT = 0.5f, EASE_TIME = 0.3f;

std::string image(const std::string& name) { return "ui/battle/battle_" + name + ".png"; }

// Its children stand one pixel in from its lower left corner.
eng::Ref<Sprite> addBars(eng::Node& title, const std::string& background,
                         std::initializer_list<eng::Ref<Sprite>> bars) {
    auto back = make<Sprite>(image(background));
    title.add(back);
    for (const auto& bar : bars) {
        bar->setAnchor({0, 0});
        bar->setPosition(1, 1);
        back->add(bar);
    }
    return back;
}

}  // namespace

RoleTitle::RoleTitle(const rules::RoleModel& role) {
    const std::string side = role.camp == BATTLE_CONST::CAMP1 ? "hpprog_l" : "hpprog_r";
    m_hpEase = make<eng::FillSprite>(image("hpprog_ease"));
    m_hp = make<eng::FillSprite>(image(side));
    // The order is the order of drawing: the late bar lies under the real one, and the mask covers
    // both.
    m_hpBars = addBars(*this, side + "_bg", {m_hpEase, m_hp, make<Sprite>(image("hpprog_mask"))});
    m_energy = make<eng::FillSprite>(image("energy_progress"));
    m_energyBars = addBars(*this, "energy_progress_bg", {m_energy});

    const float height = m_hpBars->size().height;
    m_energyBars->setPosition(0, -height);
    m_name = make<eng::Label>("", NAME_SIZE, "ui_bold");
    m_name->setColor({255, 255, 0});
    add(m_name);
    m_buffs = make<BuffPool>();
    m_buffs->setPosition(0, height + BUFFS_ABOVE);
    add(m_buffs);
    setBars(true, true);
}

void RoleTitle::changeHp(double share) {
    // The old share must be read before the front bar is set. From 0.8 to 0.5 the bar behind waits
    // half a second, then shrinks for 0.3 seconds and passes 0.65 halfway.
    const float from = m_hp->amount(), to = static_cast<float>(share);
    m_hp->setAmount(to);
    m_hpEase->run(
        eng::sequence(eng::delay(EASE_WAIT), eng::tween(EASE_TIME, [from, to](eng::Node& bar, float part) {
                          static_cast<eng::FillSprite&>(bar).setAmount(from + (to - from) * part);
                      })));
}

// Without bars the name stands in their place, clear of those behind.
void RoleTitle::setBars(bool hp, bool energy) {
    m_hpBars->setVisible(hp);
    m_energyBars->setVisible(energy);
    m_name->setPosition(0, hp ? m_hpBars->size().height + NAME_ABOVE : 0);
}

void RoleTitle::setNameColors(eng::Color text, eng::Color outline) {
    m_name->setColor(text);
    m_name->setOutline(outline);
}

void RoleTitle::addSpeech(const std::string& text) {
    // One bubble at a time: new words replace the former ones even if their time isn't up.
    if (m_speech) m_speech->dispose();
    auto words = make<eng::Label>(text, NAME_SIZE, "ui_bold");
    words->setColor({114, 74, 87});
    auto bubble = make<Sprite>(image("speech_bg"));
    // Words 80 wide give a bubble of 100, with the words centred at 50.
    bubble->setSize({words->size().width + 20, bubble->size().height});
    bubble->setPosition(0, SPEECH_ABOVE);
    words->setPosition(bubble->size().width / 2, bubble->size().height / 2);
    bubble->add(words);
    bubble->setScale(0);
    bubble->run(eng::sequence(eng::scaleTo(0.25f, 1, eng::ease::backOut), eng::delay(1), eng::disposeNode()));
    add(bubble);
    m_speech = bubble;
}

}  // namespace app::ui::battle

/*
 * Draws the plan as an animated circle with places for materials and a row of stars, beside the
 * list of what can be placed. The widgets are built once and hung into slots of the skeleton;
 * refresh() then fills them from the model. Clicks leave as messages and change nothing here, so a
 * change shows only after the next refresh(). For an outcome, playGathering() runs first and hands
 * control back through its callback, and showResult() follows if a star was reached.
 */
#include "app/ui/card/levelup/star/view.h"

#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/ui/card/roster.h"
#include "app/ui/goods_cell.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/ui/packages.h"

namespace app::ui::card::levelup::star {

namespace {

constexpr const char* FOLDER = "ui";

// The plan keeps ids as text, while goods carry them as integers.
rules::Goods goodsOf(const std::string& item, std::int64_t count) {
    return {rules::GOODS_TYPE::TYPE_ITEM, Value(item).integer(), count};
}

eng::Ref<eng::Component> create(const char* component) {
    return eng::context().packages->create("Card", component);
}

// Also when all of them are placed.
bool isHeld(const std::string& item) { return game_data->player->countItemForId(item) > 0; }

// By its middle, in a slot of a skeleton.
void hang(eng::Skeleton& skeleton, const std::string& slot, const eng::Ref<eng::Widget>& widget) {
    // The widget goes half its size to the left and up, so its middle lies on the slot's origin:
    // one 100 wide starts at -50. The size is read once, so a later change of it would shift the
    // middle.
    widget->setXY(-widget->width() / 2, -widget->height() / 2);
    skeleton.slot(slot)->add(widget);
}

// Cut, so that nothing looks complete before it is. 57 of 100 are a little less than 0.57 as binary numbers.
std::string percent(double share) { return eng::numberText(std::floor(share * 10000 + 1e-6) / 100) + "%"; }

void playOnce(const char* name, const std::string& action, eng::Node& holder,
              std::function<void()> ended = {}) {
    // If there is no such animation, ended still has to run: after playGathering() it leads to the
    // code that unlocks the screen.
    auto effect = createAnimation(name, {.folder = FOLDER});
    if (!effect) {
        if (ended) ended();
        return;
    }
    holder.add(effect);
    // The callback belongs to the effect, so it holds a plain pointer; a counted reference would
    // let the effect keep itself alive.
    effect->play(action, [effect = effect.get(), ended = std::move(ended)] {
        // ended doesn't wait for this delay: the caller goes on at once, and the effect is
        // disposed of a little later.
        effect->after(0.2, [effect] { effect->dispose(); });
        if (ended) ended();
    });
}

}  // namespace

void View::onCreate() {
    // Comes first, because refresh() needs the places, stars and sums that are made here.
    createCircle();
    m_materials = get<eng::List>("list_materials");
    m_materials->onRender([this](int index, eng::Component& row) { showMaterial(index, row); });
    m_materials->onClickItem([this](int index, eng::Component&) {
        const Material& material = model().plan().materials()[index];
        // Asks what the player has, not what is left beside the placed ones. A material that is
        // fully placed still posts, and the plan answers with NoneLeft, which the player gets to
        // read.
        if (isHeld(material.id)) post(Msg::Place, material.id);
    });
    postOnClick("btn_back", MSG_CLOSE);
    postOnClick("btn_star", Msg::StarUp);
    postOnClick("btn_auto", Msg::Automatic);
    postOnClick("btn_recipe", Msg::Recipe);
    const Row config = model().config();
    get<eng::Picture>("sp_quality")->setUrl("ui://Card/card_star_q_" + config["quality"_k].text());
    get<eng::Text>("lb_name")->setText(config["name"_k].text());
    u_view->transition("t1").play();
}

// Between the character's art at the left and the materials at the right.
void View::placeCircle() {
    constexpr float list = 336, own = 500, artShare = 0.375f;
    // The circle gets what is left between 37.5% of the width and the list, and shrinks when that
    // is less than its own 500. At a width of 1136, left is 426 and room is 374, so the middle is
    // at 613 and the scale is 0.748.
    const float left = u_view->width() * artShare, room = u_view->width() - list - left;
    m_circle->setX(left + room / 2);
    m_circle->setScale(std::min(1.f, room / own));
}

void View::createCircle() {
    m_circle = get<eng::Component>("circle");
    placeCircle();
    // The share of the art depends on the width, so the place is worked out again with each change
    // of size.
    u_view->onSize([this] { placeCircle(); });
    m_altar = eng::Skeleton::load(res_utils::getSkeletonRes("shengpin_fazhen", "ui/"));
    m_circle->add(m_altar);
    // The opening plays once and then passes into the loop. The plain pointer keeps the skeleton
    // from holding itself through its own callback.
    m_altar->play("show", [altar = m_altar.get()] { altar->play("loop", true); });
    m_sums = create("star_levelup_exp");
    hang(*m_altar, "yulan", m_sums);
    for (std::size_t i = 0; i < m_stars.size(); ++i) {
        // Slots are numbered from 1, the array from 0.
        const std::string slot = "xingji" + std::to_string(i + 1);
        auto holder = m_altar->slot(slot);
        holder->add(eng::make<eng::Sprite>("textures/tex_card_xingji1.png"));
        auto bar = [&holder](const char* picture) {
            auto sprite = eng::make<eng::FillSprite>(picture, eng::FillWay::Up);
            holder->add(sprite);
            return sprite;
        };
        auto tip = create("star_levelup_tips");
        tip->setXY(-tip->width() / 2, -tip->height() - 34);
        // The order matters: the calls in the braces run from left to right, so the preview's bar
        // is added before the real one. The preview fills at least as far as the real bar, and
        // would hide it if it lay on top.
        m_stars[i] = {bar("textures/tex_card_xingji3.png"), bar("textures/tex_card_xingji2.png"),
                      tip->get<eng::Text>("title")};
        holder->add(tip);
    }
    for (std::size_t i = 0; i < m_places.size(); ++i) {
        m_places[i] = create("star_place");
        m_places[i]->onClick([this, i] {
            // An empty place posts nothing. The id is looked up at the time of the click, since
            // removing a material moves the later ones up.
            if (i < model().plan().placed().size()) post(Msg::Remove, model().plan().placed()[i]);
        });
        hang(*m_altar, "daoju" + std::to_string(i + 1), m_places[i]);
    }
}

void View::refresh() {
    showPlaced();
    showStars();
    m_materials->setCount([this] { return std::ssize(model().plan().materials()); });
    get<eng::Widget>("btn_star")->setGrey(model().plan().placed().empty());
    get<eng::Widget>("btn_recipe/check")->setVisible(Model::keepsRecipe());
}

void View::showPlaced() {
    const auto& placed = model().plan().placed();
    for (std::size_t i = 0; i < m_places.size(); ++i) {
        const bool filled = i < placed.size();
        m_places[i]->controller("filled").select(filled ? 1 : 0);
        m_places[i]->setIcon(filled ? res_utils::getIcon(getItemCfg(goodsOf(placed[i], 1)).icon) : "");
        // playGathering() fades the icons out, so they have to be made visible again for the next
        // materials.
        m_places[i]->get<eng::Widget>("icon")->setOpacity(1);
        // Only places filled since the last time light up: with m_shown at 2 and four materials
        // placed, these are the third and the fourth.
        if (filled && i >= m_shown)
            playOnce("cailiaoguang", "action", *m_altar->slot("daoju" + std::to_string(i + 1)));
    }
    m_shown = placed.size();
    m_sums->get<eng::Text>("lb_luck")->setText(eng::numberText(model().plan().luck()) + "%");
    m_sums->get<eng::Text>("lb_exp")->setText(eng::numberText(model().plan().exp()));
}

// Fills two bars for each star, the real state and the preview, and puts a tip on the one star
// that the preview is working towards. With a real star of 2 and 0.3 gathered, and a preview of
// star 3 with 0.2 of the next way, the real bars are 1, 1, 0.3 and the previewed ones 1, 1, 1,
// 0.2. The tip over the fourth star then reads 0% and 20% added. At the highest star no star is
// next, and the tips stay empty.
void View::showStars() {
    const Plan& plan = model().plan();
    const Plan::Progress way = plan.progress();
    for (int star = 1; star <= rules::HIGHEST_STAR; ++star) {
        const Star& shown = m_stars[star - 1];
        const bool next = star == plan.preview().stage + 1;
        shown.real->setAmount(star <= plan.real().stage       ? 1
                              : star == plan.real().stage + 1 ? static_cast<float>(plan.gathered())
                                                              : 0);
        shown.preview->setAmount(star <= plan.preview().stage ? 1
                                 : next                       ? static_cast<float>(way.gathered + way.added)
                                                              : 0);
        eng::Markup tip = percent(way.gathered);
        if (way.added > 0) tip += inColor({78, 237, 91}, "+" + percent(way.added));
        shown.tip->setText(next ? tip : eng::Markup());
    }
}

void View::showMaterial(int index, eng::Component& row) {
    const Material& material = model().plan().materials()[index];
    const bool held = isHeld(material.id);
    createMaterial(goodsOf(material.id, material.amount), *row.get<eng::Component>("cell"),
                   {.hideName = true, .notip = true});
    row.setTitle(getItemCfg(goodsOf(material.id, 1)).name);
    row.get<eng::Text>("lb_exp")->setVar("exp", material.exp);
    row.get<eng::Text>("lb_luck")->setVar("luck", eng::numberText(material.luck) + "%");
    // Grey means that the player has none, not that all are placed; then the row shows an amount
    // of 0 but keeps its colour.
    row.setGrey(!held);
    auto button = row.get<eng::Widget>("btn_get");
    button->setVisible(!held);
    // The id is copied, because the plan's list may be replaced before the button is pressed.
    // Stopping the event keeps the press from counting as a click on the row too.
    button->onClick([this, id = material.id](eng::UiEvent& event) {
        event.stop();
        post(Msg::GetItem, id);
    });
}

void View::playGathering(std::function<void()> ended) {
    // Read from the plan, which must still hold the materials that were sent. The number also
    // picks the animation, so three materials play "action3".
    const std::size_t count = model().plan().placed().size();
    for (std::size_t i = 0; i < count; ++i) m_places[i]->get<eng::Widget>("icon")->run(eng::fadeOut(0.5f));
    // The circle counts as empty now, so materials that a recipe puts back light up again.
    m_shown = 0;
    playOnce("effect_shengxing", "action" + std::to_string(count), *m_altar->slot("yulan"), std::move(ended));
}

void View::showResult(int from, int to) {
    auto layer = get<eng::Component>("result");
    layer->setVisible(true);
    postOnClick(layer, MSG_CLOSE);
    auto result = create("star_levelup_result");
    const Row config = model().config();
    const std::string quality = config["quality"_k].text();
    updateCardItemNode(*result->get<eng::Component>("card"), {}, config);
    // Shows how the cap of the level rises, which depends on both the star and the quality.
    result->get<eng::Text>("lb_level")
        ->setVar("fr", getMaxLevel(from, quality))
        .setVar("to", getMaxLevel(to, quality));
    std::string skill;
    // The loop runs to the end, so the last entry with a level above 0 is kept. It needs the card
    // as it is after the model's refresh.
    for (const Value& entry : model().card()["skills"_k].items())
        if (entry.integer("level"_k) > 0) skill = entry.text("config_id"_k);
    // Only a rise from a star below rules::SKILLS can show a skill; later stars show the result
    // without one.
    const bool opened = from < rules::SKILLS && !skill.empty();
    result->controller("skill").select(opened ? 1 : 0);
    if (opened)
        result->setIcon(
            res_utils::getIcon(getTableConfig("skill_detail")[skill + "1"]["skill_icon"_k].text()));

    auto middle = get<eng::Component>("result/result_middle");
    if (auto effect = createAnimation("shenxingchenggong",
                                      {.action = "action" + std::to_string(to), .folder = FOLDER})) {
        middle->add(effect);
        hang(*effect, "touxiang0003", result);
    }
    auto stars = createAnimation("xingji", {.folder = FOLDER});
    if (!stars) return;
    stars->setPosition(0, 130);
    middle->add(stars);
    for (int star = 1; star <= to; ++star) {
        const int track = star - 1;
        // Stars that were there already appear at once, and the new ones follow one by one. From 2
        // to 4, the third comes after 0.4 and the fourth after 0.8.
        const double delay = star <= from ? 0 : 0.4 * (star - from);
        stars->after(delay, [stars = stars.get(), star, track] {
            // Each star has a track of its own, so that one starting later doesn't replace those
            // before it.
            stars->play("action" + std::to_string(star), false, track);
        });
    }
}

}  // namespace app::ui::card::levelup::star

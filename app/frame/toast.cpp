/*
 * Shows short messages on the info layer and builds their markup. Both tip functions go through
 * show(), each with its own place name, and that name on a child of the layer is the only record
 * of which toast stands there. A new toast takes over the name and shortens the stay of the former
 * one; each node then leaves by its own timer and disposes of itself.
 */
#include "app/frame/toast.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"
#include "engine/base/errors.h"
#include "engine/scene/action.h"
#include "engine/ui/component.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

namespace {

constexpr float FRAME = 1.f / 24;  // the steps that its movements were drawn in
// Counted from the start of appear(): 36 / 24 + 0.1 = 1.6 s, of which the first 10 frames, about
// 0.42 s, go into growing and settling.
constexpr double STAYS = 36 * FRAME + 0.1;
constexpr double STAYS_PUSHED = 0.1;
constexpr int ORDER = 255;

class ToastNode : public eng::Picture {
  public:
    explicit ToastNode(const Toast& toast) {
        setUrl(toast.combat ? "ui/ui_common_tip_bg_combat.png" : "ui/ui_common_tip_bg.png");
        setSize(pictureSize());
        setPivot({0.5f, 0.5f}, true);
        setTouchable(false);

        auto text = eng::make<eng::Text>();
        text->setFontSize(26);
        text->setLineSpacing(2.5f);
        text->setAlign(eng::Align::Center);
        text->setText(toast.text);
        // A line lies in the middle of the ground; pictures rise above it. What is longer than the ground
        // breaks, and the ground grows with it.
        constexpr float margin = 4, side = 40;
        if (text->width() > width() - 2 * side) {
            text->setFit(eng::TextFit::Height);
            text->setWidth(width() - 2 * side);
            setHeight(std::max(height(), text->height() + 2 * margin));
        }
        const float room = height() - text->height();
        // On a ground 40 high, text 20 high has room 20 and starts at 10; a line with a picture,
        // 70 high, has room -30 and starts at -34, so it ends at 36, 4 above the lower edge.
        text->setXY((width() - text->width()) / 2, room < 2 * margin ? room - margin : room / 2);
        add(text);
    }

    void appear() {
        setScale(0.5f);
        setOpacity(0);
        run(together(eng::fadeIn(5 * FRAME),
                     sequence(eng::scaleTo(5 * FRAME, 1.2f), eng::scaleTo(5 * FRAME, 1))));
        leaveAfter(STAYS);
    }

    void leaveAfter(double seconds) {
        // The timer set by appear() may still be running; left alone, it would make a pushed toast
        // leave a second time.
        eng::context().scheduler->stop(m_stay);
        m_stay = after(seconds, [this] { leave(); });
    }

  private:
    void leave() {
        // The name goes first, so that show() doesn't find a toast that is already fading and
        // start its leaving again.
        setName({});
        run(sequence(together(eng::fadeOut(20 * FRAME), eng::moveBy(20 * FRAME, {0, 27})),
                     eng::disposeNode()));
    }

    eng::TimerId m_stay = 0;
};

// The one that stands bears its place's name, until another takes it or it leaves.
void show(const Toast& toast, const char* place) {
    if (!rootController->uiRoot()) return;
    auto layer = rootController->getRootWin(ui_const::Layer_INFO);
    if (auto former = std::dynamic_pointer_cast<ToastNode>(layer->child(place))) {
        former->setName({});
        former->leaveAfter(STAYS_PUSHED);
    }
    auto node = eng::make<ToastNode>(toast);
    node->setName(place);
    eng::Vec2 at = toast.at.value_or(eng::Vec2{layer->width() / 2, layer->height() / 4});
    node->setXY(at.x, at.y);
    layer->add(node, ORDER);
    node->appear();
}

// The picture wins if both goods are set, and entry.text counts only when neither is. Goods
// without a config yield nothing, not even their count.
eng::Markup entryText(const ToastEntry& entry) {
    const bool picture = static_cast<bool>(entry.itemIcon);
    const rules::Goods& goods = picture ? entry.itemIcon : entry.itemText;
    if (!goods) return inSize(entry.fontSize, inColor(entry.color, entry.text));
    const GoodsInfo info = getItemCfg(goods);
    if (!info) return {};
    eng::Markup what =
        picture
            ? eng::Markup::source("<img src='" + res_utils::getIcon(info.icon) + "' width='70' height='70'/>")
            : inColor(entry.color, info.name);
    return inSize(entry.fontSize, what + inColor(ToastEntry().color, "X" + util::shortNumber(goods.count)));
}

}  // namespace

void addMoveTips(const Toast& toast) { show(toast, "toast"); }
void addMoveTips2(const Toast& toast) { show(toast, "toast2"); }
void showFault(const std::string& text) {
    eng::warnOnce(text);
    addMoveTips(text);
}

eng::Markup toastText(const std::vector<ToastEntry>& entries) {
    eng::Markup text;
    for (const ToastEntry& entry : entries) text += entryText(entry);
    return text;
}

}  // namespace app

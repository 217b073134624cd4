// The place where a story plays, with its music. A flash or a cross-fade covers this place alone, never who
// stands there or what they say.
#include <algorithm>

#include "app/frame/toast.h"
#include "app/ui/story/nodes.h"
#include "app/utils/game_sound.h"
#include "app/utils/res_utils.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/draw/textures.h"
#include "engine/scene/action.h"
#include "engine/scene/shapes.h"
#include "engine/scene/sprite.h"

namespace app::ui::story {

namespace {

// The numbers are those of bg_effect in the data; any other number means no cover.
enum Effect { WHITE_FLASH = 1, BLACK_FLASH = 2, CROSS_FADE = 3 };
constexpr float FADE = 1;
constexpr eng::Color WHITE{255, 255, 255}, BLACK{0, 0, 0};

eng::ImageRef findPicture(const std::string& name) {
    const std::string path = res_utils::getStoryBg(name);
    eng::ImageRef picture = eng::context().textures->find(path);
    if (!picture) showFault(eng::formatText("Error:Story bg path:%s not found!", {path}));
    return picture;
}

// A change of place is hidden by a cover. execute() sets the new picture and lays a colour or the
// old picture over it at full opacity, and executeAction() fades that cover out.
class BgNode : public SerNode {
  public:
    // The order of the members counts: m_background is added first, m_old above it, and the colour
    // last, so that both covers lie over the new picture.
    BgNode() : m_background(addPicture()), m_old(addPicture()) {
        m_colour = eng::make<eng::ColorLayer>(WHITE, size());
        m_colour->setOpacity(0);
        add(m_colour);
    }

    void execute(const Value& data) override {
        // The node serves one line after another, and a fade of the line before may still be
        // running. It is stopped before the opacity is reset, or it would go on changing it.
        for (const eng::Ref<eng::Node>& cover : {eng::Ref<eng::Node>(m_colour), eng::Ref<eng::Node>(m_old)}) {
            cover->stopActions();
            cover->setOpacity(0);
        }
        m_cover = nullptr;
        // Must be taken before showBackground() replaces the image, since a cross-fade may need
        // it.
        const eng::ImageRef before = m_background->image();
        // When the picture is missing, the music stays as it is and no cover is laid, so
        // executeAction() returns 0.
        if (!showBackground(data.text("name"_k))) return;
        playMusic(data.text("bgm"_k));
        cover(data, before);
    }

    double executeAction(std::function<void()>) override {
        if (!m_cover) return 0;
        m_cover->run(eng::fadeOut(FADE));
        return FADE;
    }

  private:
    eng::Ref<eng::Sprite> addPicture() {
        auto picture = eng::make<eng::Sprite>();
        picture->setPosition(size().width / 2, size().height / 2);
        add(picture);
        return picture;
    }

    // A screen that is wider than the picture sees no edges.
    void show(eng::Sprite& sprite, const eng::ImageRef& picture) const {
        sprite.setImage(picture);
        // The image is set first because the scale comes from its width. A picture 1000 wide on a
        // screen of 1500 is scaled by 1.5; on one of 800 it keeps its size. The inner max keeps a
        // sprite without width from dividing by 0.
        sprite.setScale(std::max(1.f, size().width / std::max(1.f, sprite.size().width)));
    }

    bool showBackground(const std::string& name) {
        // No name, or the same one, keeps the picture and still answers true, so music and cover
        // go ahead.
        if (name.empty() || name == m_bgName) return true;
        m_bgName = name;
        const eng::ImageRef picture = findPicture(name);
        show(*m_background, picture);
        return picture != nullptr;
    }

    void playMusic(const std::string& bgm) {
        // A tune that was already asked for is not started again.
        if (bgm.empty() || bgm == m_bgm) return;
        m_bgm = bgm;
        game_sound->playGameBgm(bgm + ".ogg");
    }

    void cover(const Value& data, const eng::ImageRef& before) {
        const std::int64_t effect = data.integer("bg_effect"_k);
        if (effect == WHITE_FLASH || effect == BLACK_FLASH) {
            m_colour->setColor(effect == WHITE_FLASH ? WHITE : BLACK);
            m_cover = m_colour;
        } else if (effect == CROSS_FADE && data.has("old_bg"_k)) {
            // The line before may have kept the picture that it found.
            const std::string old = data.text("old_bg"_k);
            // An empty old_bg stands for the picture shown before this line. If there is none, the
            // new picture appears without a fade.
            const eng::ImageRef picture = old.empty() ? before : findPicture(old);
            if (!picture) return;
            show(*m_old, picture);
            m_cover = m_old;
        }
        if (m_cover) m_cover->setOpacity(1);
    }

    eng::Ref<eng::Sprite> m_background, m_old;
    eng::Ref<eng::ColorLayer> m_colour;
    eng::Ref<eng::Node> m_cover;  // what clears away in this frame
    std::string m_bgName, m_bgm;
};

}  // namespace

eng::Ref<SerNode> createBgNode() { return eng::make<BgNode>(); }

}  // namespace app::ui::story

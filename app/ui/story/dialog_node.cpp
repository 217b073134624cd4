// Somebody speaks: a box with the words, the name on a plate, and the portrait of who is not on the stage.
#include "app/ui/fashion/fashion_utils.h"
#include "app/ui/story/nodes.h"
#include "app/ui/story/story_text.h"
#include "app/ui/story/text_node.h"
#include "app/utils/game_sound.h"
#include "app/utils/res_utils.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::story {

namespace {

constexpr int NARRATION = 4;  // a style for dark boxes
constexpr eng::Color DARK{59, 47, 36}, LIGHT{0xF8, 0xE3, 0xD9};
constexpr float TEXT_SIZE = 26, LINE_WIDTH = 800;

constexpr float PLAYER_SCALE = 1.35f;
constexpr float MAN_LOWER = 60;

// The sort of the line picks the look of the box, the colour of the words and the plate of the
// name. The words are typed by TextNode, and the speaker decides which side of the box is used.
class DialogNode : public TextNode {
  public:
    // The lock does not depend on the data; execute() never changes it.
    DialogNode() { lock = true; }

    void execute(const Value& data) override {
        m_main = eng::context().packages->create("Dialog", "Main");
        m_main->setWidth(size().width);
        m_main->setXY(0, -size().height);
        add(m_main);
        const auto sort = data.integer("sort"_k, 1);
        const Value& dialog = data["dialog"_k];
        // Must be set before showSpeaker(), which uses it for the plate as well. Sort 4 gives
        // Dialog_bg_type4 for the box, and Dialog_mine_type4 or Dialog_npc_type4 for the plate.
        m_style = std::to_string(sort);
        m_main->get<eng::Picture>("sp_content_bg")->setUrl("ui://Dialog/Dialog_bg_type" + m_style);
        const eng::TextStyle style{.size = TEXT_SIZE, .color = sort == NARRATION ? LIGHT : DARK};
        m_main->get<eng::Component>("node_text")
            ->add(type(formatDialog(dialog.text("text"_k), style), LINE_WIDTH));
        // Without a speaker no plate and no portrait are filled in.
        if (dialog.has("charSpeakers"_k)) showSpeaker(dialog["charSpeakers"_k]);
        if (const std::string sound = dialog.text("sound"_k); !sound.empty())
            m_voice = game_sound->playUISound(sound);
    }

    // The voice ends with its words.
    void leave() override { game_sound->stop(m_voice); }

  private:
    // The player has no icon and stands on the left.
    void showSpeaker(const Value& speaker) {
        // Whoever else speaks needs an icon in the data even if no portrait is shown, or the line
        // gets the player's plate.
        const bool player = !speaker.has("icon"_k);
        auto plate = m_main->get<eng::Component>(player ? "pfb_left" : "pfb_right");
        plate->setVisible(true);
        plate->get<eng::Picture>("sp_name_bg")
            ->setUrl((player ? "ui://Dialog/Dialog_mine_type" : "ui://Dialog/Dialog_npc_type") + m_style);
        plate->get<eng::Text>("lb_name")->setText(speaker.text("name"_k));
        // A speaker with an index gets the plate with the name but no portrait in the box. This
        // holds for the player too, so the check comes before showPlayer().
        if (speaker.has("index"_k)) return;
        if (player) return showPlayer();
        auto portrait = m_main->get<eng::Picture>("role_right");
        portrait->setVisible(true);
        portrait->setUrl(res_utils::getIcon(speaker.text("icon"_k)));
    }

    void showPlayer() {
        auto figure = fashion_utils::createStillFigure();
        figure->setScale(PLAYER_SCALE);
        // A male figure is set 60 lower; the other keeps the place it was made with.
        if (game_data->isMale()) figure->setPosition(0, -MAN_LOWER);
        m_main->get<eng::Component>("role_left/n1")->add(figure);
    }

    eng::Ref<eng::Component> m_main;
    std::string m_style;
    // Stays -1 when the line has no sound, and leave() passes it on even then.
    eng::SoundId m_voice = -1;
};

}  // namespace

eng::Ref<SerNode> createDialogNode() { return eng::make<DialogNode>(); }

}  // namespace app::ui::story

// A short dialogue from the table "drama". Every tap brings the next line, the one after the last line ends
// it.
#include <array>

#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/drama/lines.h"
#include "app/ui/ui_effect.h"
#include "engine/scene/action.h"
#include "engine/ui/ui.h"

namespace app::ui::drama {

namespace {

enum class Msg { Next };

// Holds the lines of one dialogue and a place in them that only moves forward.
class Model : public dataBase {
  public:
    // Null from the end on, also when called again. The pointer leads into m_lines and holds as
    // long as that is not read anew.
    const Line* next() { return m_next < m_lines.size() ? &m_lines[m_next++] : nullptr; }

  private:
    // A dialogue that is not there has no lines, and so ends at once.
    void onEnter() override {
        m_lines = readLines(getTableConfig("drama")[params().text("dramaID"_k)]["drama_detail"_k].text());
    }

    std::vector<Line> m_lines;
    std::size_t m_next = 0;
};

// Keeps three places for speakers. Only the speaker's panel and name are visible, but the
// portraits of the others stay, tinted darker, until a speaker in the middle fades them out.
class View : public PopOf<Model> {
  public:
    void show(const Line& line) {
        Side& speaker = sideOf(line.side);
        for (Side& side : m_sides) {
            side.panel->setVisible(side.number == line.side);
            side.name->setVisible(side.number == line.side);
        }
        speaker.name->setText(line.speaker);
        speaker.words->setText(eng::Markup::source(line.text));
        // The portrait is made anew for every line, so the former one has to leave the holder
        // first. It may come out null, which is why later steps test it.
        speaker.holder->removeChildren();
        speaker.portrait = createWaitAnimation(line.character);
        if (speaker.portrait) speaker.holder->add(speaker.portrait);
        // Runs after the new portrait is in place, so that it gets its tint as well.
        for (Side& side : m_sides)
            if (side.portrait) side.portrait->setTint(&side == &speaker ? SPEAKS : LISTENS);
        enter(speaker);
    }

  private:
    static constexpr eng::Color SPEAKS{255, 255, 255}, LISTENS{120, 124, 140};

    struct Side {
        const char* called;
        int number;
        eng::Ref<eng::Component> panel = {}, holder = {};
        eng::Ref<eng::Text> name = {}, words = {};
        eng::Ref<eng::Node> portrait = {};
        // Outlasts the single line, unlike the portrait, so that a side steps in only once.
        bool hasSpoken = false;
    };

    void onCreate() override {
        addGrayBg();
        for (Side& side : m_sides) {
            const std::string called = side.called;
            side.panel = get<eng::Component>("node_chat_" + called);
            side.words = side.panel->get<eng::Text>("words");
            side.name = get<eng::Text>("lbl_chat_title_" + called);
            side.holder = get<eng::Component>("node_img_" + called);
        }
        auto touched = get<eng::Component>("layer_touch");
        touched->onTouchBegin([this] { post(Msg::Next); });
        touched->setCommand(eng::Command::GoOn);
        postOnClick("btn_close", MSG_CLOSE);
    }

    Side& sideOf(int number) {
        for (Side& side : m_sides)
            if (side.number == number) return side;
        return middle();
    }
    // Relies on the order of m_sides, where the middle stands second.
    Side& middle() { return m_sides[1]; }

    // Who speaks first on the left or the right steps in; who speaks in the middle takes the place of both.
    void enter(Side& speaker) {
        constexpr float STEP = 180, STEP_SECONDS = 0.5f, FADE_SECONDS = 0.2f;
        // The exchange returns the old value and sets the new one, so this is true once for each
        // side, even if that side had no portrait.
        const bool first = !std::exchange(speaker.hasSpoken, true);
        if (&speaker != &middle()) {
            if (first && speaker.portrait) speaker.portrait->run(eng::moveBy(STEP_SECONDS, {-STEP, 0}));
            return;
        }
        for (Side& side : m_sides) {
            if (!side.portrait) continue;
            // The middle portrait starts unseen, as its fade to 1 would have nothing to show
            // otherwise. The two others fade to 0 in the same time.
            if (&side == &speaker) side.portrait->setOpacity(0);
            side.portrait->run(eng::fadeTo(FADE_SECONDS, &side == &speaker ? 1 : 0));
        }
    }

    std::array<Side, 3> m_sides{{{"left", -1}, {"middle", 0}, {"right", 1}}};
};

// Moves the dialogue on: a tap becomes Next, which shows a line or, when none is left, ends it.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Next, [this] {
            if (const Line* line = model().next()) return view().show(*line);
            end();
        });
        on(MSG_CLOSE, &Control::end);
    }
    // The first line comes by the same message as the others, so a dialogue without lines goes
    // straight to its end.
    void onEnter() override { updateMsg(Msg::Next); }

    void end() {
        // Runs both after the last line and when the dialogue is closed early, so the caller is
        // told in either case. It is called before the view closes, while the model with its
        // params is still in use.
        model().params()["callback"_k]();
        closeView();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Drama", .component = "Main", .alsoUses = {"Dialog"}});
}

}  // namespace app::ui::drama

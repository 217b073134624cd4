// A new player gives the own character a name. There is no way out without one.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::guide_rename {

namespace {

// keepWhatFits() cuts the input to this many characters while the player types, so rename() never
// sends a longer name.
constexpr std::size_t LONGEST = 6;  // characters

class View : public PopOf<dataBase> {
  public:
    const std::string& name() const { return m_name->text(); }

  private:
    void onCreate() override {
        addGrayBg();
        if (auto scroll = createAnim("Yindao-qiming")) {
            scroll->play("action", true);
            get<eng::Component>("node_anim")->add(scroll);
        }
        m_name = get<eng::TextInput>("edit");
        m_name->onChange([this] { keepWhatFits(); });
        // The placeholder goes as soon as typing begins and comes back only if the field is left
        // empty.
        m_name->onBegin([this] { get<eng::Text>("lb_hoder")->setVisible(false); });
        m_name->onEnd([this] { get<eng::Text>("lb_hoder")->setVisible(name().empty()); });

        auto confirm = get<eng::Button>("btn_confirm");
        confirm->setTitle(_("confirm"));
        postOnClick(confirm, "rename"_k);
        confirmOnReturn("btn_confirm");
    }

    // Spaces at the ends go without a word, while a cut brings the toast: " ab" silently becomes
    // "ab", but "abcdefg" becomes "abcdef" with a hint. The field is written only when its text
    // really changes.
    void keepWhatFits() {
        const std::string typed(eng::trim(name()));
        const std::string kept(eng::firstCharacters(typed, LONGEST));
        if (kept != typed) addMoveTips(_("rename_input_tips"));
        if (kept != name()) m_name->setText(kept);
    }

    eng::Ref<eng::TextInput> m_name;
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("rename"_k, &Control::rename);
        // A request to close does nothing here; the window goes only through closeView() in
        // rename().
        on(MSG_CLOSE, [] {});
    }

    void rename() {
        // As the input is trimmed, a name of nothing but spaces counts as empty too.
        if (view().name().empty()) return addMoveTips("名字不能为空");
        // All that follows waits for the server's answer. Step 701 is set and the window closed
        // before "home" is told to go on with the tutorial.
        model().getNetData("update_role", Value::map({{"nickname", view().name()}}), [this](const Value&) {
            game_guide_controller->gameGuide(GameGuideController::Step::Set, 7, 701);
            closeView();
            updateMsg("execGuide"_k, {}, "home");
        });
    }
};

}  // namespace

Screen screen() { return screenOf<dataBase, Control, View>({.package = "GuideRename", .component = "Main"}); }

}  // namespace app::ui::guide_rename

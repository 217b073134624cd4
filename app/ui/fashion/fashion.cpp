// The player's costumes. The figure that tries them on stands in the home, which hears what changes.
#include "app/frame/toast.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/ui/fashion/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/guide_steps.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"

namespace app::ui::fashion {

namespace {

constexpr const char* HOME = "home";
constexpr double GUIDE_DELAY = 0.2;  // what it points at stands by then

// Each tap changes the model first, then the list, then the figure in the home, which knows only
// what it is told. Whatever alters the costumes must therefore also call dressFigure() or
// tellFigure(), or the two drift apart.
class Control : public ControlOf<Model, View> {
  private:
    void onCreate() override {
        on(MSG_CLOSE, &Control::leave);
        onTab(Msg::SelectTab, [this](const Value& tab) { selectTab(tab.integer()); });
        onTab(Msg::SelectKind, [this](const Value& place) {
            model().selectKind(place.integer());
            view().showList();
        });
        on(Msg::Dress, [this](const Value& index) {
            // As an unsigned number a negative index becomes huge, so the one comparison below
            // turns away both ends.
            const auto place = static_cast<std::size_t>(index.integer());
            if (place < model().list().size()) dress(model().list()[place]);
            // The next step of the tutorial points at something in the list, so it waits until
            // that has been redrawn.
            after(GUIDE_DELAY, [this] { guide(); });
        });
        on(Msg::Save, &Control::save);
        on(Msg::Restore, [this] {
            model().restore();
            view().showList();
            // The whole outfit is sent, since going back may change several parts at once.
            dressFigure(model().wardrobe().worn());
        });
        on(Msg::Search, [this] {
            // One button does both: without a character it opens the search, and with one it
            // clears it and lists everything again.
            if (model().character().empty()) return openView("fashion.search");
            listOnly("");
        });
        on("SearchResult"_k, [this](const Value& character) { listOnly(character.text()); });
        on("execGuide"_k, &Control::guide);
        on("outdated"_k, [this] { model().askWhatIsSaved(); });  // what is tried on stays on
    }

    void onEnter() override {
        view().showCharacter();
        // The figure is dressed on entering, so it starts from the model's outfit and not from
        // what the home showed last.
        dressFigure(model().wardrobe().worn());
        selectTab(1);
    }

    // Whatever was only tried on goes.
    void onDestroy() override {
        updateMsg("refreshRole"_k, {}, HOME);
        game_guide_controller->goOn();
    }

    void leave() {
        auto go = [this](bool confirmed) {
            // The view plays its leaving first, and the screen closes when that has ended. A
            // refusal does nothing, so the player stays with what is tried on.
            if (confirmed) view().leave([this] { closeView(); });
        };
        // With nothing unsaved there is no question to ask. Otherwise the answer comes back
        // through life(), which ties it to this screen.
        if (model().isSaved()) return go(true);
        openGameTips({.content = richText("fashion_leave_tip"), .callback = life().bind(go)});
    }

    void selectTab(int tab) {
        model().selectTab(tab);
        view().showTab();
        after(GUIDE_DELAY, [this] { guide(); });
    }

    void listOnly(std::string character) {
        model().setCharacter(std::move(character));
        view().showCharacter();
        view().showList();
    }

    // --- trying on

    void dressFigure(const Value& costumes) { tellFigure("refreshFashion"_k, costumes); }
    // At once: in its queue the home may have the ticks of all its buildings.
    void tellFigure(Key msg, const Value& data) { updateMsg(msg, data, HOME, {}, true); }

    void dress(const Entry& entry) {
        // A suit replaces all that is worn, so the full list goes to the figure. Its ids travel as
        // text: 101 and 205 become "101" and "205".
        if (entry.suit) {
            model().wearOnly(*entry.suit);
            Value pieces = Value::list();
            for (int id : entry.suit->fashion_list) pieces.push(std::to_string(id));
            return dressFigure(pieces);
        }
        const Piece& piece = model().change(entry);
        const config::FashionDetail& design = *piece.design;
        // The same design has a different part for each sex of the player's figure.
        const int part = game_data->isMale() ? design.animation_part_male : design.animation_part_female;
        // A single piece changes one place only. The message names that place and the part for it,
        // or 0 when change() has left the piece not worn, which empties the place.
        tellFigure("refreshFashionPart"_k,
                   Value::list({fashion_utils::getDressSort(design), piece.worn ? part : 0}));
        view().showList();
    }

    void save() {
        constexpr int saving = 506, saved = 507;
        // The tutorial's taps undress a player who has saved before, when the line broke off.
        if (guide::present() == saving && !model().wardrobe().decent()) model().restore();
        // Comes after the tutorial's restore above, so a player in that step is not stopped for
        // what its taps took off.
        if (!model().wardrobe().decent()) return addMoveTips(_("fashion_dress_bare_tip"));
        model().save([this] {
            view().showList();
            addMoveTips(_("fashion_save_success"));
            // The step advances only here, once the save has succeeded. A refused save leaves the
            // tutorial at 506, and its button can be pointed at again.
            if (guide::present() == saving) guide::reach(saved);
            guide();
        });
    }

    // --- the tutorial

    void guide() {
        // Until the view has come in, its targets are not in place. The delayed calls and
        // "execGuide" try again later.
        if (!view().entered()) return;
        view().takeTouches();
        constexpr int second = 1;
        const int id = guide::present();
        // Steps 502 to 505 choose the clothes, try on the second one, choose the shoes and try on
        // the second one. Each passes the next number as `saves`, and the handler of its tap calls
        // guide() again after a delay, which finds the following step. Any other number leaves the
        // screen to the player.
        switch (id) {
            case 502:
                return pointAt(view().tab(CLOTHES), id, id + 1, Msg::SelectTab, CLOTHES);
            case 504:
                return pointAt(view().tab(SHOES), id, id + 1, Msg::SelectTab, SHOES);
            case 503:
            case 505:
                return pointAt(view().cell(second), id, id + 1, Msg::Dress, second);
            case 506:  // the button itself is pressed
                // `saves` stays at 506, so pressing the button does not advance anything; save()
                // does that when it succeeds.
                guide::pointAt(*this, {.step = id, .saves = id, .target = view().button("btn_save")});
                return;
            case 507:
                // The last step here. It goes on to 601 and closes the screen through the same
                // message as the player's own tap.
                return pointAt(view().button("btn_back"), id, 601, Key(MSG_CLOSE), {});
            default:
                return;
        }
    }

    // A tap on the target posts the message.
    void pointAt(const eng::Ref<eng::Node>& target, int step, int saves, auto msg, const Value& data) {
        // The tap is sent as a message, so it runs through the handlers of onCreate() just as a
        // real one does.
        guide::pointAt(*this, {.step = step, .saves = saves, .target = target, .tapped = [this, msg, data] {
                                   updateMsg(msg, data);
                               }});
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "Fashion", .component = "Main"}); }

}  // namespace app::ui::fashion

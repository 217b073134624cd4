// What a character wears. The slots stand in the character screen, which stays usable: another character that
// is chosen there shows here, too.
#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/card/equip/slots.h"
#include "app/ui/equip_info.h"
#include "app/ui/game_tips.h"
#include "app/ui/goods_cell.h"
#include "app/ui/portraits.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"
#include "engine/ui/ui.h"

namespace app::ui::card::equip {

namespace {

enum class Msg { Slot = 1, TakeOff, Wear, Exchange = 5 };

// Opened with `cardID`, and with `cardListView`, the roster of the character screen.
class Model : public dataBase {
  public:
    // Set on entry and replaced by "CardChanged" when another character is chosen in the roster.
    std::string character;
    // From 1 to SLOTS once a slot was tapped. It also goes to the server as the position, so it
    // must still name the tapped slot when a piece is put on or taken off.
    int currentSort = 0;  // the slot that was tapped last
    // The rows of the open list. m_chosen and the index in Msg::Wear are places in it, so a new
    // list makes an earlier choice meaningless.
    std::vector<Piece> list;

    // Looked up on each call, so a redraw after the server's answer reads the player's present
    // record.
    const Value& card() const { return game_data->player->getCardByID(Value(character)); }

  private:
    void onEnter() override { character = params().text("cardID"_k); }
};

// Shows the slots alone, the slots with a list of pieces, or the slots with the details of a worn
// piece. Each of these starts from hideAll(), so nothing of the former state stays. Choosing a row
// in the list adds the details beside it.
class View : public PopOf<Model> {
  public:
    void showSlots() {
        hideAll();
        for (int slot = 1; slot <= SLOTS; ++slot) showSlot(slot);
    }

    void showEquipList() {
        hideAll();
        markSlot(model().currentSort);
        m_list->setVisible(true);
        // Takes the mark off a row chosen in an earlier list, which would now stand on some other
        // piece.
        m_pieces->select(-1);
        m_pieces->setCount([this] { return std::ssize(model().list); });
        m_pieces->scroll().toTop();
    }

    void showWorn(const Piece& piece) {
        hideAll();
        markSlot(model().currentSort);
        showDetail(piece, m_slots->x());
        // The page for a worn piece, as against "free", which a piece from the list gets.
        m_detail->controller("use").select("worn");
    }

    void hideAll() {
        m_list->setVisible(false);
        m_detail->setVisible(false);
        markSlot(0);
    }

    // The way out is the entry transition played backwards. The callback is handed to the
    // transition, so the view must stay alive until then.
    void leave(std::function<void()> left) {
        hideAll();
        m_slots->transition("in").playBackwards(std::move(left));
    }

  private:
    void onCreate() override {
        // Touches beside the parts go on to the character screen, which keeps the roster usable.
        consumeTouch(false);
        m_slots = createPart("CardEquip");
        m_list = createPart("card_com_equip_list");
        m_detail = createPart("card_com_equip_detail");
        hangSlots();
        placeSlots();
        // The list and the details were placed by the old position of the slots. They are hidden
        // instead of moved, and the next tap places them anew.
        u_view->onSize([this] {
            placeSlots();
            hideAll();
        });
        for (int slot = 1; slot <= SLOTS; ++slot)
            slotAt(slot)->onClick([this, slot] { post(Msg::Slot, slot); });
        postOnClick(m_slots->get<eng::Widget>("btn_close"), MSG_CLOSE);
        m_slots->onClick([this] { hideAll(); });

        m_pieces = m_list->get<eng::List>("list");
        m_pieces->onRender([this](int index, eng::Component& row) { showPiece(model().list[index], row); });
        m_pieces->onClickItem([this](int index, eng::Component&) {
            // Remembered for the wear button, which has no row of its own and posts this index.
            m_chosen = index;
            showDetail(model().list[index], m_list->x());
            m_detail->controller("use").select("free");
        });
        m_detail->get<eng::Widget>("btn_wear")->onClick([this] { post(Msg::Wear, m_chosen); });
        postOnClick(m_detail->get<eng::Widget>("btn_take_off"), Msg::TakeOff);
        postOnClick(m_detail->get<eng::Widget>("btn_exchange"), Msg::Exchange);
        m_slots->transition("in").play();
    }
    // hangSlots() may have moved the slots into the character screen, where they would outlive
    // this view if they were not removed here.
    void onDestroy() override { m_slots->dispose(); }

    eng::Ref<eng::Component> createPart(const char* name) {
        auto part = eng::context().packages->create("Card", name);
        u_view->add(part);
        return part;
    }

    // Centred in height, 14 from the right edge: a view 1334 wide with slots 320 wide puts them at
    // x = 1000.
    void placeSlots() {
        const float right = u_view->width() - m_slots->width() - 14;
        m_slots->setXY(right, (u_view->height() - m_slots->height()) / 2);
    }

    // Below the roster, from where the character screen's own pop-ups hide them as they hide that.
    void hangSlots() {
        auto roster = model().params()["cardListView"_k].object<eng::Component>();
        // Without a roster that stands in a screen, the slots stay in this view, where
        // createPart() put them.
        if (!roster || !roster->parent()) return;
        auto screen = roster->parent()->shared_from_this();
        screen->add(m_slots);
        // Adding the roster again brings it in front of the slots that were added just before.
        screen->add(roster);
    }

    eng::Ref<eng::Component> slotAt(int slot) const {
        return m_slots->get<eng::Component>("slot" + std::to_string(slot));
    }

    // An empty slot shows the sign of its position and perhaps a plus; a filled one shows the
    // piece with its quality and race. Each picture is set on every call, as the cell may still
    // show what the character before wore.
    void showSlot(int slot) {
        const Piece piece = pieceIn(model().card(), slot);
        auto cell = slotAt(slot);
        const std::string number = std::to_string(slot);
        cell->controller("worn").select(piece ? 1 : 0);
        auto picture = [&cell](const char* part, const std::string& url) {
            cell->get<eng::Picture>(part)->setUrl(url);
        };
        picture("icon", piece ? res_utils::getIcon(piece.config["icon"_k].text())
                              : "ui://Card/card_equip_suit_pos_" + number);
        picture("sp_quality", piece ? "ui://Card/card_equip_bg_quality_" + piece.config["quality"_k].text()
                                    : "ui://Card/card_equip_bg_empty");
        picture("sp_race", piece ? raceMark(piece) : "");
        // Asked for empty slots alone, as the answer takes a pass over the player's pieces. The
        // bright plus means that a piece can be worn now, the dim one that the pieces are too high
        // in level or on someone else.
        const CanWear status = piece ? CanWear::Nothing : getCanEquipStatus(model().card(), slot);
        picture("sp_plus", status == CanWear::Nothing ? ""
                           : status == CanWear::Yes   ? "ui://Card/card_eq_wear_plus_en"
                                                      : "ui://Card/card_eq_wear_plus_dis");
    }

    static std::string raceMark(const Piece& piece) {
        if (piece.data.integer("exclusive"_k) != 1) return "";
        // A country below 1 counts as 1, so an exclusive piece with country 0 gets mark 1, and one
        // with country 3 gets mark 3.
        const std::int64_t race = std::max<std::int64_t>(1, piece.data.integer("exclusive_country"_k));
        return "ui://Card/card_eq_exclusive_cnt_" + std::to_string(race);
    }

    // The others step back; 0: none is marked.
    void markSlot(int marked) {
        for (int slot = 1; slot <= SLOTS; ++slot) {
            slotAt(slot)->setOpacity(marked == 0 || slot == marked ? 1 : 0.3f);
            slotAt(slot)->controller("selected").select(slot == marked ? 1 : 0);
        }
        // With a slot marked, the list is moved beside it even while hidden, so it is in place
        // when shown.
        if (marked) placeList(*slotAt(marked));
    }

    // Beside the slots, level with the one that was tapped as far as the screen allows.
    void placeList(const eng::Component& slot) {
        constexpr float design = 750, margin = 14;
        const float top = m_slots->y() + slot.y();
        // A list 500 high may start at 750 - 14 - 500 = 236 at the lowest. Beside a slot at 100 it
        // starts at 100, beside one at 300 it starts at 236.
        m_list->setXY(m_slots->x() - m_list->width() - 8, std::min(top, design - margin - m_list->height()));
    }

    void showPiece(const Piece& piece, eng::Component& row) {
        createMaterial({rules::GOODS_TYPE::TYPE_EQUIP, piece.data.integer("config_id"_k), 0},
                       *row.get<eng::Component>("cell"),
                       {.hideName = true, .hideNum = true, .character_id = piece.wearer(), .notip = true});
        // Lock and grey are set for unlocked pieces, too, since a row may have shown a locked one
        // before.
        row.get<eng::Widget>("sp_lock")->setVisible(piece.levelLock);
        row.get<eng::Widget>("cell")->setGrey(piece.levelLock);
        row.get<eng::Picture>("sp_race")->setUrl(raceMark(piece));
    }

    // `rightOf` is the left edge of what the details stand beside. With 700 and a width of 400
    // they start at 292; with 300 they would begin off the screen and are held at 0.
    void showDetail(const Piece& piece, float rightOf) {
        m_detail->setVisible(true);
        showEquipInfo(*m_detail->get<eng::Component>("info"), piece.config, piece.data);
        m_detail->setXY(std::max(0.f, rightOf - m_detail->width() - 8),
                        (u_view->height() - m_detail->height()) / 2);
    }

    eng::Ref<eng::Component> m_slots, m_list, m_detail;
    eng::Ref<eng::List> m_pieces;
    int m_chosen = 0;
};

// A tap on a slot leads to its piece or to the list. Wearing and taking off both end in change(),
// which asks the server and redraws once it has answered.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Slot, [this](const Value& slot) {
            model().currentSort = slot.integer();
            if (const Piece piece = pieceIn(model().card(), model().currentSort))
                view().showWorn(piece);
            else
                showEquipList();
        });
        on(Msg::Exchange, &Control::showEquipList);
        on(Msg::TakeOff, [this] {
            view().hideAll();
            // Taking off is the same request as putting on, with "-1" in place of a piece.
            change("-1");
        });
        on(Msg::Wear, [this](const Value& index) { putOnEquip(model().list[index.integer()]); });
        // Showing the slots also hides a list or details that were opened for the former
        // character.
        on("CardChanged"_k, [this](const Value& character) {
            model().character = character.text();
            view().showSlots();
        });
        on("outdated"_k, [this] { view().showSlots(); });
        on(MSG_CLOSE, [this] {
            // The first close starts the way out; further ones that arrive during the transition
            // do nothing. The view is closed from the transition's callback, as closing at once
            // would cut it off.
            if (!std::exchange(m_leaving, true)) view().leave([this] { closeView(); });
        });
    }

    void onEnter() override { view().showSlots(); }
    // Clears the character screen's flag. Until it arrives, that screen passes each close on to
    // this pop-up.
    void onDestroy() override { updateMsg("CardEquipDestroy"_k, {}, "card"); }

    void showEquipList() {
        model().list = getEquipListBySort(model().card(), model().currentSort);
        if (!model().list.empty()) return view().showEquipList();
        view().hideAll();
        // Two texts for an empty list: one for a slot that has a piece, with nothing to exchange
        // it for, and one for an empty slot.
        addMoveTips(_(pieceIn(model().card(), model().currentSort) ? "card_eq_none2" : "card_eq_none"));
    }

    // The level comes first, so the player is not asked about taking a piece from another
    // character that this one cannot wear anyway. A piece that nobody wears is put on without a
    // question.
    void putOnEquip(const Piece& piece) {
        view().hideAll();
        if (piece.levelLock) return addMoveTips(_("card_eq_level_need", {piece.config["lv"_k]}));
        const std::string wearer = piece.wearer();
        if (wearer.empty()) return change(piece.id);
        // The id is copied, since `piece` lies in the model's list, which may be replaced before
        // the answer comes.
        auto answered = [this, id = piece.id](bool confirmed) {
            if (confirmed) change(id);
        };
        const std::string name = getTableConfig("character_detail")[wearer]["name"_k].text();
        openGameTips(
            {.content = richText("card_eq_replace_other", {name}), .callback = life().bind(answered)});
    }

    void change(const std::string& piece) {
        model().getNetData(
            "character_add_equip",
            Value::map(
                {{"equip_id", piece}, {"pos", model().currentSort}, {"character_id", model().character}}),
            [this](const Value&) {
                // The character screen reads its list again, as what is worn has changed there as
                // well.
                updateMsg("updateCard"_k, {}, "card");
                view().showSlots();
            });
    }

    bool m_leaving = false;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Card",
         .component = "CardEquipRoot",
         .alsoUses = {"Equip", "EquipCardCommon"},
         .comesBack = false});  // it moves the list of the screen that opened it
}

}  // namespace app::ui::card::equip

#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/view_base.h"
#include "engine/ui/ui.h"

namespace app {

// One way to get more of what is short.
struct SupplementRow {
    // Also the pages of the row's layout. Limited items can be had once a day; their row stays when they are
    // out.
    enum class Way { Limited, Use, BuyAndUse, LimitedOut };

    Way gotType = Way::Use;
    std::string id;           // of the item
    std::int64_t amount = 0;  // that the player has
    std::int64_t price = 0;   // in crystal
    std::string story = {};   // empty: the item's own
};

// What the player wants of a row, as the data of the messages below.
struct SupplementChoice {
    SupplementRow row;
    std::int64_t num = 1;
    eng::Vec2 icon;  // the middle of the row's picture, in the world: rewards fly from there

    static const SupplementChoice& of(const Value& data) { return *data.object<SupplementChoice>(); }
};

// The window with ways to get more of something: a bar of how much there is, and a list of items to use or
// buy. Its layout is "Main" of the package "Supplement". Pops that offer such a list derive from it and
// override the hooks.
class SupplementView : public popBase {
  public:
    enum class Msg {
        Use = 1,    // one; the data of this and the next ones is a SupplementChoice
        SelectTab,  // the tab's number from 0
        UseMany,    // as offered after a use
        BuyAndUse,
        GetLimited,
    };

    // The bar; without a goal it hides and the list moves up a little.
    void setProgressVisible(bool visible);
    void setLoaderIcon(std::string_view url) { loader_icon->setUrl(url); }
    virtual void updateProgress(std::int64_t current, std::int64_t max);

    // The needs beside the window; one alone shows no tab.
    void updateMaterialTypeList(const std::vector<std::string>& names, int selected);
    void updateMaterialList(std::vector<SupplementRow> rows);

    // Offers to use more of an item at once, beside its use button: one or two counts and what their buttons
    // say. A touch elsewhere takes the offer away.
    struct Offer {
        std::int64_t num = 0;
        std::string text;
    };
    void showQuickSupplement(const std::string& item, const std::vector<Offer>& offers);

    // An amount rises from a part of the window: "+200".
    static void playGain(eng::Component& holder, std::int64_t amount);

  protected:
    virtual std::string getTitle() const { return ""; }  // empty: as the layout says
    // For a list without rows: what it says, and a button that leads on.
    virtual std::string getEmptyTip() const;
    virtual std::string getWay() const;
    virtual void leadOn() const;
    virtual void initView() {}  // all parts are there
    virtual void renderListItem(int index, eng::Component& item);
    virtual void listSourceChanged() {}

    eng::Ref<eng::Widget> useButton(int index) const;  // null while the row is out of view

    std::vector<SupplementRow> materialList;
    eng::Ref<eng::ProgressBar> loader_progress;  // its controller "color": green, yellow, blue
    eng::Ref<eng::Picture> loader_icon;

  private:
    void onCreate() final;
    void postChoice(Msg msg, int index, std::int64_t num = 1) const;
    int offeredRow() const;       // where the item stands of which more is offered
    bool placeQuickSupplement();  // beside its use button; false while that is out of view
    void hideQuickSupplement();

    eng::Ref<eng::List> m_tabs, m_rows;
    eng::Ref<eng::Text> m_emptyTip;
    eng::Ref<eng::Component> m_way;
    eng::Ref<eng::Component> m_quick;
    std::string m_offered;  // the item's id
    float m_quickWidth = 0;
};

}  // namespace app

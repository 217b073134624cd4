#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/view_base.h"
#include "app/rules/quick_use.h"
#include "app/ui/supplement/row.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/progress_bar.h"

namespace app {

// A window with a bar, rows of items to use or to buy, and tabs for several needs. Its layout is the
// component "Main" of the package "Supplement". Derive from it for other bars: the hooks are virtual.
class SupplementView : public popBase {
  public:
    SupplementView() { m_transfer = true; }
    // For the table of a derived screen, with further packages that it uses.
    static Layout layout(std::vector<std::string> alsoUses = {}) {
        return {.package = "Supplement", .component = "Main", .alsoUses = std::move(alsoUses)};
    }

    // Nothing is selected by a tap itself: the control hears of it and calls this again.
    void updateMaterialTypeList(const std::vector<SupplementNeed>& needs, int selected);
    void updateMaterialList(std::vector<SupplementRow> rows);

    // Without the bar the rows move up.
    void setProgressVisible(bool visible);
    void setLoaderURL(std::string_view icon);
    virtual void updateProgress(std::int64_t current, std::int64_t max);

    // Offers beside the row of an owned item to use more of it at once. A touch elsewhere takes the offer
    // away.
    void showQuickSupplement(std::string_view item, const rules::QuickUse& offer);
    void hideSupplementPopAnim();

  protected:
    virtual std::string getTitle() const { return {}; }  // empty: that of the layout
    virtual std::string getEmptyTip() const { return {}; }
    virtual void initView() {}  // the last step of creation
    virtual void renderListItem(int index, eng::Component& row);
    virtual void listSourceChanged() {}

    void onCreate() override;
    // The button that uses a row's item; null while the row is out of view.
    std::shared_ptr<eng::Widget> useButton(int index) const;

    std::vector<SupplementRow> materialList;
    std::shared_ptr<eng::ProgressBar> loader_progress;  // its controller "color" has green, yellow and blue
    std::shared_ptr<eng::Loader> loader_icon;

  private:
    void postTap(SupplementMsg msg, int index, std::int64_t num = 1) const;
    void showOffer(const char* button, int index, std::int64_t num);

    std::shared_ptr<eng::List> m_tabs, m_rows;
    std::shared_ptr<eng::Component> m_offer;
    float m_offerWidth = 0;
};

}  // namespace app

#pragma once

#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/chapter/model.h"
#include "engine/ui/ui.h"

namespace app::ui::chapter {

// The chapters stand in a row; one at a time is open.
class View : public PopOf<Model> {
  public:
    void showRewards();  // all that changes while the screen is open
    eng::Ref<eng::Widget> goButton(int position) const;

  private:
    void onCreate() override;
    void onEnter() override;
    void addCard(int position);
    void showChapter(int position);
    void toggle(int position);
    void layOut();

    struct Card {
        eng::Ref<eng::Component> item;
        float open = 0;  // 0 to 1
    };
    eng::Ref<eng::Component> m_row;
    std::vector<Card> m_cards;
    int m_open = 0;  // 0: none
};

}  // namespace app::ui::chapter

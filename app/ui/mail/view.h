#pragma once

#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/mail/model.h"
#include "engine/ui/ui.h"

namespace app::ui::mail {

// The mail box: six tabs, the mails of one of them, and what the chosen mail says.
class View : public PopOf<Model> {
  public:
    int getCurrentIndex() const { return m_category; }
    void selectMenu(int category);
    void loadMailList(const Value& mails);
    void showContent(const Value& item);  // none empties it
    void refreshContent() { m_content->refresh(); }
    const Value& shown() const { return curSelMail; }

  private:
    void onCreate() override;
    void onDestroy() override;
    void showCell(const Value& record, eng::Component& row) const;
    void showActions();

    int m_category = 0, curMailIndex = 0;  // from 1, from 0
    Value m_mails, curSelMail;
    eng::Ref<eng::List> m_list, m_content;
};

}  // namespace app::ui::mail

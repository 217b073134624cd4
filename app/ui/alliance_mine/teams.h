#pragma once

#include <vector>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance_mine/treasure.h"
#include "app/ui/passed_seconds.h"
#include "engine/ui/ui.h"

// What the two windows of the teams at a treasure mine share: the list, whose first row is the player's, and
// the orders to join, to come home and to tear the mine down.
namespace app::ui::alliance_mine {

class TeamsModel : public dataBase {
  public:
    const Value& mine() const { return m_mine; }
    // A copy of a mine's record, or of the one in the server's message.
    void take(const Value& record);

    int rows() const { return static_cast<int>(m_members.size()); }
    // None in the first row: the player may join there.
    const Value& member(int row) const { return m_members[row]; }

  protected:
    void onEnter() override { take(params()); }

    PassedSeconds m_passed;  // since the record came

  private:
    Value m_mine;
    std::vector<Value> m_members;
};

class TeamsView : public PopOf<TeamsModel> {
  public:
    virtual void refreshUI();
    virtual void tick() = 0;

  protected:
    // The page of the layout, the row's component and the window's title.
    struct Kind {
        const char *page, *row, *title;
    };
    explicit TeamsView(Kind kind) : m_kind(kind) {}
    virtual void showWork(const Value& member, eng::Component& row) = 0;

    eng::Ref<eng::List> m_list;

  private:
    void onCreate() override;
    void showRow(int index, eng::Component& row);
    void showMember(const Value& member, eng::Component& row);

    Kind m_kind;
};

class TeamsControl : public controlBase {
  protected:
    void onCreate() override;
    void onEnter() override;

    virtual int errand() const = 0;  // a TEAM_EVENT
    virtual void join(const Value& team) = 0;
    virtual void leave() = 0;
    virtual void tick() = 0;
    virtual void changed(const Value& message) = 0;

    TeamsModel& teams() const { return static_cast<TeamsModel&>(*modelBase()); }
    TeamsView& list() const { return static_cast<TeamsView&>(*viewOf()); }

  private:
    void confirm(const char* question, std::function<void()> action);
};

}  // namespace app::ui::alliance_mine

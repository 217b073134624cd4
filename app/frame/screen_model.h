#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/frame/msg_list.h"
#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

class controlBase;
struct ScreenEntry;

// What a screen is opened with and built from. The control and the view are made once it is ready. Models
// that ask the server derive from dataBase.
class ScreenModel : public std::enable_shared_from_this<ScreenModel> {
  public:
    virtual ~ScreenModel() = default;

    const std::string& getName() const { return m_name; }
    const Value& getAlias() const { return m_alias; }
    const Value& params() const { return m_params; }
    const Value& data() const { return m_data; }
    bool multiple() const { return ismulity; }

  protected:
    virtual void onCreate() { ready(); }  // gets what the screen needs, then calls ready()
    virtual void onEnter() {}             // the data is in, the control not made yet
    virtual void onDestroy() {}
    void ready();

    std::string m_name;
    Value m_params = Value::map();
    Value m_alias;
    Value m_data;  // what the screen was built from
    // The player changes the data in this screen, or leaves it for a battle or story that does: when it comes
    // back with the town, it is fetched anew instead of using m_data again.
    bool m_duress = false;
    // The player has paid for what it shows, a fight say: only another scene keeps it from opening.
    bool m_ordered = false;
    eng::Life m_life;

  private:
    friend class OpenScreens;
    friend class RootController;
    friend class controlBase;

    void createModel(const ScreenEntry& entry, Value params, Value alias, bool multiple);

    const ScreenEntry* m_entry = nullptr;
    std::weak_ptr<controlBase> m_control;
    bool ismulity = false;
    std::vector<ScreenMessage> m_turns;  // the last of each kind, see controlBase::onTab

    // Where it was asked for, see RootController::isStillWanted.
    int m_number = 0;                        // in the order in which screens are asked for
    int m_askedIn = 0;                       // which run of a handler, see Acting
    std::weak_ptr<controlBase> m_askedFrom;  // a window, see RootController::askerOf
};

}  // namespace app

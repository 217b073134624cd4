#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "app/config_utils/technology.h"
#include "app/game_context.h"
#include "app/ui/science/tech_window.h"

namespace app {
class controlBase;
class dataBase;
}  // namespace app

namespace app::ui::alliance::science {

inline constexpr const char* TREE = "alliance.science";  // the screen that the others tell

// What the player may still give today, and what the alliance wants, as any answer about gifts tells it.
struct Giving {
    std::int64_t today_donate = 0, donate_price = 0;
    int donate_count = 0;
    std::int64_t fresh = 0;  // when a chance comes back, by the server's time; 0: nobody has said
    std::string recommend;   // "1003_1": a technology, "1007_2": a skill

    void read(const Value& answer);  // what it doesn't name stays
};

// How far the alliance's technologies are: the answer of "get_guild_techs".
class ScienceData {
  public:
    struct Technology {
        int level = 0;
        std::int64_t donate_point = 0;
        std::int64_t end = 0;  // of its research, by the server's time; 0: none runs
    };
    void read(const Value& answer);
    void take(const Value& record);  // of one technology
    void setPoints(int tech, std::int64_t points) { m_technologies[tech].donate_point = points; }

    const Technology& of(int tech) const;
    bool endFinished();  // forgets every research whose time is over; false when there is none
    const std::map<int, Technology>& technologies() const { return m_technologies; }
    std::vector<technology::Gate> unmet(int tech) const;  // what its next level lacks

    Giving giving;

  private:
    std::map<int, Technology> m_technologies;
};

std::int64_t leftUntil(std::int64_t end);    // seconds of the server's time, at least 0
std::string timeText(std::int64_t seconds);  // "1天 02:03:04"
int idOf(const Value& tech);                 // of "1003", 1003, "100305" or "1003_1"

// The bonuses of a level and what the next one changes about them; either may be none.
enum class Units { All, PercentOnly };
std::vector<ui::science::EffectValue> compareEffects(const Value& now, const Value& next,
                                                     Units units = Units::All);

void openLevelTable(controlBase& screen, int tech);

// Asks that the alliance take it up next: a technology ("1003_1") or a skill ("1007_2"). `done` gets the new
// recommendation.
void recommend(dataBase& model, const Giving& giving, const std::string& wanted,
               std::function<void(const std::string&)> done);
void showRecommended(eng::Component& window, bool recommended);

}  // namespace app::ui::alliance::science

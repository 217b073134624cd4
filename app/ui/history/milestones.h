#pragma once

#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"
#include "app/rules/goods.h"

// The server's milestones, which all players reach together, one after another.
namespace app::ui::history {

inline constexpr int LAST_MILESTONE = 12;  // decided by the rank of the alliances

// A function of the game that a milestone opens.
struct Feature {
    std::string func_icon;
    int func_type = 0;     // 1: new, 2: grown
    std::string func_des;  // with mark-up
};
// `button` lists icons that end in "_" and the type, `description` has a text for each between "|".
std::vector<Feature> readFeatures(const std::string& button, const std::string& description);

struct Milestone {
    enum class State { Ahead, Running, Closed };  // also the pages of a row's layout
    enum Status { Missed = 0, ToClaim = 1, Claimed = 2 };

    int id = 0;
    Row config;
    std::vector<rules::Goods> goods;
    std::vector<Feature> features;

    int status = Missed;
    double progress = 0;
    double start_time = 0, end_time = 0;  // of the server; end_time is 0 while it runs

    double finish_time() const;  // 0 before it begins
    int kind() const { return config["condition"_k][0][0].integer(); }
    double goal() const;
};

class Milestones {
  public:
    Milestones();  // as the design has them

    void read(const Value& progress);  // the server's map of those that have begun

    const std::vector<Milestone>& all() const { return m_all; }
    const Milestone& at(int position) const { return m_all.at(position - 1); }
    int curidx() const { return m_current; }  // position of the present one; 0 before the first
    Milestone::State state(int position) const;
    bool isOver() const { return m_all.back().end_time != 0; }
    std::int64_t secondsLeft() const;  // of the present one

  private:
    std::vector<Milestone> m_all;
    int m_current = 0;
};

}  // namespace app::ui::history

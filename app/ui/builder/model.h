#pragma once

#include <array>
#include <optional>

#include "app/services/data_base.h"

namespace app::ui::builder {

// The player's two builders. The second one is the player's own, or hired until some time, or not there yet.
// Opened with `isfull` when a building could not begin because both were busy.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    enum class State { Free, Working, Locked, Hired };  // also the pages of a builder's layout

    void read(const Value& answer);  // of "builder_list" and "buy_builder"

    State state(int slot) const;
    Value building(int slot) const;         // the record it works on; empty when idle
    int slotOf(const Value& record) const;  // the builder who works on it, or -1
    std::int64_t hiredFor() const;          // seconds; 0: not hired
    bool takeHireEnd();                     // true once, when the hired one has left

    // Row of the table "notice" that tells what to do when all are busy; 0: none.
    int advice() const;

    std::int64_t hirePrice() const;  // in crystal
    bool hasHireToken() const;

    static constexpr const char* HIRE_TOKEN = "2910";

  private:
    void onCreate() override { getData("builder_list"); }
    void onEnter() override { read(data()); }

    struct Slot {
        int kind = 0;
        std::optional<int> sort;
    };
    std::array<Slot, 2> m_slots;
    int m_owned = 1;
    std::int64_t m_hiredUntil = 0;
};

}  // namespace app::ui::builder

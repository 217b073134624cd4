#pragma once

#include <memory>
#include <vector>

#include "app/config_utils/table.h"
#include "app/rules/place_status.h"
#include "app/services/data_base.h"
#include "app/ui/passed_seconds.h"

namespace app::ui::mine::temple {

// A place around a temple, with a monster or the rune that one has left. The windows that show it hold the
// same object, so they see the server's newest record.
struct Position {
    Value data;             // the server's record
    Row config;             // of "temple_fight" or "temple_runes"
    std::string animation;  // of the temple's monsters

    int number() const { return data.integer("position"_k); }
    bool isRune() const { return data.integer("type"_k) == 2; }
    void show(const Value& record);
    // Sets or clears the rally against the monster.
    void setRally(const Value& rally);
};
using PositionRef = std::shared_ptr<Position>;
// From the parameter of a window: the object itself, or one that is made of the server's record.
PositionRef readPosition(const Value& info);

// A temple or a gate.
struct TempleKind {
    explicit TempleKind(const std::string& id);

    Row row;  // of the table "temple"
    int type = 0;

    bool isDoor() const { return rules::IDOL_TYPE::isCheckPoint(type); }
    bool isTemple() const { return row["goto_area"_k][0].integer() == 0; }  // with monsters and runes
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }  // the server tells of temples that somebody has entered

    std::string blockId() const { return params().text("id"_k); }
    TempleKind kind() const { return TempleKind(blockId()); }
    int getCurrentArea() const;

    // The record is shared with the windows over this screen.
    void setTempleData(const Value& record);
    const Value& getTempleData() const { return m_record; }
    const std::vector<PositionRef>& getMonsterList() const { return m_positions; }
    PositionRef positionAt(std::int64_t number) const;
    void countDown();  // brings the record up to now

  private:
    void onCreate() override;
    void onEnter() override { setTempleData(data()["temple_map_data"_k]); }

    Value m_record;
    PassedSeconds m_passed;
    std::vector<PositionRef> m_positions;
};

}  // namespace app::ui::mine::temple

#pragma once

#include <functional>
#include <vector>

#include "app/config_utils/table.h"
#include "app/ui/battle/model.h"

namespace app::ui::mission {

// A fight of several battles, each one team against one wave of enemies.
class WaveModel : public battle::battleModel {
  public:
    int enemyWaveIndex() const { return battle_info().integer("enemyindex"_k); }  // from 1
    // Rows of "enemy_show"; none where players fight each other.
    const std::vector<Row>& waveLeaders() const { return m_waveLeaders; }
    virtual std::string scenery() const = 0;
    // Gets the next battle and calls `came` once it is here. False after the last one.
    virtual bool next(const std::function<void()>& came) = 0;

  protected:
    void setWaves(const std::vector<std::vector<Row>>& waves) {
        for (const auto& wave : waves) m_waveLeaders.push_back(wave.empty() ? Row() : wave.front());
    }

  private:
    std::vector<Row> m_waveLeaders;
};

}  // namespace app::ui::mission

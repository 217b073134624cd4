#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "app/config_utils/item.h"
#include "app/config_utils/tech.h"
#include "app/game_context.h"
#include "app/rules/goods.h"

namespace app {

// A player or a place with the alliance: "[青云]陆行舟". Without one the name alone.
std::string withAlliance(const std::string& short_name, const std::string& name);

// The player's alliance as the server last sent it, and the goods of the alliance shop for its three tabs.
class AllianceData {
  public:
    void setAllianceData(const Value& record) { m_record = record; }
    void setAllianceDataByKey(Key field, const Value& value) { m_record.set(field, value); }
    Value getAllianceData() const { return m_record.clone(); }  // none before the first answer
    void cleanData() { m_record = {}; }
    int ownLevel() const;  // the player's official level, see OFFICIAL_LEVEL; 0 when the record has none
    // Whether the player belongs to this alliance. Who has none shares it with nobody.
    static bool isOwn(const Value& guild_id);
    static Value own();  // {guild_id}: by which requests name it

    std::map<std::string, config::GuildTech> getTechCfg() const;  // by row key
    const std::vector<config::Item>& getItemsCfg() const;

    struct ShopEntry {
        rules::Goods item;
        rules::Goods cost;  // the price, or what one piece brings
        int type = 0;       // the section that shows it, from 1
    };
    using Section = std::vector<ShopEntry>;

    // What the design tables sell, stock and take back, in their order.
    std::vector<ShopEntry> get_cfg_shangdian() const;
    std::vector<ShopEntry> get_cfg_kucun() const;
    std::vector<ShopEntry> get_cfg_huishou() const;

    // The tabs: what is on offer now, by the server's stock; what can be added; what the player holds and can
    // give back.
    std::array<Section, 4> get_data_shangdian(const Value& stock) const;
    std::array<Section, 4> get_data_kucun() const;
    std::array<Section, 2> get_data_huishou() const;

  private:
    Value m_record;
};

}  // namespace app

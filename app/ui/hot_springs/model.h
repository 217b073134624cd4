#pragma once

#include <vector>

#include "app/services/data_base.h"
#include "app/ui/hot_springs/bather.h"

namespace app::ui::hot_springs {

// Who bathes and who waits, as the server last told it.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Bather>& waiting() const { return m_waiting; }  // the best first
    const std::vector<Bather>& bathing() const { return m_bathing; }
    const Bather* bather(const std::string& id) const;  // in the pool; null for others
    std::size_t getMaxHoles() const;                    // how many the pool holds

    // A newer record of somebody in the pool; false for others.
    bool take(const Value& record);
    // `quietly`: the player hasn't asked for it and goes on meanwhile.
    void reload(bool quietly, std::function<void()> loaded);
    // All that are done.
    void collect(std::function<void(const Value& reward)> collected, std::function<void()> failed);
    void savePlace(const std::string& id, const std::string& position);

    Value takePointer();  // of a link to this screen

  private:
    void onCreate() override { getData("hotspring_index"); }
    void onEnter() override { read(data()); }
    void read(const Value& records);

    std::vector<Bather> m_waiting, m_bathing;
};

}  // namespace app::ui::hot_springs

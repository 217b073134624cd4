#pragma once

#include <span>
#include <string>
#include <vector>

#include "app/services/data_base.h"
#include "app/ui/fashion/wardrobe.h"

namespace app::ui::fashion {

inline constexpr int CLOTHES = 3, SHOES = 6, SUITS = 7;  // tabs
inline constexpr int TABS = 7;

// A finer kind of clothes or ornaments, with a tab of its own.
struct Kind {
    const char* title;
    int subSort;
};
std::span<const Kind> kindsOf(int tab);

// What a cell shows: a whole suit or one of the wardrobe's pieces.
struct Entry {
    const config::FashionSuit* suit = nullptr;
    std::size_t piece = 0;
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }  // what is worn may have been saved since

    const Wardrobe& wardrobe() const { return m_wardrobe; }
    int tab() const { return sort; }
    const std::vector<Entry>& list() const { return fashions; }
    const std::string& character() const { return cardIDFilter; }  // whose pieces are listed; empty: all

    void selectTab(int tab);  // with its first kind
    void selectKind(int place);
    void setCharacter(std::string id);

    const Piece& change(const Entry& entry) { return m_wardrobe.change(entry.piece); }
    void wearOnly(const config::FashionSuit& suit) { m_wardrobe.wearOnly(suit); }
    void restore();  // what was worn when the screen opened
    bool isSaved() const { return m_wardrobe.worn() == m_saved; }
    void save(std::function<void()> saved);
    void askWhatIsSaved();

  private:
    void onCreate() override { getData("fashion_list"); }
    void onEnter() override;
    void updateList();
    bool listed(const Piece& piece) const;

    Wardrobe m_wardrobe, m_atFirst;
    Value m_saved;  // the ids
    int sort = 1, subSort = 0;
    std::string cardIDFilter;
    std::vector<Entry> fashions;
};

}  // namespace app::ui::fashion

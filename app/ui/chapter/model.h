#pragma once

#include <vector>

#include "app/services/data_base.h"
#include "app/vo/chapter_data.h"

namespace app::ui::chapter {

// The chapters of a stage, by position from 1.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    struct Chapter {
        int id = 0;
        ChapterData::ChapterInfo info;

        bool rewardWaits() const { return info.server.star > 0 && info.server.day_r_status == 0; }
    };
    const std::vector<Chapter>& chapters() const { return m_chapters; }
    const Chapter& chapter(int position) const { return m_chapters[position - 1]; }
    // Chapters up to this position may be fought: one beyond the last that has a star.
    int openBound() const;

    bool hasRewards() const { return m_hasRewards; }
    void askAnew(std::function<void()> came);
    void collected(int position);  // today's reward; of all chapters for 0

  private:
    void onCreate() override;
    void onEnter() override;
    Value stage() const;  // the argument of the request carries a stage, whatever its name
    void read(const Value& answer);

    std::vector<Chapter> m_chapters;
    bool m_hasRewards = false;
};

}  // namespace app::ui::chapter

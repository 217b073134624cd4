#pragma once

#include <memory>
#include <string>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::cg {

// A lake at night that asks its questions. "choose" (true: the left answer) tells what is tapped, "finish"
// that the last picture has faded.
class View : public SceneOf<dataBase> {
  public:
    static constexpr int QUESTIONS = 4;

    void choose(bool left);

  private:
    void onCreate() override;
    void onEnter() override;

    eng::Ref<eng::Skeleton> addLayer(const std::string& name, eng::Vec2 fromCentre = {});
    void buildLake();
    void buildMoon();
    void buildQuestions();

    void startQuestions();
    void showNextQuestion();
    void nextFishStage();
    void swim();
    void fadeOut();
    void tapped(eng::Vec2 world);
    std::string action(const char* part) const;  // of the present question

    eng::Ref<eng::Node> m_middle;  // of the screen; everything stands around it
    eng::Ref<eng::Skeleton> m_background, m_fish, m_moon, m_water, m_tree, m_blossom;
    eng::Ref<eng::Skeleton> m_left, m_right, m_question;
    int m_number = 0;  // of the question
    int m_fishStage = 1;
    bool m_moonChanges = false, m_mayChoose = false;
};

}  // namespace app::ui::cg

#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/services/native_helper.h"

namespace drive {

// Plays an Android phone. An operation with an answer here gets it within the call; the others wait until the
// test answers.
class TestPhone : public app::PhoneSide {
  public:
    explicit TestPhone(std::map<std::string, eng::Value> answers = {}) : m_answers(std::move(answers)) {}

    struct Call {
        std::string operation, json;
    };
    std::vector<Call> calls;

    void call(const std::string& operation, const std::string& json) override;
    void answer(const std::string& operation, eng::Value fields = {});

  private:
    std::map<std::string, eng::Value> m_answers;
};

}  // namespace drive

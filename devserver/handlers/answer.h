#pragma once

#include <string>

#include "app/rules/refusals.h"
#include "engine/base/value.h"

namespace dev {

namespace REFUSAL = app::rules::REFUSAL;

// What a request is answered: a payload, or a refusal with the text that the player reads.
struct Answer {
    Answer(eng::Value payload = {}) : data(std::move(payload)) {}

    int status = 0;
    std::string message;
    eng::Value data;
};

inline Answer refuse(int status, std::string message) {
    Answer answer;
    answer.status = status;
    answer.message = std::move(message);
    return answer;
}

// Statuses that several handlers give; the client acts on those of REFUSAL and shows the text of all others.
inline Answer tooPoor() { return refuse(101, "资源不足"); }
inline Answer dearer() { return refuse(REFUSAL::DEARER, "价格已变化，请重新确认"); }
inline Answer wrongArguments() { return refuse(102, "参数错误"); }
inline Answer allianceFull() { return refuse(603, "该仙门人数已满"); }
inline Answer notAllowed() { return refuse(605, "你在仙门中的等级不足"); }
inline Answer noAlliance() { return refuse(REFUSAL::NO_ALLIANCE, "你还没有加入仙门"); }

}  // namespace dev

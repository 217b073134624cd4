/*
 * Records the client's calls to the phone and sends answers back as JSON through the answered
 * callback.
 */
#include "tools/drive/test_phone.h"

#include "engine/codec/json.h"

namespace drive {

using eng::operator""_k;

void TestPhone::call(const std::string& operation, const std::string& json) {
    calls.push_back({operation, json});
    if (auto known = m_answers.find(operation); known != m_answers.end()) answer(operation, known->second);
}

void TestPhone::answer(const std::string& operation, eng::Value fields) {
    // Cloned, so that adding the name leaves the stored answer as it was.
    eng::Value message = fields.isMap() ? fields.clone() : eng::Value::map();
    message.set("name"_k, operation);
    if (answered) answered(eng::writeJson(message));
}

}  // namespace drive

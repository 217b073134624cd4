#pragma once

#include <functional>

#include "app/ui/mail/records.h"

namespace eng {
class Component;
}

// The parts of a mail's content below its head. A new kind of report is a row in the table of notices.cpp and
// a component of the package "Mail".
namespace app::ui::mail {

struct Notice {
    const Value& record;
    Value body;
    std::function<void(Key msg, Value data)> post;  // to the mail box
};

const char* componentOf(const Value& record);  // of the package "Mail"
void showNotice(const Notice& notice, eng::Component& row);

}  // namespace app::ui::mail

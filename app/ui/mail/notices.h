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
    int index = 0;                                  // of the battle or gathering that this part tells of
    bool shared = false;                            // read in the chat, by anybody
};

const char* componentOf(const Value& record);  // of the package "Mail"
int partsOf(const Value& record);              // below the head
void showHead(const Value& record, eng::Component& row);
void showNotice(const Notice& notice, eng::Component& row);

// The name of a place; a tap on it leads there when its block is known.
void showArea(const Notice& notice, eng::Component& row, const Value& district, const Value& block = {});

}  // namespace app::ui::mail

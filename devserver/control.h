#pragma once

#include <map>
#include <string>

#include "engine/base/value.h"

namespace dev {

class Server;
class World;

// Makes the server misbehave or lets its time jump; serves /control/ and the command line:
//     fault?request=card_open&kind=http&value=500&times=2
//     skip?seconds=3600
//     drop
//     march?from=陆行舟&to=16-18&kind=1&seconds=600    kind 1: an attack, 2: a scout
// The result is empty, or says what was wrong with the command.
std::string obey(Server& server, const std::string& command,
                 const std::map<std::string, std::string>& fields);
std::string obey(Server& server, const std::string& line);  // the whole command as above

// What "march" does, as the journal has it.
void sendMarch(World& world, const eng::Value& record);

}  // namespace dev

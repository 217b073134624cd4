#pragma once

#include <map>
#include <string>

namespace dev {

class Server;

// Makes the server misbehave or lets its time jump; serves /control/ and the command line:
//     fault?request=card_open&kind=http&value=500&times=2
//     skip?seconds=3600
//     drop
//     march?from=陆行舟&to=16-18&kind=1&seconds=600    kind 1: an attack, 2: a scout
// The result is empty, or says what was wrong with the command.
std::string obey(Server& server, const std::string& command,
                 const std::map<std::string, std::string>& fields);
std::string obey(Server& server, const std::string& line);  // the whole command as above

}  // namespace dev

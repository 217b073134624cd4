#pragma once

#include <set>

#include "devserver/faults.h"
#include "devserver/http/front.h"
#include "devserver/journal.h"
#include "devserver/push_lines.h"
#include "devserver/update.h"
#include "devserver/world/world.h"

namespace dev {

struct ServerOptions {
    int port = 0;            // 0: a free one
    std::string root = ".";  // holds res/ and devserver/
    std::string update;      // the folder of a hot update; empty: there is none
    std::uint64_t seed = 1;  // of chance
    std::string journal;     // where the world is kept for the next start; empty: nowhere
};

// The stand-in game server on loopback: the game API below /api, the push channel at /push, the hot update
// below /update, and /control/<command> to make it misbehave or to let time jump. It runs on the clock of
// context() and does all its work inside step(), so that a test can run it in its own thread, frame by frame.
class Server {
  public:
    explicit Server(const ServerOptions& options = {});
    ~Server();
    Server(const Server&) = delete;
    Server& operator=(const Server&) = delete;

    int port() const { return m_front.port(); }
    const std::string& address() const { return m_world.address; }  // http://127.0.0.1:<port>
    void step(double patience = 0);                                 // see Front

    World& world() { return m_world; }
    Faults& faults() { return m_faults; }
    void dropLines() { m_lines.drop(); }
    void answerLate(double seconds);  // from now on, on both lines
    void skip(double seconds);        // lets time jump, and tells the clients to look again
    // What a test makes of each good answer to `api` before it goes out; the world keeps its own.
    std::function<void(const std::string& api, Value& answer)> rewrite;

  private:
    void begin(const ServerOptions& options);
    void noteBelongings();
    Response answer(const Request& request);
    Response api(const Request& request);
    bool admit(const Request& request);

    World m_world;
    Faults m_faults;
    double m_late = 0;
    std::optional<eng::Folder> m_update;
    std::unique_ptr<Journal> m_journal;
    std::set<std::int64_t> m_played;  // players whose belongings have changed since they were noted down
    int m_records = 0;                // since then
    Front m_front;
    PushLines m_lines;  // before its front
};

}  // namespace dev

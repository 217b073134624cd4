/*
 * Ties the world, the HTTP front, the push lines and the journal into one server. The constructor
 * brings the world back from its journal or starts a new one; after that `step` does the work in
 * turn: due timers, requests, push lines, journal. A request goes to `answer`, which picks a
 * branch by path and lets a fault spoil the right answer. What the world reports to its journal is
 * also counted in m_played and m_records, which settle whose belongings are noted down and when.
 */
#include "devserver/server.h"

#include "devserver/control.h"
#include "devserver/handlers/api.h"
#include "devserver/relive.h"
#include "devserver/world/players/sessions.h"
#include "engine/base/errors.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

std::string field(const Request& request, const std::string& name) {
    const auto found = request.fields.find(name);
    return found == request.fields.end() ? "" : found->second;
}

// Gives "abc" for the header "token abc", and empty text if the header is missing or starts
// otherwise.
std::string token(const Request& request) {
    const std::string scheme = "token ";
    const auto found = request.headers.find("authorization");
    const bool given = found != request.headers.end() && found->second.starts_with(scheme);
    return given ? found->second.substr(scheme.size()) : "";
}

// The rest of a path below a folder; none outside it.
std::optional<std::string> below(const std::string& path, std::string_view folder) {
    // A path equal to the folder gives empty text, which is not the same as none.
    return path.starts_with(folder) ? std::optional(path.substr(folder.size())) : std::nullopt;
}

// Throws if the file cannot be read or understood, which ends the construction of the server, as
// m_lines needs the schema.
eng::ProtoSchema readSchema(const std::string& root) {
    const std::string file = root + "/build/art/app/services/game.pb";
    const eng::Expected<std::string> bytes = eng::readFile(file);
    if (!bytes) throw eng::Fault(bytes.error());
    eng::Expected<eng::ProtoSchema> schema = eng::ProtoSchema::load(*bytes, file);
    if (!schema) throw eng::Fault(schema.error());
    return std::move(*schema);
}

}  // namespace

Server::Server(const ServerOptions& options)
    : m_world(options.root, options.seed),
      m_front(
          options.port, [this](const Request& request) { return answer(request); },
          [this](const Request& request) { return admit(request); },
          [this](const Request& request, std::unique_ptr<Line> line) {
              if (const Player* player = playerOfSession(m_world, field(request, "token")))
                  m_lines.add(player->id, std::move(line));
          }),
      m_lines(m_world, readSchema(options.root)) {
    // The port is asked of the front, not of the options, where 0 stands for a free one.
    const std::string host = "127.0.0.1:" + std::to_string(port());
    m_world.address = "http://" + host;
    m_world.pushAddress = "ws://" + host + "/push";
    if (!options.update.empty()) m_update.emplace(options.update);
    begin(options);
}

Server::~Server() {
    // An exception must not leave a destructor, hence the guard.
    if (m_journal) eng::guarded("journal", [this] { noteBelongings(); });
}

// The world as the journal tells of it, with what has happened since; or a new one.
void Server::begin(const ServerOptions& options) {
    if (!options.journal.empty()) m_journal = std::make_unique<Journal>(options.journal);
    // The first record holds the seed and the time of the start. An empty journal is given one
    // here, so that the next start finds it.
    Value record = m_journal ? m_journal->next() : Value();
    if (record.isNone()) {
        record = Value::map({{"seed", options.seed}, {"t", m_world.now()}});
        if (m_journal) m_journal->write(record);
    }
    if (m_journal)
        m_world.journal = [this](const Value& what) {
            m_journal->write(what);
            if (what.has("player")) m_played.insert(what.integer("player"));
            ++m_records;
        };
    // Hands out the record read ahead and puts the next in its place: first the head, then the
    // rest, then none. Without a journal the head is all there is.
    m_played =
        relive(m_world, [&] { return std::exchange(record, m_journal ? m_journal->next() : Value()); });
    if (m_journal) noteBelongings();
}

void Server::noteBelongings() {
    if (m_played.empty()) return;
    // The set is emptied before the notes are written, as each record that names a player adds to
    // m_played again. What the notes themselves add there and to m_records is cleared afterwards.
    dev::noteBelongings(m_world, std::exchange(m_played, {}));
    m_journal->sync();
    m_played.clear();
    m_records = 0;
}

void Server::step(double patience) {
    constexpr int MOST_RECORDS = 500;  // until belongings are noted down again
    m_world.time.run();
    m_front.step(patience);
    m_lines.step();
    if (m_records >= MOST_RECORDS) noteBelongings();
    if (m_journal) m_journal->flush();
}

void Server::answerLate(double seconds) {
    m_late = seconds;
    m_lines.answerLate(seconds);
}

void Server::skip(double seconds) {
    m_world.happens(Value::map({{"skip", seconds}}), [] {});
    m_world.time.skip(seconds);
    // Timers that fall due within the jump run before the clients are told to look again, so that
    // these find the new state.
    m_world.time.run();
    for (const char* command : {"build_list", "check_main_town_badge"})
        m_world.pushToAll("Command__sync_data__s2c", Value::map({{"cmd", command}}));
}

Response Server::answer(const Request& request) {
    if (const auto name = below(request.path, "/update/")) {
        const auto right = [&] {
            return updateFile(m_update ? &*m_update : nullptr, *name, m_world.address + "/update");
        };
        const std::optional<Fault> fault = m_faults.take(*name);
        return fault ? spoil(*fault, right) : right();
    }
    if (request.path.starts_with("/api")) return api(request);
    if (const auto command = below(request.path, "/control/")) {
        const std::string mistake = obey(*this, *command, request.fields);
        return mistake.empty() ? Response{.body = "done"} : Response{.status = 400, .body = mistake};
    }
    return {.status = 404, .body = "nothing here"};
}

Response Server::api(const Request& request) {
    const std::string name = field(request, "api_name");
    const auto right = [&]() -> Response {
        const eng::Expected<Value> args = eng::parseJson(field(request, "api_args"), "api_args");
        if (!args) return {.status = 400, .body = args.error()};
        Value answer = answerApi(m_world, name, *args, token(request));
        const bool signedOut = answer.integer("status") == SIGNED_OUT;
        if (rewrite && answer.integer("status") == 0) {
            // Cloned, since the answer may share its content with the world, which `rewrite` must
            // not change.
            answer = answer.clone();
            rewrite(name, answer);
        }
        return {.status = signedOut ? app::rules::SESSION_ENDED : 200,
                .body = eng::writeJson(answer),
                .delay = m_late};
    };
    const std::optional<Fault> fault = m_faults.takeForApi(name);
    return fault ? spoil(*fault, right) : right();
}

bool Server::admit(const Request& request) {
    // Asked first, so that a fault for "push" is taken even by a request which its path or session
    // would have turned away.
    const bool refused = m_faults.take("push").has_value();
    return !refused && request.path == "/push" && playerOfSession(m_world, field(request, "token"));
}

}  // namespace dev

#include "devserver/journal.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/errors.h"
#include "engine/codec/json.h"
#include "engine/codec/md5.h"

namespace dev {

using eng::Value;

namespace {

// The last field of a line is the sum of all before it.
constexpr std::string_view SUM = ",\"sum\":\"";
std::string sumOf(std::string_view fields) { return eng::md5(fields).substr(0, 8) + "\"}"; }

// None for a damaged line. Those of older journals have no sum.
Value readLine(std::string_view line) {
    const std::string_view fields = line.substr(0, line.rfind(SUM));
    const std::string_view sum = line.substr(fields.size());
    const bool damaged = sum.starts_with(SUM) && sum.substr(SUM.size()) != sumOf(fields);
    return damaged ? Value() : eng::parseJson(line).valueOr({});
}

}  // namespace

Journal::Journal(std::string file) : m_file(std::move(file)) {
    std::error_code none;
    std::filesystem::create_directories(std::filesystem::path(m_file).parent_path(), none);
    m_handle = open(m_file.c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (m_handle < 0) throw eng::Fault("can't write " + m_file);
    m_past.open(m_file);
    if (flock(m_handle, LOCK_EX | LOCK_NB) == 0) return;
    close(m_handle);
    throw eng::Fault(m_file + " is in use by another server");
}

Journal::~Journal() {
    flush();
    close(m_handle);
}

Value Journal::next() {
    for (std::string line; std::getline(m_past, line);) {
        ++m_lines;
        if (m_past.eof()) {
            const auto size = std::ssize(line);
            if (m_sound && ftruncate(m_handle, lseek(m_handle, 0, SEEK_END) - size) == 0) break;
            m_unwritten = "\n";  // it stays, and the next record doesn't go on with it
        }
        if (Value record = readLine(line); record.isMap()) {
            m_sound = true;
            return record;
        }
        if (m_damaged++ == 0) m_firstDamaged = m_lines;
    }
    if (m_damaged > 0)
        eng::warnOnce(m_file + ": damaged records are left out: " + std::to_string(m_damaged) +
                      ", the first in line " + std::to_string(m_firstDamaged));
    return {};
}

void Journal::write(const Value& record) {
    std::string fields = eng::writeJson(record);
    fields.pop_back();
    m_unwritten += fields + std::string(SUM) + sumOf(fields) + "\n";
    flush();
}

// Where the disk is full, nothing of it stays behind, and it waits for the next time.
void Journal::flush() {
    if (m_unwritten.empty()) return;
    const off_t end = lseek(m_handle, 0, SEEK_END);
    const ssize_t written = ::write(m_handle, m_unwritten.data(), m_unwritten.size());
    if (written == static_cast<ssize_t>(m_unwritten.size())) return m_unwritten.clear();
    eng::warnOnce("can't write " + m_file);
    if (written > 0 && ftruncate(m_handle, end) != 0)
        m_unwritten.erase(0, static_cast<std::size_t>(written));  // then the rest goes on behind it
}

void Journal::sync() { fdatasync(m_handle); }

}  // namespace dev

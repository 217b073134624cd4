#include "devserver/journal.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>

#include "app/rules/duration.h"
#include "engine/base/errors.h"
#include "engine/codec/json.h"
#include "engine/store/folder.h"

namespace dev {

using eng::Value;

namespace {

// A moment far from the one before was never written: to live until then would take for ever.
bool followsOn(const Value& last, const Value& record) {
    constexpr double LONGEST_PAUSE = 10 * 365.0 * app::rules::DAY;
    return std::abs(record.num("t") - last.num("t")) < LONGEST_PAUSE;
}

}  // namespace

Journal::Journal(std::string file) : m_file(std::move(file)) {
    std::error_code none;
    std::filesystem::create_directories(std::filesystem::path(m_file).parent_path(), none);
    m_handle = open(m_file.c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (m_handle < 0) throw eng::Fault("can't write " + m_file);
    if (flock(m_handle, LOCK_EX | LOCK_NB) == 0) return;
    close(m_handle);
    throw eng::Fault(m_file + " is in use by another server");
}

Journal::~Journal() {
    flush();
    close(m_handle);
}

std::vector<Value> Journal::read() {
    const eng::Expected<std::string> text = eng::readFile(m_file);
    if (!text) throw eng::Fault(text.error());
    std::vector<Value> records;
    std::size_t from = 0;
    for (std::size_t end; (end = text->find('\n', from)) != text->npos; from = end + 1) {
        eng::Expected<Value> record =
            eng::parseJson(std::string_view(*text).substr(from, end - from), m_file);
        if (record && (records.empty() || followsOn(records.back(), *record))) {
            records.push_back(std::move(*record));
        } else if (records.empty()) {
            throw OutOfDate(record.error());  // the one that the world begins with
        } else {
            m_damaged = true;
            eng::warnOnce("a damaged record is left out" + (record ? "" : ": " + record.error()));
        }
    }
    if (from < text->size() && ftruncate(m_handle, static_cast<off_t>(from)) != 0)
        throw eng::Fault("can't write " + m_file);
    return records;
}

void Journal::write(const Value& record) {
    m_unwritten += eng::writeJson(record) + "\n";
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

std::string Journal::setAside() {
    std::string name = m_file + ".old";
    for (int number = 2; std::filesystem::exists(name); ++number)
        name = m_file + ".old" + std::to_string(number);
    if (rename(m_file.c_str(), name.c_str()) != 0) throw eng::Fault("can't rename " + m_file);
    return name;
}

}  // namespace dev

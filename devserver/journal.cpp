#include "devserver/journal.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/errors.h"
#include "engine/codec/json.h"
#include "engine/store/folder.h"

namespace dev {

using eng::Value;

Journal::Journal(std::string file) : m_file(std::move(file)) {
    std::error_code none;
    std::filesystem::create_directories(std::filesystem::path(m_file).parent_path(), none);
    m_handle = open(m_file.c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (m_handle < 0) throw eng::Fault("can't write " + m_file);
    if (flock(m_handle, LOCK_EX | LOCK_NB) == 0) return;
    close(m_handle);
    throw eng::Fault(m_file + " is in use by another server");
}

Journal::~Journal() { close(m_handle); }

std::vector<Value> Journal::read() {
    const eng::Expected<std::string> text = eng::readFile(m_file);
    if (!text) throw eng::Fault(text.error());
    std::vector<Value> records;
    std::size_t from = 0;
    for (std::size_t end; (end = text->find('\n', from)) != text->npos; from = end + 1) {
        eng::Expected<Value> record =
            eng::parseJson(std::string_view(*text).substr(from, end - from), m_file);
        if (!record) throw OutOfDate(record.error());
        records.push_back(std::move(*record));
    }
    if (from < text->size() && ftruncate(m_handle, static_cast<off_t>(from)) != 0)
        throw eng::Fault("can't write " + m_file);
    return records;
}

void Journal::write(const Value& record) {
    const std::string line = eng::writeJson(record) + "\n";
    if (::write(m_handle, line.data(), line.size()) != static_cast<ssize_t>(line.size()))
        eng::warnOnce("can't write " + m_file);
}

std::string Journal::setAside() {
    const std::string name = m_file + ".old";
    if (rename(m_file.c_str(), name.c_str()) != 0) throw eng::Fault("can't rename " + m_file);
    return name;
}

}  // namespace dev

#include "engine/net/transfer.h"

#include <filesystem>

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace eng {

namespace {

// No answer of a game server comes near this; without a limit a broken one could fill the memory.
constexpr std::uint64_t kLargestBody = 64 << 20;
constexpr long kMostRedirects = 5;

std::string encoded(const std::vector<HttpField>& fields) {
    std::string text;
    for (const HttpField& field : fields) {
        const std::unique_ptr<char, void (*)(void*)> value(
            curl_easy_escape(nullptr, field.value.data(), static_cast<int>(field.value.size())), curl_free);
        if (!text.empty()) text += '&';
        text += field.name + "=" + (value ? value.get() : "");
    }
    return text;
}

std::string address(const HttpRequest& request) {
    if (request.query.empty()) return request.url;
    return request.url + (request.url.find('?') == std::string::npos ? "?" : "&") + encoded(request.query);
}

}  // namespace

Transfer::Transfer(HttpId id, const std::string& url, double timeout, Http::Done done, Alive owner)
    : m_id(id),
      m_easy(newEasy(url)),
      m_timeout(timeout),
      m_limit(kLargestBody),
      m_done(std::move(done)),
      m_owner(std::move(owner)) {
    CURL* handle = m_easy.get();
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::take);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, m_details);
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, kMostRedirects);
    // A protected line must not be led on to an open one.
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
}

Transfer::Transfer(HttpId id, const HttpRequest& request, Http::Done done, Alive owner)
    : Transfer(id, address(request), request.timeout, std::move(done), std::move(owner)) {
    m_secret = request.secret;
    for (const HttpField& field : request.headers)
        m_headers.reset(curl_slist_append(m_headers.release(), (field.name + ": " + field.value).c_str()));
    curl_easy_setopt(m_easy.get(), CURLOPT_HTTPHEADER, m_headers.get());
    if (!request.form.empty())
        curl_easy_setopt(m_easy.get(), CURLOPT_COPYPOSTFIELDS, encoded(request.form).c_str());
}

Transfer::Transfer(HttpId id, HttpDownload download, Http::Done done, Alive owner)
    : Transfer(id, download.url, download.timeout, std::move(done), std::move(owner)) {
    m_download = std::move(download);
    m_limit = m_download.maxSize;
}

Transfer::~Transfer() {
    if (m_multi) curl_multi_remove_handle(m_multi, m_easy.get());
    discardFile();
}

void Transfer::start(CURLM* multi) {
    m_deadline = context().clock->monotonic() + m_timeout;
    if (!m_download.file.empty()) openFile();
    m_multi = multi;
    curl_multi_add_handle(multi, m_easy.get());
}

void Transfer::openFile() {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(m_download.file).parent_path(), ignored);
    m_file.open(m_download.file, std::ios::binary | std::ios::trunc);
    if (!m_file) m_fault = "cannot write " + m_download.file;
}

void Transfer::discardFile() {
    if (!m_file.is_open()) return;
    m_file.close();
    std::error_code ignored;
    std::filesystem::remove(m_download.file, ignored);
}

bool Transfer::expired() const { return context().clock->monotonic() >= m_deadline; }

std::size_t Transfer::take(char* bytes, std::size_t, std::size_t size, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    self.keep({bytes, size});
    return self.m_fault.empty() ? size : 0;
}

void Transfer::keep(std::string_view bytes) {
    if (!m_fault.empty()) return;
    m_received += bytes.size();
    if (m_limit > 0 && m_received > m_limit) {
        m_fault = "the answer is longer than " + std::to_string(m_limit) + " bytes";
        return;
    }
    if (m_download.file.empty()) {
        m_answer.body += bytes;
        return;
    }
    m_deadline = context().clock->monotonic() + m_timeout;
    if (!m_file.write(bytes.data(), static_cast<std::streamsize>(bytes.size())))
        m_fault = "cannot write " + m_download.file;
}

void Transfer::finish(CURLcode result) {
    m_finished = true;
    if (result == CURLE_OK && m_file.is_open() && !m_file.flush())
        m_fault = "cannot write " + m_download.file;
    if (result == CURLE_OK && !m_fault.empty()) result = CURLE_WRITE_ERROR;
    if (result != CURLE_OK) {
        m_answer = {.status = 0, .body = {}, .errorCode = result, .errorText = reason(result)};
        return discardFile();
    }
    long status = 0;
    curl_easy_getinfo(m_easy.get(), CURLINFO_RESPONSE_CODE, &status);
    m_answer.status = static_cast<int>(status);
    if (status != 200 && status != 206) return discardFile();  // it holds an error page
    m_file.close();
}

std::string Transfer::reason(CURLcode result) const {
    if (!m_fault.empty()) return m_fault;
    // The details can repeat parts of the address, the plain text never does.
    return m_secret || !*m_details ? curl_easy_strerror(result) : m_details;
}

void Transfer::reportProgress() {
    if (m_received == m_reported || !m_download.progress || !wanted()) return;
    m_reported = m_received;
    guarded("download", [&] { m_download.progress(m_received); });
}

void Transfer::reportDone() {
    if (m_done && wanted()) guarded("http", [&] { m_done(m_answer); });
}

}  // namespace eng

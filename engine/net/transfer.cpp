/*
 * Carries one HTTP exchange on a curl easy handle, from its options to its report. After start(),
 * curl hands the arriving bytes to take() and takeField() while the multi handle is driven;
 * finish() then settles the answer, and the report methods call the callbacks separately. An error
 * found here is kept in m_fault, which stops the transfer and takes precedence over curl's own
 * result. Requests gather their body in memory, downloads write to a file.
 */
#include "engine/net/transfer.h"

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/codec/url.h"

namespace eng {

namespace {

// No answer of a game server comes near this; a longer one would hold up the frame that takes it in.
constexpr std::uint64_t LARGEST_BODY = 4 << 20;
constexpr long MOST_REDIRECTS = 5;

// Only the values are encoded; names go in as they stand.
std::string encoded(const std::vector<HttpField>& fields) {
    std::string text;
    for (const HttpField& field : fields) {
        if (!text.empty()) text += '&';
        text += field.name + "=" + urlEncode(field.value);
    }
    return text;
}

// An address that already has a query is continued: "/list?x=1" with y = 2 becomes
// "/list?x=1&y=2".
std::string address(const HttpRequest& request) {
    if (request.query.empty()) return request.url;
    return request.url + (request.url.find('?') == std::string::npos ? "?" : "&") + encoded(request.query);
}

}  // namespace

// Sets what requests and downloads share. curl is given the address of this object, so it must
// stay where it was made.
Transfer::Transfer(HttpId id, const std::string& url, double timeout, Http::Done done, Alive owner)
    : m_id(id),
      m_easy(newEasy(url)),
      m_timeout(timeout),
      m_limit(LARGEST_BODY),
      m_done(std::move(done)),
      m_owner(std::move(owner)) {
    CURL* handle = m_easy.get();
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::take);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &Transfer::takeField);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, m_details);
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    // A protected line must not be led on to an open one.
    const bool open = urlPart(url, CURLUPART_SCHEME) == "http";
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, open ? "http,https" : "https");
}

Transfer::Transfer(HttpId id, const HttpRequest& request, Http::Done done, Alive owner)
    : Transfer(id, address(request), request.timeout, std::move(done), std::move(owner)) {
    m_secret = request.secret;
    curl_easy_setopt(m_easy.get(), CURLOPT_FRESH_CONNECT, request.once ? 1L : 0L);
    for (const HttpField& field : request.headers)
        m_headers.reset(curl_slist_append(m_headers.release(), (field.name + ": " + field.value).c_str()));
    curl_easy_setopt(m_easy.get(), CURLOPT_HTTPHEADER, m_headers.get());
    if (!request.form.empty())
        curl_easy_setopt(m_easy.get(), CURLOPT_COPYPOSTFIELDS, encoded(request.form).c_str());
}

Transfer::Transfer(HttpId id, HttpDownload download, Http::Done done, Alive owner)
    : Transfer(id, download.url, download.timeout, std::move(done), std::move(owner)) {
    m_download = std::move(download);
    // Replaces the limit for bodies in memory; 0 switches the check in keep() off.
    m_limit = m_download.maxSize;
}

Transfer::~Transfer() {
    // A handle has to leave its multi handle before it is cleaned up, so the multi handle must
    // still exist here. One that was never started has none.
    if (m_multi) curl_multi_remove_handle(m_multi, m_easy.get());
}

void Transfer::start(CURLM* multi) {
    // Counted from the start, so time spent in the queue doesn't use up the time-out.
    m_deadline = context().clock->monotonic() + m_timeout;
    if (!m_download.file.empty()) m_file.emplace(m_download.file);
    m_multi = multi;
    curl_multi_add_handle(multi, m_easy.get());
}

bool Transfer::expired() const { return context().clock->monotonic() >= m_deadline; }

std::size_t Transfer::take(char* bytes, std::size_t, std::size_t size, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    self.keep({bytes, size});
    // Any count other than the size makes curl abort the transfer.
    return self.m_fault.empty() ? size : 0;
}

// The library limits the fields before an answer, but not those that may follow it.
std::size_t Transfer::takeField(char*, std::size_t, std::size_t size, void* transfer) {
    constexpr std::size_t MOST = 300'000;
    auto& self = *static_cast<Transfer*>(transfer);
    // The sum runs over the whole transfer, so the fields of redirects count as well.
    self.m_fields += size;
    return self.m_fields <= MOST ? size : 0;
}

void Transfer::keep(std::string_view bytes) {
    if (!m_fault.empty()) return;
    m_received += bytes.size();
    // With a limit of 100 and 90 bytes received, 10 more pass and 11 are a fault.
    if (m_limit > 0 && m_received > m_limit) {
        m_fault = "the answer is longer than " + std::to_string(m_limit) + " bytes";
        return;
    }
    if (!m_file) {
        m_answer.body += bytes;
        return;
    }
    // Only downloads get here, so only their deadline moves: with a time-out of 30, one started at
    // 100 expires at 130, but bytes at 120 move that to 150. A request keeps the deadline set at
    // its start.
    m_deadline = context().clock->monotonic() + m_timeout;
    if (!m_file->write(bytes)) m_fault = m_file->finish().error();
}

// Called with curl's result, or by the pool when the deadline has passed. It calls no callback
// itself.
void Transfer::finish(CURLcode result) {
    m_finished = true;
    long status = 0;
    // After a failure the status stays 0, so the file below is let go without its finish().
    if (result == CURLE_OK) curl_easy_getinfo(m_easy.get(), CURLINFO_RESPONSE_CODE, &status);
    if (m_file && (status == 200 || status == 206))  // any other answer is an error page
        if (const Outcome done = m_file->finish(); !done) m_fault = done.error();
    m_file.reset();
    // Completing the file can fail after curl has reported success, and that must not pass for an
    // answer.
    if (!m_fault.empty()) result = CURLE_WRITE_ERROR;
    if (result == CURLE_OK)
        m_answer.status = static_cast<int>(status);
    else
        m_answer = {.status = 0, .body = {}, .errorCode = result, .errorText = reason(result)};
    long sent = 0;
    // Asked after the branches above, since the new answer of a failure would wipe it. It is
    // filled in for failures too, where callers need to know whether the request may have had an
    // effect.
    curl_easy_getinfo(m_easy.get(), CURLINFO_REQUEST_SIZE, &sent);
    m_answer.sent = sent > 0;
}

std::string Transfer::reason(CURLcode result) const {
    if (!m_fault.empty()) return m_fault;
    // The details can repeat parts of the address, the plain text never does.
    return m_secret || !*m_details ? curl_easy_strerror(result) : m_details;
}

void Transfer::reportProgress() {
    // Several pieces in one frame give a single call with the running total, and a frame without
    // new bytes gives none.
    if (m_received == m_reported || !m_download.progress || !wanted()) return;
    m_reported = m_received;
    guarded("download", [&] { m_download.progress(m_received); });
}

void Transfer::reportDone() {
    if (m_done && wanted()) guarded("http", [&] { m_done(m_answer); });
}

}  // namespace eng

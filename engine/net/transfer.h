#pragma once

#include <optional>

#include "engine/net/curl.h"
#include "engine/net/http.h"
#include "engine/store/new_file.h"

namespace eng {

// One request or download on its way.
class Transfer {
  public:
    Transfer(HttpId id, const HttpRequest& request, Http::Done done, Alive owner);
    Transfer(HttpId id, HttpDownload download, Http::Done done, Alive owner);
    ~Transfer();
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    HttpId id() const { return m_id; }
    bool wanted() const { return !m_cancelled && m_owner; }
    void cancel() { m_cancelled = true; }  // its pool frees it in the next frame
    void start(CURLM* multi);
    bool expired() const;
    void finish(CURLcode result);
    bool finished() const { return m_finished; }

    void reportProgress();  // only when bytes came since the last time
    void reportDone();

  private:
    Transfer(HttpId id, const std::string& url, double timeout, Http::Done done, Alive owner);
    static std::size_t take(char* bytes, std::size_t, std::size_t size, void* transfer);
    static std::size_t takeField(char*, std::size_t, std::size_t size, void* transfer);
    void keep(std::string_view bytes);
    std::string reason(CURLcode result) const;

    HttpId m_id;
    CurlEasy m_easy;
    CURLM* m_multi = nullptr;
    CurlList m_headers;
    double m_timeout, m_deadline = 0;
    bool m_secret = false;
    char m_details[CURL_ERROR_SIZE] = "";
    bool m_cancelled = false, m_finished = false;
    std::string m_fault;  // why our own side refused to take more

    HttpAnswer m_answer;
    HttpDownload m_download;  // without a file name the answer is kept in memory
    std::optional<NewFile> m_file;
    std::uint64_t m_limit, m_received = 0, m_reported = 0;
    std::size_t m_fields = 0;  // bytes of them
    Http::Done m_done;
    Alive m_owner;
};

}  // namespace eng

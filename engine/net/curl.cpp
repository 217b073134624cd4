#include "engine/net/curl.h"

namespace eng {

namespace {
std::string& trusted() {
    static std::string file;
    return file;
}

CurlList& detour() {
    static CurlList list;
    return list;
}
}  // namespace

void trustCertificates(const std::string& file) { trusted() = file; }

void stayOnDevice() {
    if (!detour()) detour().reset(curl_slist_append(nullptr, "::127.0.0.1:"));
}

CurlMulti newMulti() {
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    return CurlMulti(ready ? curl_multi_init() : nullptr);
}

CurlEasy newEasy(const std::string& url) {
    CurlEasy easy(curl_easy_init());
    CURL* handle = easy.get();
    curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // Without these two, giving up on a slow name look-up waits for it.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    // The folder of authorities would be read anew for every connection; the bundle holds the same ones.
    curl_easy_setopt(handle, CURLOPT_CAPATH, nullptr);
    if (!trusted().empty()) curl_easy_setopt(handle, CURLOPT_CAINFO, trusted().c_str());
    curl_easy_setopt(handle, CURLOPT_CONNECT_TO, detour().get());
    return easy;
}

std::string urlPart(const std::string& url, CURLUPart part) {
    const std::unique_ptr<CURLU, EndBy<curl_url_cleanup>> parsed(curl_url());
    char* text = nullptr;
    constexpr unsigned alsoLines = CURLU_NON_SUPPORT_SCHEME;  // ws and wss
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), alsoLines) != CURLUE_OK) return {};
    if (curl_url_get(parsed.get(), part, &text, 0) != CURLUE_OK) return {};
    std::string result = text;
    curl_free(text);
    return result;
}

}  // namespace eng

#pragma once

#include <curl/curl.h>

#include <memory>
#include <string>

namespace eng {

template <auto end>
struct EndBy {
    template <class T>
    void operator()(T* handle) const {
        end(handle);
    }
};
using CurlEasy = std::unique_ptr<CURL, EndBy<curl_easy_cleanup>>;
using CurlMulti = std::unique_ptr<CURLM, EndBy<curl_multi_cleanup>>;
using CurlList = std::unique_ptr<curl_slist, EndBy<curl_slist_free_all>>;

CurlMulti newMulti();

// A handle with what every connection needs: it never blocks the frame, and the server's certificate is
// checked.
CurlEasy newEasy(const std::string& url);

// A part of an address; empty where there is none, and for what is no address.
std::string urlPart(const std::string& url, CURLUPart part);

// The authorities to trust instead of the system's, for servers with a certificate of their own.
void trustCertificates(const std::string& file);

// From now on every connection leads to this device, whatever its address says, and no name is looked up.
void stayOnDevice();

}  // namespace eng

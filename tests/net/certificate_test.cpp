/*
 * Checks that the client speaks over encrypted lines only to servers whose certificate it accepts,
 * for plain requests, redirects and WebSockets alike. The fixture makes a certificate of its own,
 * runs a server with it on this machine and leaves it unknown to the client until trust() writes
 * it to a file and hands that to the engine. Client and server share one thread, so a test has to
 * keep stepping both until something has arrived. The check of single addresses needs no server at
 * all.
 */
#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <fstream>

#include "engine/net/curl.h"
#include "engine/net/network.h"
#include "engine/net/websocket.h"
#include "tests/net/loop.h"

using namespace testing;

namespace {

template <class Write>
std::string pem(Write write) {
    BIO* memory = BIO_new(BIO_s_mem());
    write(memory);
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory, &text);
    // The pointer leads into the memory of the BIO, so the text is copied out before that is
    // freed.
    const std::string result(text, static_cast<std::size_t>(size));
    BIO_free(memory);
    return result;
}

// A certificate for 127.0.0.1 that only its own maker vouches for.
dev::Front::Certificate selfMade() {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // The field counts from zero, so 2 stands for version 3, the first that allows extensions.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    // Valid from an hour ago to an hour from now, so a small difference between clocks does no
    // harm.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1,
                               -1, 0);
    // Issuer and subject are the same, which makes the certificate its own authority.
    X509_set_issuer_name(certificate, name);
    X509_set_pubkey(certificate, key);
    // The address must be listed here as an IP, since the common name "test" says nothing about
    // 127.0.0.1.
    X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(certificate, address, -1);
    // The signature covers everything set before it, so it comes last.
    X509_sign(certificate, key, EVP_sha256());
    const dev::Front::Certificate result = {
        pem([&](BIO* out) { PEM_write_bio_PrivateKey(out, key, nullptr, nullptr, 0, nullptr, nullptr); }),
        pem([&](BIO* out) { PEM_write_bio_X509(out, certificate); })};
    X509_EXTENSION_free(address);
    X509_free(certificate);
    EVP_PKEY_free(key);
    return result;
}

// The order of the members matters: the loop needs the certificate, and host needs the port of the
// running loop. host starts after the scheme, which each test puts in front. The process id keeps
// runs side by side from sharing a file.
struct CertificateTest : Test {
    const dev::Front::Certificate certificate = selfMade();
    Loop loop{certificate};
    const std::string host = "://127.0.0.1:" + std::to_string(loop.front.port());
    const std::string authorities = TempDir() + "authorities" + std::to_string(getpid());

    ~CertificateTest() override {
        // The engine keeps its authorities for the whole process, so they are reset before the
        // next test.
        eng::trustCertificates("");
        std::remove(authorities.c_str());
    }
    void trust() {
        // The stream is a temporary and closes at the end of this line, so the file is complete
        // when the engine is told of it.
        std::ofstream(authorities) << certificate.chain;
        eng::trustCertificates(authorities);
    }
};

TEST_F(CertificateTest, OnlyATrustedServerGetsARequest) {
    int requests = 0;
    loop.answer = [&](const dev::Request&) {
        ++requests;
        return dev::Response{};
    };
    EXPECT_NE(loop.ask({.url = "https" + host}).errorCode, 0);
    // The count shows that the connection broke off before the request was handed over, and not
    // only that its answer was dropped.
    EXPECT_EQ(requests, 0);
    trust();
    const eng::HttpAnswer trusted = loop.ask({.url = "https" + host});
    EXPECT_EQ(trusted.status, 200) << trusted.errorText;
}

// Somebody on the open line could put anything in the place of an answer.
TEST_F(CertificateTest, AProtectedRequestIsNeverLedOnToAnOpenLine) {
    trust();
    Loop open;
    open.answer = [](const dev::Request&) { return dev::Response{.body = "forged"}; };
    loop.answer = [&](const dev::Request&) {
        return dev::Response{.status = 302, .headers = {{"Location", open.url("/")}}};
    };
    eng::context().clock = &loop.clock;
    // Schemes may be written in capitals, and the rule must hold for them too.
    for (const char* scheme : {"https", "HTTPS"}) {
        std::optional<eng::HttpAnswer> got;
        loop.http.send({.url = scheme + host}, [&](const eng::HttpAnswer& arrived) { got = arrived; });
        loop.until([&] {
            // The open server is stepped as well. If it could not answer, its body would be
            // missing for the wrong reason and the test would prove nothing.
            open.front.step();
            return got.has_value();
        });
        ASSERT_TRUE(got) << scheme;
        EXPECT_EQ(got->body, "") << scheme;
        EXPECT_NE(got->errorCode, 0) << scheme;
    }
}

TEST(Trust, AsksWhoCanHearALine) {
    // Encrypted lines pass for any host, open ones only when they end on this machine, be it by
    // name, IPv4 or IPv6.
    for (const char* url : {"https://game.invalid", "HTTPS://game.invalid", "wss://game.invalid/push",
                            "http://127.0.0.1:80/api", "ws://localhost:1/push", "ws://[::1]/"})
        EXPECT_TRUE(eng::isTrustworthy(url)) << url;
    // What stands before the @ is a user name, so that address leads to game.invalid, and so does
    // one that merely begins with 127.0.0.1. Neither may pass as this machine.
    for (const char* url :
         {"http://game.invalid", "ws://game.invalid", "WS://game.invalid", "http://127.0.0.1@game.invalid",
          "ws://127.0.0.1.game.invalid", "ftp://127.0.0.1", "game.invalid", ""})
        EXPECT_FALSE(eng::isTrustworthy(url)) << url;
}

TEST_F(CertificateTest, AProtectedLineCarriesMessages) {
    std::unique_ptr<dev::Line> line;
    std::vector<std::string> events;
    loop.opened = [&](const dev::Request&, std::unique_ptr<dev::Line> opening) { line = std::move(opening); };
    const eng::WebSocket::Handlers handlers = {
        .open = [&] { events.push_back("open"); },
        .message = [&](const std::string& body) { events.push_back(body); },
        .close = [&] { events.push_back("close"); }};
    // Both sockets write to the same list. The refused one adds only "close", without an "open"
    // before it, and the one made after trust() adds the other two.
    eng::WebSocket refused("wss" + host, handlers);
    EXPECT_TRUE(loop.until([&] { return !events.empty(); }));
    trust();
    eng::WebSocket socket("wss" + host, handlers);
    ASSERT_TRUE(loop.until([&] { return line != nullptr; }));
    line->send("protected");
    loop.until([&] {
        loop.front.step(0.001);  // the encrypted side of the line takes its real time
        line->step();
        return events.size() == 3;
    });
    EXPECT_THAT(events, ElementsAre("close", "open", "protected"));
}

}  // namespace

/*
 * Computes an MD5 through OpenSSL's EVP interface: the constructor starts the digest, add() feeds
 * it bytes in order, and finish() closes it and spells the sum in hexadecimal.
 */
#include "engine/codec/md5.h"

#include <openssl/evp.h>

#include "engine/base/errors.h"

namespace eng {

struct Md5::State {
    EVP_MD_CTX* context = EVP_MD_CTX_new();
    ~State() { EVP_MD_CTX_free(context); }
};

Md5::Md5() : m_state(std::make_unique<State>()) {
    if (EVP_DigestInit_ex(m_state->context, EVP_md5(), nullptr) != 1)
        throw Fault("the library offers no MD5");
}

Md5::~Md5() = default;

void Md5::add(std::string_view bytes) { EVP_DigestUpdate(m_state->context, bytes.data(), bytes.size()); }

std::string Md5::finish() {
    unsigned char sum[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(m_state->context, sum, &size);
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
        // High half first, so the byte 0x0A becomes "0a" and keeps its leading zero.
        text += "0123456789abcdef"[sum[i] >> 4];
        text += "0123456789abcdef"[sum[i] & 15];
    }
    return text;
}

}  // namespace eng

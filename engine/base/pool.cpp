#include "engine/base/pool.h"

#include <new>

namespace eng {
namespace {

constexpr std::size_t kGrain = 16;
constexpr std::size_t kLargest = 1024;
constexpr std::size_t kChunk = 64 * 1024;

// Sanitizers must see every record come and go.
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
constexpr bool kPooling = false;
#else
constexpr bool kPooling = true;
#endif

struct Free {
    Free* next;
};

Free* freeBySize[kLargest / kGrain + 1];
char* chunk;
std::size_t chunkLeft;

void* carve(std::size_t size) {
    if (chunkLeft < size) {
        chunk = static_cast<char*>(::operator new(kChunk));
        chunkLeft = kChunk;
    }
    chunkLeft -= size;
    return chunk + chunkLeft;
}

}  // namespace

void* poolAllocate(std::size_t size) {
    if (!kPooling || size > kLargest) return ::operator new(size);
    std::size_t grains = (size + kGrain - 1) / kGrain;
    Free*& first = freeBySize[grains];
    if (!first) return carve(grains * kGrain);
    Free* taken = first;
    first = taken->next;
    return taken;
}

void poolFree(void* memory, std::size_t size) noexcept {
    if (!kPooling || size > kLargest) return ::operator delete(memory);
    Free*& first = freeBySize[(size + kGrain - 1) / kGrain];
    first = new (memory) Free{first};
}

}  // namespace eng

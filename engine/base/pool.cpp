/*
 * Hands out small blocks from free lists, one for each size in steps of 16 bytes, and carves new
 * ones from 64 KB chunks when a list is empty. The lists are shared and unlocked. A block must be
 * freed with the size it was asked for, since that alone picks its list.
 */
#include "engine/base/pool.h"

#include <new>

namespace eng {
namespace {

constexpr std::size_t GRAIN = 16;
constexpr std::size_t LARGEST = 1024;
constexpr std::size_t CHUNK = 64 * 1024;

// Sanitizers must see every record come and go.
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
constexpr bool POOLING = false;
#else
constexpr bool POOLING = true;
#endif

struct Free {
    Free* next;
};

Free* freeBySize[LARGEST / GRAIN + 1];
char* chunk;
std::size_t chunkLeft;

void* carve(std::size_t size) {
    if (chunkLeft < size) {
        chunk = static_cast<char*>(::operator new(CHUNK));
        chunkLeft = CHUNK;
    }
    chunkLeft -= size;
    return chunk + chunkLeft;
}

}  // namespace

void* poolAllocate(std::size_t size) {
    if (!POOLING || size > LARGEST) return ::operator new(size);
    // 20 bytes make 2 grains, so a block of 32.
    std::size_t grains = (size + GRAIN - 1) / GRAIN;
    Free*& first = freeBySize[grains];
    if (!first) return carve(grains * GRAIN);
    Free* taken = first;
    first = taken->next;
    return taken;
}

void poolFree(void* memory, std::size_t size) noexcept {
    if (!POOLING || size > LARGEST) return ::operator delete(memory);
    Free*& first = freeBySize[(size + GRAIN - 1) / GRAIN];
    // The link is stored in the freed block itself.
    first = new (memory) Free{first};
}

}  // namespace eng

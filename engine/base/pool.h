#pragma once

#include <cstddef>

namespace eng {

// Small memory for the records of Value: much faster than the general allocator, for the main thread only.
// What is freed is kept for the next record of that size.
void* poolAllocate(std::size_t size);
void poolFree(void* memory, std::size_t size) noexcept;

template <class T>
struct PoolAllocator {
    using value_type = T;
    PoolAllocator() = default;
    template <class U>
    PoolAllocator(const PoolAllocator<U>&) {}
    T* allocate(std::size_t count) { return static_cast<T*>(poolAllocate(count * sizeof(T))); }
    void deallocate(T* memory, std::size_t count) noexcept { poolFree(memory, count * sizeof(T)); }
    bool operator==(const PoolAllocator&) const { return true; }
};

// For records made by new and delete.
struct Pooled {
    static void* operator new(std::size_t size) { return poolAllocate(size); }
    static void operator delete(void* memory, std::size_t size) noexcept { poolFree(memory, size); }
};

}  // namespace eng

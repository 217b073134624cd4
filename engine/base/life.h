#pragma once

#include <functional>
#include <memory>

namespace eng {

// Tells whether an owner still lives. Cheap to copy into callbacks.
class Alive {
  public:
    Alive() = default;  // an owner that never ends
    explicit operator bool() const { return !m_bound || !m_flag.expired(); }
    // Of one and the same owner. One that never ends is nobody in particular.
    bool sameOwner(const Alive& other) const {
        return m_bound && other.m_bound && !m_flag.owner_before(other.m_flag) &&
               !other.m_flag.owner_before(m_flag);
    }

  private:
    friend class Life;
    explicit Alive(std::weak_ptr<void> flag) : m_flag(std::move(flag)), m_bound(true) {}
    std::weak_ptr<void> m_flag;
    bool m_bound = false;
};

// For what concerns no screen and no service: it is never dropped.
inline const Alive NOBODY;

// Held by an owner of callbacks (a screen, a node, a service). Once it ends, or is destroyed, every callback
// bound to it is dropped instead of called.
class Life {
  public:
    Life() : m_flag(std::make_shared<char>()) {}
    Life(const Life&) : Life() {}  // a copied owner has a life of its own
    Life& operator=(const Life&) { return *this; }

    Alive alive() const { return m_flag ? Alive(m_flag) : Alive(std::weak_ptr<void>()); }
    void end() { m_flag.reset(); }
    void renew() { m_flag = std::make_shared<char>(); }  // ends the old callbacks, new ones may come

    // The same callback, doing nothing once the owner is gone. None stays none.
    template <class... Args>
    std::function<void(Args...)> bind(std::function<void(Args...)> callback) const {
        if (!callback) return {};
        return [alive = alive(), callback = std::move(callback)](Args... args) {
            if (alive) callback(std::forward<Args>(args)...);
        };
    }

    template <class Callback>  // a lambda as it stands
    auto bind(Callback callback) const {
        return bind(std::function(std::move(callback)));
    }

  private:
    std::shared_ptr<void> m_flag;
};

}  // namespace eng

#pragma once

#include <map>
#include <memory>

namespace dev {

// What single features keep of a player or of the world, each as a type of its own that is made on first use:
//     struct Farm { ... };                 // in the feature's handler file
//     Farm& farm = player.part<Farm>();
class Parts {
  public:
    template <class T>
    T& part() {
        static const char key = 0;
        std::shared_ptr<void>& kept = m_parts[&key];
        if (!kept) kept = std::make_shared<T>();
        return *static_cast<T*>(kept.get());
    }

  private:
    std::map<const void*, std::shared_ptr<void>> m_parts;
};

}  // namespace dev

#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/store/secret.h"

namespace eng {

// Passwords and tokens by name. This one remembers them for the run only.
class Credentials {
  public:
    virtual ~Credentials() = default;

    const Secret& get(const std::string& key) const;  // empty when there is none
    void set(const std::string& key, Secret secret);  // an empty one is forgotten

    // False while those of earlier runs are still being fetched; get() knows nothing of them until then.
    virtual bool ready() const { return true; }
    virtual void step() {}  // once a frame

  protected:
    virtual void changed(const std::string& key) {}
    std::map<std::string, Secret> m_secrets;
};

// Keeps them in the user's keyring as well. Without a bus or a keyring it says so once, and they last for the
// run.
class KeyringCredentials : public Credentials {
  public:
    explicit KeyringCredentials(const std::string& program);
    ~KeyringCredentials() override;  // waits a moment for what isn't stored yet

    bool ready() const override;
    void step() override;

  protected:
    void changed(const std::string& key) override;

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng

#pragma once

#include <string>

namespace app {

// Who signs in, and where.
class UserAccount {
  public:
    std::string getApiToken() const { return m_token; }
    void setApiToken(std::string token) { m_token = std::move(token); }

    std::string SERVICE_URL;  // base address of the chosen server; empty before there is one

  private:
    std::string m_token;
};

}  // namespace app

#pragma once

#include <string>

namespace app::ui::card::exchange {

// The universal fragment that can become this one; empty for what is no fragment.
std::string universalFor(const std::string& fragment);

}  // namespace app::ui::card::exchange

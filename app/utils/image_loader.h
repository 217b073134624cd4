#pragma once

#include <memory>
#include <string>

#include "app/game_context.h"
#include "engine/base/life.h"
#include "engine/scene/ref.h"

namespace eng {
class Picture;
}

namespace app {

// Pictures from the web, fetched once a run.
class ImageLoader {
  public:
    // Shows the picture of an address as soon as it is there. Where it can't be had the widget stays as it
    // is.
    void load(const std::string& url, const eng::Ref<eng::Picture>& into);
    void clear(const std::string& url);
    void clearAllCache();  // at every start

  private:
    eng::Life m_life;
};

}  // namespace app

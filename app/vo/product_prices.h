#pragma once

#include <string>

#include "app/game_context.h"

namespace app {

// Prices of what real money buys. The store of an iPhone names its own; elsewhere the design table and the
// currency of the language do. No screen sells anything yet.
class ProductPrices {
  public:
    void setProductInfo(const Value& products) { iosProductsInfo = products; }  // product id → price text
    bool isProductInfoLoaded() const { return !iosProductsInfo.empty(); }
    std::string getProductInfoById(const Value& id) const;

  private:
    Value iosProductsInfo = Value::map();
};

}  // namespace app

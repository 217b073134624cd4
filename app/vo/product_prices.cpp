/*
 * Looks for a price text among the store's products first, then builds one from the table `charge`
 * with the locale's currency symbol in front. A product found in neither gives "".
 */
#include "app/vo/product_prices.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/string_config.h"

namespace app {

std::string ProductPrices::getProductInfoById(const Value& id) const {
    if (const Value& price = iosProductsInfo[id.text()]; !price.isNone()) return price.text();
    if (!game_config_field::has("charge")) return "";  // not among the tables of today
    Row product = getTableConfig("charge")[id.text()];
    return product ? string_config->getLocaleCurrencySymbol() + product["price"_k].text() : "";
}

}  // namespace app

#include "app/vo/product_prices.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/string_config.h"

namespace app {

std::string ProductPrices::getProductInfoById(const Value& id) const {
    if (const Value& price = iosProductsInfo[id.text()]; !price.isNone()) return price.text();
    auto charge = TableName::find("charge");  // not among the tables of today
    Row product = charge ? getTableConfig(*charge)[id.text()] : Row();
    return product ? string_config->getLocaleCurrencySymbol() + product["price"_k].text() : "";
}

}  // namespace app

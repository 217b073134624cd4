/*
 * Copies a buff with cloned parameters, while its effect and giver stay shared.
 */
#include "app/rules/battle/buffer_model.h"

namespace app::rules {

BufferPtr BufferModel::clone() const {
    auto copy = std::make_shared<BufferModel>(*this);
    copy->params = params.clone();
    copy->originParams = originParams.clone();
    return copy;
}

}  // namespace app::rules

/*
 * Holds the one Context, whose services are all null at first.
 */
#include "engine/base/context.h"

namespace eng {

Context& context() {
    static Context services;
    return services;
}

}  // namespace eng

/*
 * Holds the layer stacks of the male and the female figure and hands out the one that fits a
 * gender. Creating and dressing an avatar both walk the same array and count its entries, so an
 * entry's position is its drawing order as well as its identity.
 */
#include "app/ui/fashion/fashion_utils.h"
#include "app/vo/game_data.h"

namespace app::fashion_utils {

namespace {

constexpr int BODY = Layer::BODY;

// Several layers may share a dress sort, and one costume then covers them all: sort 7 dresses five
// layers here but only three in FEMALE.
constexpr Layer MALE[] = {
    {"boy_baijianhou", 15},   {"boy_toushihou", 11},   {"boy_toufahou", 1},      {"boy_pifenghou", 10},
    {"boy_changqunhou", 7},   {"boy_shentihou", BODY}, {"boy_changqunxiu", 7},   {"boy_shouchizuo", 14},
    {"boy_changqunku", 7},    {"boy_wazi", 5},         {"boy_xiezi", 6},         {"boy_changqunzhong", 7},
    {"boy_jingshi", 12},      {"boy_shouchiyou", 14},  {"boy_shentiqian", BODY}, {"boy_changqunqian", 7},
    {"boy_pifengqian", 10},   {"boy_erzhuihou", 13},   {"boy_toufazhong", 1},    {"boy_tou", 2},
    {"boy_erzhuiqian", 13},   {"boy_toufaqian", 1},    {"boy_toushiqian", 11},   {"boy_baijianqian", 15},
    {"boy_baijianqian2", 15},
};
constexpr Layer FEMALE[] = {
    {"girl_baijianhou", 15}, {"girl_toushihou", 11},   {"girl_toufahou", 1},      {"girl_pifenghou", 10},
    {"girl_changqunhou", 7}, {"girl_shentihou", BODY}, {"girl_shentiqian", BODY}, {"girl_changqunku", 7},
    {"girl_wazi", 5},        {"girl_xiezi", 6},        {"girl_changqunqian", 7},  {"girl_pifengqian", 10},
    {"girl_jingshi", 12},    {"girl_erzhuihou", 13},   {"girl_toufazhong", 1},    {"girl_tou", 2},
    {"girl_shouchiyou", 14}, {"girl_erzhuiqian", 13},  {"girl_toufaqian", 1},     {"girl_toushiqian", 11},
    {"girl_shouchizuo", 14}, {"girl_baijianqian", 15}, {"girl_baijianqian2", 15},
};

}  // namespace

std::span<const Layer> getLayers(const Value& gender) {
    const bool male = gender.isNone() ? game_data->isMale() : game_data->isMale(gender);
    // The arrays differ in length and so in type; both branches become spans to give the
    // conditional one type. The arrays are static, so the span stays valid after the return.
    return male ? std::span<const Layer>(MALE) : std::span<const Layer>(FEMALE);
}

}  // namespace app::fashion_utils

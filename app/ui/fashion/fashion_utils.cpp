/*
 * Builds a figure as a stack of plain skeletons and lays costume skeletons over them. Creation
 * adds the plain layers once and then dresses them through replacePartBatch, which turns each
 * costume id into a dress sort and a part for replacePart. Everything later goes through
 * replacePart too, and it finds skeletons by name: the plain name for the bare layer, the layer's
 * own name for what covers it. Callers must therefore pass the gender the avatar was made with, or
 * the names won't match.
 */
#include "app/ui/fashion/fashion_utils.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/ui_effect.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"

namespace app::fashion_utils {

namespace {

const char* const FOLDER = "fashion";

// The plain look of a layer is its child with a 0 after the name; what covers it has the name alone.
std::string plainName(const Layer& layer) { return std::string(layer.name) + "0"; }

// Part 3 of the layer boy_tou gives "boy_tou/3/boy_tou", relative to FOLDER.
std::string artwork(const Layer& layer, int part) {
    const std::string name = layer.name;
    return name + "/" + std::to_string(part) + "/" + name;
}

// A part whose artwork is missing shows the plain one.
eng::Ref<eng::Skeleton> createLayer(const Layer& layer, int part) {
    std::string path = artwork(layer, part);
    if (res_utils::getSkeletonRes(path, std::string(FOLDER) + "/").empty()) {
        log::error("partDir:%s not found replace with 0", {path});
        path = artwork(layer, 0);
    }
    auto skeleton = createAnimation(path, {.action = "action1", .folder = FOLDER});
    if (!skeleton) {
        log::error("cann't found fashion jsonName:%s", {path});
        return nullptr;
    }
    // The name follows the part asked for, not the artwork found. A costume that fell back to the
    // plain artwork is still named as worn, so replacePart can find it and take it off.
    skeleton->setName(part ? layer.name : plainName(layer));
    return skeleton;
}

// How far the body has moved in its round; what is put on joins in there. The front layer counts, the last
// one.
float timeOfBody(const eng::Node& avatar, std::span<const Layer> layers) {
    // Stays 0 when no body skeleton is found, and a new piece then starts at the beginning of its
    // action.
    float time = 0;
    for (const Layer& layer : layers)
        if (layer.dressSort == Layer::BODY)
            if (auto body = std::dynamic_pointer_cast<eng::Skeleton>(avatar.child(plainName(layer))))
                time = body->time();
    return time;
}

}  // namespace

eng::Ref<eng::Node> createFashionNode(const Value& costumes, const Value& gender) {
    auto avatar = eng::make<eng::Node>();
    int order = 0;
    for (const Layer& layer : getLayers(gender)) {
        // Counted even when the skeleton can't be made, so that the numbers agree with those
        // replacePart counts for the same layers.
        ++order;
        if (auto plain = createLayer(layer, 0)) avatar->add(plain, order);
    }
    replacePartBatch(*avatar, costumes, gender);
    return avatar;
}

eng::Ref<eng::Node> createStillFigure() {
    Value worn = Value::list();
    for (const Value& costume : util::eachOf(game_data->getFashionData()))
        if (costume.num("status"_k) == 1) worn.push(costume["config_id"_k]);
    auto figure = createFashionNode(worn);
    holdStill(*figure);
    return figure;
}

void holdStill(eng::Node& avatar) {
    for (const auto& layer : avatar.children())
        if (auto skeleton = std::dynamic_pointer_cast<eng::Skeleton>(layer)) skeleton->setTimeScale(0);
}

void replacePart(eng::Node& avatar, int dressSort, int part, const Value& gender) {
    const std::span<const Layer> layers = getLayers(gender);
    // The body is never replaced, which makes its clock the one reference that every new piece can
    // be set to.
    const float time = timeOfBody(avatar, layers);
    int order = 0;
    for (const Layer& layer : layers) {
        ++order;
        // The second test keeps a dress sort of -1 from matching the body layers.
        if (layer.dressSort != dressSort || dressSort == Layer::BODY) continue;
        if (auto worn = avatar.child(layer.name)) worn->dispose();
        // The plain skeleton is only hidden under a costume, never removed, so part 0 can bring it
        // back without loading anything.
        if (auto plain = avatar.child(plainName(layer))) plain->setVisible(part == 0);
        if (part == 0) continue;
        if (auto dressed = createLayer(layer, part)) {
            dressed->advance(time);
            avatar.add(dressed, order);
        }
    }
}

void replacePartBatch(eng::Node& avatar, const Value& costumes, const Value& gender) {
    const bool male = gender.isNone() ? game_data->isMale() : game_data->isMale(gender);
    // Ids without a row in the design table are passed over. Each costume replaces what an earlier
    // one put on the same layers, so order in the list matters.
    for (const Value& id : costumes.items())
        if (const auto* costume = config_tables->find<config::FashionDetail>(id.text()))
            replacePart(avatar, getDressSort(*costume),
                        male ? costume->animation_part_male : costume->animation_part_female, gender);
}

void resetFashionNode(eng::Node& avatar, const Value& gender) {
    // 15 is the highest dress sort in the layer tables, and a new one above it needs this limit
    // raised. Sorts that no layer has, such as 3, do nothing.
    constexpr int lastSort = 15;
    for (int sort = 1; sort <= lastSort; ++sort) replacePart(avatar, sort, 0, gender);
}

void resetAndReplaceFashion(eng::Node& avatar, const Value& costumes, const Value& gender) {
    resetFashionNode(avatar, gender);
    replacePartBatch(avatar, costumes, gender);
}

int getDressSort(const config::FashionDetail& costume) {
    // The finer sort wins where there is one: sort 3 with sub_sort 7 gives 7, while sort 6 with
    // sub_sort 0 gives 6.
    return costume.sub_sort ? costume.sub_sort : costume.sort;
}

}  // namespace app::fashion_utils

#pragma once

#include <memory>
#include <span>

#include "app/config_utils/fashion.h"
#include "app/game_context.h"
#include "engine/scene/ref.h"

namespace eng {
class Node;
}

// A player's figure in costume. It is a stack of skeletons, one for each layer of the body, that move as one.
// A costume covers the layers of its dress sort with its own artwork.
//
// An avatar is a node of the caller's, whose children are exactly these skeletons. It is handled with one
// gender all its life: that of a player's status, or none for the signed-in player. Costumes are a list of
// ids.
namespace app::fashion_utils {

eng::Ref<eng::Node> createFashionNode(const Value& costumes = {}, const Value& gender = {});
// The signed-in player in what is worn now, standing still: the portrait beside a dialogue.
eng::Ref<eng::Node> createStillFigure();
void holdStill(eng::Node& avatar);  // as it stands, until something else is put on

// Dresses the layers of one sort in a part of the artwork; 0 takes off what they wear.
void replacePart(eng::Node& avatar, int dressSort, int part, const Value& gender = {});
// Puts costumes on, over what is worn. Of two for the same layers the later one shows.
void replacePartBatch(eng::Node& avatar, const Value& costumes, const Value& gender = {});
void resetFashionNode(eng::Node& avatar, const Value& gender = {});  // takes everything off
void resetAndReplaceFashion(eng::Node& avatar, const Value& costumes, const Value& gender = {});

int getDressSort(const config::FashionDetail& costume);

// A layer of the body: its artwork, and the dress sort that covers it. The body itself can't be covered.
struct Layer {
    static constexpr int BODY = -1;
    const char* name;
    int dressSort;
};
std::span<const Layer> getLayers(const Value& gender = {});  // from the back

}  // namespace app::fashion_utils

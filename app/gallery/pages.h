#pragma once

#include "engine/ui/component.h"

// The pages of the gallery. Each fills the component of its name in the package "Gallery" and answers to the
// mouse; the component is their owner.
namespace app::gallery {

void fillButtons(eng::Component& page);
void fillTexts(eng::Component& page);
void fillLists(eng::Component& page);
void fillMotion(eng::Component& page);
void fillFigures(eng::Component& page);

}  // namespace app::gallery

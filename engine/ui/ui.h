#pragma once

// Everything a screen's view needs.
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/ui/button.h"
#include "engine/ui/combo_box.h"
#include "engine/ui/component.h"
#include "engine/ui/group.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "engine/ui/picture.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/text_input.h"
#include "engine/ui/tree.h"
#include "engine/ui/ui_root.h"

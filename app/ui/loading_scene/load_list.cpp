/*
 * Starts the loads one per call of startNext() and reports through onProgress what share of them
 * has come. The order for the town is the player's state, the pictures, then the table. Finished
 * items meet in loaded(), whereas a refused state leaves the count short until requestState() is
 * called again and succeeds. The callbacks are tied to m_life, since answers may come after the
 * list is gone.
 */
#include "app/ui/loading_scene/load_list.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/text_util.h"
#include "app/services/network_wrap.h"
#include "app/services/sign_in.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/codec/json.h"
#include "engine/draw/textures.h"

namespace app::ui::loading_scene {

// Any tag but "battleToMain" counts as the way to the town, with 101 items: the state, 99 pictures
// and the table. m_count reads m_toTown, so that member must stay declared before it.
LoadList::LoadList(std::string_view tag)
    : m_toTown(tag != "battleToMain"), m_count(m_toTown ? PICTURES + 2 : 1) {}

// Call it only while allStarted() is false, as it has no check of its own against running past the
// last item.
void LoadList::startNext() {
    const int item = m_next++;
    if (item == 0) return requestState();
    if (item <= PICTURES) return loadPicture(item);
    getTableConfig("side_task");
    loaded();
}

void LoadList::requestState() {
    auto mine = [this](void (LoadList::*then)()) { return m_life.bind([this, then] { (this->*then)(); }); };
    if (m_toTown)
        return sign_in->openCards({.opened = mine(&LoadList::loaded),
                                   .refused = m_life.bind(onStateRefused),
                                   .givenUp = m_life.bind(onStateGivenUp)});
    network_wrap->sendHttpRequest(m_life.alive(), std::make_shared<NetParams>("red_dot"),
                                  [this](const std::string& body) {
                                      // An unreadable body, an answer without a status and a
                                      // status other than 0 all count as refused.
                                      const auto answer = eng::parseJson(body, "the red dots");
                                      if (!answer || answer->num("status"_k, -1) != 0)
                                          return onStateRefused();
                                      loaded();
                                  });
}

// A picture that fails counts, too: the world map asks for it again when it needs it.
void LoadList::loadPicture(int number) {
    const std::string file = eng::formatText("res/map/images/map_%02d.jpg", {number});
    eng::context().textures->load(
        file,
        [this, file](const eng::ImageRef&) {
            eng::context().textures->retain(file);
            loaded();
        },
        m_life.alive());
}

void LoadList::loaded() {
    ++m_loaded;
    onProgress(static_cast<float>(m_loaded) / static_cast<float>(m_count));
}

}  // namespace app::ui::loading_scene

/*
 * Keeps small values in the device's key-value store, under keys with a common prefix; user values
 * get the player's uid as well, so game_data->player must exist.
 */
#include "app/vo/cache_data.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/store/key_value_store.h"

namespace app {

namespace {

std::string stored(std::string_view key) { return "kvgame" + std::string(key); }

}  // namespace

void CacheData::set(std::string_view key, const Value& value) {
    const bool holdsMore = value.isList() || value.isMap();
    eng::context().store->set(stored(key), holdsMore ? eng::writeJson(value) : value.text());
    // A failed write is only warned of; the caller isn't told.
    if (auto done = eng::context().store->flush(); !done) eng::warnOnce(done.error());
}

std::string CacheData::get(std::string_view key) const { return eng::context().store->text(stored(key)); }

void CacheData::setBool(std::string_view key, bool flag) { eng::context().store->set(stored(key), flag); }

bool CacheData::getBool(std::string_view key) const { return eng::context().store->boolean(stored(key)); }

std::string CacheData::userKey(std::string_view key) {
    // For uid 12 the key `mute` is stored as `kvgame12mute`.
    return game_data->player->getUid().text() + std::string(key);
}

}  // namespace app

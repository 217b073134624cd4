#pragma once

#include "devserver/world/parts.h"
#include "engine/base/value.h"

namespace dev {

using eng::Value;

// What the server keeps of a player, in the form in which the client is told of it. What one feature alone
// needs is a part of its own.
struct Player : Parts {
    std::int64_t id = 0;          // `role_id`
    Value status = Value::map();  // `user_status`, but for what statusOf() works out anew

    // Records by id as text. After a change call changed(), so that the next answer carries the record.
    Value characters = Value::map(), packages = Value::map(), equips = Value::map();
    Value buildings = Value::map();  // by record id
    Value fashion = Value::map();    // costumes by instance id
    Value buffs = Value::list();
    Value guide = Value::map();    // `guide_step` and `stage_step`
    Value redDots = Value::map();  // change it by setRedDot()

    // The records of `_client_cache_update` that no answer has carried yet.
    Value unsent = Value::map();
    void changed(eng::Key kind, const std::string& id, const Value& record) {
        if (!unsent.has(kind)) unsent.set(kind, Value::map());
        Value records = unsent[kind];
        records.set(id, record);
    }

    std::int64_t alliance() const { return status.integer("guild_id"); }  // 0: none
};

}  // namespace dev

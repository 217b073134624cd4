#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"

namespace app {

// Costumes with worn suits and faces, for a costume screen to come: the ones of today read the plain record
// that game_data holds. `dressed` maps a slot to the id of an owned costume, and slot "2" is the face.
class FashionData {
  public:
    enum Status { NOT_OWNED = 0, OWNED = 1, WORN = 2 };

    void updateByFashionIndex(const Value& answer);
    void setFashionInfo(const Value& info);
    void setFashionDressed(const Value& slots) { dressed = slots; }
    const Value& getFashionDressed() const { return dressed; }
    std::vector<std::string> getFashionDressedIds() const;  // their designs
    void setFashions(const Value& owned) { fashions = owned.isMap() ? owned : Value::map(); }
    const Value& getFashions() const { return fashions; }  // costume id → record with the design's id in c_id
    void updateFashionData(const Value& changed) { fashions.merge(changed); }
    void removeFashionByIds(const Value& ids);
    const Value& getSuitSaved() const { return suits_saved; }

    bool hasFashion(const Value& design) const { return countItemForId(design) > 0; }
    int countItemForId(const Value& design) const;
    Status getShopFashionStatus(const Value& design) const;

    std::string isDressedSuit() const;         // the key of a suit that is worn whole, or ""
    std::string getDressSuitActionId() const;  // the suit to show as one animation, or "" to show the parts
    int getDressFaceId() const;                // the face's part of the artwork, 0 without one

  private:
    Value dressed = Value::map();
    int dress_action = 1;  // 2: a worn suit shows as one animation
    Value suits_saved;
    Value fashions = Value::map();
};

}  // namespace app

// The cloud for recordings: passes to a storage that nobody keeps here.
#include "devserver/handlers/api.h"

namespace dev {

Answer api::get_sts_token(World& world, Player& player, const Value& args) {
    return Value::map(
        {{"STORAGE_ENDPOINT_URL", "https://cloud.invalid/"},
         {"STORAGE_BUCKET_NAME", "voices"},
         {"FOLDER_NAME", "chat"},
         {"token",
          Value::map({{"AccessKeyId", "id"}, {"AccessKeySecret", "secret"}, {"SecurityToken", "token"}})}});
}

}  // namespace dev

#include "app/services/proto_mgr.h"

#include "app/utils/log.h"

namespace app {

void ProtoMgr::send(int protoId, Value, std::function<void(const Value&)>) {
    log::error("未知协议:%s", {protoId});
}

}  // namespace app

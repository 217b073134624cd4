#include "app/utils/image_loader.h"

#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/codec/md5.h"
#include "engine/net/http.h"
#include "engine/store/files.h"
#include "engine/ui/loader.h"

namespace app {

namespace {

constexpr double TIMEOUT = 20;
const char* const FOLDER = "Resources/img_cache";

// An address can be longer than a file's name may be.
std::string fileOf(const std::string& url) { return std::string(FOLDER) + "/" + eng::md5(url); }

const eng::Folder& writable() { return eng::context().files->writable(); }

void report(const eng::Outcome& done) {
    if (!done) log::error("%s", {done.error()});
}

}  // namespace

void ImageLoader::load(const std::string& url, const std::shared_ptr<eng::Loader>& into) {
    const std::string file = fileOf(url);
    if (writable().exists(file)) return into->setUrl(writable().fullPath(file));
    eng::context().http->send(
        {.url = url, .timeout = TIMEOUT},
        [file, view = std::weak_ptr(into)](const eng::HttpAnswer& answer) {
            if (answer.status != 200 || !writable().write(file, answer.body)) return;
            if (auto shown = view.lock()) shown->setUrl(writable().fullPath(file));
        },
        m_life.alive());
}

void ImageLoader::clear(const std::string& url) { report(writable().removeFile(fileOf(url))); }
void ImageLoader::clearAllCache() { report(writable().removeFolder(FOLDER)); }

}  // namespace app

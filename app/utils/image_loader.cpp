/*
 * Shows a picture from the web and keeps it on the device under the MD5 of its address. load()
 * takes the kept file if there is one, else fetches it, writes it and only then shows it.
 */
#include "app/utils/image_loader.h"

#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/codec/md5.h"
#include "engine/net/http.h"
#include "engine/store/files.h"
#include "engine/ui/picture.h"

namespace app {

namespace {

constexpr double TIMEOUT = 20;
const std::string DOWNLOADS = "Resources/";  // where pictures are searched first
const std::string FOLDER = "img_cache";

// An address can be longer than a file's name may be.
std::string pixelsOf(const std::string& url) { return FOLDER + "/" + eng::md5(url); }

const eng::Folder& writable() { return eng::context().files->writable(); }

void report(const eng::Outcome& done) {
    if (!done) log::error("%s", {done.error()});
}

}  // namespace

void ImageLoader::load(const std::string& url, const eng::Ref<eng::Picture>& into) {
    const std::string picture = pixelsOf(url);
    // The file lies under Resources/ but is shown by its path without that, as pictures are looked
    // up there.
    if (writable().exists(DOWNLOADS + picture)) return into->setUrl(picture);
    eng::context().http->send(
        {.url = url, .timeout = TIMEOUT},
        [picture, view = std::weak_ptr(into)](const eng::HttpAnswer& answer) {
            // Any other status keeps no file, so the next load() asks again.
            if (answer.status != 200 || !writable().write(DOWNLOADS + picture, answer.body)) return;
            // The file is kept even if the picture is gone by now.
            if (auto shown = view.lock()) shown->setUrl(picture);
        },
        m_life.alive());
}

void ImageLoader::clear(const std::string& url) { report(writable().removeFile(DOWNLOADS + pixelsOf(url))); }
void ImageLoader::clearAllCache() { report(writable().removeFolder(DOWNLOADS + FOLDER)); }

}  // namespace app

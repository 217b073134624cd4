#include "engine/skeleton/skeleton_cache.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/skeleton/rig_reader.h"
#include "engine/store/files.h"

namespace eng {

namespace {

Expected<Rig> read(const std::string& path, const std::string& atlas) {
    const Files& files = *context().files;
    Expected<Value> skeleton = files.readJson(path + ".json");
    if (!skeleton) return Error{skeleton.error()};
    Expected<Value> pictures = files.readJson(atlas + ".atlas");
    if (!pictures) return Error{pictures.error()};
    return readRig(*skeleton, path + ".json", *pictures, atlas + ".atlas");
}

// Two names may lead to one file.
std::string placeOf(const std::string& name) {
    const std::string file = context().files->fullPath(name);
    return file.empty() ? name : file;
}

}  // namespace

std::shared_ptr<const Rig> SkeletonCache::load(std::string_view path, std::string_view atlas) {
    std::string name(path), pictures(atlas.empty() ? path : atlas);
    std::string key = placeOf(name + ".json") + "|" + placeOf(pictures + ".atlas");
    if (auto found = m_rigs.find(key); found != m_rigs.end()) return found->second;
    Expected<Rig> rig = read(name, pictures);
    if (!rig) warnOnce(rig.error());
    auto made = std::make_shared<const Rig>(rig ? std::move(*rig) : Rig{.file = name + ".json"});
    m_rigs.emplace(std::move(key), made);
    return made;
}

void SkeletonCache::freeUnused() {
    std::erase_if(m_rigs, [](const auto& entry) { return entry.second.use_count() == 1; });
}

}  // namespace eng

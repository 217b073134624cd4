#pragma once

namespace eng {

class Audio;
class Clock;
class Credentials;
class Device;
class Director;
class Fonts;
class Files;
class Http;
class KeyValueStore;
class Network;
class Random;
class Scheduler;
class SkeletonCache;
class Textures;
class UiPackages;

// The engine's services, the one way to reach them. `Runtime` (engine/runtime) builds them in order, sets
// them here and takes them away again; tests may set single ones. Ask for a service each time, keep no
// reference.
struct Context {
    Clock* clock = nullptr;
    Random* random = nullptr;
    Scheduler* scheduler = nullptr;
    Files* files = nullptr;
    KeyValueStore* store = nullptr;
    Credentials* credentials = nullptr;
    Device* device = nullptr;
    Network* network = nullptr;
    Http* http = nullptr;
    Audio* audio = nullptr;
    Textures* textures = nullptr;
    Fonts* fonts = nullptr;
    Director* director = nullptr;
    SkeletonCache* skeletons = nullptr;
    UiPackages* packages = nullptr;
};

Context& context();

}  // namespace eng

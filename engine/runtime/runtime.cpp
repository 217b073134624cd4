/*
 * Builds the program's services in one State, publishes their addresses through context() and
 * drives them frame by frame. frame() settles how much time has passed, steps the services and
 * then the director, draws if asked to and empties the director's bin. run() repeats this up to
 * about sixty times a second until quit() or a closed window sets quitting. With a virtual clock
 * the caller's seconds count instead of real ones, and the seed, the sound, the network state and
 * the credentials no longer depend on the machine. Two runtimes at a time would overwrite each
 * other's entries in context().
 */
#include "engine/runtime/runtime.h"

#include <chrono>
#include <optional>
#include <random>
#include <thread>

#include "engine/audio/audio.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/base/scheduler.h"
#include "engine/draw/fonts.h"
#include "engine/draw/textures.h"
#include "engine/net/curl.h"
#include "engine/net/http.h"
#include "engine/net/network.h"
#include "engine/runtime/input.h"
#include "engine/scene/director.h"
#include "engine/skeleton/skeleton_cache.h"
#include "engine/store/credentials.h"
#include "engine/store/device.h"
#include "engine/store/files.h"
#include "engine/store/key_value_store.h"
#include "engine/ui/package.h"
#include "engine/ui/packages.h"

namespace eng {

namespace {

// Longer frames count as this one: what began before a pause or while a screen was built still plays.
constexpr double LONGEST_FRAME = 0.1;

// With a virtual clock the seed comes from the options, so that a run can be repeated; otherwise
// each start draws a new one.
std::uint64_t seedOf(const RuntimeOptions& options) {
    return options.virtualClock ? options.seed : std::random_device{}();
}

std::string writableFolder(const RuntimeOptions& options) {
    return options.writable.empty() ? userDataFolder(options.names.program) : options.writable;
}

std::vector<std::string> shippedFolders(const RuntimeOptions& options) {
    std::vector<std::string> folders;
    for (const std::string& folder : options.names.shipped) folders.push_back(options.root + "/" + folder);
    return folders;
}

// Zero or less means the design size, cut to whole pixels.
int pixels(int wanted, float design) { return wanted > 0 ? wanted : static_cast<int>(design); }

std::unique_ptr<Credentials> openCredentials(const RuntimeOptions& options) {
    if (options.virtualClock)
        return std::make_unique<Credentials>();  // a test leaves the user's keyring alone
    return std::make_unique<KeyringCredentials>(options.names.program);
}

}  // namespace

// Services in the order of their making; each may use those before it.
struct Runtime::State {
    // Members are made in the order of their declaration below, whatever the order of this list.
    // The constructor of Runtime fills context() only after this one has returned, so a service
    // that needs another while it is made has to get it directly, as store does.
    explicit State(const RuntimeOptions& options)
        : random(seedOf(options), options.virtualClock),
          files(writableFolder(options), shippedFolders(options), options.names.resources),
          store(files.writable()),
          credentials(openCredentials(options)),
          device(store),
          audio(options.virtualClock ? Audio::Output::Silent : Audio::Output::Device),
          window(options.graphics, pixels(options.width, options.names.design.width),
                 pixels(options.height, options.names.design.height), options.title),
          textures(options.virtualClock && !options.usesThreads ? Textures::Reading::AtOnce
                                                                : Textures::Reading::Background),
          director(options.names.design, options.names.narrowest),
          packages(options.names.commonPackage),
          input(
              {[this] { resized(); }, [this] { quitting = true; }, [this](bool now) { setForeground(now); }}),
          hasInput(options.graphics == Graphics::Window),
          drawsEveryFrame(options.drawsEveryFrame) {
        if (options.virtualClock) {
            // Comes after all members are made; until then clock() gives the system clock.
            virtualClock.emplace();
            network.pretend({.reachable = true, .wifi = true});
            stayOnDevice();  // a name that is still being looked up at the end would outlast the run
        }
        for (const auto& [name, file] : options.names.fonts) fonts.add(name, file);
        fonts.setDefault(options.names.font);
        fonts.setBold(options.names.boldFont);
        if (hasInput) window.setIcon(files.fullPath(options.names.icon));
        // When the files change, what was made from the old ones is dropped or loaded again, so
        // that no cache goes on showing them.
        files.onChange([this] {
            Package::forgetImages();
            textures.purge();
            fonts.reload();
            skeletons.purge();
            audio.forgetAll();
        });
        // Taken last, so that the time spent loading doesn't count towards the first frame.
        lastFrame = clock().monotonic();
    }

    Clock& clock() { return virtualClock ? static_cast<Clock&>(*virtualClock) : systemClock; }

    void resized() { director.resized(window.pixelWidth(), window.pixelHeight()); }

    void setForeground(bool now) {
        // Repeated focus events with the same state give no second notice.
        if (now == foreground) return;
        foreground = now;
        notice("foreground", now);
    }

    SystemClock systemClock;
    std::optional<VirtualClock> virtualClock;
    Random random;
    Scheduler scheduler;
    Files files;
    KeyValueStore store;
    std::unique_ptr<Credentials> credentials;
    Device device;
    Network network;
    Http http;
    Audio audio;
    Window window;
    Textures textures;
    Fonts fonts;
    SkeletonCache skeletons;
    Director director;
    UiPackages packages;
    Input input;

    bool hasInput, drawsEveryFrame;
    bool quitting = false, foreground = true;
    double lastFrame = 0;
    Handler<bool> notice;
};

Runtime::Runtime(const RuntimeOptions& options) : m_state(std::make_unique<State>(options)) {
    State& state = *m_state;
    Context& services = context();
    // These are plain pointers into State, which stays in one place on the heap until the
    // destructor clears the context.
    services.clock = &state.clock();
    services.random = &state.random;
    services.scheduler = &state.scheduler;
    services.files = &state.files;
    services.store = &state.store;
    services.credentials = state.credentials.get();
    services.device = &state.device;
    services.network = &state.network;
    services.http = &state.http;
    services.audio = &state.audio;
    services.textures = &state.textures;
    services.fonts = &state.fonts;
    services.skeletons = &state.skeletons;
    services.director = &state.director;
    services.packages = &state.packages;
    // The director gets its first size only now, when the services can be reached through
    // context().
    state.resized();
}

Runtime::~Runtime() {
    m_state->director.restart();  // nodes end while everything they may use is still there
    m_state->director.emptyBin();
    // The context is cleared after this, not before: members end in reverse order, and one that is
    // ending can still reach those made before it.
    m_state.reset();
    context() = {};
}

void Runtime::frame(double seconds) {
    State& state = *m_state;
    if (state.virtualClock) {
        state.virtualClock->advance(seconds);
    } else {
        double now = state.clock().monotonic();
        // The argument is ignored with the real clock. A gap of 0.4 s counts as 0.1 s, and the
        // other 0.3 s are dropped, since lastFrame has already moved on to now.
        seconds = std::min(now - std::exchange(state.lastFrame, now), LONGEST_FRAME);
    }
    // Input comes before the scheduler and the director, so a click takes effect in the same
    // frame. Without a window of its own to listen to, the runtime leaves the SDL queue alone.
    if (state.hasInput) state.input.step(state.director);
    state.credentials->step();
    state.http.step();
    state.audio.step(seconds);
    state.textures.step();
    // Timers run before the director steps and draws, so what they change, such as on a WebSocket
    // message, shows in this frame's picture.
    state.scheduler.step(seconds);
    state.director.step(seconds);
    if (state.drawsEveryFrame) {
        state.director.draw();
        state.window.present();
    }
    // Last, so that what lands in the bin during a frame outlives its steps and its drawing.
    state.director.emptyBin();
}

void Runtime::run() {
    using namespace std::chrono;
    constexpr auto length = duration_cast<steady_clock::duration>(duration<double>(1.0 / 60));
    auto next = steady_clock::now();
    while (!m_state->quitting) {
        frame();
        // After a frame of 100 ms, next lies one frame length in the past, so about two quick
        // frames follow without a sleep instead of six.
        next = std::max(next + length, steady_clock::now() - length);  // does not make up for lost time
        std::this_thread::sleep_until(next);
    }
}

// Only sets the flag: run() finishes the current frame before it returns.
void Runtime::quit() { m_state->quitting = true; }

void Runtime::resize(int width, int height) {
    // The window changes first, because resized() reads the new pixel size from it.
    m_state->window.resize(width, height);
    m_state->resized();
}

void Runtime::onForeground(Handler<bool> notice) { m_state->notice = std::move(notice); }

}  // namespace eng

// What a player waits for at the first touch: each screen is opened for the first time in a process of its
// own, from the town, with graphics, text at its real size and all threads.
//
// bench_openings [SCREEN]: all screens, told as two figures, or the time of one.
#include <algorithm>
#include <cstdio>

#include "app/frame/root_controller.h"
#include "app/screens.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/draw/fonts.h"
#include "engine/net/http.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

namespace {

constexpr int IDLE = 600, OPENING = 40;  // frames
constexpr int PROCESSES = 4;

// A small window, since filling it is the graphics card's work, which a phone has.
class Player {
  public:
    Player()
        : m_client({.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50, .usesThreads = true}) {
        eng::context().fonts->setPixelsPerPoint(1);
    }

    // Seconds of CPU that the dearest frame takes, with the answers that reach it.
    double opens(const std::string& screen) {
        const eng::Value cases = drive::casesOf(screen);
        const auto& [name, params] = *cases.entries().begin();
        m_client.signInFor(name.toText());
        m_client.enterTown();
        frames(IDLE);
        warmGraphics();
        m_spent = 0;
        spend([&, &with = params] { m_client.open(screen, with); });
        const double dearest = frames(OPENING);
        if (!m_client.isOpen(screen)) std::fprintf(stderr, "%s did not open\n", screen.c_str());
        return dearest;
    }

  private:
    // What the software in place of a graphics card does once, whatever is drawn: it compiles its shaders for
    // pictures, and takes memory for textures from the system.
    static void warmGraphics() {
        constexpr std::size_t textures = 100 << 20;
        eng::context().director->capture(0.1f);
        bench::keep(std::vector<char>(textures, 1)[textures / 2]);
    }

    void spend(const std::function<void()>& work) {
        const double start = bench::processSeconds();
        work();
        m_spent += bench::processSeconds() - start;
    }

    // The server's own time isn't the client's.
    void exchange() {
        m_client.server().step();
        for (int round = 0; round < 20 && eng::context().http->pending() > 0; ++round) {
            m_client.server().step(0.0005);
            spend([] { eng::context().http->step(); });
        }
    }

    double frames(int count) {
        double dearest = 0;
        for (int i = 0; i < count; ++i) {
            spend([this] {
                m_client.engine().runtime().frame();
                eng::context().director->draw();
            });
            eng::context().director->canvas().read();  // has the frame's pixels filled, which costs a phone
                                                       // nothing
            dearest = std::max(dearest, std::exchange(m_spent, 0));
            exchange();
        }
        return dearest;
    }

    drive::ClientDriver m_client;
    double m_spent = 0;
};

struct Opening {
    std::string screen;
    double seconds = -1, yardstick = 0;
    double ratio() const { return seconds / yardstick; }
};

// This program again, for one screen.
FILE* measureApart(const std::string& program, const std::string& screen) {
    return popen((program + " " + screen).c_str(), "r");
}

std::vector<Opening> measureAll(const std::string& program) {
    std::vector<Opening> openings;
    const auto& screens = app::allScreens();
    for (std::size_t first = 0; first < screens.size(); first += PROCESSES) {
        std::vector<std::pair<std::string, FILE*>> running;
        for (std::size_t i = first; i < std::min(screens.size(), first + PROCESSES); ++i)
            running.emplace_back(screens[i].name, measureApart(program, screens[i].name));
        for (const auto& [screen, output] : running) {
            Opening opening{screen};
            for (char line[1000]; std::fgets(line, sizeof line, output);)  // screens may print something, too
                std::sscanf(line, "seconds: %lf, yardstick: %lf", &opening.seconds, &opening.yardstick);
            if (pclose(output) != 0 || opening.seconds < 0)
                throw std::runtime_error(screen + " could not be measured");
            openings.push_back(opening);
        }
    }
    return openings;
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 2) {
        const double seconds = Player().opens(arguments[1]);
        std::printf("seconds: %.5f, yardstick: %.5f\n", seconds, bench::fixedWork());
        return 0;
    }
    std::vector<Opening> openings = measureAll(arguments[0]);
    std::ranges::sort(openings, {}, &Opening::ratio);
    std::fprintf(stderr, "the slowest first openings:");
    for (std::size_t i = openings.size() - 12; i < openings.size(); ++i)
        std::fprintf(stderr, " %s %.1f", openings[i].screen.c_str(), openings[i].seconds * 1e3);
    std::fprintf(stderr, "\n");
    const auto tell = [](const char* name, const Opening& opening, double aim) {
        return bench::toldOnce(name, opening.seconds, opening.yardstick, aim);
    };
    return tell("first opening of a screen, median", openings[openings.size() / 2], 0.2) |
           tell("first opening of a screen, slowest", openings.back(), 0.8);
}

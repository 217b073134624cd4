#include "bench/frame/bench.h"

#include <sys/mman.h>

#include <algorithm>
#include <ctime>

#include <cstdio>
#include <cstdlib>
#include <limits>
#include <map>
#include <memory_resource>

namespace bench {
namespace {

double secondsOf(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

double cpuSeconds() { return secondsOf(CLOCK_THREAD_CPUTIME_ID); }

double secondsOf(const std::function<void()>& work, int times) {
    double start = cpuSeconds();
    for (int i = 0; i < times; ++i) work();
    return (cpuSeconds() - start) / times;
}

// How often to repeat a run so that the clock's own cost doesn't show.
int repeatsOf(const std::function<void()>& work) {
    constexpr double LONG_ENOUGH = 2e-3;
    int times = 1;
    while (times < 1'000'000 && secondsOf(work, times) * times < LONG_ENOUGH) times *= 2;
    return times;
}

// The fastest of many rounds is the one least disturbed.
class Fastest {
  public:
    explicit Fastest(std::function<void()> work) : m_work(std::move(work)), m_repeats(repeatsOf(m_work)) {}
    void round() { m_seconds = std::min(m_seconds, secondsOf(m_work, m_repeats)); }
    double seconds() const { return m_seconds; }

  private:
    std::function<void()> m_work;
    int m_repeats;
    double m_seconds = std::numeric_limits<double>::max();
};

std::string timeText(double seconds) {
    const char* unit = "ns";
    double shown = seconds * 1e9;
    for (const char* larger : {"us", "ms", "s"}) {
        if (shown < 1000) break;
        shown /= 1000;
        unit = larger;
    }
    char text[32];
    std::snprintf(text, sizeof text, "%.3g %s", shown, unit);
    return text;
}

bool tell(const std::string& name, double ours, double yardstick, double ratio, double aim) {
    const bool met = ratio <= aim;
    std::printf("%-44s ours %9s  yardstick %9s  ratio %5.2f  aim %5.2f  %s\n", name.c_str(),
                timeText(ours).c_str(), timeText(yardstick).c_str(), ratio, aim, met ? "met" : "MISSED");
    std::fflush(stdout);
    return met;
}

bool measure(const Benchmark& benchmark) {
    // Other programs only ever slow us down, so a missed aim is looked at longer before it counts.
    constexpr double AT_LEAST = 1, AT_MOST = 8;  // seconds
    Fastest ours(benchmark.ours), other(benchmark.yardstick ? benchmark.yardstick : [] {});
    double start = cpuSeconds(), spent = 0, yardstick = benchmark.limit, ratio = 0;
    while (spent < AT_LEAST || (ratio > benchmark.aim && spent < AT_MOST)) {
        ours.round();
        other.round();
        if (benchmark.yardstick) yardstick = other.seconds();
        ratio = ours.seconds() / yardstick;
        spent = cpuSeconds() - start;
    }
    return tell(benchmark.name, ours.seconds() / benchmark.steps, yardstick / benchmark.steps, ratio,
                benchmark.aim);
}

}  // namespace

int told(const std::string& name, double figure, const char* unit, double most) {
    const bool met = figure <= most;
    std::printf("%-44s ours %6.3g %-2s  at most   %6.3g %-2s  %27s\n", name.c_str(), figure, unit, most, unit,
                met ? "met" : "MISSED");
    std::fflush(stdout);
    return met ? 0 : 1;
}

// Texts and a tree of them, by turns in memory that is fresh from the system and in known one: what a start
// is made of, too. On a busy machine fresh memory takes several times as long, known one hardly longer.
double fixedWork() {
    constexpr int ROUNDS = 10, TEXTS = 30'000;
    constexpr std::size_t ROOM = 64 << 20;
    const double start = cpuSeconds();
    void* room = mmap(nullptr, ROOM, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    for (int round = 0; round < ROUNDS; ++round) {
        if (round % 2 == 0) madvise(room, ROOM, MADV_DONTNEED);
        std::pmr::monotonic_buffer_resource memory(room, ROOM);
        std::pmr::map<std::pmr::string, std::pmr::vector<std::pmr::string>> known(&memory);
        for (int i = 0; i < 2 * TEXTS; ++i) {
            std::pmr::string key("a text with the number ", &memory);
            known[key += std::to_string(i * 7919 % TEXTS)].emplace_back(50, 'a');
        }
        keep(known);
    }
    munmap(room, ROOM);
    return (cpuSeconds() - start) / ROUNDS;
}

int toldOnce(const std::string& name, double seconds, double yardstick, double aim) {
    return tell(name, seconds, yardstick, seconds / yardstick, aim) ? 0 : 1;
}

void fillPixelsApart() { setenv("LP_NUM_THREADS", "1", 1); }

double processSeconds() { return secondsOf(CLOCK_PROCESS_CPUTIME_ID); }

int run(const std::vector<Benchmark>& benchmarks) {
    bool all = true;
    for (const Benchmark& benchmark : benchmarks) all = measure(benchmark) && all;
    return all ? 0 : 1;
}

}  // namespace bench

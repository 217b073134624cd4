#pragma once

#include <functional>
#include <string>
#include <vector>

namespace bench {

// One figure to watch. Own code and yardstick run in turns, so that what else the machine does hits both.
struct Benchmark {
    std::string name;
    std::function<void()> ours;
    std::function<void()> yardstick;  // the same work done by what we want to match
    double limit = 0;                 // or, without one, the seconds that a run may take
    double aim = 1;                   // the largest good ratio of our time to the yardstick's
    int steps = 1;                    // operations in a run, to show the time of one
};

// Measures CPU time and prints a line each. Gives the exit code of the program: 0 when every aim is met.
int run(const std::vector<Benchmark>& benchmarks);

// Prints a figure that is no time beside the most that it may be. 0 when it keeps within that.
int told(const std::string& name, double figure, const char* unit, double most);

// For what happens once in a process, and so can't be measured in turns with a yardstick: the seconds of CPU
// time that a fixed piece of work takes beside it, which a busy machine slows as much.
double fixedWork();
int toldOnce(const std::string& name, double seconds, double yardstick, double aim);

// Has pixels filled by a thread of its own, whose time run() doesn't count: that is the graphics card's work.
// To be called before anything is drawn.
void fillPixelsApart();

// CPU time of this process, all its threads together.
double processSeconds();

// Keeps the optimiser from leaving out work whose result nobody reads.
template <class T>
void keep(const T& result) {
    asm volatile("" : : "g"(&result) : "memory");
}

}  // namespace bench

#pragma once

#include <algorithm>
#include <array>
#include <vector>

namespace eng {

enum class Way : unsigned char { Even, Soft, In, Out, Step };

inline float eased(Way way, float t) {
    switch (way) {
        case Way::Soft:
            return t * t * (3 - 2 * t);
        case Way::In:
            return t * t;
        case Way::Out:
            return t * (2 - t);
        case Way::Step:
            return 0;
        case Way::Even:
            break;
    }
    return t;
}

// Values over time, N numbers at each key.
template <int N>
struct Curve {
    struct Point {
        float time;
        std::array<float, N> value;
        Way way = Way::Even;  // to the next key
    };
    std::vector<Point> points;  // by time

    bool empty() const { return points.empty(); }
    std::array<float, N> at(float time) const {  // needs a key
        if (time <= points.front().time) return points.front().value;
        for (std::size_t i = 1; i < points.size(); ++i) {
            const Point &from = points[i - 1], &to = points[i];
            if (time >= to.time) continue;
            float share = eased(from.way, (time - from.time) / (to.time - from.time));
            std::array<float, N> value;
            for (int k = 0; k < N; ++k) value[k] = from.value[k] + (to.value[k] - from.value[k]) * share;
            return value;
        }
        return points.back().value;
    }
};

// Values that jump from one to the next.
template <class T>
struct Steps {
    struct Point {
        float time;
        T value;
    };
    std::vector<Point> points;  // by time

    const T* at(float time) const {  // none before the first key
        const T* found = nullptr;
        for (const Point& point : points) {
            if (point.time > time) break;
            found = &point.value;
        }
        return found;
    }
};

}  // namespace eng

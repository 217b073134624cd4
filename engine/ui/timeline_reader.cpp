/*
 * Turns the XML of one transition into a Timeline. Each child element is either an event or a
 * track, and a track's keys all come from one attribute that keysOf takes apart. A track of
 * unknown kind, for an unknown child or with malformed keys is reported and left out, while the
 * others still load. The length grows with each event and accepted track, so it ends as the latest
 * time among them.
 */
#include "engine/ui/timeline_reader.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/ui/attribute_text.h"
#include "engine/ui/component.h"
#include "engine/ui/package.h"

namespace eng {

namespace {

using Kind = Timeline::Kind;

std::optional<Kind> kindOf(std::string_view element) {
    static constexpr std::pair<std::string_view, Kind> kinds[] = {
        {"move", Kind::Move}, {"at", Kind::At},     {"scale", Kind::Scale},
        {"fade", Kind::Fade}, {"turn", Kind::Turn}, {"show", Kind::Show},
    };
    for (auto& [name, kind] : kinds)
        if (name == element) return kind;
    return std::nullopt;
}

Easing easingOf(const AttributeText& value) {
    // A missing ease attribute reads as empty text and means an even pace.
    if (value.text.empty()) return ease::linear;
    return value.oneOf<float (*)(float)>({{"linear", ease::linear},
                                          {"quadIn", ease::quadIn},
                                          {"quadOut", ease::quadOut},
                                          {"sineIn", ease::sineIn},
                                          {"sineOut", ease::sineOut},
                                          {"sineInOut", ease::sineInOut},
                                          {"backIn", ease::backIn},
                                          {"backOut", ease::backOut},
                                          {"backInOut", ease::backInOut},
                                          {"bounceOut", ease::bounceOut},
                                          {"elasticOut", ease::elasticOut}});
}

// "0: 0,-200; 0.3: 0,0 finish": time, value and, if code sets the value, a label.
std::vector<Timeline::Key> keysOf(const AttributeText& value) {
    std::vector<Timeline::Key> keys;
    // One malformed part drops the whole list, and readTimeline then leaves the track out. Keys
    // keep the order of the text, which has to be by rising time.
    for (std::string_view part : split(value.text, ";")) {
        std::size_t colon = part.find(':');
        auto time = parseNumber(part.substr(0, colon));
        // A part without a colon gives no words and is refused below. The value must have no space
        // in it, or its second half would be taken for the label.
        auto parts = words(colon == std::string_view::npos ? "" : part.substr(colon + 1));
        if (!time || parts.empty() || parts.size() > 2) {
            value.complain("is not of the form \"0: 0,-200; 0.3: 0,0\"");
            return {};
        }
        AttributeText one{value.package, value.node, value.name, parts[0]};
        keys.push_back(
            {static_cast<float>(*time), one.pair(), parts.size() > 1 ? std::string(parts[1]) : ""});
    }
    return keys;
}

}  // namespace

Timeline readTimeline(const Package& package, pugi::xml_node node, const Component& component) {
    Timeline timeline;
    for (pugi::xml_node track : node.children()) {
        auto value = [&](const char* name) {
            return AttributeText{package, track, name, track.attribute(name).value()};
        };
        std::string child = track.attribute("on").value();
        if (std::string_view(track.name()) == "event") {
            timeline.events.push_back({value("at").number(), track.attribute("name").value()});
            timeline.length = std::max(timeline.length, timeline.events.back().time);
            continue;
        }
        auto kind = kindOf(track.name());
        if (!kind) {
            package.complain(track, "is nothing that a transition does");
        } else if (!child.empty() && !component.find<Widget>(child)) {
            value("on").complain("is no child of this component");
        } else if (auto keys = keysOf(value("keys")); !keys.empty()) {
            // Has to be read before the keys are moved into the track. Keys up to 0.3 and an event
            // at 0.5 make a length of 0.5.
            timeline.length = std::max(timeline.length, keys.back().time);
            timeline.tracks.push_back({child, *kind, std::move(keys), easingOf(value("ease"))});
        }
    }
    return timeline;
}

}  // namespace eng

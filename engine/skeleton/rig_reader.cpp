/*
 * Builds a rig out of two parsed values, the skeleton and its atlas. Each value is wrapped
 * together with its path, so a check that fails deep inside can throw the exact place, and
 * `readRig` turns that into an error with the file's name. The order of reading matters: atlas
 * images, bones, pieces, slots and then animations, since each stage finds names in the lists
 * filled before it. Names become indices here, so playing and drawing need no further lookup.
 */
#include "engine/skeleton/rig_reader.h"

#include <map>
#include <numeric>

namespace eng {

namespace {

struct Broken {
    std::string place, reason;
};

// A value with its place in the file, for reports such as "x.json: bones[2].at: needs 2 numbers".
struct Part {
    // Held by reference, so a part must not outlive the value it looks at.
    const Value& value;
    std::string place;

    // At the root there is no dot: "bones" first, and then "bones[2].at" further down.
    Part operator[](const char* key) const { return {value[key], place.empty() ? key : place + "." + key}; }
    Part operator[](int index) const { return {value[index], place + "[" + std::to_string(index) + "]"}; }
    int size() const { return static_cast<int>(value.size()); }
    [[noreturn]] void fail(const std::string& reason) const { throw Broken{place, reason}; }

    float number() const {
        // NaN has to be stopped here, as it would slip through later comparisons such as `time <
        // before`.
        if (!value.isNumber() || !std::isfinite(value.num())) fail("needs a number");
        return static_cast<float>(value.num());
    }
    // Only an absent value gets the fallback; one of the wrong type still fails.
    float numberOr(float fallback) const { return value.isNone() ? fallback : number(); }
    Vec2 pointOr(Vec2 fallback) const {
        if (value.isNone()) return fallback;
        if (!value.isList() || size() != 2) fail("needs 2 numbers");
        return {(*this)[0].number(), (*this)[1].number()};
    }
    std::string name() const {
        if (!value.isText() || value.view().empty()) fail("needs a name");
        return value.text();
    }
    Color colorOr(Color fallback) const {
        if (value.isNone()) return fallback;
        constexpr std::size_t digits = 8;
        const auto color = parseColor("#" + value.text());
        // The length is checked on its own, so eight digits are required whatever other forms
        // `parseColor` accepts.
        if (!color || value.view().size() != digits) fail("needs a colour such as \"ff8000ff\"");
        return *color;
    }
    template <class Call>
    void eachEntry(Call call) const {  // of a map
        for (const auto& [key, entry] : value.entries())
            call(key.toText(), Part{entry, place + "." + key.toText()});
    }
};

class RigReader {
  public:
    RigReader(std::string file, const Part& atlas) {
        m_rig.file = std::move(file);
        // The factor from the atlas's pixels to points, 1 if the atlas gives none.
        m_points = atlas["points"].numberOr(1);
        atlas["images"].eachEntry([&](const std::string& name, const Part& area) {
            if (area.size() != 4) area.fail("needs 4 numbers");
            m_images[name] = {area[0].number(), area[1].number(), area[2].number(), area[3].number()};
        });
    }

    Rig read(const Part& root) {
        if (root["bones"].size() == 0) root["bones"].fail("needs a bone");
        for (int i = 0; i < root["bones"].size(); ++i) readBone(root["bones"][i]);
        root["pieces"].eachEntry([&](const std::string& name, const Part& part) { readPiece(name, part); });
        for (int i = 0; i < root["slots"].size(); ++i) readSlot(root["slots"][i]);
        m_rig.order.resize(m_rig.slots.size());
        // The set-up order is that of the file: three slots give 0, 1, 2.
        std::iota(m_rig.order.begin(), m_rig.order.end(), 0);
        root["animations"].eachEntry([&](const std::string& name, const Part& part) {
            m_rig.animations.push_back(animation(name, part));
        });
        // The rig is moved out of the member, so a reader can be used for one rig only.
        return std::move(m_rig);
    }

  private:
    static int known(int index, const Part& part, const char* kind) {
        if (index == Rig::NONE) part.fail(std::string("no ") + kind + " \"" + part.value.text() + "\"");
        return index;
    }
    int bone(const Part& part) const { return known(m_rig.bone(part.name()), part, "bone"); }
    int slot(const Part& part) const { return known(m_rig.slot(part.name()), part, "slot"); }
    int piece(const Part& part) const {  // or none for ""
        // Absent or empty means that the slot shows nothing, whereas an unknown name is an error.
        if (part.value.isNone() || (part.value.isText() && part.value.view().empty())) return Rig::NONE;
        auto found = m_pieces.find(part.name());
        return known(found == m_pieces.end() ? Rig::NONE : found->second, part, "piece");
    }
    static Rig::Place place(const Part& part) {
        return {part["at"].pointOr({}), part["turn"].numberOr(0), part["scale"].pointOr({1, 1})};
    }

    void readBone(const Part& part) {
        Rig::Bone made{part["name"].name(), Rig::NONE, place(part)};
        // The bone is not in the list yet, so its parent can only be one read earlier. That rules
        // out circles and gives `Pose::solve` parents before children.
        if (!part["parent"].value.isNone()) made.parent = bone(part["parent"]);
        m_rig.bones.push_back(std::move(made));
    }

    void readPiece(const std::string& name, const Part& part) {
        std::string image = part["image"].value.isNone() ? name : part["image"].name();
        auto found = m_images.find(image);
        if (found == m_images.end()) part.fail("the atlas has no image \"" + image + "\"");
        const Rect& area = found->second;
        // The size before the push is the index the piece is about to get.
        m_pieces[name] = static_cast<int>(m_rig.pieces.size());
        // The area stays in pixels while the size is in points: 100 pixels at a factor of 0.5 are
        // drawn 50 wide.
        m_rig.pieces.push_back(
            {name, place(part).affine(), area, {area.width * m_points, area.height * m_points}});
    }

    void readSlot(const Part& part) {
        m_rig.slots.push_back({part["name"].name(), bone(part["bone"]), piece(part["shows"]),
                               part["color"].colorOr({}), part["additive"].value.boolean()});
    }

    // Keys of a timeline: [time, value…, way].
    template <class Call>
    void eachKey(const Part& part, float& length, Call call) {
        // Starting from 0 also refuses negative times. Equal times pass: 0.5, 0.5 is fine, but a
        // following 0.25 fails.
        float before = 0;
        for (int i = 0; i < part.size(); ++i) {
            float time = part[i][0].number();
            if (time < before) part[i].fail("keys go by time, from 0");
            before = time;
            // The caller hands the same `length` to every timeline of an animation, so it ends up
            // as the latest time among them.
            length = std::max(length, time);
            call(part[i], time);
        }
    }

    static Way way(const Part& part) {
        if (part.value.isNone()) return Way::Even;
        constexpr std::pair<const char*, Way> names[] = {
            {"soft", Way::Soft}, {"in", Way::In}, {"out", Way::Out}, {"step", Way::Step}};
        for (auto [name, way] : names)
            if (part.value.view() == name) return way;
        // `fail` does not return, so no value is needed after it.
        part.fail("needs one of soft, in, out, step");
    }

    template <int N>
    Curve<N> curve(const Part& part, float& length) {
        Curve<N> made;
        eachKey(part, length, [&](const Part& key, float time) {
            // For N = 2 a key is [time, x, y, way]: the values stand at 1 and 2, the way at 3.
            typename Curve<N>::Point point{time, {}, way(key[N + 1])};
            for (int k = 0; k < N; ++k) point.value[k] = key[k + 1].number();
            made.points.push_back(point);
        });
        return made;
    }

    Curve<4> colors(const Part& part, float& length) {
        Curve<4> made;
        eachKey(part, length, [&](const Part& key, float time) {
            // A colour is one text in the file, so the way stands at 2. The channels are stored as
            // shares, "80" as 128 / 255, and `Pose::apply` turns them back into bytes.
            Color c = key[1].colorOr({});
            made.points.push_back({time, {c.r / 255.f, c.g / 255.f, c.b / 255.f, c.a / 255.f}, way(key[2])});
        });
        return made;
    }

    std::vector<int> order(const Part& part) {
        std::vector<int> made;
        for (int i = 0; i < part.size(); ++i) {
            int index = slot(part[i]);
            if (std::find(made.begin(), made.end(), index) != made.end()) part[i].fail("stands there twice");
            made.push_back(index);
        }
        // With no slot twice and every index a known one, an equal count proves that none is
        // missing. Drawing walks this list alone, so a missing slot would vanish.
        if (made.size() != m_rig.slots.size()) part.fail("needs every slot once");
        return made;
    }

    Rig::Animation animation(const std::string& name, const Part& part) {
        Rig::Animation made{.name = name};
        // Grows with every key and event below, and is compared with the stated length once all
        // are read.
        float length = 0;
        part["bones"].eachEntry([&](const std::string& boneName, const Part& lines) {
            int index = m_rig.bone(boneName);
            if (index == Rig::NONE) lines.fail("no such bone");
            made.bones.push_back({index, curve<1>(lines["turn"], length), curve<2>(lines["move"], length),
                                  curve<2>(lines["scale"], length)});
        });
        part["slots"].eachEntry([&](const std::string& slotName, const Part& lines) {
            int index = m_rig.slot(slotName);
            if (index == Rig::NONE) lines.fail("no such slot");
            Rig::SlotTimeline line{index, colors(lines["color"], length), {}};
            eachKey(lines["shows"], length, [&](const Part& key, float time) {
                line.pieces.points.push_back({time, piece(key[1])});
            });
            made.slots.push_back(std::move(line));
        });
        eachKey(part["order"], length, [&](const Part& key, float time) {
            made.order.points.push_back({time, order(key[1])});
        });
        for (int i = 0; i < part["events"].size(); ++i)
            made.events.push_back(event(part["events"][i], length));
        // The player tells events in list order, so they are sorted by time; a stable sort keeps
        // those of the same moment as the file has them.
        std::stable_sort(made.events.begin(), made.events.end(),
                         [](const Rig::Event& a, const Rig::Event& b) { return a.time < b.time; });
        // A stated length may exceed the last key, which holds the final pose for a while. With
        // keys up to 1.5, 2 is fine and 1 fails, because a round ends at the length and later keys
        // would not be reached.
        made.length = part["length"].numberOr(length);
        if (made.length < length) part["length"].fail("is shorter than its keys");
        return made;
    }

    static Rig::Event event(const Part& part, float& length) {
        Rig::Event made{part["time"].numberOr(0), part["name"].name(), part["int"].value.integer(),
                        part["float"].value.num(), part["text"].value.text()};
        if (made.time < 0) part["time"].fail("is below 0");
        length = std::max(length, made.time);
        return made;
    }

    Rig m_rig;
    float m_points = 1;
    std::map<std::string, Rect, std::less<>> m_images;
    std::map<std::string, int, std::less<>> m_pieces;
};

// Keeps the slash: "a/b.json" gives "a/". Without one, `rfind` gives `npos`, adding 1 wraps to 0,
// and the result is empty.
std::string folderOf(const std::string& file) { return file.substr(0, file.rfind('/') + 1); }

}  // namespace

Expected<Rig> readRig(const Value& skeleton, const std::string& file, const Value& atlas,
                      const std::string& atlasFile) {
    // Points at the file being read, so that the handler below names the right one; it changes
    // over once the atlas's own entries are through.
    const std::string* reading = &atlasFile;
    try {
        Part pictures{atlas, ""};
        // The atlas names its picture relative to its own folder, not to the skeleton's.
        std::string picture = folderOf(atlasFile) + pictures["picture"].name();
        RigReader reader(file, pictures);
        reading = &file;
        Rig rig = reader.read({skeleton, ""});
        rig.picture = std::move(picture);
        return rig;
    } catch (const Broken& broken) {
        return Error{*reading + ": " + broken.place + ": " + broken.reason};
    }
}

}  // namespace eng

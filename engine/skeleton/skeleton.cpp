/*
 * Shows a rig as a node: plays it, tells listeners and draws it. Calls that change the playing
 * follow one pattern: the player collects reports, the pose is marked stale, and only then do
 * listeners hear of it, as they may start something else or dispose of the node. The pose is
 * worked out when somebody asks for it. Nodes hung on slots sit in holders, which follow the bones
 * and are drawn in the slots' order.
 */
#include "engine/skeleton/skeleton.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/canvas.h"
#include "engine/draw/textures.h"
#include "engine/skeleton/skeleton_cache.h"

namespace eng {

namespace {

const std::vector<ImageRef>& imagesOf(const Rig& rig) {
    // The list is kept in the shared rig, so the first skeleton drawn fills it for the others. Its
    // indices match those of `pieces`; a rig without pieces loads no picture.
    if (!rig.images.empty() || rig.pieces.empty()) return rig.images;
    ImageRef picture = context().textures->image(rig.picture);
    for (const Rig::Piece& piece : rig.pieces) rig.images.push_back(picture->part(piece.area));
    return rig.images;
}

Rect united(const Rect& a, const Rect& b) {
    // {0, 0, 2, 2} and {1, 1, 3, 3} give {0, 0, 4, 4}.
    float left = std::min(a.x, b.x), low = std::min(a.y, b.y);
    return {left, low, std::max(a.x + a.width, b.x + b.width) - left,
            std::max(a.y + a.height, b.y + b.height) - low};
}

}  // namespace

// Hangs on a slot. The skeleton draws it between its pictures, not with its other children.
class Skeleton::Holder : public Node {
  public:
    Holder(int slot, Side side) : m_slot(slot), m_side(side) {}

    bool isAt(int slot, Side side) const { return m_slot == slot && m_side == side; }
    void moved() { placeChanged(); }
    // Empty, so that the usual walk through the children does not draw the content a second time,
    // outside the slots' order.
    void visit(Canvas&, const Affine&, Color) override {}
    void visitInPlace(Canvas& canvas, const Affine& world, Color color) { Node::visit(canvas, world, color); }

  protected:
    Affine computeToParent() const override {
        auto* skeleton = dynamic_cast<const Skeleton*>(parent());
        if (!skeleton || m_slot == Rig::NONE) return {};
        Affine place = skeleton->pose().bones[skeleton->m_rig->slots[m_slot].bone];
        // Only the position is scaled: at a scale of 2 a bone at (10, 5) puts the holder at (20,
        // 10), while what hangs there keeps its own size.
        place.tx *= skeleton->m_scale;
        place.ty *= skeleton->m_scale;
        return place;
    }

  private:
    int m_slot;
    Side m_side;
};

Ref<Skeleton> Skeleton::load(std::string_view path, const SkeletonOptions& options) {
    return make<Skeleton>(context().skeletons->load(path, options.atlas), options.scale);
}

// The pose is built from the member, since the parameter has been moved from; `m_rig` therefore
// has to be declared before `m_pose`.
Skeleton::Skeleton(std::shared_ptr<const Rig> rig, float scale)
    : m_rig(std::move(rig)), m_pose(*m_rig), m_scale(scale) {}

// --- playing

const Rig::Animation* Skeleton::find(std::string_view animation) {
    const Rig::Animation* found = m_rig->animation(animation);
    if (!found && !empty()) warnOnce(m_rig->file + ": no animation \"" + std::string(animation) + "\"");
    return found;
}

bool Skeleton::play(std::string_view animation, bool loop, int track) {
    return start(animation, loop, {}, track);
}

bool Skeleton::play(std::string_view animation, Handler<> ended, int track) {
    return start(animation, false, std::move(ended), track);
}

bool Skeleton::start(std::string_view animation, bool loop, Handler<> ended, int track) {
    const Rig::Animation* found = find(animation);
    // An unknown animation counts as completed at once, so code waiting for its end goes on. The
    // report's run stays 0, which `isOutdated` does not hold back.
    if (!found) {
        // Later, so that screens which play on at every completion do not call themselves without end.
        SkeletonReport report{SkeletonReport::Complete, track, std::string(animation), 1, nullptr,
                              std::move(ended)};
        after(0, [this, report = std::move(report)] { tell({report}); });
        return false;
    }
    Player::Reports reports;
    m_player.play(track, {found, loop, std::move(ended)}, reports);
    // Before telling, so that a listener asking for a bone gets the new pose.
    poseChanged();
    tell(std::move(reports));
    return true;
}

bool Skeleton::queue(std::string_view animation, bool loop, int track) {
    const Rig::Animation* found = find(animation);
    if (!found) return false;
    Player::Reports reports;
    // On an idle track this plays at once, hence the stale pose and the possible reports here too.
    m_player.queue(track, {found, loop, {}}, reports);
    poseChanged();
    tell(std::move(reports));
    return true;
}

void Skeleton::stop(int track) {
    Player::Reports reports;
    m_player.clear(track, reports);
    poseChanged();
    tell(std::move(reports));
}

void Skeleton::stopAll() {
    Player::Reports reports;
    m_player.clearAll(reports);
    poseChanged();
    tell(std::move(reports));
}

std::string Skeleton::playing(int track) const {
    const Rig::Animation* animation = m_player.playing(track);
    return animation ? animation->name : "";
}

float Skeleton::time(int track) const { return m_player.time(track); }

void Skeleton::setTime(float seconds, int track) {
    m_player.setTime(track, seconds);
    poseChanged();
}

bool Skeleton::poseAt(std::string_view animation, float seconds) {
    const Rig::Animation* found = find(animation);
    if (!found) return false;
    // Has to come first, since it marks the pose as stale. Setting `m_posed` at the end keeps
    // `pose()` from rebuilding it out of the emptied tracks.
    stopAll();
    m_pose.reset();
    m_pose.apply(*found, seconds);
    m_pose.solve();
    m_posed = true;
    return true;
}

void Skeleton::advance(float seconds) {
    Player::Reports reports;
    // While everything rests the solved pose is kept, and so is one set by `poseAt`.
    if (m_player.advance(seconds, reports)) poseChanged();
    tell(std::move(reports));
}

void Skeleton::step(double seconds) {
    if (!m_paused && m_timeScale > 0) advance(static_cast<float>(seconds) * m_timeScale);
}

// --- reports

void Skeleton::onComplete(Handler<const SkeletonReport&> listener) { m_complete = std::move(listener); }

void Skeleton::onEnd(Handler<const SkeletonReport&> listener) { m_end = std::move(listener); }

void Skeleton::onEvent(Handler<const SkeletonEvent&> listener) { m_event = std::move(listener); }

void Skeleton::tell(const Player::Reports& reports) {
    if (reports.empty()) return;
    auto self = shared_from_this();  // a listener may drop the last other holder
    std::string where = "skeleton " + m_rig->file;
    for (const SkeletonReport& report : reports) {
        // Asked again for each report, because the listener before may have disposed of the node.
        if (disposed()) return;
        // An end is told even though its run is outdated, as replacing or clearing is what caused
        // it. Events and completions of such a run are dropped.
        if (report.kind == SkeletonReport::End)
            m_end(where, report);
        else if (!m_player.isOutdated(report))
            report.event ? m_event(where, *report.event) : m_complete(where, report);
        // Called for outdated reports too: the handler has left its run and would otherwise be
        // lost.
        if (!disposed()) report.ended(where);
    }
}

// --- places

const Pose& Skeleton::pose() const {
    // Filled on demand, so several changes in one frame cost a single solve.
    if (!m_posed) {
        m_pose.reset();
        m_player.apply(m_pose);
        m_pose.solve();
        m_posed = true;
    }
    return m_pose;
}

void Skeleton::poseChanged() {
    m_posed = false;
    for (const auto& holder : m_holders) holder->moved();
}

Ref<Node> Skeleton::slot(std::string_view name, Side side) {
    int index = m_rig->slot(name);
    if (index == Rig::NONE && !empty()) warnOnce(m_rig->file + ": no slot \"" + std::string(name) + "\"");
    // A slot has one holder for each side, so asking again gives the same node with what hangs on
    // it.
    for (const auto& holder : m_holders)
        if (holder->isAt(index, side)) return holder;
    auto holder = make<Holder>(index, side);
    holder->setName(std::string(name));
    // With 3 slots, the order given to `add` is -4 for slot 0, -2 for slot 2 and -5 for `NONE`.
    m_holders.push_back(holder);
    // Below 0: touches reach other children first, and then what hangs on the front slots.
    add(holder, index - static_cast<int>(m_rig->slots.size()) - 1);
    return holder;
}

Vec2 Skeleton::bone(std::string_view name) const {
    int index = m_rig->bone(name);
    if (index == Rig::NONE) return {};
    const Affine& place = pose().bones[index];
    return Vec2{place.tx, place.ty} * m_scale;
}

Rect Skeleton::bounds() const {
    // Starts as nothing rather than an empty rectangle, which would pull the origin into the
    // union.
    std::optional<Rect> all;
    // `pose()` brings `m_pose` up to date, so the loop can read the member directly.
    for (int slot : pose().order()) {
        const Pose::Slot& state = m_pose.slots[slot];
        if (state.piece == Rig::NONE || state.color.a == 0) continue;
        const Rig::Piece& piece = m_rig->pieces[state.piece];
        Rect where = (m_pose.bones[m_rig->slots[slot].bone] * piece.affine).frame(piece.frame());
        all = all ? united(*all, where) : where;
    }
    if (!all) return {};
    return {all->x * m_scale, all->y * m_scale, all->width * m_scale, all->height * m_scale};
}

// --- drawing

void Skeleton::draw(Canvas& canvas, const Affine& world, Color color) {
    const std::vector<ImageRef>& images = imagesOf(*m_rig);
    // For the pictures only. Holders get the plain `world`, as their own place is scaled already.
    Affine scaled = world * Affine{m_scale, 0, 0, m_scale, 0, 0};
    for (int slot : pose().order()) {
        const Pose::Slot& state = m_pose.slots[slot];
        // Holders share the slot's opacity and are drawn even if the slot shows no piece.
        drawHolders(canvas, world, faded(color, state.color.a / 255.f), slot, Side::Below);
        if (state.piece != Rig::NONE && state.color.a > 0) {
            const Rig::Piece& piece = m_rig->pieces[state.piece];
            Affine place = scaled * m_pose.bones[m_rig->slots[slot].bone] * piece.affine;
            // Either the whole skeleton or the single slot can ask for additive drawing.
            Blend blend = m_additive || m_rig->slots[slot].additive ? Blend::Additive : Blend::Normal;
            canvas.image(*images[state.piece], place, piece.frame(), color * state.color, blend);
        }
        drawHolders(canvas, world, faded(color, state.color.a / 255.f), slot, Side::Above);
    }
    // Holders without a slot come last, over all pictures and without a slot's fading.
    drawHolders(canvas, world, color, Rig::NONE, Side::Above);
}

void Skeleton::drawHolders(Canvas& canvas, const Affine& world, Color color, int slot, Side side) {
    for (const auto& holder : m_holders)
        if (holder->isAt(slot, side)) holder->visitInPlace(canvas, world, color);
}

}  // namespace eng

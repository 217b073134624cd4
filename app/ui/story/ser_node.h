#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace app::ui::story {

// How softly a node is drawn. Fewer samples give a coarser picture.
struct Blur {
    float radius = 0;  // in points; 0: sharp
    int samples = 3;
};

// Shows one entry of a frame. Its space is the whole screen, from the lower left corner. A frame ends when
// all nodes that lock it have unlocked it; without one, when the longest of its nodes is through.
class SerNode : public eng::Node {
  public:
    SerNode();

    // Again with the next entry of the same slot, while the node lives.
    virtual void execute(const Value& data) = 0;
    // Starts what takes time: gives its seconds, or calls `unlock` at its end if the node locks the frame.
    virtual double executeAction(std::function<void()> unlock) { return 0; }
    virtual void setAutoPlay(bool isAuto) { isAutoPlaying = isAuto; }

    // Another of its animation's actions, over and over; false for one that it doesn't have.
    virtual bool changeAnimAction(std::string_view action) { return false; }

    bool locksFrame() const { return lock && !disposed(); }

    // What the player does here reaches the story's control.
    using Listener = std::function<void(Key msg, const Value& data)>;
    void onTell(Listener listener) { m_listener = std::move(listener); }

    // --- how it looks as a whole: an entry's `filter`, by its name in filters()
    void setFilter(std::string_view type);
    const std::string& getFilter() const { return m_filter; }
    void setScenePosition(eng::Vec2 position);  // a filter may move the node about this place
    void setBlur(Blur blur) { m_blur = blur; }
    const Blur& blur() const { return m_blur; }
    void setMoveScale(float factor);  // within what can still be made out
    double kickout();                 // fades and leaves; gives the seconds that it takes
    void visit(eng::Canvas& canvas, const eng::Affine& parent, eng::Color color) override;

  protected:
    void tell(Key msg, const Value& data = {}) const {
        if (m_listener) m_listener(msg, data);
    }

    // A tap anywhere, Space or Return.
    void onTap(std::function<void()> tapped);

    bool lock = false;
    bool isAutoPlaying = false;

  private:
    Listener m_listener;
    std::string m_filter;
    eng::Vec2 m_place;
    Blur m_blur;
};

// The node that an entry names, showing it; none where it names none.
eng::Ref<SerNode> getNode(const Value& entry);

}  // namespace app::ui::story

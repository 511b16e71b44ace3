#pragma once

// Rectangles that place others. What an object wants comes from its graphic, from the layout of what lies in it, or
// from a LayoutElement, which overrules both. Layouts notice by themselves what has changed, before each picture;
// between two changes they leave the objects alone, so these can be moved by tweens.
#include <span>
#include <vector>

#include "engine/ui/Graphic.h"

namespace Engine {

/// What is wanted along one axis. Room beyond what all prefer is shared by how flexible each is.
struct Length {
    float least = 0, preferred = 0, flexible = 0;
};

/// What its object wants in the layout around it; below 0: as its graphic or own layout says.
class LayoutElement : public Component {
public:
    COMPONENT(LayoutElement)
    using NeedsTransform = RectTransform;
    bool ignoresLayout() const { return ignoresLayout_; }  // keeps its own place
    FIELD(float, minWidth, -1);
    FIELD(float, minHeight, -1);
    FIELD(float, preferredWidth, -1);
    FIELD(float, preferredHeight, -1);
    FIELD(float, flexibleWidth, -1);
    FIELD(float, flexibleHeight, -1);

private:
    HIDDEN_FIELD(bool, ignoresLayout, false);
};

struct LayoutItem;
struct Parts;

/// Places the objects right below its own.
class LayoutGroup : public Component {
public:
    COMPONENT(LayoutGroup)
    using NeedsTransform = RectTransform;
    struct Padding {
        FIELD(float, left, 0);
        FIELD(float, right, 0);
        FIELD(float, top, 0);
        FIELD(float, bottom, 0);
    };
    FIELD(Padding, padding);

    // As last measured.
    Length width() const { return lengths[0]; }
    Length height() const { return lengths[1]; }
    float preferredWidth() const { return lengths[0].preferred; }
    float preferredHeight() const { return lengths[1].preferred; }
    void forgetSpots() { spots.clear(); }  // everything is placed anew next time

protected:
    RectTransform& rectTransform() const { return static_cast<RectTransform&>(transform()); }

    // First the width of everything is measured, then all widths are set; the same follows with heights.
    virtual Length measure(int axis, std::span<LayoutItem> items) = 0;
    virtual void arrange(int axis, std::span<LayoutItem> items) = 0;

    /// The start counts from the left or from the top. Without a size the item keeps its own.
    void place(LayoutItem& item, int axis, float start, float size = -1);

    float before(int axis) const { return axis == 0 ? padding.left : padding.top; }
    float after(int axis) const { return axis == 0 ? padding.right : padding.bottom; }

private:
    friend struct LayoutItem;
    /// Where it has put an item last. One that is still there is left alone.
    struct Spot {
        int item = 0;
        float start[2], size[2];
    };
    Length lengths[2];
    std::vector<Spot> spots;
};

/// Gives its object the size that its content wants.
class SizeFitter : public Component {
public:
    COMPONENT(SizeFitter)
    using NeedsTransform = RectTransform;
    INNER_ENUMERATION(Fit, None, Least, Preferred)
    FIELD(Fit, horizontal, Fit::None);
    FIELD(Fit, vertical, Fit::None);
};

/// Keeps the proportions of its object.
class AspectFitter : public Component {
public:
    COMPONENT(AspectFitter)
    using NeedsTransform = RectTransform;
    INNER_ENUMERATION(Mode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)
    FIELD(Mode, mode, Mode::None);
    FIELD(float, aspectRatio, 1);  // width by height

    void fit();
};

/// An object as layouts see it. Those that its own layout places lie side by side, further on in the same list.
struct LayoutItem {
    RectTransform* rect;
    Length lengths[2];
    bool wishes[2] = {};  // whether anything says what it wants

private:
    friend class LayoutGroup;
    friend class LayoutTree;
    LayoutItem(const Parts& parts, int index, std::vector<char>& seen);
    std::span<LayoutItem> items() { return {this + toItems, itemCount}; }
    /// Whether anything that matters has changed since the last call, in it or below.
    bool notice(std::vector<char>& seen);
    bool hasChanged = true;  // what has not is left as it is
    void measure(int axis);
    void arrange(int axis);

    int index;  // among the items of its group
    Graphic* graphic;
    LayoutElement* element;
    LayoutGroup* group;
    SizeFitter* fitter;
    AspectFitter* aspect;
    size_t toItems = 0, itemCount = 0;
    struct Watched {
        const Fields* fields = nullptr;
        const char* component;
    };
    Watched watched[4];
    size_t seenAt;  // their authored fields as they were last
    Vector2 size{NAN, NAN}, wish{NAN, NAN};
};

/// All layouts in an object, gathered anew only when something in it came, went or was reordered.
class LayoutTree {
public:
    void update(const SceneObject& root);

private:
    void add(const SceneObject& object, bool isInGroup);
    void addItemsOf(size_t at);
    uint64_t version = 0;
    std::vector<LayoutItem> items;
    std::vector<size_t> layouts;  // those that no other layout measures; outer ones first
    std::vector<char> seen;
};

namespace Layouts {
/// Measures and places at once all that lies in the object, also what is still where it was put.
void rebuild(const SceneObject& object);
}

}

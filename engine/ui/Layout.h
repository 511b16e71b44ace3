#pragma once

// Layouts arrange their children before each frame is drawn. The wanted size of a child comes from its graphic, from
// its own layout, or from a LayoutElement, which overrides both. As long as a child would go to the same spot again,
// it is left alone, so tweens can move it.
#include <span>
#include <vector>

#include "engine/ui/Graphic.h"

namespace Engine {

/// The wanted size along one axis. Remaining space is shared out in proportion to `flexible`.
struct Length {
    float least = 0, preferred = 0, flexible = 0;
};

/// Overrides the wanted size of its object; values below 0 keep that of its graphic or own layout.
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

/// Arranges the direct children of its object.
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
    FIELD(bool, fromRight, false);  // mirrors everything that it places

    // As last measured.
    Length width() const { return lengths[0]; }
    Length height() const { return lengths[1]; }
    float preferredWidth() const { return lengths[0].preferred; }
    float preferredHeight() const { return lengths[1].preferred; }
    void forgetSpots() { spots.clear(); }  // so that everything is placed anew next time

protected:
    RectTransform& rectTransform() const { return rectOf(*this); }

    // First all widths are measured, then set; heights follow in the same way.
    virtual Length measure(int axis, std::span<LayoutItem> items) = 0;
    virtual void arrange(int axis, std::span<LayoutItem> items) = 0;

    /// `start` counts from the left, or the right if mirrored, or from the top. Without a size the item keeps its own.
    void place(LayoutItem& item, int axis, float start, float size = -1);

    float before(int axis) const { return axis == 0 ? padding.left : padding.top; }
    float after(int axis) const { return axis == 0 ? padding.right : padding.bottom; }

private:
    friend struct LayoutItem;
    struct Spot {  // where an item was last placed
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

    void fit(int axis, const Length& wanted);
};

/// Keeps the aspect ratio of its object.
class AspectFitter : public Component {
public:
    COMPONENT(AspectFitter)
    using NeedsTransform = RectTransform;
    INNER_ENUMERATION(Mode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)
    FIELD(Mode, mode, Mode::None);
    FIELD(float, aspectRatio, 1);  // width divided by height; 0 is that of its picture

    void fit();
};

/// An object as layouts see it, with the items that its own layout arranges.
struct LayoutItem {
    RectTransform* rect;
    Length lengths[2];
    bool hasWanted[2] = {};  // whether anything specifies a wanted size

private:
    friend class LayoutGroup;
    friend class LayoutTree;
    LayoutItem(const Parts& parts, int index);
    void measure(int axis);
    void fit(int axis);
    void arrange(int axis);

    int index;  // among the items of its group
    Graphic* graphic;
    LayoutElement* element;
    LayoutGroup* group;
    SizeFitter* fitter;
    AspectFitter* aspect;
    std::vector<LayoutItem> items;
};

/// All layouts in an object. Rebuilt only when something in it is added, removed or reordered.
class LayoutTree {
public:
    void update(const SceneObject& root);

private:
    void add(const SceneObject& object, bool isInGroup);
    uint64_t version = 0;
    std::vector<LayoutItem> layouts;  // those that no other layout measures; outer ones first
};

namespace Layouts {
/// Lays out everything in the object now, including items that something else has moved.
void rebuild(const SceneObject& object);
}

}

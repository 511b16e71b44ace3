#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Guarded.h"
#include "engine/ui/Parts.h"

namespace Engine {

namespace {

/// Nobody sees a thousandth of a unit. Without this, rounding could move things to and fro.
bool isSame(float a, float b) {
    return std::abs(a - b) < 0.001f;
}

float sizeOf(const RectTransform& rect, int axis) {
    return rect.size()[axis];
}
void setSize(RectTransform& rect, int axis, float size) {
    Vector2 both = rect.size();
    if (isSame(both[axis], size)) return;
    both[axis] = size;
    rect.setSize(both);
}

/// Whether a layout on the parent places this object.
bool isItem(const Parts& parts) {
    return parts.rect && !(parts.element && parts.element->ignoresLayout());
}

}

// ---- An item

LayoutItem::LayoutItem(const Parts& parts, int index)
    : rect(parts.rect),
      index(index),
      graphic(parts.graphic),
      element(parts.element),
      group(parts.layout),
      fitter(parts.sizeFitter),
      aspect(parts.aspectFitter) {
    if (!group) return;
    for (const SceneObject* child : rect->object().children()) {
        if (!child->isActive()) continue;
        if (const Parts inner(*child); isItem(inner)) items.push_back({inner, int(items.size())});
    }
}

void LayoutItem::measure(int axis) {
    for (LayoutItem& item : items) guarded(*item.rect, [&](auto&) { item.measure(axis); });
    Length length;
    hasWanted[axis] = group;
    if (group) length = group->lengths[axis] = group->measure(axis, items);
    const auto set = [&](float& value, float wanted) {
        if (wanted < 0) return;
        value = wanted;
        hasWanted[axis] = true;
    };
    if (graphic) {
        float own = -1;
        set(own, axis == 0 ? graphic->preferredWidth() : graphic->preferredHeight());
        length.preferred = std::max(length.preferred, own);
    }
    if (element) {
        set(length.least, axis == 0 ? element->minWidth : element->minHeight);
        set(length.preferred, axis == 0 ? element->preferredWidth : element->preferredHeight);
        set(length.flexible, axis == 0 ? element->flexibleWidth : element->flexibleHeight);
    }
    length.preferred = std::max(length.least, length.preferred);
    lengths[axis] = length;
    fit(axis);  // its group may leave the size to it
}

void LayoutItem::fit(int axis) {
    if (fitter) fitter->fit(axis, lengths[axis]);
    if (aspect) aspect->fit();
}

void LayoutItem::arrange(int axis) {
    fit(axis);  // its group may have given it another size
    if (group) {
        if (group->spots.size() > items.size())
            group->spots.resize(items.size());  // a returning item may have moved
        group->arrange(axis, items);
    }
    for (LayoutItem& item : items) guarded(*item.rect, [&](auto&) { item.arrange(axis); });
}

// ---- Groups and fitters

void LayoutGroup::place(LayoutItem& item, int axis, float start, float size) {
    spots.resize(std::max(spots.size(), size_t(item.index) + 1));
    Spot& spot = spots[item.index];
    if (spot.item != item.rect->instanceID()) spot = {item.rect->instanceID(), {NAN, NAN}, {NAN, NAN}};
    const float length = size < 0 ? sizeOf(*item.rect, axis) : size;
    if (fromRight && axis == 0) start = sizeOf(rectTransform(), axis) - start - length;
    if (isSame(spot.start[axis], start) && isSame(spot.size[axis], length)) return;
    spot.start[axis] = start;
    spot.size[axis] = length;
    item.rect->lay(axis, start, length);
}

void SizeFitter::fit(int axis, const Length& wanted) {
    const Fit fit = axis == 0 ? horizontal : vertical;
    if (fit != Fit::None) setSize(rectOf(*this), axis, fit == Fit::Least ? wanted.least : wanted.preferred);
}

void AspectFitter::fit() {
    auto& rect = rectOf(*this);
    float ratio = aspectRatio;
    if (const auto* picture = get<Graphic>(); picture && ratio == 0 && picture->preferredHeight() > 0)
        ratio = picture->preferredWidth() / picture->preferredHeight();
    if (mode == Mode::None || !(ratio > 0)) return;
    if (mode == Mode::WidthControlsHeight) return setSize(rect, 1, sizeOf(rect, 0) / ratio);
    if (mode == Mode::HeightControlsWidth) return setSize(rect, 0, sizeOf(rect, 1) * ratio);
    const RectTransform* parent = rect.parent();
    if (!parent) return;
    const Vector2 room = parent->size();
    const bool isWidthFull = (room.x / room.y < ratio) == (mode == Mode::FitInParent);
    const Vector2 size = isWidthFull ? Vector2(room.x, room.x / ratio) : Vector2(room.y * ratio, room.y);
    if (isSame(rect.size().x, size.x) && isSame(rect.size().y, size.y)) return;  // it may have been moved
    rect.setAnchors({0, 0}, {1, 1});
    rect.setAnchoredPosition({0, 0});
    rect.setSizeDelta(size - room);
}

// ---- All layouts in an object

void LayoutTree::update(const SceneObject& root) {
    if (version != root.version()) {
        version = root.version();
        layouts.clear();
        add(root, false);
    }
    for (LayoutItem& layout : layouts)
        for (const int axis : {0, 1})
            guarded(*layout.rect, [&](auto&) {
                layout.measure(axis);
                layout.arrange(axis);
            });
}

void LayoutTree::add(const SceneObject& object, bool isInGroup) {
    if (!object.isActive()) return;
    const Parts parts(object);
    const bool isLayout = parts.layout || parts.sizeFitter || parts.aspectFitter;
    if (parts.rect && isLayout && !(isInGroup && isItem(parts))) layouts.push_back({parts, 0});
    for (const SceneObject* child : object.children()) add(*child, parts.layout);
}

void Layouts::rebuild(const SceneObject& object) {
    for (LayoutGroup* group : object.getAllBelow<LayoutGroup>()) group->forgetSpots();
    LayoutTree().update(object);
}

}

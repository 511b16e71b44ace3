#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/ui/Parts.h"

namespace Engine {

namespace {

float sizeOf(const RectTransform& rect, int axis) {
    return rect.size()[axis];
}
void setSize(RectTransform& rect, int axis, float size) {
    Vector2 both = rect.size();
    if (both[axis] == size) return;
    both[axis] = size;
    rect.setSize(both);
}

/// Whether a layout on the parent places this object.
bool isItem(const Parts& parts) {
    return parts.rect && !(parts.element && parts.element->ignoresLayout());
}

/// Adds whole words, since every item does this in each frame.
void add(uint64_t& sum, std::string_view bytes) {
    constexpr uint64_t factor = 1099511628211u;
    for (uint32_t word = 0; bytes.size() >= sizeof(word); bytes.remove_prefix(sizeof(word))) {
        std::memcpy(&word, bytes.data(), sizeof(word));
        sum = (sum ^ word) * factor;
    }
    for (const char rest : bytes) sum = (sum ^ uint8_t(rest)) * factor;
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
    for (Component* component : std::initializer_list<Component*>{element, group, fitter, aspect}) {
        if (!component) continue;
        const Class& type = component->type();
        const auto* self = static_cast<const char*>(type.cast(component));
        fields.reserve(fields.size() + type.fields().size());
        for (const Field& field : type.fields()) fields.emplace_back(self + field.offset, field.type()->size);
    }
    if (!group) return;
    for (const SceneObject* child : rect->object().children()) {
        if (!child->isActive()) continue;
        if (const Parts inner(*child); isItem(inner)) items.push_back({inner, int(items.size())});
    }
}

bool LayoutItem::notice() {
    uint64_t now = 14695981039346656037u;  // not 0, or zeros would add nothing
    for (const std::string_view field : fields) add(now, field);
    const Vector2 size = rect->size();
    const Vector2 wanted = graphic ? Vector2(graphic->preferredWidth(), graphic->preferredHeight()) : Vector2(-1);
    for (const float length : {size.x, size.y, wanted.x, wanted.y})
        add(now, {reinterpret_cast<const char*>(&length), sizeof(length)});
    hasChanged = std::exchange(seen, now) != now;
    for (LayoutItem& item : items) hasChanged = item.notice() || hasChanged;
    return hasChanged;
}

void LayoutItem::measure(int axis) {
    if (!hasChanged) return;
    for (LayoutItem& item : items) item.measure(axis);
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
    if (!hasChanged) return;
    fit(axis);  // its group may have given it another size
    if (group) {
        if (group->spots.size() > items.size())
            group->spots.resize(items.size());  // a returning item may have moved
        group->arrange(axis, items);
    }
    for (LayoutItem& item : items) item.arrange(axis);
}

// ---- Groups and fitters

void LayoutGroup::place(LayoutItem& item, int axis, float start, float size) {
    spots.resize(std::max(spots.size(), size_t(item.index) + 1));
    Spot& spot = spots[item.index];
    if (spot.item != item.rect->instanceID()) spot = {item.rect->instanceID(), {NAN, NAN}, {NAN, NAN}};
    const float length = size < 0 ? sizeOf(*item.rect, axis) : size;
    if (spot.start[axis] == start && spot.size[axis] == length) return;
    spot.start[axis] = start;
    spot.size[axis] = length;
    item.hasChanged = item.hasChanged || length != sizeOf(*item.rect, axis);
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
    rect.setAnchors({0, 0}, {1, 1});
    rect.setAnchoredPosition({0, 0});
    rect.setSizeDelta(isWidthFull ? Vector2(0, room.x / ratio - room.y) : Vector2(room.y * ratio - room.x, 0));
}

// ---- All layouts in an object

void LayoutTree::update(const SceneObject& root) {
    if (version != root.version()) {
        version = root.version();
        layouts.clear();
        add(root, false);
    }
    for (LayoutItem& layout : layouts) {
        if (!layout.notice()) continue;
        for (const int axis : {0, 1}) {
            layout.measure(axis);
            layout.arrange(axis);
        }
        layout.notice();  // its own changes are no reason to run again
    }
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

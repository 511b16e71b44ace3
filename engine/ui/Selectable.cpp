/*
 * Moves the selection between controls and gives each the look of its state. Enabled controls
 * stand in one shared list, which serves both the search for neighbours and the test whether any
 * control is held. onMove asks neighbour() for the next control, by explicit link or by position
 * on the screen, then selects it and scrolls it into view. Separately, show() compares state()
 * with the state shown last and changes the graphic only if they differ, so repeated calls are
 * cheap.
 */
#include "engine/ui/Selectable.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InputModule.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScreenPlace.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

namespace {

// Not owned. onEnabled adds a control and onDisabled must remove it, or the searches would follow
// a stale pointer.
std::vector<Selectable*> selectables;

constexpr Vector2 ways[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};  // in the order of Direction

Vector2 middleOf(const Selectable& control) {
    return placeOnScreen(rectOf(control));
}

bool canBeReached(const Selectable& control) {
    return control.navigation.mode != Navigation::Mode::None && control.isInteractable();
}

/// Close ones that lie straight ahead are preferred.
Selectable* nearestFrom(Vector2 start, Vector2 way, const Selectable& from) {
    Selectable* best = nullptr;
    // Starting at 0 rules out whatever lies behind or exactly sideways.
    float bestScore = 0;
    for (Selectable* other : selectables) {
        if (other == &from || !canBeReached(*other)) continue;
        const Vector2 distance = middleOf(*other) - start;
        // This is the cosine of the angle divided by the distance. Going right, a control at (100,
        // 0) scores 0.01 and one at (100, 100) only 0.005. The lower bound avoids dividing by zero
        // for controls at the same place.
        const float score = glm::dot(distance, way) / std::max(glm::dot(distance, distance), 1e-9f);
        if (score <= bestScore) continue;
        bestScore = score;
        best = other;
    }
    return best;
}

/// Whoever comes into a grid from outside begins with the first cell of a row, not with one that is straighter ahead.
/// Several small cells can lie behind a large one.
Selectable* firstInRow(Selectable& found, const Selectable& from, Vector2 start, Vector2 way) {
    const SceneObject* grid = found.object().parent();
    if (!grid || grid == from.object().parent() || !grid->get<GridLayout>()) return &found;
    const Vector2 across(way.y, way.x);
    Selectable* first = &found;
    for (Selectable* cell : selectables) {
        if (cell->object().parent() != grid || !canBeReached(*cell)) continue;
        const Vector2 middle = middleOf(*cell);
        // Half the cell's extent across the direction, measured on the screen so that scaling is
        // included. The found control's middle must lie within it to count as the same row.
        const float halfRow = std::abs(glm::dot(placeOnScreen(rectOf(*cell), across) - middle, across));
        const bool isInRow = std::abs(glm::dot(middleOf(found) - middle, across)) < halfRow;
        const bool isCloser = glm::dot(middleOf(*first) - middle, way) > 0;
        // Going right from 50 with cells at 100, 200 and 300, a find at 200 leads to 100. Cells
        // behind the start are left out, or the selection could go backwards.
        if (isInRow && isCloser && glm::dot(middle - start, way) > 0) first = cell;
    }
    return first;
}

}

void Selectable::onEnabled() {
    selectables.push_back(this);
    // Makes the next show() apply its colour at once instead of fading from an old one.
    shown = State::None;
}

void Selectable::onDisabled() {
    std::erase(selectables, this);
    // isSelected() is true only if there is an event system, so current() can't be null here.
    if (isSelected()) EventSystem::current()->select(nullptr);
}

bool Selectable::isInteractable() const {
    return interactable && Grouping::of(&object()).interactable;
}

// ---- The selection

bool Selectable::isSelected() const {
    const EventSystem* events = EventSystem::current();
    return events && events->selected() == &object();
}

void Selectable::select() {
    if (EventSystem* events = EventSystem::current()) events->select(&object());
}

Selectable* Navigation::to(Direction direction) const {
    const Ref<Selectable> all[] = {left, right, up, down};  // in the order of Direction
    return all[int(direction)];
}

Selectable* Selectable::neighbour(Direction direction) const {
    if (navigation.mode == Navigation::Mode::None) return nullptr;
    if (navigation.mode == Navigation::Mode::Explicit) return navigation.to(direction);
    // Starts at the edge that faces the direction, so a control whose middle isn't beyond that
    // edge is no candidate.
    const Vector2 way = ways[int(direction)], start = placeOnScreen(rectOf(*this), way);
    Selectable* nearest = nearestFrom(start, way, *this);
    return nearest ? firstInRow(*nearest, *this, start, way) : nullptr;
}

void Selectable::onMove(Direction direction) {
    // The loop below gives up after ten steps, so unusable neighbours that name each other can't
    // keep it running forever.
    Selectable* next = neighbour(direction);
    // Authors name neighbours that are sometimes missing, or can't be used; the way goes on behind those.
    for (int passed = 0; next && !(next->isActive() && next->isInteractable()); ++passed)
        next = passed < 10 ? next->neighbour(direction) : nullptr;
    if (!next) return;
    next->select();
    // Nested views scroll from the innermost outwards, so each outer one measures where the
    // control has ended up.
    for (SceneObject* above = next->object().parent(); above; above = above->parent())
        if (auto* view = above->get<ScrollView>()) view->reveal(rectOf(*next));
}

void Selectable::passCancelOn() const {
    // The search begins at the parent so that it can't find this object again.
    tell(takerOf<CancelTarget>(object().parent()), &CancelTarget::onCancel);
}

// ---- Pointers

void Selectable::onPointerDown(PointerEvent& event) {
    if (event.button == 0 && navigation.mode != Navigation::Mode::None && isInteractable()) select();
}

// ---- Looks

void Selectable::flash() {
    // state() reports Pressed until then, just long enough for the fade to that colour. Unscaled
    // time lets it end even while the game is paused.
    flashEnd = Time::unscaled() + colours.fadeTime;
}

// The order of the tests is the precedence: disabled, pressed, selected, highlighted, normal.
Selectable::State Selectable::state(bool groupsInteractable) const {
    if (!interactable || !groupsInteractable) return State::Disabled;
    const InputModule* pointers = InputModule::current();
    const bool isHovered = pointers && pointers->isOver(object());
    // Uses pointers unchecked, so it may be called only after isHovered, which is false without an
    // input module.
    const auto isHeld = [&](const Selectable* control) { return pointers->isHeld(control->object()); };
    // A held control looks pressed only while the pointer is over it.
    if ((isHovered && isHeld(this)) || Time::unscaled() < flashEnd) return State::Pressed;
    if (isSelected() && EventSystem::current()->showsSelection) return State::Selected;
    // While one is held, no other lights up.
    return isHovered && std::ranges::none_of(selectables, isHeld) ? State::Highlighted : State::Normal;
}

void Selectable::show(bool groupsInteractable) {
    const State now = state(groupsInteractable);
    if (now == shown) return;
    const bool isFirst = std::exchange(shown, now) == State::None;
    Graphic* target = graphic ? graphic.get() : get<Graphic>();
    if (!target) return;
    const Colour looks[] = {
        // in the order of State, like the pictures below
        {}, colours.normal, colours.highlighted, colours.pressed, colours.selected, colours.disabled};
    const Colour colour = looks[int(now)];
    // A fade still running would go on writing its own colour over the new one.
    fade.kill();
    if (isFirst || colours.fadeTime <= 0)
        target->shade = colour;
    else
        fade = tween<&Graphic::shade>(*target, colour, colours.fadeTime).unscaled();
    if (auto* image = dynamic_cast<Image*>(target)) {
        const Ref<Sprite> pictures[] = {
            {}, {}, sprites.highlighted, sprites.pressed, sprites.selected, sprites.disabled};
        // States without a picture assign null, so that of the previous state doesn't remain.
        image->stateSprite = pictures[int(now)];
    }
}

}

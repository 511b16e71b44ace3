/*
 * Mirrors a part of the screen when the reading direction changes, and mirrors it back by running
 * the same steps again. Each component handles its own slider, layout and direct children, while
 * deeper levels need components of their own. IsTurned follows the parents upwards and reads only
 * settings, not transforms, so its answer doesn't depend on which component is applied first.
 */
#include "game/text/ReadingDirection.h"

#include <algorithm>
#include <utility>

#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/LanguageChangers.h"

using namespace Engine;

namespace {

bool isIn(const ReadingDirection::Parts& parts, const SceneObject& object) {
    return std::ranges::any_of(parts, [&](const auto& part) { return part && &part->object() == &object; });
}

void reverse(Slider& slider) {
    using enum Slider::Way;
    if (slider.way == LeftToRight)
        slider.way = RightToLeft;
    else if (slider.way == RightToLeft)
        slider.way = LeftToRight;
}

void exchangeNeighbours(const RectTransform& part) {
    if (auto* control = part.get<Selectable>()) std::swap(control->navigation.left, control->navigation.right);
}

/// Moves it to the other side of what contains it.
void changeSides(RectTransform& part) {
    // Anchors from 0.1 to 0.3 become 0.7 to 0.9; a pivot of 0 becomes 1 and a position of 20
    // becomes -20.
    const Vector2 from = part.anchorMin(), to = part.anchorMax();
    part.setAnchors({1 - to.x, from.y}, {1 - from.x, to.y});
    part.setPivot({1 - part.pivot().x, part.pivot().y});
    part.setAnchoredPosition(part.anchoredPosition() * Vector2(-1, 1));
    // The changer keeps a default position of its own, and would put the part back on the old side
    // at the next language.
    if (auto* changer = part.get<LocalizeRectTrChanger>()) changer->ChangeSides();
    exchangeNeighbours(part);
}

/// Lets it face the other way, at the same place.
void turn(RectTransform& part) {
    if (auto* changer = part.get<LocalizeRectTrChanger>())
        changer->Turn();
    else
        part.setLocalScale(part.localScale() * Vector3(-1, 1, 1));
    part.setLocalEuler(part.localEuler() * Vector3(1, 1, -1));
    // It turns about its pivot, which lies between the anchors.
    const Vector2 from = part.anchorMin(), to = part.anchorMax(), pivot = part.pivot();
    // The anchors move so that the pivot's reference point stays put. With anchors 0 to 1 and
    // pivot 0.25, aside is -0.5: the anchors become -0.5 to 0.5 and the pivot 0.75, and the point
    // is still at 0.25.
    const Vector2 aside((to.x - from.x) * (2 * pivot.x - 1), 0);
    part.setAnchors(from + aside, to + aside);
    part.setPivot({1 - pivot.x, pivot.y});
}

}

/// Whether it is seen as in a mirror in those languages, with all that lies on it.
bool ReadingDirection::IsTurned(const SceneObject* part) {
    if (!part) return false;
    const auto* own = part->get<ReadingDirection>();
    const bool turnsItself = own && isIn(own->pointing, *part);
    if (own && own->movesItself) return turnsItself;  // wherever it is used
    const SceneObject* page = part->parent();
    const auto* around = page ? page->get<ReadingDirection>() : nullptr;
    // Two turns cancel each other, so an arrow that is turned on a turned page reads as unturned.
    return IsTurned(page) ^ turnsItself ^ (around && isIn(around->pointing, *part));
}

void ReadingDirection::Apply(int langID) {
    const bool was = std::exchange(isFromRight, IsReadFromRight(langID));
    // The steps below are toggles. Running them again for another language with the same direction
    // would undo them.
    if (was == isFromRight) return;
    if (auto* slider = get<Slider>()) reverse(*slider);
    if (auto* layout = get<LayoutGroup>()) layout->fromRight = !layout->fromRight;

    auto& own = rectOf(*this);
    const bool isMovedByPage = IsTurned(object().parent());
    // The turned page already shows it on the other side, so only the navigation is left to adapt.
    if (isMovedByPage)
        exchangeNeighbours(own);
    else if (movesItself)
        changeSides(own);
    // On a turned page, what moves itself has to turn back to look unturned. If it also points,
    // the page's turn is the one it needs, and it isn't turned again.
    if (isIn(pointing, object()) != (movesItself && isMovedByPage)) turn(own);

    for (const SceneObject* child : object().children()) {
        auto* part = child->get<RectTransform>();
        const auto* direction = child->get<ReadingDirection>();
        if (!part || (direction && direction->movesItself)) continue;
        if (!isIn(staying, *child)) changeSides(*part);
        if (isIn(pointing, *child)) turn(*part);
    }
}

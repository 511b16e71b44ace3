#include "engine/ui/ListView.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/scene/Guarded.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

// ---- Places

int ListView::rowAt(float position) const {
    return count() ? rows().rowOf(rows().slotAt(position)) : -1;
}

float ListView::start(int row) const {
    return row >= 0 && row < count() ? rows().startOf(row) : 0;
}

ListRows::Slots ListView::slotsInView(float beyond) const {
    return rows().between(distance() - beyond, distance() + viewLength() + beyond);
}

int ListView::firstVisibleRow() const {
    const ListRows::Slots slots = slotsInView();
    return slots.isEmpty() ? -1 : rows().rowOf(slots.first);
}

int ListView::lastVisibleRow() const {
    const ListRows::Slots slots = slotsInView();
    return slots.isEmpty() ? -1 : rows().rowOf(slots.last);
}

ListCell* ListView::cell(int row) const {
    return cells_.of(row, distance() + snapView * viewLength());
}

float ListView::scroll() const {
    return rows().isLooping() ? rows().inRound(distance()) : distance();
}

Vector2 ListView::offsetAt(float distance) const {
    Vector2 place = offset();
    place[axis()] = distance;
    return place;
}

Vector2 ListView::limited(Vector2 offset) const {
    return rows().isLooping() ? offset : ScrollView::limited(offset);
}

void ListView::setScroll(float position) {
    keepPlace();
    setOffset(offsetAt(position));
    update();
}

/// `loops` and the size of the view can change at any time. The same rows stay in sight, and one at the snap point stays
/// there. A list that has looped many times is reset to the first round.
void ListView::keepPlace() {
    if (!content || viewLength() >= ListCells::endless) return;
    const float grown = viewLength() - std::exchange(knownLength, viewLength());
    const bool wasLooping = rows().isLooping();
    cells_.rows.loops = loops;
    const bool hasNewEnds = wasLooping && !rows().isLooping();
    const bool isFar = rows().isLooping() && !jump && std::abs(distance()) > 20 * rows().round();
    float place = distance();
    if (snaps) place -= snapView * grown;
    if (hasNewEnds || isFar) place = rows().inRound(place);
    if (place != distance()) shift(place);
}

/// Nobody scrolls it there. So what is in hand stays there, and a jump goes on from there, in the time that is left.
void ListView::shift(float distance) {
    const Vector2 before = offset();
    moveTo(limited(offsetAt(distance)));
    if (grip) grip->offset += offset() - before;
    if (!jump) return;
    const double now = Time::unscaled();
    jump->how.seconds -= float(now - std::exchange(jump->begun, now));
    jump->from = this->distance();
}

// ---- Rows and cells

/// What keeps its position goes on to where it was going.
void ListView::reload(Reload how) {
    if (!cells_.source) return;
    if (cells_.isBusy()) {
        isReloadDue = true;
        return;
    }
    std::optional<Running> left;
    if (how == Reload::ToStart) left.swap(jump);
    rebuild(how);
    if (jump && jump->row >= count()) left.swap(jump);
    tellEnd(left);
}

void ListView::rebuild(Reload how) {
    if (!content) {
        content = &SceneObject::make("Content", &object()).add<RectTransform>();
        content->setAnchors({0, 0}, {1, 1});
        content->setSizeDelta({0, 0});
    }
    keepPlace();
    if (rows().isLooping()) shift(scroll());  // in later rounds, another number of rows would bring others here
    const float before = distance();
    cells_.reload();
    if (!cells_.canShow()) return;
    fitContent();
    if (viewLength() >= ListCells::endless) return buildEach();
    if (how == Reload::ToStart) stop();  // else it stays in hand
    shift(how == Reload::ToStart ? 0 : before);
    update();
}

/// Anchors the content at its start, so that it grows from there, whatever the length of the view.
void ListView::fitContent() {
    Vector2 low = content->anchorMin(), high = content->anchorMax(), pivot = content->pivot(),
            size = content->sizeDelta();
    low[axis()] = high[axis()] = pivot[axis()] = isHorizontal ? 0 : 1;
    size[axis()] = margins[0] + std::max(rows().round() - spacing, 0.0f) + margins[1];
    content->setAnchors(low, high);
    content->setPivot(pivot);
    content->setSizeDelta(size);
}

void ListView::refresh() {
    const std::vector<Ref<ListCell>> present = cells();
    for (const auto& cell : present)
        if (cell && cell->isShown()) guarded(*cell, [](ListCell& one) { one.onRefresh(); });
}

bool ListView::isSelectionInside() const {
    const EventSystem* events = EventSystem::current();
    const SceneObject* at = events ? events->selected() : nullptr;
    return at && at->isPartOf(content->object());
}

/// Takes cells from rows that have left the view and gives cells to visible ones.
void ListView::update() {
    if (cells_.isBusy()) return;
    keepPlace();
    if (!cells_.canShow() || viewLength() >= ListCells::endless) return;
    ListRows::Slots slots = slotsInView(lookAhead);
    // The selection can move only to a row that has a cell.
    if (isSelectionInside()) slots = rows().existing({slots.first - 1, slots.last + 1});
    cells_.show(slots, distance());
    if (std::exchange(isReloadDue, false)) reload(Reload::KeepPosition);
}

// ---- Jumping

void ListView::jumpTo(int row, Jump how) {
    isSnapDue = false;
    go(row, std::move(how));
}

void ListView::go(int row, Jump how) {
    keepPlace();
    if (count() == 0) {
        if (how.onEnd) how.onEnd();
        return;
    }
    if (!rows().isLooping()) row = std::clamp(row, 0, count() - 1);
    const std::optional<Running> left =
        std::exchange(jump, Running{rows().rowOf(row), std::move(how), distance(), Time::unscaled()});
    ScrollView::stop();
    if (jump->how.seconds <= 0 || std::abs(goalOf(*jump) - jump->from) < 0.01f) arrive();
    tellEnd(left);
}

/// The distance at which its row is where it should be. The rows and the view may have changed since it began.
float ListView::goalOf(const Running& jump) const {
    const Jump& how = jump.how;
    const float point = rows().pointOf(jump.row, how.cellOffset) + (how.withSpacing ? how.cellOffset * spacing : 0);
    const float goal = point - how.viewOffset * viewLength();
    if (!rows().isLooping()) return std::clamp(goal, 0.0f, farthest()[axis()]);
    float rounds = (jump.from - goal) / rows().round();
    switch (how.way) {
        case Jump::Way::Nearest:
            rounds = std::round(rounds);
            break;
        case Jump::Way::Up:
            rounds = std::floor(rounds);
            break;
        case Jump::Way::Down:
            rounds = std::ceil(rounds);
            break;
    }
    return goal + rows().round() * rounds;
}

void ListView::follow() {
    const float passed = float(Time::unscaled() - jump->begun);
    if (passed >= jump->how.seconds) return arrive();
    const float part = eased(jump->how.ease, passed / jump->how.seconds);
    moveTo(offsetAt(lerp(jump->from, goalOf(*jump), part)));
}

void ListView::arrive() {
    const Running done = *std::exchange(jump, std::nullopt);
    moveTo(offsetAt(goalOf(done)));
    update();
    tellEnd(done);
    if (!jump && std::exchange(isSnapDue, false)) onSnapped.raise(done.row, cell(done.row));
}

void ListView::tellEnd(const std::optional<Running>& jump) {
    if (jump && jump->how.onEnd) jump->how.onEnd();
}

/// One that snaps doesn't stay between two rows even so.
void ListView::stop() {
    ScrollView::stop();
    isSnapDue = isSnapDue && snaps;
    tellEnd(std::exchange(jump, std::nullopt));
}

// ---- Snapping

void ListView::snap() {
    snapFrom(distance(), 0);
}

/// To the row that would be nearest at this place. If it goes a certain way, the next row in that direction is near
/// enough.
void ListView::snapFrom(float place, float way) {
    if (count() == 0) return;
    float point = place + snapView * viewLength();
    if (way != 0) point += std::copysign(0.4f * rows().sizeOf(rows().slotAt(point)), way);
    snapTo(rows().rowOf(rows().nearest(point, snapCell)));
}

void ListView::snapTo(int row) {
    if (count() == 0) return;
    isSnapDue = true;
    go(row, {.cellOffset = snapCell,
             .viewOffset = snapView,
             .withSpacing = false,
             .seconds = snapTime,
             .ease = snapEase});
}

// ---- Drags and the wheel

void ListView::onDragStart(PointerEvent& event) {
    ScrollView::onDragStart(event);
    if (!isDragged()) return;
    isSnapDue = snaps;
    tellEnd(std::exchange(jump, std::nullopt));
}

void ListView::onDragEnd(PointerEvent& event) {
    const float speed = velocity()[axis()], way = grip ? std::abs(distance() - grip->offset[axis()]) : 0;
    const bool isFlick = grip && glide <= 0 && std::abs(speed) > snapSpeed;
    const bool isWithinRow = way * float(count()) < rows().round();  // a longer one has gone where it was meant to
    ScrollView::onDragEnd(event);
    if (isSnapDue && isFlick && isWithinRow) snapFrom(distance(), speed);
}

/// In a list that snaps, a notch leads on to the next row, however large it is.
void ListView::onScroll(PointerEvent& event) {
    const float before = distance(), goal = jump && isSnapDue ? goalOf(*jump) : before;
    ScrollView::onScroll(event);
    const float way = distance() - before;
    if (snaps && canDrag && way != 0) snapFrom(goal + way, way);
}

// ---- The frame

void ListView::onAfterFrame() {
    keepPlace();
    ScrollView::onAfterFrame();
    if (jump) follow();
    update();
    if (isSnapDue && !isDragged() && !jump && speed() < snapSpeed) ScrollView::stop();
    if (std::exchange(wasScrolling, isScrolling()) != isScrolling()) onScrolling.raise(isScrolling());
    if (isSnapDue && !isScrolling() && !jump) snap();
}

}

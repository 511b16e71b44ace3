#include "engine/ui/ListView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/WhileTrue.h"
#include "engine/frame/Time.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

namespace {
constexpr float endless = 1e30f;  // view length that makes reload() build every row
}

// ---- Positions of rows

int ListView::rowOf(int slot) const {
    const int rest = slot % count();
    return rest < 0 ? rest + count() : rest;
}

float ListView::startOf(int slot) const {
    const int row = rowOf(slot);
    return starts[row] + float((slot - row) / count()) * round;
}

float ListView::start(int row) const {
    return row >= 0 && row < count() ? starts[row] : 0;
}

float ListView::inRound(float distance) const {
    return distance - std::floor(distance / round) * round;
}

int ListView::slotAt(float position) const {
    const int laps = isLooping() ? int(std::floor((position - margins[0]) / round)) : 0;
    const auto next = std::ranges::upper_bound(starts, position - float(laps) * round);
    return std::max(int(next - starts.begin()) - 1, 0) + laps * count();
}

ListView::Slots ListView::slotsBetween(float from, float to) const {
    if (sizes.empty()) return {0, -1};
    int first = slotAt(from), last = slotAt(to);
    if (startOf(first) + sizes[rowOf(first)] <= from) ++first;  // only its spacing is still visible
    if (startOf(last) >= to) --last;
    if (!isLooping()) return {std::max(first, 0), std::min(last, count() - 1)};
    return {first, last};
}

int ListView::rowAt(float position) const {
    return sizes.empty() ? -1 : rowOf(slotAt(position));
}

int ListView::firstVisibleRow() const {
    const Slots slots = slotsBetween(distance(), distance() + viewLength());
    return slots.first > slots.last ? -1 : rowOf(slots.first);
}

int ListView::lastVisibleRow() const {
    const Slots slots = slotsBetween(distance(), distance() + viewLength());
    return slots.first > slots.last ? -1 : rowOf(slots.last);
}

ListCell* ListView::cell(int row) const {
    const auto farness = [&](const ListCell& cell) {
        return std::abs(startOf(cell.slot) + snapCell * sizes[row] - distance() - snapView * viewLength());
    };
    ListCell* nearest = nullptr;
    for (const auto& cell : active)
        if (cell && cell->row_ == row && (!nearest || farness(*cell) < farness(*nearest))) nearest = cell;
    return nearest;
}

float ListView::scroll() const {
    return isLooping() ? inRound(distance()) : distance();
}

void ListView::setDistance(float distance) {
    Vector2 next = offset();
    next[axis()] = distance;
    moveTo(next);
}

void ListView::setScroll(float position) {
    Vector2 next = offset();
    next[axis()] = position;
    setOffset(next);
    update();
}

Vector2 ListView::limited(Vector2 offset) const {
    return isLooping() ? offset : ScrollView::limited(offset);
}

// ---- Cells

ListCell& ListView::takeCell(const ListCell& original) {
    const int id = original.instanceID();
    ListCell* cell = nullptr;
    std::erase(pool, nullptr);
    for (const auto& waiting : pool)
        if (waiting->original == id && (!cell || waiting->lastRow == filling)) cell = waiting;
    const bool isNew = !cell;
    if (isNew) {
        cell = SceneObject::copy(original.object(), &content->object()).get<ListCell>();
        cell->original = id;
    } else {
        std::erase(pool, cell);
    }
    cell->row_ = filling;
    cell->object().setActive(true);
    if (isNew) onCellCreated.raise(*cell);
    return *cell;
}

void ListView::build(int slot) {
    filling = rowOf(slot);
    ListCell& cell = source->rowCell(*this, filling);
    cell.row_ = std::exchange(filling, -1);
    cell.slot = slot;
    cell.rectTransform().lay(axis(), startOf(slot), sizes[cell.row_]);
    cell.shown = true;
    active.emplace_back(&cell);
    onCellShown.raise(cell);
}

void ListView::release(size_t index) {
    const Ref<ListCell> cell = active[index];
    active.erase(active.begin() + ptrdiff_t(index));
    if (!cell) return;
    cell->shown = false;
    onCellHidden.raise(*cell);
    if (cell) onCellRecycled.raise(*cell);
    if (!cell) return;  // a listener has destroyed it
    cell->lastRow = std::exchange(cell->row_, -1);
    pool.push_back(cell);
}

/// Switches unused cells off. Those that got another row at once were left on, which keeps scrolling cheap.
void ListView::restIdle() {
    for (size_t at = 0; at < pool.size(); ++at)
        if (const Ref<ListCell> cell = pool[at]; cell && cell->object().isActiveSelf())
            cell->object().setActive(false);
}

void ListView::measure() {
    sizes.assign(size_t(std::max(source->rowCount(*this), 0)), 0);
    starts.resize(sizes.size());
    round = 0;
    for (int row = 0; row < count(); ++row) {
        const float size = source->rowSize(*this, row);
        sizes[row] = size > 0 && size < endless ? size : 0;
        starts[row] = margins[0] + round;
        round += sizes[row] + spacing;
    }
    // Anchor the content at its start, so it grows from there, whatever the length of the view.
    Vector2 low = content->anchorMin(), high = content->anchorMax(), pivot = content->pivot(),
            size = content->sizeDelta();
    low[axis()] = high[axis()] = pivot[axis()] = isHorizontal ? 0 : 1;
    size[axis()] = margins[0] + std::max(round - spacing, 0.0f) + margins[1];
    content->setAnchors(low, high);
    content->setPivot(pivot);
    content->setSizeDelta(size);
}

void ListView::buildEach() {
    const WhileTrue building(isBuilding);
    for (int row = 0; row < count() && canBuild(); ++row) {
        build(row);
        release(active.size() - 1);
    }
    restIdle();
}

void ListView::reload(Reload how) {
    if (!source) return;
    if (isBuilding) {
        isReloadDue = true;
        return;
    }
    const std::optional<Running> interrupted = std::exchange(jump, std::nullopt);
    rebuild(how);
    const bool snapsOn = how == Reload::KeepPosition && interrupted && isSnapDue && !jump;
    if (snapsOn && interrupted->row < count()) snapTo(interrupted->row);
    if (interrupted && interrupted->onEnd) interrupted->onEnd();
}

void ListView::rebuild(Reload how) {
    if (!content) {
        content = &SceneObject::make("Content", &object()).add<RectTransform>();
        content->setAnchors({0, 0}, {1, 1});
        content->setSizeDelta({0, 0});
    }
    const float before = distance();
    {
        const WhileTrue building(isBuilding);
        while (!active.empty()) release(active.size() - 1);
        restIdle();
        if (!canBuild()) return;
        measure();
    }
    if (viewLength() >= endless) return buildEach();
    if (how == Reload::ToStart) stop();  // else it stays in hand
    Vector2 next{0, 0};
    next[axis()] = how == Reload::ToStart ? 0 : before;
    moveTo(limited(next));
    update();
}

void ListView::refresh() {
    const std::vector<Ref<ListCell>> present = active;
    for (const auto& cell : present)
        if (cell && cell->shown) cell->onRefresh();
}

/// When a list stops looping, it stays at the same rows. One that has looped many times is reset to the first
/// round.
void ListView::countRounds() {
    const bool hasEnds = std::exchange(wasLooping, isLooping()) && !isLooping() && round > 0;
    if (hasEnds)
        setDistance(std::min(inRound(distance()), farthest()[axis()]));
    else if (isLooping() && std::abs(distance()) > 20 * round && !isScrolling() && !jump)
        setDistance(inRound(distance()));
}

bool ListView::isSelectionInside() const {
    const EventSystem* events = EventSystem::current();
    const SceneObject* at = events ? events->selected() : nullptr;
    return at && at->isPartOf(content->object());
}

/// Takes cells from rows that have left the view and gives cells to visible ones.
void ListView::update() {
    if (!canBuild() || isBuilding || viewLength() >= endless) return;
    countRounds();
    Slots slots = slotsBetween(distance() - lookAhead, distance() + viewLength() + lookAhead);
    if (isSelectionInside()) {  // it can move only to a row that has a cell
        slots.first = isLooping() ? slots.first - 1 : std::max(slots.first - 1, 0);
        slots.last = isLooping() ? slots.last + 1 : std::min(slots.last + 1, count() - 1);
    }

    std::erase(active, nullptr);
    const float way = distance() - std::exchange(shownAt, distance());
    if (const int rounds = isLooping() ? int(std::lround(way / round)) : 0)  // invisible if the cells move along
        for (const auto& cell : active) {
            cell->slot += rounds * count();
            cell->rectTransform().lay(axis(), startOf(cell->slot), sizes[cell->row_]);
        }
    {
        const WhileTrue building(isBuilding);
        for (size_t at = active.size(); at-- > 0;)
            if (!active[at] || active[at]->slot < slots.first || active[at]->slot > slots.last) release(at);
        for (int slot = slots.first; slot <= slots.last && canBuild(); ++slot) {
            const bool isThere =
                std::ranges::any_of(active, [&](const auto& cell) { return cell && cell->slot == slot; });
            if (!isThere) build(slot);
        }
        restIdle();
    }
    if (std::exchange(isReloadDue, false)) reload(Reload::KeepPosition);
}

// ---- Jumping and snapping

void ListView::jumpTo(int row, Jump how) {
    isSnapDue = false;
    turnTo(row, std::move(how));
}

void ListView::turnTo(int row, Jump how) {
    if (sizes.empty()) {
        if (how.onEnd) how.onEnd();
        return;
    }
    countRounds();
    const int slot = isLooping() ? row : std::clamp(row, 0, count() - 1);
    const float length = sizes[rowOf(slot)] + (how.withSpacing ? spacing : 0);
    const float now = distance();
    float to = startOf(slot) + how.cellOffset * length - how.viewOffset * viewLength();
    if (isLooping()) {
        float rounds = (now - to) / round;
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
        to += round * rounds;
    } else {
        to = std::clamp(to, 0.0f, farthest()[axis()]);
    }
    run({rowOf(slot), now, to, Time::unscaled(), how.seconds, how.ease, std::move(how.onEnd)});
}

void ListView::snap() {
    snapFrom(0, 0);
}

/// To the row that is nearest so far ahead of the present place. If it goes a certain way, the next row in that
/// direction is near enough.
void ListView::snapFrom(float ahead, float way) {
    if (sizes.empty()) return;
    countRounds();
    float point = distance() + ahead + snapView * viewLength();
    if (way != 0) point += std::copysign(0.4f * sizes[rowOf(slotAt(point))], way);
    const auto farness = [&](int slot) { return std::abs(startOf(slot) + snapCell * sizes[rowOf(slot)] - point); };
    int best = slotAt(point);
    for (const int beside : {best - 1, best + 1})
        if ((isLooping() || (beside >= 0 && beside < count())) && farness(beside) < farness(best)) best = beside;
    snapTo(rowOf(best));
}

void ListView::snapTo(int row) {
    if (sizes.empty()) return;
    isSnapDue = true;
    turnTo(row, {.cellOffset = snapCell,
                 .viewOffset = snapView,
                 .withSpacing = false,
                 .seconds = snapTime,
                 .ease = snapEase});
}

void ListView::run(Running next) {
    const std::optional<Running> interrupted = std::exchange(jump, std::move(next));
    ScrollView::stop();
    if (jump->seconds <= 0 || std::abs(jump->to - jump->from) < 0.01f) finish();
    if (interrupted && interrupted->onEnd) interrupted->onEnd();
}

void ListView::finish() {
    const Running done = *std::exchange(jump, std::nullopt);
    setDistance(done.to);
    update();
    if (done.onEnd) done.onEnd();
    if (!jump && std::exchange(isSnapDue, false)) onSnapped.raise(done.row, cell(done.row));
}

void ListView::interrupt() {
    const std::optional<Running> interrupted = std::exchange(jump, std::nullopt);
    if (interrupted && interrupted->onEnd) interrupted->onEnd();
}

/// One that snaps doesn't stay between two rows even so.
void ListView::stop() {
    ScrollView::stop();
    isSnapDue = isSnapDue && snaps;
    interrupt();
}

// ---- The frame

void ListView::onDragStart(PointerEvent& event) {
    ScrollView::onDragStart(event);
    if (!isDragged()) return;
    isSnapDue = snaps;
    interrupt();
}

void ListView::onDragEnd(PointerEvent& event) {
    const float speed = velocity()[axis()], way = grip ? std::abs(distance() - grip->offset[axis()]) : 0;
    const bool isFlick = grip && glide <= 0 && std::abs(speed) > snapSpeed;
    const bool isWithinRow = way * float(count()) < round;  // a longer one has gone where it was meant to
    ScrollView::onDragEnd(event);
    if (isSnapDue && isFlick && isWithinRow) snapFrom(0, speed);
}

/// In a list that snaps, a notch leads on to the next row, however large it is.
void ListView::onScroll(PointerEvent& event) {
    const float before = distance(), goal = jump && isSnapDue ? jump->to : before;
    ScrollView::onScroll(event);
    const float way = distance() - before;
    if (snaps && canDrag && way != 0) snapFrom(goal - before, way);
}

void ListView::onAfterFrame() {
    if (content) countRounds();
    ScrollView::onAfterFrame();
    if (jump) {
        const float part = float(Time::unscaled() - jump->begun) / jump->seconds;
        if (part >= 1)
            finish();
        else
            setDistance(lerp(jump->from, jump->to, eased(jump->ease, part)));
    }
    update();
    if (isSnapDue && !isDragged() && !jump && speed() < snapSpeed) ScrollView::stop();
    if (std::exchange(wasScrolling, isScrolling()) != isScrolling()) onScrolling.raise(isScrolling());
    if (isSnapDue && !isScrolling() && !jump) snap();
}

}

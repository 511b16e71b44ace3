/*
 * Keeps all tweens in a pool of nodes and moves them on once per frame. Handles find their node
 * through a pointer and a life count, so they go stale when the node is killed. Tweens::step()
 * walks the running list, whose order decides which of two tweens for one value wins; steps of a
 * sequence are left to that sequence. Killing only marks and queues a node, and tidy() recycles it
 * after the walk, so callbacks may make or kill tweens meanwhile.
 */
#include "engine/motion/Tween.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/core/Random.h"
#include "engine/frame/Time.h"
#include "engine/motion/TweenNode.h"

namespace Engine {

using Detail::TweenNode;
using State = TweenNode::State;
using Shape = Detail::TweenChange::Swing::Shape;

namespace {

// Nodes keep their address when this grows, as each chunk is an allocation of its own. Handles and
// the lists below rely on that.
std::vector<std::unique_ptr<TweenNode[]>> chunks;
constexpr int chunkSize = 256;
std::vector<TweenNode*> unused;
std::vector<TweenNode*> killed;   // reusable after the step
std::vector<TweenNode*> running;  // or waiting; in starting order, so of two for the same value the later one wins

// Puts a node at the end of the running order. Its old place becomes null instead of being erased,
// so the indexes used by step() and by other nodes' slots stay right.
void list(TweenNode* node) {
    if (node->slot >= 0) running[node->slot] = nullptr;
    node->slot = int(running.size());
    running.push_back(node);
}

void tidy() {
    size_t count = 0;
    for (TweenNode* node : running) {
        if (!node) continue;
        // A step leaves the list once its sequence drives it; otherwise its time would pass twice.
        const bool stays = !node->sequence && node->state != State::Killed;
        node->slot = stays ? int(count) : -1;
        if (stays) running[count++] = node;
    }
    running.resize(count);
    while (!killed.empty()) {
        // Taken from the back one by one, because destroying a node's callbacks can kill further
        // tweens and so add to this list.
        TweenNode* node = killed.back();
        killed.pop_back();
        if (node->slot >= 0) running[size_t(node->slot)] = nullptr;  // killed by what another one held
        // Move the callbacks out first: destroying their captures may run any code.
        const TweenNode old = std::exchange(*node, TweenNode{});
        // The count has to survive the reset: starting again from the default could make an old
        // handle fit the node's next tween.
        node->life = old.life;
        unused.push_back(node);
    }
}

}

Tween TweenNode::make() {
    if (unused.empty()) {
        chunks.push_back(std::make_unique<TweenNode[]>(chunkSize));
        // Filled backwards, so nodes are taken from the back in order of their addresses.
        for (int i = chunkSize; i-- > 0;) unused.push_back(&chunks.back()[i]);
    }
    TweenNode* node = unused.back();
    unused.pop_back();
    node->state = State::Playing;
    node->since = Time::frame();
    list(node);
    return node->handle();
}

Tween TweenNode::handle() {
    Tween tween;
    tween.node = this;
    tween.life = life;
    return tween;
}

// The state is set first, so a kill from within this one returns at once. Raising life cuts off
// the handles, those waiting are told, and a sequence takes its steps along. The node's contents
// stay until tidy(), as step() may still be using them.
void TweenNode::kill() {
    if (state == State::Killed) return;
    state = State::Killed;
    ++life;
    ++turn;
    plainUntil = never;
    tellWaiting(Outcome::Cancelled);
    if (steps) steps->each(&TweenNode::kill);
    killed.push_back(this);
}

Tween Detail::makeTween(TweenTarget target, const float* to, float seconds) {
    const Tween tween = TweenNode::make();
    TweenNode& node = *TweenNode::of(tween);
    node.change.target = std::move(target);
    // Copies as many floats as the value has parts. callAfter() passes no goal, so its empty
    // accessor must have none.
    std::copy_n(to, node.change.target.value.parts, &node.change.way.x);
    node.length = std::max(seconds, 0.0f);
    return tween;
}

// ---- Settings

namespace {

// Applies a setting if the tween is still alive, and returns the same handle for chaining.
template <class Change>
Tween changed(const Tween& tween, Change change) {
    if (TweenNode* node = TweenNode::of(tween)) {
        change(*node);
        node->plainUntil = TweenNode::never;
    }
    return tween;
}

}

Tween Tween::ease(Ease ease, float overshoot) const {
    return changed(*this, [&](TweenNode& node) {
        node.change.easing = ease;
        node.change.overshoot = overshoot;
        node.change.curve = {};
    });
}

Tween Tween::ease(const Curve& done) const {
    return changed(*this, [&](TweenNode& node) { node.change.curve = done; });
}

Tween Tween::delay(float seconds) const {
    return changed(*this, [&](TweenNode& node) {
        node.startDelay = seconds;
        // Time before 0 is the delay: after delay(0.5f) the first round starts when position has
        // risen from -0.5 to 0. A tween that has begun keeps its position.
        if (!node.hasBegun()) node.position = -seconds;
    });
}

Tween Tween::loops(int rounds, Loop loop) const {
    return changed(*this, [&](TweenNode& node) {
        node.rounds = rounds < 0 ? endless : std::max(rounds, 1);
        node.loop = loop;
    });
}

Tween Tween::relative() const {
    return changed(*this, [](TweenNode& node) { node.change.isRelative = true; });
}
Tween Tween::bySpeed() const {
    return changed(*this, [](TweenNode& node) { node.isSpeed = true; });
}
Tween Tween::snapped() const {
    return changed(*this, [](TweenNode& node) { node.change.isSnapped = true; });
}
Tween Tween::unscaled() const {
    return changed(*this, [](TweenNode& node) { node.unscaled = true; });
}
Tween Tween::keep() const {
    return changed(*this, [](TweenNode& node) { node.kept = true; });
}
Tween Tween::boundTo(Object* owner) const {
    return changed(*this, [&](TweenNode& node) { node.owner = owner; });
}
Tween Tween::onEnd(std::function<void()> call) const {
    return changed(*this, [&](TweenNode& node) { node.end = std::move(call); });
}
Tween Tween::replacing(std::string property) const {
    return changed(*this, [&](TweenNode& node) { node.property = std::move(property); });
}
Tween Tween::shortestTurn() const {
    return changed(*this, [](TweenNode& node) { node.change.isShortest = true; });
}

Tween Tween::jump(float height, int count) const {
    return changed(*this, [&](TweenNode& node) { node.change.swing = {Shape::Jump, std::max(count, 1), height}; });
}

Tween Tween::punch(int swings, float elasticity) const {
    return changed(*this, [&](TweenNode& node) {
        // Sets the easing too, so an Ease chosen earlier in the chain is lost; one chosen
        // afterwards counts.
        node.change.swing = {Shape::Punch, std::max(swings, 1), elasticity};
        node.change.isRelative = true;
        node.change.easing = Ease::Linear;
    });
}

Tween Tween::shake(int swings, float randomness, bool fades) const {
    return changed(*this, [&](TweenNode& node) {
        node.change.swing = {Shape::Shake, std::max(swings, 2), randomness, fades,
                             uint32_t(Random::range(0, 1 << 30))};
        node.change.isRelative = true;
        node.change.easing = Ease::Linear;
    });
}

// ---- Control

bool Tween::isAlive() const {
    return TweenNode::of(*this) != nullptr;
}

bool Tween::isPlaying() const {
    const TweenNode* node = TweenNode::of(*this);
    return node && node->isPlaying();
}

void Tween::pause() const {
    if (TweenNode* node = TweenNode::of(*this); node && node->state == State::Playing) {
        node->state = State::Paused;
        node->plainUntil = TweenNode::never;
    }
}

void Tween::resume() const {
    if (TweenNode* node = TweenNode::of(*this); node && node->state == State::Paused) node->state = State::Playing;
}

void Tween::restart() const {
    TweenNode* node = TweenNode::of(*this);
    // Listed anew, it counts as started last and wins over older tweens for the same value.
    if (node && node->restart(State::Playing)) list(node);
}

void Tween::rewind() const {
    TweenNode* node = TweenNode::of(*this);
    if (node && node->restart(State::Paused)) list(node);
}

void Tween::complete() const {
    if (TweenNode* node = TweenNode::of(*this)) node->complete();
}

void Tween::kill(bool complete) const {
    if (complete) this->complete();
    // Looks the node up again, since completing may have ended the tween already.
    if (TweenNode* node = TweenNode::of(*this)) node->kill();
}

// ---- Sequences

Sequence::Sequence() : Tween(TweenNode::make()) {
    node->steps = std::make_unique<Detail::TweenSteps>(*node);
    node->change.easing = Ease::Linear;
}

namespace {

template <class Fill>
Sequence filled(const Sequence& sequence, Fill fill) {
    TweenNode* node = TweenNode::of(sequence);
    // Also refused once the sequence is itself a step of another one. A handle that is no longer
    // alive is ignored without a warning.
    if (node && (node->hasBegun() || node->sequence))
        Log::warning("A sequence can only be filled before it starts");
    else if (node)
        fill(*node->steps);
    return sequence;
}

}

Sequence Sequence::append(Tween next) const {
    return filled(*this, [&](auto& steps) { steps.append(next); });
}
Sequence Sequence::join(Tween beside) const {
    return filled(*this, [&](auto& steps) { steps.join(beside); });
}
Sequence Sequence::insert(float at, Tween tween) const {
    return filled(*this, [&](auto& steps) { steps.insert(at, tween); });
}
Sequence Sequence::wait(float seconds) const {
    return filled(*this, [&](auto& steps) { steps.wait(seconds); });
}
Sequence Sequence::call(std::function<void()> call) const {
    return filled(*this, [&](auto& steps) { steps.call(std::move(call)); });
}

Tween callAfter(float seconds, Object* owner, std::function<void()> call) {
    // A tween that changes nothing: its length is the waiting time and its end makes the call. The
    // owner serves as target, so destroying it cancels the call.
    return Detail::makeTween({owner, nullptr, {}}, nullptr, seconds).onEnd(std::move(call));
}

// ---- All tweens

void TweenNode::replaceOthers() const {
    const auto whole = [](const TweenNode* node) {
        while (node->sequence) node = node->sequence;
        return node;
    };
    // Searches the whole pool, because steps of sequences aren't in the running list. This node
    // finds itself too and stays Changing, as it belongs to its own whole.
    for (const auto& chunk : chunks)
        for (int i = 0; i < chunkSize; ++i) {
            TweenNode& other = chunk[i];
            const bool changes = other.phase == Phase::Changing || other.phase == Phase::Replaced;
            if (!changes || other.change.target.object != change.target.object || other.property != property)
                continue;
            // The steps of one sequence take turns.
            other.phase = whole(&other) == whole(this) ? Phase::Changing : Phase::Replaced;
            other.plainUntil = never;
        }
}

void Tweens::kill(const Object* target, bool complete) {
    // Collects handles first: completing runs callbacks, which may add chunks during the search or
    // kill a tween found earlier, whose handle then does nothing.
    std::vector<Tween> found;
    for (const auto& chunk : chunks)
        for (int i = 0; i < chunkSize; ++i) {
            TweenNode& node = chunk[i];
            if (node.state != State::Killed && target && node.change.target.object == target)
                found.push_back(node.handle());
        }
    for (const Tween& tween : found) tween.kill(complete);
}

void Tweens::step() {
    const double scaled = Time::delta(), unscaled = Time::unscaledDelta();
    const int64_t frame = Time::frame();
    bool untidy = false;
    // The count is fixed before the loop, so tweens started by callbacks wait for the next step.
    // Access goes by index because the list may be reallocated.
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        TweenNode* node = running[i];
        if (i + 16 < count && running[i + 16]) running[i + 16]->prefetch();  // nodes are spread over memory
        try {
            if (node && node->stepPlainly(scaled)) continue;
            if (!node || node->sequence) {
                untidy = true;
            } else if (node->state == State::Playing) {
                const double passed = node->unscaled ? unscaled : scaled;
                // In the frame it was made or restarted in, no time passes, as the delta covers
                // time before that.
                node->step(node->since == frame ? 0 : passed);
            } else if (node->isOrphan()) {
                // Paused tweens aren't stepped, so the loss of their target has to be noticed
                // here.
                node->kill();
            }
        } catch (const std::exception& error) {
            Log::error(error.what());
            // An exception ends only the tween it came from; the others go on.
            node->kill();
        }
    }
    if (untidy || !killed.empty()) tidy();
}

void Tweens::end() {
    // Covers paused tweens and steps too. The chunks themselves stay allocated for later tweens.
    for (const auto& chunk : chunks)
        for (int i = 0; i < chunkSize; ++i) chunk[i].kill();
    tidy();
}

// ---- Waiting

bool TweenWait::await_ready() {
    TweenNode* node = TweenNode::of(tween);
    // A dead handle can't tell how its tween ended, so it gives Done, even after a kill. Otherwise
    // this wait becomes the head of the node's list.
    if (!node || node->hasEnded()) {
        outcome = Outcome::Done;
        return true;
    }
    next = std::exchange(node->waits, this);
    return false;
}

// A coroutine can be destroyed while it waits; its entry must leave the list before the node tells
// those waiting. Following the links themselves treats the head like any other entry: from C, B,
// A, removing B links C to A.
TweenWait::~TweenWait() {
    TweenNode* node = outcome == Outcome::Running ? TweenNode::of(tween) : nullptr;
    for (TweenWait** link = node ? &node->waits : nullptr; link && *link; link = &(*link)->next)
        if (*link == this) {
            *link = next;
            break;
        }
}

}

#pragma once
#include "engine/motion/Tween.h"

namespace Engine::Detail {

/// The tweens and callbacks of a sequence. Their times are seconds from the start of a round.
class TweenSteps {
public:
    explicit TweenSteps(TweenNode& sequence) : sequence(sequence) {}

    // Before the sequence starts
    void wait(float seconds);  // at the end
    void append(Tween tween);
    void join(Tween tween) { insert(lastAt, tween); }
    void insert(float at, Tween tween);
    void call(std::function<void()> call);

    // These go from one position of the sequence to another. They return false if a callback has changed it meanwhile.
    bool seek(double from, double to, bool calls);
    bool complete();  // from its present position

    /// Marks all as not yet reached, without changing any values.
    void arm() { arm(Place::Before); }
    /// Restores the start values of all that have begun, in reverse order.
    void putBack();
    void each(void (TweenNode::*operation)()) const;
    bool isPassed(const TweenNode& tween) const;
    /// Whether all that its tweens change was destroyed; nullopt if they change nothing.
    std::optional<bool> areLost() const;

private:
    enum class Place : uint8_t { Before, Inside, Passed };  // where the sequence is
    struct Step {
        float at = 0;
        Tween tween;
        std::function<void()> call;
        Place place = Place::Before;
        float lasts() const;
        Place placeAt(float time, bool forwards) const;
    };

    void add(Step step);
    void foreseeStart(TweenNode& tween) const;
    float timeInRound(double at) const;
    bool travel(float from, float to, bool calls);
    void arm(Place place);

    TweenNode& sequence;
    std::vector<Step> steps;  // ordered by time
    float lastAt = 0;         // start of the tween that was added last
};

}

#pragma once
#include <optional>

namespace Vek {

/// The steps of a walk. Each leads from one standing foot to the next, and begins and ends while the body is above
/// them. Their length is chosen so that the last one ends where the walk does.
class Steps {
public:
    struct Usual {
        float walking, running;  // lengths of a step
    };

    void Begin();
    /// `rest` is how far it still goes, if that is known.
    void Advance(float way, std::optional<float> rest, bool isRunning, Usual lengths);

    int Count() const { return count; }  // before this one
    float Length() const { return length; }
    float Gone() const { return gone; }  // since the body was above the standing foot
    bool IsLast() const { return isLast; }
    bool IsNextStanding() const { return length > 0 && gone > length / 2; }  // the foot to which this step leads
    float Phase() const;                                                     // of a clip with two steps
    /// Returns a distance, about this one, after which it can stop above a foot.
    float Aim(float about);

private:
    float WantedLength(std::optional<float> rest) const;
    void Stretch(float wanted, bool atOnce);
    void StretchBehind();

    Usual usual{};
    bool runs = false;
    int count = 0;
    float gone = 0, length = 0;  // a length of 0 is chosen anew
    bool isLast = false;
};

}

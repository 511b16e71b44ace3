#pragma once
#include "engine/core/Curve.h"
#include "engine/files/Assets.h"
#include "engine/picture/Sprite.h"

namespace Engine {

/// An animation of an object and its children:
///
///     {"class": "AnimationClip", "loops": true,
///      "sprites": [{"frames": ["figure/walk1", "figure/walk2", "figure/walk3"], "rate": 8}],
///      "curves": [{"object": "Arm", "property": "Transform.rotation.z", "keys": [[0, -20], [0.2, 20], [0.4, -20]]},
///                 {"property": "SpriteRenderer.colour.a", "keys": [[0, 0], [0.1, 1]]}],
///      "events": [{"time": 0.2, "operation": "Step", "argument": "left"}]}
class AnimationClip : public Asset {
public:
    OBJECT_CLASS(AnimationClip)

    struct Sprites {
        FIELD(std::string, object);  // a path below the animated object; "" for itself
        FIELD(std::vector<Ref<Sprite>>, frames);
        FIELD(float, rate, 12);  // frames per second
        // Or when each frame begins. If there are more times than frames, the frames start over. If the clip has no
        // `length`, it ends at the last time.
        FIELD(std::vector<float>, times);
        int frameAt(float time) const;
    };
    /// Any authored number of a component, or one part of a value. If a value has several parts, all get the same
    /// number.
    struct Change {
        FIELD(std::string, object);
        FIELD(std::string, property);
        FIELD(Curve, keys);
    };
    /// Calls the operation on all components of the animated object that have it.
    struct Cue {
        FIELD(float, time, 0);
        FIELD(std::string, operation);
        FIELD(Argument, argument);
    };

    FIELD(bool, loops, false);
    FIELD(float, length, 0);  // in seconds; 0 for the time of the last key, frame or event
    FIELD(std::vector<Sprites>, sprites);
    FIELD(std::vector<Change>, curves);
    FIELD(std::vector<Cue>, events);

    float seconds() const;
};

}

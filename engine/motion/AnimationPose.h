#pragma once
#include "engine/motion/AnimationClip.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// What moments of several clips together make of an object and of what lies below it.
class AnimationPose {
public:
    struct Moment {
        Ref<AnimationClip> clip;
        bool loops = false;
        double time = 0;             // in runs of the clip
        double before = 0;           // the last time shown, from where the root moves on
        Ref<SceneObject> part = {};  // what it may change, with all below; none for all
    };

    /// Layer by layer: first its moments, then how far it covers what the layers before have made.
    void add(SceneObject& object, const Moment& moment, float weight, float cover = 1);
    void endLayer(float cover = 1);
    /// With root motion the clips' way moves the object on instead of placing it.
    void show(SceneObject& object, bool rootMotion = false);

    /// A weight below 1 leaves something of what was there at the beginning, one of 0 all of it.
    void startFromPresent() { startsFromPresent = true; }
    void prepare(SceneObject& object, AnimationClip& clip) { bind(object, clip); }
    void forget();  // what lies below the object may have changed

private:
    /// A value that clips change.
    struct Channel {
        Ref<Component> component;
        Classes::Value value;
        Ref<Sprite>* sprite = nullptr;
        int motion = -1;  // a coordinate of the way, or from 3 on of the turning, of the object itself
        float first = 0;  // when it was bound
        float sum = 0, steps = 0, weight = 0;  // of the present layer; steps are changes since the moment before
        float result = 0, motionResult = 0;
        bool isTouched = false, isSet = false;
        Sprite* frame = nullptr;
    };
    struct Binding {  // a clip's channels, for its sprites and then its curves
        Ref<AnimationClip> clip;
        std::vector<int> channels;
    };
    const Binding& bind(SceneObject& object, AnimationClip& clip);
    int bindSprites(SceneObject& object, const AnimationClip::Sprites& sprites);
    int bindChange(SceneObject& object, const AnimationClip::Change& change);
    int channelOf(Component& component, Classes::Value value, Ref<Sprite>* sprite);

    std::vector<Channel> channels;
    std::vector<Binding> bindings;
    bool startsFromPresent = false;
};

}

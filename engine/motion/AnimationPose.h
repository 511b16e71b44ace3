#pragma once
#include "engine/motion/AnimationClip.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// The pose of an object and its children, blended from moments of several clips.
class AnimationPose {
public:
    struct Moment {
        Ref<AnimationClip> clip;
        bool loops = false;
        double time = 0;             // in runs of the clip
        double before = 0;           // the time shown last, from which root motion continues
        Ref<SceneObject> part = {};  // the only object it may change, with its children; null for all
    };

    /// Call it layer by layer: first the layer's moments, then endLayer(). `cover` is how far the layer overrides
    /// those before it.
    void add(SceneObject& object, const Moment& moment, float weight, float cover = 1);
    void endLayer(float cover = 1);
    /// With root motion, the clips move the object on from where it is instead of placing it.
    void show(SceneObject& object, bool rootMotion = false);

    /// A weight below 1 blends with what was there at the beginning.
    void startFromPresent() { startsFromPresent = true; }
    void prepare(SceneObject& object, AnimationClip& clip) { bind(object, clip); }
    void forget();  // call it when the object's children may have changed

private:
    /// A value that clips change.
    struct Channel {
        Ref<Component> component;
        Classes::Value value;
        Ref<Sprite>* sprite = nullptr;
        int motion = -1;  // for root motion: 0 to 2 a coordinate of the position, from 3 on of the rotation
        float first = 0;  // its value when it was bound
        float sum = 0, steps = 0, weight = 0;  // of the current layer; steps are changes since the moment before
        float result = 0, motionResult = 0;
        bool isTouched = false, isSet = false;
        bool isAngle = false;
        Sprite* frame = nullptr;
    };
    struct Binding {  // a clip's channels: those of its sprites, then of its curves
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

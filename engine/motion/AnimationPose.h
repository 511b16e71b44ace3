#pragma once
#include <optional>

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
    struct Picture {  // that clips change
        Ref<Component> component;
        Ref<Sprite>* shown;
        Sprite* next = nullptr;  // null while no clip has one
    };
    /// What several clips give a number: the mean by their weights.
    struct Blend {
        float value = 0;
        float way = 0;  // since the moment before, for root motion
        float weight = 0;
        void add(const Blend& other, bool isAngle);
    };
    struct Number {
        Ref<Component> component;
        Classes::Value value;
        bool isAngle = false;
        bool isRoot = false;                // a part of the object's own position or rotation
        float first = 0;                    // its value before clips changed it
        float covered = 0;                  // how far they have covered that; 0 while no clip changes it
        std::optional<Blend> layer, whole;  // none while no clip changes it
        float present() const;
        float fadeIn(float weight);
    };
    /// What a clip changes on an object, in its order. -1 stands for what the object doesn't have.
    struct Binding {
        Ref<AnimationClip> clip;
        Ref<SceneObject> object;
        std::vector<int> pictures, numbers;
    };
    const Binding& bind(SceneObject& object, AnimationClip& clip);
    int pictureFor(const SceneObject& object, const AnimationClip::Sprites& sprites);
    int numberFor(const SceneObject& object, const AnimationClip::Change& change);

    std::vector<Picture> pictures;
    std::vector<Number> numbers;
    std::vector<Binding> bindings;
    bool startsFromPresent = false;
};

}

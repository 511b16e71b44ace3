#pragma once
#include <optional>

#include "engine/ui/RectTransform.h"

namespace Engine {
class Canvas;
}
namespace Vek {
class InvItem;
}

/// How things in a menu move. Each slot shows its thing in a part "Icon", and may name it in a part "Name". The fields are
/// authored as those of the component that has this.
class ThingPictures {
public:
    explicit ThingPictures(const Engine::Component& owner) : owner(owner) {}
    FIELD(Engine::Ref<Engine::RectTransform>, light);    // where a new thing appears
    FIELD(Engine::Ref<Engine::RectTransform>, picture);  // an Image, for the things that fly; both are copied

    /// A thing as it is seen somewhere.
    struct Look {
        Engine::Vector3 place;  // of its middle
        float height;           // in pixels
    };
    static std::optional<Look> Of(const Engine::RectTransform& slot);

    // What is hidden comes back by itself.
    static void Hide(Engine::RectTransform& part, float seconds);
    static void HideIcon(const Engine::RectTransform& slot, float seconds);
    static void HideThing(const Engine::RectTransform& slot, float seconds);  // and its name

    /// To the thing's own slot, which may be in another menu.
    void Glide(const Vek::InvItem& thing, const Look& from, const Engine::RectTransform& slot, float seconds) const;
    /// To the slot of what it becomes a part of.
    void Fly(const Vek::InvItem& thing, const Look& from, const Engine::RectTransform& slot, float start,
             float seconds) const;
    static void Appear(const Engine::RectTransform& slot);
    void Shine(const Engine::RectTransform& slot) const;
    static void Shake(const Engine::RectTransform& slot, float delay);

private:
    Engine::RectTransform* Copy(const Vek::InvItem& thing, const Look& from, float height,
                                Engine::Canvas* canvas) const;

    const Engine::Component& owner;
};

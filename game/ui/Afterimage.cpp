#include "game/ui/Afterimage.h"

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Mask.h"
#include "game/input/MenuState.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/Dialog.h"

using namespace Engine;

namespace {

constexpr float longestPause = 0.3f;  // between two lines
constexpr float fadeTime = 0.2f;
constexpr float darkness = 0.35f;

template <class... Looks>
bool isOneOf(const Component& component) {
    return (dynamic_cast<const Looks*>(&component) || ...);
}

CanvasGroup& groupOf(SceneObject& part) {
    auto* group = part.get<CanvasGroup>();
    return group ? *group : part.add<CanvasGroup>();
}

/// Leaves only what can be seen.
void becomePicture(const SceneObject& copy) {
    for (size_t i = copy.components().size(); i-- > 0;)
        if (Component* part = copy.components()[i].get();
            !isOneOf<Transform, Canvas, CanvasScaler, CanvasGroup, Graphic, Mask>(*part))
            destroyNow(part);
    for (const SceneObject* child : copy.children()) becomePicture(*child);
}

}

Afterimage& Afterimage::Of(const SceneObject& screen, const SceneObject& without) {
    SceneObject& asleep = SceneObject::make("Asleep");
    asleep.setActive(false);  // so that nothing in the copy begins to act
    SceneObject& copy = SceneObject::copy(screen, &asleep);
    copy.setName(screen.name() + " before");
    becomePicture(copy);
    copy.setParent(nullptr);
    destroy(&asleep);
    groupOf(copy).blocksPointer = false;

    auto& made = copy.add<Afterimage>();
    made.screenPath = screen.path();
    if (SceneObject* left = made.CopyOf(without)) fadeTo(groupOf(*left), 0, fadeTime);
    made.night = &SceneObject::make("Night", &copy).add<Image>();
    made.night->rectTransform().setAnchors({0, 0}, {1, 1});
    made.night->rectTransform().setSizeDelta({2000, 2000});  // beside the design, too
    groupOf(made.night->object()).passesView = true;
    made.night->colour = {0, 0, 0, 0};
    fadeTo(*made.night, darkness, fadeTime);
    return made;
}

SceneObject* Afterimage::CopyOf(const SceneObject& part) const {
    return object().find(part.path().substr(screenPath.size() + 1));
}

void Afterimage::GiveWay() {
    const std::vector<SceneObject*> parts = object().children();
    for (SceneObject* part : parts)
        if (part != &night->object()) destroyNow(part);
    leaving = fadeTo(*night, 0, fadeTime).onEnd([this] { destroy(&object()); });
}

void Afterimage::onFrame() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    const bool isSpoken = dialog && dialog->IsAnySpeechPlaying() && !IsMenuOn("SubtitlesBG");
    silence = isSpoken ? 0 : silence + Time::unscaledDelta();
    if (silence <= longestPause || leaving.isPlaying()) return;
    leaving = fadeTo(groupOf(object()), 0, fadeTime).onEnd([this] { destroy(&object()); });
}

#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuElement.h"

namespace Vek {

ENUMERATION(SpeechProximityLimit, NoLimit, LimitByDistanceToPlayer, LimitByDistanceToCamera)

class Hotspot;
class InvInstance;

/// One screen or panel, found by its title.
class Menu : public Engine::Object {
public:
    OBJECT_CLASS(Menu)

    FIELD(std::string, title);
    FIELD(std::vector<std::shared_ptr<MenuElement>>, elements);

    FIELD(SpeechMenuType, speechMenuType, SpeechMenuType::All);
    FIELD(SpeechMenuLimit, speechMenuLimit, SpeechMenuLimit::All);
    FIELD(std::string, limitToCharacters);
    FIELD(SpeechProximityLimit, speechProximityLimit, SpeechProximityLimit::NoLimit);
    FIELD(float, speechProximityDistance, 10);
    bool GetsDuplicated() const { return false; }

    Engine::Ref<Engine::Canvas> runtimeCanvas;
    Engine::Ref<Engine::RectTransform> rectTransform;
    // What it was opened for, if anything.
    std::shared_ptr<InvInstance> forInvInstance;
    Engine::Ref<Hotspot> forHotspot;

    bool IsCanvasUI() const { return true; }
    Engine::Rect GetRect() const { return {}; }  // from the upper left

    /// Shows the icons of what can be done with the item.
    void MatchInteractions(InvInstance* /*invInstance*/, bool /*includeInventoryItems*/) {}
    bool IsOn() const { return false; }
    bool IsEnabled() const { return false; }
    bool IsVisible() const { return false; }
    bool IsBlocking() const { return false; }
    bool TurnOn(bool /*doFade*/ = true) { return false; }
    bool TurnOff(bool /*doFade*/ = true) { return false; }
    void ForceOff(bool /*ignoreActionList*/ = false) {}
    void Recalculate() {}
};

}

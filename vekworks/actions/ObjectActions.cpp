/*
 * Carries out the actions that change how objects look, send them messages or check their state.
 * AssignValues() first settles the runtime pointers and values, then Run() or CheckCondition()
 * works only with those, and a missing target ends the action or makes the check fail. Run()
 * returns 0 when there is nothing to wait for. The tint map action is the one here that can wait:
 * it returns Again() with the length of the fade and finishes on the next call.
 */
#include "vekworks/actions/ObjectActions.h"

#include "engine/core/Split.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Renderer.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/scenery/LimitVisibility.h"
#include "vekworks/scenery/SpriteFader.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

using Engine::Renderer;
using Engine::SceneObject;

// ---- ActionVisible

float ActionVisible::Run() {
    // Without an object there is nothing to show or hide, and the 0 lets the list go on at once.
    if (!runtimeObToAffect) return 0;
    LimitVisibility::Show(*runtimeObToAffect, affectChildren, visState == VisState::Visible);
    return 0;
}

// ---- ActionTintMap

std::shared_ptr<ActionTintMap> ActionTintMap::CreateNew_ChangeIntensity(FollowTintMap* followTintMap,
                                                                        float newIntensity, float transitionTime,
                                                                        bool waitUntilFinish) {
    auto made = std::make_shared<ActionTintMap>();
    made->followTintMap = followTintMap;
    made->tintMapMethod = TintMapMethod::ChangeIntensity;
    made->newIntensity = newIntensity;
    made->timeToChange = transitionTime;
    // Has to be set, since the field is true by default and would cancel the transition. A time of
    // 0.5 gives false; 0, the default, gives true.
    made->isInstant = transitionTime <= 0;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionTintMap::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // A negative time becomes 0, so that Run() neither passes it to the component nor waits for
    // it.
    timeToChange = std::max(timeToChange, 0.0f);
    if (!isPlayer) return;
    const Player* player = AssignPlayer(playerID, parameters, playerParameterID);
    // Replaces whatever the base class found in runtimeFollowTintMap. It becomes null if there is
    // no player, no sprite child or no component on it, and Run() then warns.
    runtimeFollowTintMap = player && player->spriteChild ? player->spriteChild->get<FollowTintMap>() : nullptr;
}

float ActionTintMap::Run() {
    // Reached when the list comes back after Again(). Without this the fade would start anew and
    // the action would never end.
    if (isRunning) return Done();
    if (!runtimeFollowTintMap) {
        if (isPlayer)
            LogWarning(
                "Could not find a FollowTintMap component on the Player - be sure to place one on the sprite "
                "child.");
        return 0;
    }
    if (tintMapMethod == TintMapMethod::ChangeTintMap) {
        ChangeMap();
        return 0;
    }
    const float seconds = isInstant ? 0 : timeToChange;
    runtimeFollowTintMap->SetIntensity(newIntensity, seconds);
    // With willWait and 1.5 seconds the list returns after that time. An instant change has
    // seconds at 0, so it doesn't wait even if willWait is set.
    return willWait && seconds > 0 ? Again(seconds) : 0;
}

Ongoing ActionTintMap::GoesOn() const {
    // Hands over the component with the means to ask whether it is still fading and to end the
    // fade, so the list can deal with it without knowing about tint maps.
    return {runtimeFollowTintMap.get(), &FollowTintMap::IsFading, &FollowTintMap::EndFade};
}

void ActionTintMap::ChangeMap() {
    FollowTintMap& follower = *runtimeFollowTintMap;
    // Checked before anything is changed, so the component keeps its present map if there is
    // neither a new one nor the wish for the default.
    if (!followDefault && !runtimeNewTintMap)
        return LogWarning("Could not change " + follower.object().name() + " - no alternative provided!",
                          &follower);
    follower.useDefaultTintMap = followDefault;
    if (!followDefault) follower.tintMap = runtimeNewTintMap;
    // Comes last, once both settings are in place, so that the reset works with the new choice.
    // With followDefault the component's own tintMap is left as it was.
    follower.ResetTintMap();
}

// ---- ActionChangeMaterial

float ActionChangeMaterial::Run() {
    if (!runtimeObToAffect || !newMaterial) return 0;
    // A player's renderer may sit on a child such as the sprite, so the search goes below the
    // object; for other objects it must be on the object itself.
    auto* renderer = isPlayer ? runtimeObToAffect->getBelow<Renderer>() : runtimeObToAffect->get<Renderer>();
    if (!renderer) return 0;
    // A renderer here has a single material, number 0. Any other index, such as 1, only logs a
    // warning and leaves the material alone.
    if (materialIndex != 0) {
        LogWarning(runtimeObToAffect->name() + " has no material " + std::to_string(materialIndex), renderer);
        return 0;
    }
    renderer->material = newMaterial;
    // Belongs to the assignment above: a material of its own that the renderer still held could
    // otherwise hide the new one.
    renderer->dropOwnMaterial();
    return 0;
}

// ---- ActionHighlight

std::shared_ptr<ActionHighlight> ActionHighlight::CreateNew_SceneObject(Highlight* objectToAffect,
                                                                        HighlightType highlightType,
                                                                        bool isInstant) {
    auto made = std::make_shared<ActionHighlight>();
    made->highlightObject = objectToAffect;
    made->highlightType = highlightType;
    made->isInstant = isInstant;
    return made;
}

std::shared_ptr<ActionHighlight> ActionHighlight::CreateNew_InventoryItem(int itemIDToAffect,
                                                                          HighlightType highlightType,
                                                                          bool isInstant) {
    // An item is found by its ID, so the highlight object stays null. Run() handles items before
    // it looks at that pointer.
    auto made = CreateNew_SceneObject(nullptr, highlightType, isInstant);
    made->whatToHighlight = WhatToHighlight::InventoryItem;
    made->invID = itemIDToAffect;
    return made;
}

void ActionHighlight::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // The same parameterID serves both targets. For an item it is read as an item ID here, after
    // the base class has done its part.
    if (whatToHighlight == WhatToHighlight::InventoryItem) invID = AssignInvItemID(parameters, parameterID, invID);
}

float ActionHighlight::Run() {
    if (whatToHighlight == WhatToHighlight::InventoryItem) {
        RuntimeInventory& inventory = KickStarter::runtimeInventory();
        // Only Enable and Disable have an instant form. PulseOnce with isInstant set still goes to
        // HighlightItem(), and switching off instantly names no item at all.
        if (isInstant && highlightType == HighlightType::Enable)
            inventory.HighlightItemOnInstant(invID);
        else if (isInstant && highlightType == HighlightType::Disable)
            inventory.HighlightItemOffInstant();
        else
            inventory.HighlightItem(invID, highlightType);
        return 0;
    }
    if (!runtimeHighlightObject) return 0;
    switch (highlightType) {
        case HighlightType::Enable:
            if (isInstant)
                runtimeHighlightObject->HighlightOnInstant();
            else
                runtimeHighlightObject->HighlightOn();
            break;
        case HighlightType::Disable:
            if (isInstant)
                runtimeHighlightObject->HighlightOffInstant();
            else
                runtimeHighlightObject->HighlightOff();
            break;
        case HighlightType::PulseOnce:
            runtimeHighlightObject->Flash();
            break;
        case HighlightType::PulseContinually:
            runtimeHighlightObject->Pulse();
            break;
    }
    return 0;
}

// ---- ActionSendMessage

std::shared_ptr<ActionSendMessage> ActionSendMessage::CreateNew(SceneObject* receivingObject,
                                                                MessageToSend messageToSend, bool affectChildren,
                                                                bool ignoreWhenSkipping) {
    auto made = std::make_shared<ActionSendMessage>();
    made->linkedObject = receivingObject;
    made->messageToSend = messageToSend;
    made->affectChildren = affectChildren;
    made->ignoreWhenSkipping = ignoreWhenSkipping;
    return made;
}

std::shared_ptr<ActionSendMessage> ActionSendMessage::CreateNew(SceneObject* receivingObject,
                                                                const std::string& customMessage,
                                                                std::optional<int> value, bool affectChildren,
                                                                bool ignoreWhenSkipping) {
    auto made = CreateNew(receivingObject, MessageToSend::Custom, affectChildren, ignoreWhenSkipping);
    made->customMessage = customMessage;
    // Keeps "no value" apart from the value 0: passing 0 sends a 0, while passing nothing calls
    // the function without an argument, although customValue is 0 in both cases.
    made->sendValue = value.has_value();
    made->customValue = value.value_or(0);
    return made;
}

float ActionSendMessage::Run() {
    if (!runtimeLinkedObject) {
        LogWarning("Cannot send message - no receiving object set!");
        return 0;
    }
    // Must follow the order of MessageToSend, whose number is the index: Interact is 2 and gives
    // the third name. Custom is 4, just past the end, and so falls through to customMessage.
    static constexpr std::string_view names[] = {"TurnOn", "TurnOff", "Interact", "Kill"};
    const size_t number = size_t(messageToSend);
    // The ready-made messages carry no argument, whatever sendValue says. A custom value is an int
    // in the action but travels as a float, so 3 arrives as 3.0.
    if (number < std::size(names))
        runtimeLinkedObject->send(names[number], {}, affectChildren);
    else
        runtimeLinkedObject->send(
            customMessage, sendValue ? Engine::Argument(float(customValue)) : Engine::Argument(), affectChildren);
    return 0;
}

void ActionSendMessage::Skip() {
    // Skipping sends the message just as a normal run does, unless the action asks to be left out.
    if (!ignoreWhenSkipping) Run();
}

/// Other messages may start something, as TurnOn does with a sound.
bool ActionSendMessage::ChangesScene() const {
    return (messageToSend == MessageToSend::TurnOn || messageToSend == MessageToSend::TurnOff) &&
           isForgotten(runtimeLinkedObject) && !runtimeLinkedObject->get<Sound>();
}

// ---- Checks

bool ActionObjectCheck::CheckCondition() {
    // An object that exists but is inactive counts as absent.
    return runtimeSceneObject && runtimeSceneObject->isActive();
}

std::shared_ptr<ActionTagCheck> ActionTagCheck::CreateNew(SceneObject* objectToCheck,
                                                          const std::vector<std::string>& tags) {
    return CreateNew(objectToCheck, Engine::joined(tags, ";"));
}

bool ActionTagCheck::CheckCondition() {
    // An object without a tag would make the search below look for ";;", which an empty list of
    // tags turns into as well, so it would match by mistake.
    if (!runtimeObjectToCheck || runtimeObjectToCheck->tag().empty()) return false;
    // The added separators make whole tags match. With "Door;Key" the text searched is
    // ";Door;Key;", which contains ";Key;" but not ";Do;". Spaces count, so "Door; Key" doesn't
    // match the tag "Key".
    return (";" + tagsToCheck + ";").find(";" + runtimeObjectToCheck->tag() + ";") != std::string::npos;
}

namespace {

/// Whether any part of the box around it lies in the camera's view.
bool sees(const Engine::Camera& camera, const Renderer& renderer) {
    if (!renderer.isSeenBy(camera)) return false;
    const Engine::Bounds bounds = renderer.bounds();
    // Start the wrong way round, so that the first corner replaces both.
    Engine::Vector3 lowest(1e9f), highest(-1e9f);
    // The three bits of the number pick the side on each axis. Corner 5, binary 101, takes the
    // highest x, the lowest y and the highest z.
    for (int corner = 0; corner < 8; ++corner) {
        const Engine::Vector3 seen = camera.worldToViewport({corner & 1 ? bounds.highest.x : bounds.lowest.x,
                                                             corner & 2 ? bounds.highest.y : bounds.lowest.y,
                                                             corner & 4 ? bounds.highest.z : bounds.lowest.z});
        lowest = glm::min(lowest, seen);
        highest = glm::max(highest, seen);
    }
    // The view runs from 0 to 1 across and up, and overlap is enough: a box from -0.2 to 0.1 in x
    // passes, one from 1.1 to 1.4 doesn't. Depth is compared with the near and far planes instead.
    return lowest.x < 1 && highest.x > 0 && lowest.y < 1 && highest.y > 0 && highest.z > camera.nearPlane &&
           lowest.z < camera.farPlane;
}

}

bool ActionVisibleCheck::CheckCondition() {
    if (!runtimeObToAffect) return false;
    // A sprite faded out completely counts as invisible in both modes, even though its renderer
    // may still be enabled.
    if (const auto* fader = runtimeObToAffect->get<SpriteFader>(); fader && fader->GetAlpha() <= 0) return false;
    const auto* renderer = runtimeObToAffect->get<Renderer>();
    if (!renderer) {
        LogWarning("Cannot check visibility of " + runtimeObToAffect->name() + " as it has no renderer component",
                   runtimeObToAffect);
        return false;
    }
    // In this mode no camera matters, only whether the renderer is switched on.
    if (checkVisState == CheckVisState::InScene) return renderer->isEnabled();
    const auto& cameras = Engine::Camera::all();
    // One camera that sees it is enough. If there are no cameras, the answer is false.
    return renderer->isActive() &&
           std::ranges::any_of(cameras, [&](const Engine::Camera* camera) { return sees(*camera, *renderer); });
}

}

#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Button.h"

namespace Vek {
enum class GameState : int;
}

/// Shows the game's version in the label of its object.
class BuildVersion : public Engine::Component {
public:
    COMPONENT(BuildVersion)
    void onStart() override;
};

/// What it lies on is never dragged.
class DisableDragHandler : public Engine::Component, public Engine::DragTarget {
public:
    COMPONENT(DisableDragHandler)
    void onDragStart(Engine::PointerEvent& event) override { event.dragged = nullptr; }
    void onDrag(Engine::PointerEvent& event) override { event.dragged = nullptr; }
};

/// Shows whether its button is the chosen one of several.
class UIButtonChoose : public Engine::Component {
public:
    COMPONENT(UIButtonChoose)
    FIELD(bool, isChoosen);
    FIELD(Engine::Ref<Engine::Button>, button);
    FIELD(Engine::Ref<Engine::Sprite>, normal);
    FIELD(Engine::Ref<Engine::Sprite>, selected);
    FIELD(Engine::Ref<Engine::Label>, text);
    void onEnabled() override { show(); }
    void onStart() override { show(); }

private:
    void show();
};

/// Seen by authors alone: goes off as the scene starts.
class OnStartInactive : public Engine::Component {
public:
    COMPONENT(OnStartInactive)
    void onStart() override { object().setActive(false); }
};

/// For a scene in which nobody plays: the menus of play don't appear there, whatever is pressed.
class WithoutMenu : public Engine::Component {
public:
    COMPONENT(WithoutMenu)
    FIELD(std::vector<std::string>, menuNames, "InGame", "Pause", "Inventory");
    void onStart() override;
    void onDisabled() override;
};

/// Fades its canvas group out while the game is paused, for it would shimmer through the screen in front.
class AwayInPause : public Engine::Component {
public:
    COMPONENT(AwayInPause)
    void onEnabled() override;

private:
    void fade(Vek::GameState state);
};

/// For timelines whose signals nobody has to hear.
class SignalHandler : public Engine::Component {
public:
    COMPONENT(SignalHandler)
    void OnSignalReceived() {}
};

// ---- Marks on objects, and what authors' tools keep there

class NoiseCamera : public Engine::Component {
public:
    COMPONENT(NoiseCamera)
};

class StaffRollGenerator : public Engine::Component {
public:
    COMPONENT(StaffRollGenerator)
    FIELD(Engine::Ref<Engine::SceneObject>, contentParent);
    FIELD(Engine::Ref<Engine::SceneObject>, spaceTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, textTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, boldTextTemplate);
};

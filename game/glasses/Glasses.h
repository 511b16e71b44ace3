#pragma once
#include "engine/frame/Event.h"
#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"

namespace Engine {
class TimelinePlayer;
}
namespace Vek {
class GVar;
class Player;
}

/// Puts the player's glasses on and takes them off. Each room begins without them.
class Glasses : public Engine::Component {
public:
    COMPONENT(Glasses)
    inline static Engine::Event<bool> onMove;  // as they are put on, or else taken off

    void Switch();                                        // turns them over, while the player can do nothing else
    bool IsMoving() const { return change.isRunning(); }  // by Switch()
    /// The first step of each change: who wears them, and how the room looks.
    static void Move(bool isOn);
    /// Changes the look of the room; null if there is none.
    static Engine::TimelinePlayer* Effect(bool isOn);

    void onCreated() override;

private:
    Engine::Routine Change();
    Engine::Routine TakeOff();
    void OnVariableChange(Vek::GVar* variable);
    void OnSetPlayer(Vek::Player* player);
    void OnBeforeChangeScene(const std::string& nextScene);
    void OnAfterChangeScene();
    void OnFinishLoading();

    Engine::RoutineHandle change;
};

#pragma once
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/frame/Routine.h"

namespace Vek {

class Button;
class Hotspot;
class InvInstance;
class Player;

/// One use of a hotspot: the player character goes there and turns to it, as the chosen interaction says, and then that
/// runs. It knows nothing of other uses and of what is selected.
class HotspotUse {
public:
    /// `button` is one of the target's, or null for an item that nothing answers.
    HotspotUse(Hotspot& target, Button* button, std::shared_ptr<InvInstance> item);

    const Engine::Ref<Hotspot>& Target() const { return target; }
    Button* ChosenButton() const { return target ? button : nullptr; }
    Hotspot* MovingTo() const { return step == Step::Walking ? target.get() : nullptr; }
    const std::string& Label() const { return label; }  // the target's, once the character walks there
    bool IsBlocking() const;                            // the player can't do anything else meanwhile

    /// Until the character is there and has turned to it, or the use is over.
    Engine::Task<> GoThere(bool isHurried);
    /// Cancelled, by a cutscene or conversation, too; or the character can't arrive; or one of the two is gone.
    bool IsOver() const { return isCancelled || !target || player.isLost(); }
    void Cancel() { isCancelled = true; }
    /// A cutscene or conversation that has begun by now doesn't cancel it; only another one does.
    void AcceptBlock();
    void Run();

    static void Halt(Player& player);

private:
    enum class Step { Starting, Walking, Turning };

    bool IsToMarker() const;
    Engine::Vector3 Goal() const;
    Engine::Vector3 WayToTarget() const;
    float Distance() const;
    float NearEnough() const;
    void JumpThere();
    Engine::Task<> Wait();
    Engine::Task<> Approach(bool staysHere, bool isHurried);
    Engine::Task<> Follow(bool runs);
    Engine::Task<> Walk(bool runs);
    Engine::Task<> TurnTo(Engine::Vector3 direction);

    Engine::Ref<Hotspot> target;
    Button* button;
    std::shared_ptr<InvInstance> item;
    Engine::Ref<Player> player;
    Step step = Step::Starting;
    bool isCancelled = false;
    std::string label;
    bool isBlocked = false;  // by a cutscene or conversation, when last looked
};

/// Sends the character to a place at a hotspot.
void walkTo(Player& player, const Hotspot& target, Engine::Vector3 destination, bool runs);

}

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

    /// False if the character doesn't arrive, or is interrupted by a cutscene or conversation.
    Engine::Task<bool> GoThere(bool isHurried);
    /// A cutscene or conversation that has begun by now doesn't interrupt it; only another one does.
    void AcceptBlock();
    void Cancel() { step = Step::Over; }
    void Run();

    static void Halt(Player& player);

private:
    enum class Step { Starting, Walking, Turning, Over };

    bool IsOver() const { return step == Step::Over || !target; }
    bool Continues();
    bool IsToMarker() const;
    Engine::Vector3 Goal() const;
    Engine::Vector3 WayToTarget() const;
    float Distance() const;
    float NearEnough() const;
    void JumpThere();
    Engine::Task<bool> Approach(bool staysHere, bool isHurried);
    Engine::Task<bool> Follow(bool runs);
    Engine::Task<bool> Walk(bool runs);
    Engine::Task<bool> TurnTo(Engine::Vector3 direction);

    Engine::Ref<Hotspot> target;
    Button* button;
    std::shared_ptr<InvInstance> item;
    Engine::Ref<Player> player;
    Step step = Step::Starting;
    std::string label;
    bool isBlocked = false;  // by a cutscene or conversation, when last looked
};

/// Sends the character to a place at a hotspot.
void walkTo(Player& player, const Hotspot& target, Engine::Vector3 destination, bool runs);

}

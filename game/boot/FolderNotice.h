#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Label;
class Loop;
}
namespace Vek {
class SpeechManager;
}

namespace Qarn::Bootup {

/// Tells the player what is wrong with the folder for saves, before the game can start. Its scene needs only the
/// engine and the texts.
class FolderNotice : public Engine::Component {
public:
    COMPONENT(FolderNotice)
    FIELD(Engine::Ref<Vek::SpeechManager>, speech);
    /// One label for left-to-right languages, then one for right-to-left.
    FIELD(std::vector<Engine::Ref<Engine::Label>>, words);
    FIELD(std::vector<Engine::Ref<Engine::Label>>, captions);
    FIELD(Engine::Ref<Engine::Button>, button);

    enum class Reason { Taken, Unusable };  // Taken: the game is already running with this folder
    /// Returns when the player has read it.
    static void Show(Engine::Loop& loop, Reason reason);

    void onStart() override;

private:
    void Write(const std::vector<Engine::Ref<Engine::Label>>& labels, int lineID) const;

    inline static Reason reason_g = Reason::Taken;
    inline static bool isRead_g = false;
};

}

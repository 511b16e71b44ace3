#pragma once
#include <string>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"

namespace Vek {
class SaveFile;
}

/// Shows the menu "Saving" while the game is saving, and "SaveFailed" if that has failed.
class SavingSign : public Engine::Component {
public:
    COMPONENT(SavingSign)
    void onEnabled() override;

private:
    void OnBeforeSaving(int saveID);
    void OnFinishSaving(Vek::SaveFile* saveFile);
    void OnFailSaving(int saveID);
    static void OnFinishLoading();
    void OnBeforeChangeScene(const std::string& nextSceneName);
    void End();
    Engine::Routine Show();
    static Engine::Routine TellOfFailure();

    int saving = 0;    // the number of saves in progress
    double ended = 0;  // when the last one was over, in real seconds
    Engine::RoutineHandle showing, telling;
    static constexpr double never = -1e9;
    double toldOfFailure = never;  // in real seconds
};

#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

/// Ends what belongs to the last scene: the question that it was asking, and the log of what was said.
class SceneVariables : public Engine::Component {
public:
    COMPONENT(SceneVariables)
    void onEnabled() override;

private:
    static void OnBeforeChangeScene(const std::string& nextSceneName);
    static void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    static void EndQuestion(bool withMessage = false);
};

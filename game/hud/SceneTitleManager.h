#pragma once
#include "game/ui/AnimationPresets.h"

namespace Engine {
class Image;
class Label;
}
namespace Vek {
class Menu;
}

/// The menu "SceneTitle": what the present scene is called.
class SceneTitleManager : public Engine::Component {
public:
    COMPONENT(SceneTitleManager)
    FIELD(Engine::Ref<Engine::Label>, rtext);
    FIELD(Engine::Ref<Engine::Label>, rtextAR);

    void SetCanvas(const std::string& title);

    void onEnabled() override;

private:
    /// The scene's own variable "SceneTitle" is shown, until somebody says something else.
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);

    Engine::Ref<Engine::Label> rtextGroup;  // the one of them that was used last
};

/// How that comes: a band slides in, and the words on it.
class MapNameUIAnimator : public Engine::Component {
public:
    COMPONENT(MapNameUIAnimator)
    FIELD(std::string, ownMenuTitle, "SceneTitle");
    FIELD(Engine::Ref<Engine::Image>, mapIcon);
    FIELD(Engine::Ref<Engine::Image>, mapNameBand);
    FIELD(Engine::Ref<Engine::Image>, background);
    FIELD(Engine::Ref<Engine::Label>, mapNameText);
    FIELD(Engine::Ref<Engine::Label>, mapNameTextAR);
    FIELD(FadeAnimation, mapIconFade);
    FIELD(MoveAnimation, mapNameBandMove);
    FIELD(FadeAnimation, mapNameBandFade);
    FIELD(MoveAnimation, mapNameTextMove);
    FIELD(FadeAnimation, mapNameTextFade);
    FIELD(FadeAnimation, backgroundFade);

    void Animate();

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
};

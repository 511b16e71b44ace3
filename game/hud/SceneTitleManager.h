#pragma once
#include "game/ui/AnimationPresets.h"

namespace Engine {
class Image;
class Label;
class RectTransform;
}
namespace Vek {
class Char;
class Menu;
}

/// The menu "SceneTitle", which shows the name of the current scene.
class SceneTitleManager : public Engine::Component {
public:
    COMPONENT(SceneTitleManager)
    FIELD(Engine::Ref<Engine::Label>, rtext);
    FIELD(Engine::Ref<Engine::Label>, rtextAR);
    FIELD(Engine::Ref<Engine::RectTransform>, all);
    FIELD(float, lowered, 0);  // how much deeper it stands where there are no buttons of the room

    /// With its line, the title is translated, also when the language changes.
    void SetCanvas(const std::string& title, int lineID = -1);

    void onEnabled() override;
    void onFrame() override;

private:
    /// If the scene has a variable "SceneTitle", shows that. Has no effect before the first SetCanvas().
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnFinishLoading();
    void OnStartSpeech(Vek::Char* speaker, const std::string& text, int lineID);
    void OnChangeLanguage(int language);

    Engine::Ref<Engine::Label> rtextGroup;  // the label that was used last; null at first
    std::string written;                    // before translation; "" if the scene's variable is shown
    int line = -1;
    int scene = -1;  // the one whose name it is
};

/// The animation: a band slides in, then the words on it.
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
    void OnChangeLanguage(int language);
    Engine::Label* PresentText() const;
};

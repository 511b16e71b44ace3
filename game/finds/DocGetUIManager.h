#pragma once
#include "game/finds/ItemGetUIManage.h"

namespace Vek {
class Char;
class Menu;
}

/// The menu "DocGet": a strip with an item's details, which drops in, waits and leaves by itself.
class DocGetUIManager : public Engine::Component {
public:
    COMPONENT(DocGetUIManager)
    FIELD(Engine::Ref<Engine::RectTransform>, _panel);
    FIELD(Engine::Ref<Engine::Label>, text);
    FIELD(Engine::Ref<Engine::Label>, textAR);

    void SetText(const std::string& details);
    /// Drops the strip in, again if it is in view already. The item and its type have no effect.
    void SetCanvas(Vek::InvItem* item, ItemGetUIManage::UIType type);
    bool IsInView() const { return moveSequence.isPlaying() || leaving.isPlaying(); }

    void onEnabled() override;

private:
    void OnFinishLoading();
    void OnStartSpeech(Vek::Char* speaker, const std::string& text, int lineID);
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void MakeWay();

    Engine::Tween moveSequence, leaving;
    float home = 0;  // where the strip is out of view
};

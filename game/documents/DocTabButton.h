#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

ENUMERATION(DocTabType, Research, Diagram, ZEV, DataBase)  // ZEV is the library

class DocTabButton : public Engine::Component {
public:
    COMPONENT(DocTabButton)
    FIELD(Engine::Colour, textColor_on);
    FIELD(Engine::Colour, textColor_off);
    FIELD(Engine::Ref<Engine::Button>, bodyButton);
    FIELD(Engine::Ref<Engine::Image>, pressedImage);  // covers the normal image while the tab is open
    FIELD(Engine::Ref<Engine::Image>, iconImage);
    FIELD(Engine::Ref<Engine::Label>, buttonText);
    FIELD(Engine::Ref<Engine::Label>, buttonTextAR);
    FIELD(DocTabType, tabType, DocTabType::Research);

    Engine::Button* BodyButton() const { return bodyButton; }
    DocTabType TabType() const { return tabType; }
    void ChangeViewState(bool isOpen, bool instant);

    void onEnabled() override;

private:
    bool isOn = false;
    Engine::Tween change;
};

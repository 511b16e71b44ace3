#pragma once
#include "engine/text/Label.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/ui/AnimationPresets.h"

namespace Vek {
class InvItem;
}

/// The menu "ItemGet": shows what was found, in one of several forms, until it is tapped.
class ItemGetUIManage : public Engine::Component {
public:
    COMPONENT(ItemGetUIManage)
    INNER_ENUMERATION(UIType, Info, Easy, Siryo)

    FIELD(Engine::Ref<Engine::Label>, txtInfo);
    FIELD(Engine::Ref<Engine::Label>, txtInfoAR);
    FIELD(Engine::Ref<Engine::Label>, txtInfoUI);  // has the words for both, from the menu
    FIELD(Engine::Ref<Engine::Label>, txtEasy);
    FIELD(Engine::Ref<Engine::Label>, txtEasyAR);
    FIELD(Engine::Ref<Engine::Typewriter>, txtSiryo);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasInfo);  // its object has the EvidenceGetUIManager
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasEasy);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasSiryo);
    FIELD(Engine::Ref<Engine::Button>, button);
    FIELD(Engine::Ref<Engine::Image>, imgInfo);
    FIELD(Engine::Ref<Engine::Image>, imgEasy);
    /// Items of this category are shown themselves, for others the images stay as they are.
    FIELD(int, thingsBinID, -1);
    FIELD(int, delay, 500);  // milliseconds until it can be closed, once it is there

    Engine::Event<> OnShow;  // it stands, and can be closed

    void SetCanvas(Vek::InvItem* item, UIType type);
    void OnCloseButtonClick();

    void onEnabled() override;
    void onDisabled() override;

private:
    void OnFinishLoading();
    Engine::CanvasGroup* form(UIType type) const;
    void HideForms();
    void ShowPicture(const Vek::InvItem* item);
    Engine::Routine Show(Engine::CanvasGroup& form, UIType type, std::string details);

    bool isShown = false;
    std::shared_ptr<Engine::Sprite> thing;
};

/// How the full form comes: the icon falls into a turning dial, and the band with the name opens.
class EvidenceGetUIManager : public Engine::Component {
public:
    COMPONENT(EvidenceGetUIManager)
    FIELD(Engine::Ref<Engine::Image>, getIcon);
    FIELD(Engine::Ref<Engine::Image>, getEffect);
    FIELD(Engine::Ref<Engine::Image>, getBand);
    FIELD(Engine::Ref<Engine::Image>, background);
    FIELD(Engine::Ref<Engine::Label>, getText);
    FIELD(Engine::Ref<Engine::Label>, getTextAR);
    FIELD(MoveAnimation, getIconMove);
    FIELD(FadeAnimation, getIconFade);
    FIELD(FadeAnimation, getEffectFade);
    FIELD(FadeAnimation, getTextFade);
    FIELD(FadeAnimation, getBackground);
    FIELD(RotateAnimation, getEffectRotate);
    FIELD(ScaleAnimation, getBandScale);

    void AnimeStart();
};

/// The menu "DocGet": a strip that drops in, waits, and leaves by itself.
class DocGetUIManager : public Engine::Component {
public:
    COMPONENT(DocGetUIManager)
    FIELD(Engine::Ref<Engine::RectTransform>, _panel);

    /// The strip says the same whatever was found.
    void SetCanvas(Vek::InvItem* item, ItemGetUIManage::UIType type);

private:
    Engine::Tween moveSequence;
};

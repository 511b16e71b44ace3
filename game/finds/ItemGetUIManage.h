#pragma once
#include "engine/text/Typewriter.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/ui/AnimationPresets.h"

namespace Vek {
class InvItem;
}

/// The menu "ItemGet": shows a found item in one of several ways until it is tapped.
class ItemGetUIManage : public Engine::Component {
public:
    COMPONENT(ItemGetUIManage)
    INNER_ENUMERATION(UIType, Info, Easy, Siryo)  // the full form, the short one, or typed text

    FIELD(Engine::Ref<Engine::Label>, txtInfo);
    FIELD(Engine::Ref<Engine::Label>, txtInfoAR);
    FIELD(Engine::Ref<Engine::Label>, txtInfoUI);  // the menu's own text, which txtInfo shows in the end
    FIELD(Engine::Ref<Engine::Label>, txtEasy);
    FIELD(Engine::Ref<Engine::Label>, txtEasyAR);
    FIELD(Engine::Ref<Engine::Typewriter>, txtSiryo);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasInfo);  // its object has the EvidenceGetUIManager
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasEasy);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasSiryo);
    FIELD(Engine::Ref<Engine::Button>, button);
    FIELD(Engine::Ref<Engine::Image>, imgInfo);
    FIELD(Engine::Ref<Engine::Image>, imgEasy);
    /// What items have in place of a picture of their own. For these the images don't change.
    FIELD(Engine::Ref<Engine::Texture>, noPicture);
    FIELD(int, delay, 500);                                           // milliseconds before it can be closed
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, nextSigns);  // in view once it can be closed

    Engine::Event<> OnShow;  // it is complete and can be closed

    /// What it says about an item, in the player's language.
    static std::string DetailsOf(Vek::InvItem* item);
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

    void SetShown(bool isComplete);

    bool isShown = false;
    std::shared_ptr<Engine::Sprite> thing;
};

/// The full version: the icon falls into a turning dial, and a band with the name opens.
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

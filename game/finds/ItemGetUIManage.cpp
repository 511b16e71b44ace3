/*
 * Shows a found item in one of three forms and lets the player close it. SetCanvas sets the
 * picture and the sound and starts a routine that fades the form in, writes the text, waits, and
 * then marks the pop-up as complete; the close button has no effect before that. When the
 * component is disabled, it tells the counter of the social network screen, which can then show
 * its new number. The second component starts the animations of the full form.
 */
#include "game/finds/ItemGetUIManage.h"

#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/finds/SNSCountUpManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"

using namespace Engine;

namespace {

constexpr float textFade = 0.15f;  // seconds

void write(Label* label, Label* labelAR, const std::string& text) {
    Label* used = LabelOfLanguage(label, labelAR);
    if (!used) return;
    used->text = ZevCommonFunc::CustomTagReplace(text);
    // An earlier fade has to end before the alpha is reset, or both would change the same value.
    Tweens::kill(used);
    used->colour.a = 0;
    // Unscaled, like the other fades and the wait in Show, so the pop-up goes on even while game
    // time stands still.
    fadeTo(*used, 1, textFade).unscaled();
}

void empty(std::initializer_list<Label*> labels) {
    for (Label* label : labels)
        if (label) label->text.clear();
}

void close() {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("ItemGet")) menu->TurnOff(true);
}

}

// ---- The pop-up

void ItemGetUIManage::onEnabled() {
    HideForms();
    empty({txtInfo, txtInfoAR, txtEasy, txtEasyAR});
    if (txtSiryo) txtSiryo->show("");
    SetShown(false);
    if (button) hear(button->onClick, &ItemGetUIManage::OnCloseButtonClick);
    hear(Vek::EventManager::OnFinishLoading, &ItemGetUIManage::OnFinishLoading);
}

/// If the game was saved just after a found item was shown, the menu is on after loading but has nothing to show.
void ItemGetUIManage::OnFinishLoading() {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("ItemGet")) menu->ForceOff();
}

void ItemGetUIManage::onDisabled() {
    SNSCountUpManager::Tell();
}

// Null if the form's field isn't set, which makes SetCanvas close the menu.
CanvasGroup* ItemGetUIManage::form(UIType type) const {
    switch (type) {
        case UIType::Info:
            return canvasInfo;
        case UIType::Easy:
            return canvasEasy;
        case UIType::Siryo:
            return canvasSiryo;
    }
    return nullptr;
}

void ItemGetUIManage::HideForms() {
    for (CanvasGroup* one : {canvasInfo.get(), canvasEasy.get(), canvasSiryo.get()}) {
        if (!one) continue;
        Tweens::kill(one);  // it may still be fading in
        one->alpha = 0;
    }
}

void ItemGetUIManage::ShowPicture(const Vek::InvItem* item) {
    // The images are handed a plain pointer, so this member has to own the sprite for as long as
    // they show it. Both are set again below whenever it is replaced.
    thing = nullptr;
    if (item && item->tex && item->tex != noPicture) {
        thing = std::make_shared<Sprite>();
        thing->texture = item->tex;
    }
    for (Image* image : {imgInfo.get(), imgEasy.get()})
        if (image) image->stateSprite = thing.get();
}

std::string ItemGetUIManage::DetailsOf(Vek::InvItem* item) {
    Vek::InvVar* details = item ? item->GetProperty(ItemProperty::Details) : nullptr;
    return details ? Vek::AdvGame::ConvertTokens(details->GetDisplayValue(Vek::Options::GetLanguage(), 1)) : "";
}

void ItemGetUIManage::SetCanvas(Vek::InvItem* item, UIType type) {
    CanvasGroup* shown = form(type);
    if (!shown) return close();  // else nothing could close it
    ShowPicture(item);
    if (type == UIType::Info) {
        VekSoundSupporter::PlayCue("EvidenceGetInfo");
        if (auto* banner = shown->get<EvidenceGetUIManager>()) banner->AnimeStart();
    } else if (type == UIType::Easy) {
        VekSoundSupporter::PlayCue("EvidenceGetEasy");
        empty({txtEasy, txtEasyAR});
        Tweens::kill(imgEasy.get());
        if (imgEasy) imgEasy->colour.a = 0;  // it comes with the text
    }
    // The previous item may still be on show.
    stopRoutines("show");
    // The old routine is stopped before this reset, or it could still fade in its text or mark the
    // new item as complete too early.
    HideForms();
    SetShown(false);
    startRoutine(Show(*shown, type, DetailsOf(item)), "show");
}

Routine ItemGetUIManage::Show(CanvasGroup& form, UIType type, std::string details) {
    co_await fadeTo(form, 1, 0.5f).unscaled();
    if (type == UIType::Info) {
        // The full form doesn't use the details. It copies what txtInfoUI says now, after the
        // fade, and not what it said when SetCanvas was called.
        write(txtInfo, txtInfoAR, txtInfoUI ? txtInfoUI->text : "");
    } else if (type == UIType::Easy) {
        write(txtEasy, txtEasyAR, details);
        if (imgEasy) fadeTo(*imgEasy, 1, textFade).unscaled();
    } else if (txtSiryo) {
        txtSiryo->type(details);
    }
    // The default of 500 gives 0.5 s, so with the fade the pop-up can be closed about one second
    // after SetCanvas. Without the float, whole-number division would drop the fraction and make
    // it 0.
    co_await realSeconds(float(delay) / 1000);
    SetShown(true);
    // Raised after SetShown, because ItemGetInput switches its map on this event and a click that
    // follows must find isShown set.
    OnShow.raise();
}

void ItemGetUIManage::SetShown(bool isComplete) {
    isShown = isComplete;
    // The leading colons pick the free function, as Show alone would mean the routine of this
    // class.
    for (const auto& sign : nextSigns) ::Show(sign, isComplete);
}

void ItemGetUIManage::OnCloseButtonClick() {
    if (isShown) close();
}

// All of these start in the same call and none waits for another, so the sequence that is seen
// comes from the settings of each animation.
void EvidenceGetUIManager::AnimeStart() {
    const auto rectOf = [](const Ref<Image>& image) { return image ? &image->rectTransform() : nullptr; };
    getIconMove.Animate(rectOf(getIcon));
    getIconFade.Animate(getIcon);
    getEffectFade.Animate(getEffect);
    getEffectRotate.Animate(rectOf(getEffect));
    getBandScale.Animate(rectOf(getBand));
    getTextFade.Animate(OfLanguage(getText, getTextAR));
    getBackground.Animate(background);
}

#include "game/input/FooterIndicate.h"

#include "game/common/Show.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/options/Options.h"

using Vek::EventManager;

namespace {

bool blocksGameplay(const Vek::ActionList* list, const Vek::ActionListAsset* asset) {
    constexpr auto blocking = Vek::ActionListType::PauseGameplay;
    if (asset) return asset->actionListType == blocking;
    return list && list->actionListType == blocking;
}

}

void FooterIndicate::onStart() {
    ChooseBand(Vek::Options::GetLanguage());
    EventManager::OnBeginActionList.add(this, &FooterIndicate::OnBeginActionList);
    EventManager::OnEndActionList.add(this, &FooterIndicate::OnEndActionList);
    EventManager::OnChangeLanguage.add(this, &FooterIndicate::ChangeFont);
    EventManager::OnMenuTurnOn.add(this, &FooterIndicate::OnMenuTurnOn);
    InputSourceSeeker::OnInputSourceChanged.add(this, &FooterIndicate::OnInputSourceChanged);
    CurrentInputSourceChanged();
}

void FooterIndicate::ChooseBand(int langID) {
    const bool isFromRight = IsReadFromRight(langID);
    Show(_footerBand, !isFromRight);
    Show(_footerBandAR, isFromRight);
    _footerBandGroup = isFromRight ? _footerBandAR : _footerBand;
    _imagesGroup = isFromRight ? &_imagesAR : &_images;
}

void FooterIndicate::ChangeFont(int langID) {
    ChooseBand(langID);
    CurrentInputSourceChanged();
}

void FooterIndicate::CurrentInputSourceChanged() {
    const InputSourceType source = InputSourceSeeker::CurrentInputSource();
    const bool isShown = _actionState == ActionState::EndAction && source != pointer;
    Show(_footerBandGroup, isShown);
    if (isShown) ChangeImage(GlyphsOf(source));
}

void FooterIndicate::ChangeImage(const Sprites& sprites) const {
    ApplyTo(*_imagesGroup, sprites);
}

void FooterIndicate::Change(ActionState state) {
    _actionState = state;
    CurrentInputSourceChanged();
}

void FooterIndicate::OnBeginActionList(Vek::ActionList* list, Vek::ActionListAsset* asset, int /*startingIndex*/,
                                       bool /*isSkipping*/) {
    if (blocksGameplay(list, asset)) Change(ActionState::BeginAction);
}

/// Shows the guide again when the first list ends, even if others are still running.
void FooterIndicate::OnEndActionList(Vek::ActionList* list, Vek::ActionListAsset* asset, bool /*isSkipping*/) {
    if (blocksGameplay(list, asset)) Change(ActionState::EndAction);
}

void FooterIndicate::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == _menuName) Change(ActionState::EndAction);
}

void FooterIndicate::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (source != previous) CurrentInputSourceChanged();
}

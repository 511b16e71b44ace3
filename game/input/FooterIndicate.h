#pragma once
#include "game/input/ButtonGlyphs.h"

namespace Vek {
class ActionList;
class ActionListAsset;
class Menu;
}

/// The button guide at the bottom of a screen. It is visible only when playing with keys or a pad, and while no
/// list blocks the player's input.
class FooterIndicate : public ButtonGlyphs {
public:
    COMPONENT(FooterIndicate)
    INNER_ENUMERATION(ActionState, BeginAction, EndAction)

    FIELD(Images, _images);
    FIELD(Images, _imagesAR);  // for right-to-left languages
    FIELD(Engine::Ref<Engine::SceneObject>, _footerBand);
    FIELD(Engine::Ref<Engine::SceneObject>, _footerBandAR);
    FIELD(std::string, _menuName);  // when this menu turns on, the guide returns at once

    void CurrentInputSourceChanged();
    void ChangeFont(int langID);
    void ChangeImage(const Sprites& sprites) const;

    void onStart() override;

private:
    void OnBeginActionList(Vek::ActionList* list, Vek::ActionListAsset* asset, int startingIndex, bool isSkipping);
    void OnEndActionList(Vek::ActionList* list, Vek::ActionListAsset* asset, bool isSkipping);
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void ChooseBand(int langID);
    void Change(ActionState state);

    ActionState _actionState = ActionState::EndAction;
    // Those for the current language
    Engine::Ref<Engine::SceneObject> _footerBandGroup;
    const Images* _imagesGroup = &_images;
};

#pragma once
#include "game/input/ButtonGlyphs.h"

namespace Vek {
class ActionList;
class ActionListAsset;
class Menu;
}

/// A band at the foot of a screen that says which button does what. It is there for keys and pads alone, and goes
/// while a list keeps the player from playing.
class FooterIndicate : public ButtonGlyphs {
public:
    COMPONENT(FooterIndicate)
    INNER_ENUMERATION(ActionState, BeginAction, EndAction)

    FIELD(Images, _images);
    FIELD(Images, _imagesAR);  // on the band for languages that are read from the right
    FIELD(Engine::Ref<Engine::SceneObject>, _footerBand);
    FIELD(Engine::Ref<Engine::SceneObject>, _footerBandAR);
    FIELD(std::string, _menuName);  // whose turning on brings the band back at once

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
    // In use
    Engine::Ref<Engine::SceneObject> _footerBandGroup;
    const Images* _imagesGroup = &_images;
};

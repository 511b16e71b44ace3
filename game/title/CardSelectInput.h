#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/BaseInput.h"
#include "game/input/FooterIndicate.h"

/// The card with an episode's title. A tap turns it over. When it has grown and shows the title, the episode's list
/// runs. Until then, the options can be opened.
class CardSelectInput : public BaseInput {
public:
    COMPONENT(CardSelectInput)
    using Group = Engine::Ref<Engine::CanvasGroup>;

    FIELD(Engine::Ref<Engine::RectTransform>, card_select);  // the front, which slides in and then disappears
    FIELD(Group, card_select_CanvasGroup);                   // the back of the card
    FIELD(Group, text_CanvasGroup);                          // the title,
    FIELD(Group, text_CanvasGroupAR);                        // and for right-to-left languages
    FIELD(Group, text_wa_cg);                                // the number of the episode
    FIELD(Group, text_wa_cgAR);
    FIELD(Engine::Ref<Engine::Image>, episode_line);  // its material has an "_AlphaCutoffValue"
    FIELD(Engine::Ref<FooterIndicate>, footer);
    FIELD(Engine::Ref<Engine::Transform>, plane_transform);  // spins and grows
    FIELD(Engine::Ref<Vek::ActionList>, interaction);        // the episode's list
    FIELD(Group, option_cg);
    FIELD(Engine::Ref<Engine::Button>, option_button);
    FIELD(Engine::Ref<Vek::ActionListAsset>, optionActionList);

    bool IsPointerOverSpecificButton() const;

    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;

private:
    void ChooseTexts();
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    Engine::Routine ComeBack();
    bool CanOpenOptions() const;
    void OpenOptions();
    Engine::Routine Turn();
    void ShowTitle();

    Group wa_text_cg, title_text_cg;  // those for the current language
    std::vector<Engine::Listening> listenings;
    bool IsStart = false;   // the card is turning
    bool isOnMenu = false;  // the options are open
};

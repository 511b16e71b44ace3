#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/documents/DocInput.h"
#include "game/documents/DocPhoto.h"

/// Moves between the photos of people.
class DocDiagramInput : public Engine::Component, public IDocInput {
public:
    COMPONENT(DocDiagramInput)
    FIELD(Engine::Ref<Engine::Button>, _CloseButton);
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, _firstSelectables);  // one per episode
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _writeButtons);          // one per episode
    FIELD(Engine::Ref<Engine::Button>, _closeDetailButton);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _derailCanvasGroup);  // of the sheet with details

    void VerticalUp() override { Move(&Engine::Navigation::up, {0, 1}); }
    void VerticalDown() override { Move(&Engine::Navigation::down, {0, -1}); }
    void HorizontalRight() override { Move(&Engine::Navigation::right, {1, 0}); }
    void HorizontalLeft() override { Move(&Engine::Navigation::left, {-1, 0}); }
    void Submit() override;
    void Cancel() override;
    bool IsAtFirstStep() const override { return !isSheetOpen(); }
    void Write() override;
    void InitializeInput() override;

    void onEnabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void Move(DocPhoto::Way way, Engine::Vector2 direction);
    void CloseDetail();
    bool isSheetOpen() const;
    Engine::Selectable* FirstPerson() const;

    Engine::Ref<Engine::Selectable> currentButton;
};

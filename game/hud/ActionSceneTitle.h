#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {

class ActionSceneTitle final : public Action, public ITranslatable {
public:
    ACTION(ActionSceneTitle, Scene, "Title View", "Shows the name of a scene for three seconds.")
    FIELD(std::string, sceneTitle);
    FIELD(int, lineID, -1);

    float Run() override;
    void Skip() override;
    void CutOff() override {
        if (isRunning) Skip();
    }

    std::string GetTranslatableString(int /*index*/) const override { return sceneTitle; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Speech; }
};

}

#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/ITranslatable.h"

namespace Engine {
class Texture;
}

namespace Vek {

// Each type has the same number as its filter.
ENUMERATION(ObjectiveStateType, Active = 1, Complete, Fail)
ENUMERATION(ObjectiveDisplayType, All, ActiveOnly, CompleteOnly, FailedOnly)

/// A state of an objective. Text 0 is its label, text 1 its description.
class ObjectiveState : public ITranslatable {
public:
    FIELD(int, ID);
    FIELD(std::string, label);
    FIELD(int, labelLineID, -1);
    FIELD(std::string, description);
    FIELD(int, descriptionLineID, -1);
    FIELD(ObjectiveStateType, stateType, ObjectiveStateType::Active);

    ObjectiveState() = default;
    ObjectiveState(int _ID, std::string _label, ObjectiveStateType _stateType);
    explicit ObjectiveState(const std::vector<int>& idArray);

    const std::string& Label();  // sets the label to "(Untitled)" if it is empty
    std::string GetLabel(int languageNumber = 0);
    std::string GetDescription(int languageNumber = 0) const;
    bool DisplayTypeMatches(ObjectiveDisplayType displayType) const;

    std::string GetTranslatableString(int index) const override { return index == 0 ? label : description; }
    int GetTranslationID(int index) const override { return index == 0 ? labelLineID : descriptionLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Objective; }
};

/// An objective for the player. Text 0 is its title, text 1 its description.
class Objective : public ITranslatable {
public:
    FIELD(int, ID);
    FIELD(std::string, title);
    FIELD(int, titleLineID, -1);
    FIELD(std::string, description);
    FIELD(int, descriptionLineID, -1);
    FIELD(bool, perPlayer);  // each player has their own state, if players can be switched
    FIELD(Engine::Ref<Engine::Texture>, texture);
    FIELD(std::vector<ObjectiveState>, states, {0, "Started", ObjectiveStateType::Active},
          {1, "Completed", ObjectiveStateType::Complete});
    FIELD(bool, lockStateWhenComplete, true);
    FIELD(bool, lockStateWhenFail, true);

    Objective() = default;
    explicit Objective(const std::vector<int>& idArray);

    const std::string& Title();  // sets the title to "(Untitled)" if it is empty
    std::string GetTitle(int languageNumber = 0);
    std::string GetDescription(int languageNumber = 0) const;
    int NumStates() const { return int(states.size()); }
    ObjectiveState* GetState(int stateID);

    std::string GetTranslatableString(int index) const override { return index == 0 ? title : description; }
    int GetTranslationID(int index) const override { return index == 0 ? titleLineID : descriptionLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Objective; }
};

}

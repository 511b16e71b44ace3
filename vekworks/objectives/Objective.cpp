/*
 * Gives objectives and their states their ids, display texts and lookups. Texts are passed with
 * their line ID and language to RuntimeLanguages; titles and labels first go through a helper that
 * fills in a placeholder if they are empty. Descriptions have no placeholder.
 */
#include "vekworks/objectives/Objective.h"

#include "vekworks/core/Ids.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

// Writes the placeholder into the field itself, so the getters that use it can't be const.
const std::string& named(std::string& name) {
    if (name.empty()) name = "(Untitled)";
    return name;
}

std::string translated(const std::string& text, int lineID, int language) {
    return RuntimeLanguages::Translated(text, lineID, language, Vek_TextType::Objective);
}

}

// ---- States

ObjectiveState::ObjectiveState(int _ID, std::string _label, ObjectiveStateType _stateType) {
    ID = _ID;
    label = std::move(_label);
    stateType = _stateType;
}

// Takes the ids already in use, so that the new one can be chosen with regard to them.
ObjectiveState::ObjectiveState(const std::vector<int>& idArray) {
    ID = newID(idArray);
}

const std::string& ObjectiveState::Label() {
    return named(label);
}

std::string ObjectiveState::GetLabel(int languageNumber) {
    return translated(Label(), labelLineID, languageNumber);
}

std::string ObjectiveState::GetDescription(int languageNumber) const {
    return translated(description, descriptionLineID, languageNumber);
}

bool ObjectiveState::DisplayTypeMatches(ObjectiveDisplayType displayType) const {
    switch (displayType) {
        case ObjectiveDisplayType::All:
            return true;
        case ObjectiveDisplayType::ActiveOnly:
            return stateType == ObjectiveStateType::Active;
        case ObjectiveDisplayType::CompleteOnly:
            return stateType == ObjectiveStateType::Complete;
        case ObjectiveDisplayType::FailedOnly:
            return stateType == ObjectiveStateType::Fail;
    }
    // Only reached with a number outside the enumeration.
    return false;
}

// ---- Objectives

Objective::Objective(const std::vector<int>& idArray) {
    ID = newID(idArray);
}

const std::string& Objective::Title() {
    return named(title);
}

std::string Objective::GetTitle(int languageNumber) {
    return translated(Title(), titleLineID, languageNumber);
}

std::string Objective::GetDescription(int languageNumber) const {
    return translated(description, descriptionLineID, languageNumber);
}

// Points into the list of states, so adding or removing states can invalidate it. Callers must
// check for null.
ObjectiveState* Objective::GetState(int stateID) {
    return firstWith(states, stateID, &ObjectiveState::ID);
}

}

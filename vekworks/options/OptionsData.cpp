/*
 * Builds a profile's options from an ID, from given values or from another profile, and converts
 * the list of previous saves between numbers and text.
 */
#include "vekworks/options/OptionsData.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"

namespace Vek {

OptionsData::OptionsData(int ID) {
    this->ID = ID;
    // IDs count from 0 and labels from 1, so ID 0 becomes "Profile 1".
    label = "Profile " + std::to_string(ID + 1);
}

OptionsData::OptionsData(int language, int voiceLanguage, bool showSubtitles, float sfxVolume, float musicVolume,
                         float speechVolume, int ID)
    : OptionsData(ID) {
    this->language = language;
    this->voiceLanguage = voiceLanguage;
    this->showSubtitles = showSubtitles;
    this->sfxVolume = sfxVolume;
    this->musicVolume = musicVolume;
    this->speechVolume = speechVolume;
}

// The label comes from the new ID. The last and previous save IDs aren't copied and start at -1
// and empty.
OptionsData::OptionsData(const OptionsData& source, int ID)
    : OptionsData(source.language, source.voiceLanguage, source.showSubtitles, source.sfxVolume, source.musicVolume,
                  source.speechVolume, ID) {
    linkedVariables = source.linkedVariables;
    saveFileNames = source.saveFileNames;
}

std::vector<int> OptionsData::GetPreviousSaveIDs() const {
    std::vector<int> saveIDs;
    // Pieces that aren't numbers are skipped, so "4;x;7" gives 4 and 7.
    for (const std::string_view piece : Engine::split(previousSaveIDs, ';'))
        if (const auto saveID = Engine::numberOfText<int>(piece)) saveIDs.push_back(*saveID);
    return saveIDs;
}

void OptionsData::SetPreviousSaveIDs(const std::vector<int>& saveIDs) {
    previousSaveIDs = Engine::joined(saveIDs, ";", Engine::textOfNumber<int>);
}

}

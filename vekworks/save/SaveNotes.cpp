#include "vekworks/save/SaveNotes.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Time.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/objectives/ObjectiveInstance.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/OldLabel.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

namespace {

/// A token, which is translated when it is displayed.
std::string inAnyLanguage(const std::string& text, int lineID) {
    return lineID < 0 ? text : "[line:" + std::to_string(lineID) + "]";
}

/// Without anything in <> or {}.
std::string withoutTags(std::string text) {
    for (size_t tag = 0; (tag = text.find_first_of("<{", tag)) != text.npos;) {
        const size_t end = text.find(text[tag] == '<' ? '>' : '}', tag);
        if (end == text.npos) break;
        text.erase(tag, end - tag + 1);
    }
    return text;
}

std::string titleOf(const Objective& objective) {
    return inAnyLanguage(objective.title, objective.titleLineID);
}

/// The first one that is being pursued, or else the last one that was.
const Objective* presentObjective() {
    const RuntimeObjectives& all = KickStarter::runtimeObjectives();
    const auto pursued = all.GetObjectives(ObjectiveStateType::Active);
    if (!pursued.empty()) return pursued.front()->Objective();
    const auto complete = all.GetObjectives(ObjectiveStateType::Complete);
    return complete.empty() ? nullptr : complete.back()->Objective();
}

}

/// The place is the scene's attribute "Place", which can be the title of an objective.
SaveNote SaveNotes::make() {
    SaveNote note;
    note.time = Engine::Time::utcTicks();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (const GVar* variable = GlobalVariables::GetVariable(settings.saveProgressVariable))
        note.progress = withoutTags(variable->TextValue());
    const SceneSettings* scene = KickStarter::sceneSettings();
    const InvVar* place = scene ? firstWith(scene->attributes, "Place", &InvVar::label) : nullptr;
    if (!place) return note;
    note.place = inAnyLanguage(place->textVal, place->textValLineID);
    const Objective* objective = presentObjective();
    if (!objective || titleOf(*objective) == note.place) return note;
    const auto& objectives = KickStarter::inventoryManager().objectives;
    const bool isOfLaterObjective = std::ranges::find(objectives, note.place, titleOf) != objectives.end();
    if (isOfLaterObjective)
        note.progress.clear();  // it tells what was found for the present one
    else
        note.objective = titleOf(*objective);
    return note;
}

bool SaveNotes::isOf(const Objective& objective, const SaveFile& saveFile) {
    if (!saveFile.note) return false;
    const std::string title = titleOf(objective);
    const auto& pictures = KickStarter::settingsManager().savePictures;
    if (const SavePicture* own = firstWith(pictures, saveFile.saveID, &SavePicture::saveID))
        return own->label == title;
    return saveFile.note->place == title || saveFile.note->objective == title;
}

std::string SaveNotes::progressOf(const Objective& objective) {
    const SaveNote* newest = nullptr;
    for (const SaveFile& file : KickStarter::saveSystem().foundSaveFiles)
        if (isOf(objective, file) && !file.note->progress.empty() && (!newest || file.note->time > newest->time))
            newest = &*file.note;
    return newest ? newest->progress : "";
}

void SaveNotes::complete(const Objective& objective,
                         const std::function<std::string(const InvCollection& held)>& progress) {
    std::vector<SaveFile>& files = KickStarter::saveSystem().foundSaveFiles;
    bool isChanged = false;
    for (SaveFile& file : files) {
        if (!isOf(objective, file) || !file.note->progress.empty()) continue;
        const auto held = SaveSystem::HeldIn(file);
        if (!held) continue;
        file.note->progress = progress(*held);
        isChanged = true;
    }
    if (isChanged) Options::UpdateSaveLabels(files);
}

// ---- In the preferences

namespace {

std::string key() {
    return "Vek_SaveNotes_" + std::to_string(Options::GetActiveProfileID());
}

}

void SaveNotes::assign(std::vector<SaveFile>& files) {
    const std::string stored = Engine::Preferences::text(key());
    for (const std::string_view record : Engine::split(stored, '|')) {
        const auto fields = Engine::split(record, ':');
        if (fields.size() != 6) continue;
        const auto text = [&](size_t i) { return AdvGame::PrepareStringForLoading(std::string(fields[i])); };
        SaveFile* file = firstWith(files, Engine::numberOfText<int>(fields[0]).value_or(-1), &SaveFile::saveID);
        if (file && file->label == text(1))
            file->note = SaveNote{text(2), text(3), text(4), Engine::numberOfText<int64_t>(fields[5]).value_or(0)};
    }
    for (SaveFile& file : files)
        if (!file.note) file.note = noteInLabel(file);
}

void SaveNotes::store(const std::vector<SaveFile>& files) {
    std::string all;
    for (const SaveFile& file : files) {
        if (!file.note) continue;
        all += (all.empty() ? "" : "|") + std::to_string(file.saveID) + ":";
        for (const std::string& text : {file.label, file.note->place, file.note->objective, file.note->progress})
            all += AdvGame::PrepareStringForSaving(text) + ":";
        all += std::to_string(file.note->time);
    }
    Engine::Preferences::set(key(), all);
}

}

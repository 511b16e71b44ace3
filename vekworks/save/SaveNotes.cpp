/*
 * Makes the notes that tell where a save was made, for which objective and how far the player had
 * got, and keeps them apart from the saves themselves. A new note comes from the scene and the
 * objectives. It is stored with the save's label in one text for each profile, and assign() gives
 * it back to the list of saves as long as the label matches. Copied saves use of() and set()
 * instead, which work on profile 0 alone. Titles that have a line ID stay tokens throughout, so
 * comparing them doesn't depend on the language.
 */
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
    // With ID 12 the result is "[line:12]", with a negative ID it is the plain text.
    return lineID < 0 ? text : "[line:" + std::to_string(lineID) + "]";
}

/// Without anything in <> or {}.
std::string withoutTags(std::string text) {
    // The position isn't advanced after a tag was erased, as the next one may now begin right
    // there: "<b>2</b>/5" becomes "2</b>/5" and then "2/5".
    for (size_t tag = 0; (tag = text.find_first_of("<{", tag)) != text.npos;) {
        const size_t end = text.find(text[tag] == '<' ? '>' : '}', tag);
        // An opening sign that isn't closed stays in the text, with all that follows it.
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
    // Without a place the note still has the time and the progress, and SaveSummary falls back to
    // the save's name as the title.
    if (!place) return note;
    note.place = inAnyLanguage(place->textVal, place->textValLineID);
    const Objective* objective = presentObjective();
    // An objective that is called like the place would be told twice.
    if (!objective || titleOf(*objective) == note.place) return note;
    const auto& objectives = KickStarter::inventoryManager().objectives;
    // The place isn't the present objective's title here, so finding it among the others means
    // that it belongs to one of those. `complete` can fill in the emptied progress afterwards.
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
    // A picture set up for this very save decides alone. The note's place and objective aren't
    // compared then, just as SaveSummary shows the picture's label instead of them.
    if (const SavePicture* own = firstWith(pictures, saveFile.saveID, &SavePicture::saveID))
        return own->label == title;
    return saveFile.note->place == title || saveFile.note->objective == title;
}

void SaveNotes::complete(const Objective& objective,
                         const std::function<std::string(const InvCollection& held)>& progress) {
    std::vector<SaveFile>& files = KickStarter::saveSystem().foundSaveFiles;
    bool isChanged = false;
    for (SaveFile& file : files) {
        // Checked first, as HeldIn reads the save's file. A progress that is there already isn't
        // replaced.
        if (!isOf(objective, file) || !file.note->progress.empty()) continue;
        const auto held = SaveSystem::HeldIn(file);
        // A save that can't be read stays without progress and is tried again at the next call.
        if (!held) continue;
        file.note->progress = progress(*held);
        isChanged = true;
    }
    // Once for the whole list, after the notes have been filled in.
    if (isChanged) Options::UpdateSaveLabels(files);
}

// ---- In the preferences

std::string SaveNotes::textOf(const SaveNote& note) {
    // "Hall", no objective, "2/5" and the time 7 give "Hall::2/5:7". An empty part keeps its
    // colon, as noteOf tells the parts by their position and wants exactly four.
    // PrepareStringForSaving has to leave no ":" or "|" in a part, or the text would be split in
    // the wrong places.
    std::string text;
    for (const std::string& part : {note.place, note.objective, note.progress})
        text += AdvGame::PrepareStringForSaving(part) + ":";
    return text + std::to_string(note.time);
}

std::optional<SaveNote> SaveNotes::noteOf(std::string_view text) {
    const auto fields = Engine::split(text, ':');
    if (fields.size() != 4) return std::nullopt;
    const auto part = [&](size_t i) { return AdvGame::PrepareStringForLoading(std::string(fields[i])); };
    // A time that isn't a number becomes 0, for which SaveSummary shows no date.
    return SaveNote{part(0), part(1), part(2), Engine::numberOfText<int64_t>(fields[3]).value_or(0)};
}

namespace {

/// "3:label:" and the note. Without a label, it belongs to the save whatever that is called.
struct Record {
    int saveID;
    std::string label;
    SaveNote note;
};

std::string keyOf(int profileID) {
    return "Vek_SaveNotes_" + std::to_string(profileID);
}

std::vector<Record> recordsOf(int profileID) {
    std::vector<Record> records;
    // The loop works with views into this text, so it has to outlive them.
    const std::string stored = Engine::Preferences::text(keyOf(profileID));
    for (const std::string_view text : Engine::split(stored, '|')) {
        const auto fields = Engine::split(text, ':');
        // The save's ID, its label and the four fields of the note. Anything else is skipped, also
        // an empty text when nothing has been stored yet.
        if (fields.size() != 6) continue;
        // The note is the rest from the third field on, colons included. The subtraction needs
        // fields that are views into `text`, not copies. Of six fields four are left for noteOf,
        // so its result can be used without a check.
        const auto note = SaveNotes::noteOf(text.substr(size_t(fields[2].data() - text.data())));
        records.push_back({Engine::numberOfText<int>(fields[0]).value_or(-1),
                           AdvGame::PrepareStringForLoading(std::string(fields[1])), *note});
    }
    return records;
}

// Replaces the profile's whole list, so callers pass all records that are to stay.
void write(int profileID, const std::vector<Record>& records) {
    Engine::Preferences::set(keyOf(profileID), Engine::joined(records, "|", [](const Record& one) {
                                 return std::to_string(one.saveID) + ":" +
                                        AdvGame::PrepareStringForSaving(one.label) + ":" +
                                        SaveNotes::textOf(one.note);
                             }));
}

}

void SaveNotes::assign(std::vector<SaveFile>& files) {
    // Stored notes go first, and noteInLabel is asked just for saves that have none after that. A
    // record with another label than the save's is passed over, as the slot may have been used
    // again since.
    for (const Record& record : recordsOf(Options::GetActiveProfileID())) {
        SaveFile* file = firstWith(files, record.saveID, &SaveFile::saveID);
        if (file && (record.label.empty() || record.label == file->label)) file->note = record.note;
    }
    for (SaveFile& file : files)
        if (!file.note) file.note = noteInLabel(file);
}

void SaveNotes::store(const std::vector<SaveFile>& files) {
    std::vector<Record> records;
    // The label is stored along because assign() compares it.
    for (const SaveFile& file : files)
        if (file.note) records.push_back({file.saveID, file.label, *file.note});
    write(Options::GetActiveProfileID(), records);
}

std::optional<SaveNote> SaveNotes::of(int saveID) {
    const auto records = recordsOf(0);
    const Record* record = firstWith(records, saveID, &Record::saveID);
    return record ? std::optional(record->note) : std::nullopt;
}

void SaveNotes::set(int saveID, const SaveNote& note) {
    std::vector<Record> records = recordsOf(0);
    // There is one record for each ID, so the former one goes, whatever its label was. The empty
    // label of the new one makes assign() accept it under any label.
    std::erase_if(records, [&](const Record& record) { return record.saveID == saveID; });
    records.push_back({saveID, "", note});
    write(0, records);
}

}

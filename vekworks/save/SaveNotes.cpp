#include "vekworks/save/SaveNotes.h"

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Preferences.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Ids.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/OldLabel.h"
#include "vekworks/save/files/SaveFile.h"

namespace Vek {

namespace {

std::string key() {
    return "Vek_SaveNotes_" + std::to_string(Options::GetActiveProfileID());
}

}

void SaveNotes::Assign(std::vector<SaveFile>& files) {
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
        if (!file.note) file.note = NoteInLabel(file);
}

void SaveNotes::Store(const std::vector<SaveFile>& files) {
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

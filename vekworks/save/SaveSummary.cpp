/*
 * Builds the texts and the picture that lists show for a save, from its note, its label and the
 * settings' pictures. Tokens are translated when the summary is made, so it fits the language of
 * that moment. `In` then folds the texts into as many labels as a list has.
 */
#include "vekworks/save/SaveSummary.h"

#include <algorithm>
#include <utility>

#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

std::string nameOf(const SaveFile& file) {
    if (file.IsAutoSave()) return SaveSystem::AutosaveLabel();
    // The game's own slots lie between the player's.
    constexpr int ownSlots = SaveFile::lastRescueSlot - SaveFile::firstRescueSlot + 1;
    // Slots above the game's own are numbered as if those didn't exist. If the own slots were 10
    // to 12, ID 13 would be called 10.
    const int number = file.saveID > SaveFile::lastRescueSlot ? file.saveID - ownSlots : file.saveID;
    return SaveSystem::SaveLabel() + " " + std::to_string(number);
}

/// In languages that are read from the right, the star comes first there, too.
std::string withStar(const std::string& progress) {
    const bool isFromRight = KickStarter::runtimeLanguages().LanguageReadsRightToLeft(Options::GetLanguage());
    return progress.empty() ? "" : (isFromRight ? "\u200F\u2605 " : "\u2605 ") + progress;
}

}

SaveSummary::SaveSummary(std::string title, Engine::Sprite* picture) : title(std::move(title)), picture(picture) {}

SaveSummary::SaveSummary(const SaveFile& file) {
    const std::vector<SavePicture>& pictures = KickStarter::settingsManager().savePictures;
    std::string place = file.label;
    if (file.note) {
        const SavePicture* own = firstWith(pictures, file.saveID, &SavePicture::saveID);
        // A picture for this very save replaces place and objective with its label, and the usual
        // name with its own.
        place = own ? own->label : file.note->place;
        if (!own && !file.note->objective.empty()) place += " \u00B7 " + file.note->objective;
        name = own ? AdvGame::ConvertTokens(own->name) : nameOf(file);
        progress = withStar(file.note->progress);
        if (file.note->time) date = SaveFileHandler_Mobile::DateText(Engine::Date::local(file.note->time));
    }
    // Without a place the name moves up to the title, so that it isn't shown twice. `place` stays
    // untranslated for the comparison below.
    title = place.empty() ? std::exchange(name, "") : AdvGame::ConvertTokens(place);
    const SavePicture* longest = nullptr;  // a hallway isn't the hall
    // Compares just the start, as an objective may follow the place.
    for (const SavePicture& one : pictures)
        if (place.starts_with(one.label) && (!longest || one.label.size() > longest->label.size())) longest = &one;
    if (longest) picture = longest->picture;
}

SaveSummary SaveSummary::In(size_t labels) const {
    SaveSummary fitted = *this;
    // With two labels this is the name, which becomes "Save 3  ★ 2/5 (12/31/2026 1:05 AM)". With
    // three, the date keeps its own label.
    std::string& last = labels < 2 || name.empty() ? fitted.title : fitted.name;
    if (labels < 2 && !name.empty()) last += "\n" + std::exchange(fitted.name, "");
    if (labels < 4 && !progress.empty()) last += "  " + std::exchange(fitted.progress, "");
    if (labels < 3 && !date.empty()) last += " (" + std::exchange(fitted.date, "") + ")";
    return fitted;
}

}

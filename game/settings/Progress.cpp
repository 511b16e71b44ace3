/*
 * Merges two settings files, given as text, into one. Join reads both, takes the higher number for
 * each counted entry, unites the libraries and writes the result as text again. Entries that are
 * not counted stay as they are in the first file.
 */
#include "game/settings/Progress.h"

#include "engine/core/Numbers.h"
#include "game/settings/SettingManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GVar.h"

using namespace Vek;

namespace {

using Settings = SettingManager::GVarSaveWrapper;

std::string valueOf(const Settings& settings, const std::string& key) {
    const auto* entry = firstWith(settings.data, key, &SettingManager::GVarKeyValue::key);
    return entry ? entry->value : "";
}

// Flags are stored as "True", which counts as 1, so they compare like numbers. A missing or
// unreadable value is 0 and never beats a positive one.
int64_t numberOf(const Settings& settings, const std::string& key) {
    const std::string value = valueOf(settings, key);
    return value == "True" ? 1 : Engine::numberOfText<int64_t>(value).value_or(0);
}

void setValue(Settings& settings, const std::string& key, const std::string& value) {
    if (auto* entry = firstWith(settings.data, key, &SettingManager::GVarKeyValue::key))
        entry->value = value;
    else
        settings.data.insert(settings.data.begin(), {key, value});  // the library stays last
}

/// The entries of which the higher number counts.
std::vector<std::string> countedKeys() {
    std::vector<std::string> keys{Progress::resetKey};
    for (const GVar& variable : KickStarter::variablesManager().vars)
        for (const char* label : Progress::labels)
            if (variable.label == label) keys.push_back(std::to_string(variable.id));
    return keys;
}

}

std::string Progress::Join(const std::string& text, const std::string& older) {
    const auto settings = Serializer::DeserializeObject<Settings>(text);
    const auto others = Serializer::DeserializeObject<Settings>(older);
    // If either text can't be read, the first is returned untouched. The same goes for a later
    // reset in the first, since the other's progress dates from before it.
    if (!settings || !others || numberOf(*settings, resetKey) > numberOf(*others, resetKey)) return text;
    Settings joined = *settings;
    // With 3 chapters over here and 5 there, the other's text "5" is taken. Equal values change
    // nothing.
    for (const std::string& key : countedKeys())
        if (numberOf(*others, key) > numberOf(joined, key)) setValue(joined, key, valueOf(*others, key));
    LibraryData library = LibraryData::Parse(valueOf(joined, libraryKey));
    library.Add(LibraryData::Parse(valueOf(*others, libraryKey)));
    setValue(joined, libraryKey, library.text());
    const std::string result = Serializer::SerializeObject(joined, true);
    // Both sides are serialized the same way, so a mere difference in formatting doesn't count as
    // a change and the caller gets its own text back.
    return result == Serializer::SerializeObject(*settings, true) ? text : result;
}

/*
 * Finds the wording of a text in a given language by its line ID. Language 0 is the original, and
 * the text for language n is entry n - 1 of a line's translations. OnInitPersistentEngine fetches
 * the languages and LoadAssetBundle sets `lines`; until both have run, lookups mostly return the
 * original or an empty text without a warning. Translated adds a check of the text type to
 * GetTranslation, Told also replaces tokens, and Retold rewords a text that has already been
 * shown. The IDs of lines that may be spoken only once are kept here and saved with the game.
 * Imported tables are written into the speech manager's own lines.
 */
#include "vekworks/speech/RuntimeLanguages.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/text/TextLayout.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/CSVReader.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/ITranslatable.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/records/MainData.h"

namespace Vek {

// ---- Loading

void RuntimeLanguages::onEnabled() {
    hear(EventManager::OnChangeLanguage, &RuntimeLanguages::OnChangeLanguage);
}

void RuntimeLanguages::OnChangeLanguage(int language) {
    // An index outside the list is ignored, and the text layout keeps the code it had.
    if (language >= 0 && size_t(language) < languages.size())
        Engine::TextLanguage::set(languages[size_t(language)].code);
}

void RuntimeLanguages::OnInitPersistentEngine() {
    spokenOnceSpeechLineIDs.clear();
    TransferFromManager();
    // An empty list must return here, because the repair below accesses the first language.
    if (languages.empty() || GetNumEnabledLanguages() > 0) return;
    VekDebug::LogWarning("At least one language must be enabled - enabling the original");
    languages[0].isDisabled = false;
}

void RuntimeLanguages::TransferFromManager() {
    SpeechManager& manager = KickStarter::speechManager();
    manager.Upgrade();
    languages = manager.Languages();
}

void RuntimeLanguages::LoadAssetBundle(int language) {
    // Set whatever the kind of files, since HasLines depends on it. Only the loading below is
    // limited to ByAssetBundle.
    lines = &KickStarter::speechManager();
    if (lines->referenceSpeechFiles != ReferenceSpeechFiles::ByAssetBundle) return;
    // Stops a load that is still running for an earlier language, so that only the latest one
    // continues.
    stopAllRoutines();
    startRoutine(LoadBundles(language));
}

/// The language changes before the lines are loaded and again afterwards, so missing lines are no error until then.
bool RuntimeLanguages::HasLines() const {
    // Also false if the speech manager has been exchanged since, until LoadAssetBundle is called
    // again.
    return lines == &KickStarter::speechManager();
}

// Null has three causes: no lines have been set yet, the ID is unknown, or the line's text type
// isn't translatable. Callers that need to tell them apart must ask HasLines or the speech
// manager.
SpeechLine* RuntimeLanguages::FindLine(int lineID) const {
    SpeechLine* line = lines ? lines->GetLine(lineID) : nullptr;
    return line && lines->IsTextTypeTranslatable(line->textType) ? line : nullptr;
}

// ---- Texts

namespace {

void noSuchTranslation() {
    VekDebug::LogWarning("A translation is being requested that does not exist!");
}

}

/// Only logged once: while a game is being written in one language, this applies to nearly every text.
void RuntimeLanguages::LogNotAdded(const std::string& text) {
    if (std::exchange(hasToldOfMissing, true)) return;
    VekDebug::Log("Cannot find translation for '" + text +
                  "' because the text has not been added to the Speech Manager.");
}

/// For languages other than the original. "" if the line has no entry for the language at all.
std::string RuntimeLanguages::TranslationOf(const SpeechLine& line, const std::string& originalText,
                                            int language) const {
    const std::vector<std::string>& translations = line.translationText;
    // `language` must be at least 1. With two translations, languages 1 and 2 pass and 3 ends
    // here.
    if (size_t(language) > translations.size()) {
        noSuchTranslation();
        return "";
    }
    if (!translations[language - 1].empty()) return translations[language - 1];
    const int fallback = size_t(language) < languages.size() ? languages[language].fallbackLanguageIndex : 0;
    const bool isLanguage = fallback > 0 && size_t(fallback) < languages.size();
    // An empty translation is replaced by that of the fallback language. If language 3 is empty
    // and falls back to 1, entry 0 is returned; a fallback of 0 gives the original. The fallback's
    // own fallback isn't followed.
    return isLanguage && size_t(fallback) <= translations.size() ? translations[fallback - 1] : originalText;
}

std::string RuntimeLanguages::GetTranslation(const std::string& originalText, int lineID, int language) {
    if (originalText.empty()) return originalText;
    if (language == 0) {
        // Nothing needs translating here, but an ID that leads to no line is reported even while
        // the game runs in its original language.
        if (lineID >= 0 && HasLines() && !FindLine(lineID))
            VekDebug::LogWarning("The speech manager has no line " + std::to_string(lineID) + ", which \"" +
                                 originalText + "\" names");
        return originalText;
    }
    if (language < 0 || lineID == -1) {
        LogNotAdded(originalText);
        return originalText;
    }
    // Remembered before the search, so it is also set for an ID that isn't found, but not for
    // requests in the original language.
    lastLineID = lineID;
    if (const SpeechLine* line = FindLine(lineID)) return TranslationOf(*line, originalText, language);
    if (!HasLines()) return originalText;
    if (KickStarter::settingsManager().showDebugLogs == ShowDebugLogs::Never) return originalText;
    const std::string id = std::to_string(lineID);
    // FindLine has failed, so if GetLine does find the line, its text type is what excludes it.
    // Otherwise the ID is unknown.
    VekDebug::LogWarning(KickStarter::speechManager().GetLine(lineID)
                             ? "Cannot find translation for '" + originalText + "' (line ID = " + id + ")"
                             : "Cannot find translation for '" + originalText + "' because it's Line ID (" + id +
                                   ") was not found in the Speech Manager.");
    return originalText;
}

std::string RuntimeLanguages::GetTranslation(const std::string& originalText, int lineID, int language,
                                             Vek_TextType textType) {
    // Checked first, so that types excluded from translation cause no warnings about missing
    // lines.
    if (!KickStarter::speechManager().IsTextTypeTranslatable(textType)) return originalText;
    return GetTranslation(originalText, lineID, language);
}

std::string RuntimeLanguages::Translated(const std::string& originalText, int lineID, int language,
                                         Vek_TextType textType) {
    return KickStarter::runtimeLanguages().GetTranslation(originalText, lineID, language, textType);
}

std::string RuntimeLanguages::Told(const std::string& originalText, int lineID, int language,
                                   Vek_TextType textType) {
    // Tokens are replaced after translating, because the stored translations contain tokens of
    // their own.
    return AdvGame::ConvertTokens(Translated(originalText, lineID, language, textType), language);
}

// Rewords a text that is already on display. The language it was shown in isn't known, so each is
// tried as the source: with two translations, `from` runs through 0, 1 and 2, and the first match
// that TranslateShown reports supplies the result. If none matches, or the new wording has no '[',
// the tokens are converted afresh.
std::string RuntimeLanguages::Retold(const std::string& told, const std::string& originalText, int lineID,
                                     int language, Vek_TextType textType) {
    const auto wording = [&](int one) {
        return one ? Translated(originalText, lineID, one, textType) : originalText;
    };
    const std::string to = wording(language);
    const int translations = int(KickStarter::runtimeLanguages().GetTranslations(lineID).size());
    for (int from = 0; to.find('[') != to.npos && from <= translations; ++from)
        if (auto same = AdvGame::TranslateShown(told, wording(from), from, to, language)) return *same;
    return AdvGame::ConvertTokens(to, language);
}

// Without an original text to fall back on, failures give an empty string, silently if the lines
// haven't been loaded yet.
std::string RuntimeLanguages::GetTranslation(int lineID) {
    if (lineID < 0 || !HasLines()) return "";
    if (const SpeechLine* line = FindLine(lineID))
        return GetTranslation(line->text, lineID, Options::GetLanguage());
    VekDebug::LogWarning("No translation for line ID " + std::to_string(lineID) + " could be found");
    return "";
}

// The type given by the translatable isn't asked for; only that of the speech line counts, through
// FindLine.
std::string RuntimeLanguages::GetTranslatableText(const ITranslatable& translatable, int index) {
    return GetTranslation(translatable.GetTranslatableString(index), translatable.GetTranslationID(index),
                          Options::GetLanguage());
}

// Differs from GetTranslation(int) in taking the translation directly, which leaves lastLineID
// unchanged.
std::string RuntimeLanguages::GetCurrentLanguageText(int lineID) {
    const int language = Options::GetLanguage();
    if (language < 0 || lineID < 0 || !HasLines()) return "";
    const SpeechLine* line = FindLine(lineID);
    if (!line) {
        VekDebug::LogWarning("Cannot find translation for line ID " + std::to_string(lineID) +
                             " because it was not found in the Speech Manager.");
        return "";
    }
    return language == 0 ? line->text : TranslationOf(*line, line->text, language);
}

// The original isn't included: element 0 belongs to language 1.
std::vector<std::string> RuntimeLanguages::GetTranslations(int lineID) const {
    const SpeechLine* line = lineID == -1 ? nullptr : FindLine(lineID);
    return line ? line->translationText : std::vector<std::string>();
}

// Null for the original language too, where there is no translation to look up. The result points
// to the speech manager's own line, so changes to it affect later lookups.
SpeechLine* RuntimeLanguages::GetSpeechLine(const std::string& originalText, int lineID, int language,
                                            Vek_TextType textType) {
    if (language == 0 || originalText.empty() || !KickStarter::speechManager().IsTextTypeTranslatable(textType))
        return nullptr;
    if (language < 0 || lineID == -1) {
        LogNotAdded(originalText);
        return nullptr;
    }
    return FindLine(lineID);
}

void RuntimeLanguages::UpdateRuntimeTranslation(int lineID, int languageIndex, const std::string& translationText) {
    if (languageIndex <= 0) {
        VekDebug::LogWarning("The language index must be greater than zero.");
        return;
    }
    SpeechLine* line = FindLine(lineID);
    if (!line) return;
    std::vector<std::string>& translations = line->translationText;
    const size_t place = languageIndex - 1;
    // A line can have translations for only some of the languages.
    if (place >= translations.size() && place + 1 < languages.size()) translations.resize(place + 1);
    // With three languages including the original, language 2 has place 1, and a line with a
    // single translation is extended to two. Language 3 would have place 2; it doesn't exist, so
    // unless the line already has such an entry, the text is dropped.
    if (place < translations.size()) translations[place] = translationText;
}

std::string RuntimeLanguages::AddLineBreaks(std::string text) {
    Engine::replaceAll(text, "[break]", "\n");
    return text;
}

// Replaces a backslash followed by the letter n, as typed into a text, not real line breaks.
std::string RuntimeLanguages::WithNewLines(std::string text) {
    Engine::replaceAll(text, "\\n", "\n");
    return text;
}

// ---- Lines that are only spoken once

bool RuntimeLanguages::MarkLineAsSpoken(int lineID) {
    // Lines without an ID can't be told apart, so they may be repeated.
    if (lineID < 0) return true;
    if (std::ranges::find(spokenOnceSpeechLineIDs, lineID) != spokenOnceSpeechLineIDs.end()) return false;
    const SpeechLine* line = FindLine(lineID);
    if (line && line->onlyPlaySpeechOnce) spokenOnceSpeechLineIDs.push_back(lineID);
    return true;
}

MainData& RuntimeLanguages::SaveMainData(MainData& mainData) {
    mainData.spokenLinesData = Engine::joined(spokenOnceSpeechLineIDs, ":", Engine::textOfNumber<int>);
    return mainData;
}

void RuntimeLanguages::LoadMainData(const MainData& mainData) {
    spokenOnceSpeechLineIDs.clear();
    // Parts that aren't numbers are skipped, as are negative ones, which MarkLineAsSpoken never
    // records.
    for (const std::string_view part : Engine::split(mainData.spokenLinesData, ':'))
        if (const auto lineID = Engine::numberOfText<int>(part); lineID && *lineID >= 0)
            spokenOnceSpeechLineIDs.push_back(*lineID);
}

// ---- Languages

int RuntimeLanguages::GetLanguageIndex(const std::string& languageName) const {
    const auto found = std::ranges::find(languages, languageName, &Language::name);
    // An empty name gives -1 even if a language without a name exists. Among languages of the same
    // name, the first counts.
    return languageName.empty() || found == languages.end() ? -1 : int(found - languages.begin());
}

bool RuntimeLanguages::LanguageReadsRightToLeft(int languageIndex) const {
    return languageIndex >= 0 && size_t(languageIndex) < languages.size() && languages[languageIndex].isRightToLeft;
}
bool RuntimeLanguages::LanguageReadsRightToLeft(const std::string& languageName) const {
    return LanguageReadsRightToLeft(GetLanguageIndex(languageName));
}

int RuntimeLanguages::GetNumEnabledLanguages() const {
    return int(std::ranges::count(languages, false, &Language::isDisabled));
}

// Converts to a position that counts only the enabled languages. If 0 and 2 are enabled but 1
// isn't, 2 becomes 1. The disabled 1 gives 0, that of the enabled language before it; with none
// before it, the result is -1.
int RuntimeLanguages::TrueLanguageIndexToEnabledIndex(int trueIndex) const {
    int enabledIndex = -1;
    for (int i = 0; i <= trueIndex && i < int(languages.size()); ++i) enabledIndex += !languages[i].isDisabled;
    return enabledIndex;
}

int RuntimeLanguages::EnabledLanguageToTrueIndex(int enabledIndex) const {
    int left = enabledIndex;
    // Disabled languages don't count down `left`. With 0 and 2 enabled, position 1 passes language
    // 0, skips 1 and returns 2. A negative position never reaches zero and ends in the warning.
    for (size_t i = 0; i < languages.size(); ++i)
        if (!languages[i].isDisabled && left-- == 0) return int(i);
    VekDebug::LogWarning("Could not convert enabled language index " + std::to_string(enabledIndex) +
                         " to true index");
    return 0;
}

// Tries the language itself, then its fallback, then the first enabled one. A disabled language 2
// with fallback 1 gives 1 if that is enabled. If no language is enabled, the result is 0.
int RuntimeLanguages::GetEnabledLanguageIndex(int trueIndex) const {
    const int count = int(languages.size());
    if (trueIndex < 0 || trueIndex >= count) trueIndex = 0;
    for (const int index : {trueIndex, languages.empty() ? 0 : languages[trueIndex].fallbackLanguageIndex})
        if (index >= 0 && index < count && !languages[index].isDisabled) return index;
    const auto first = std::ranges::find(languages, false, &Language::isDisabled);
    return first == languages.end() ? 0 : int(first - languages.begin());
}

// ---- Importing languages from tables

void RuntimeLanguages::ImportRuntimeTranslation(const std::string& tableName, const std::string& table,
                                                const std::string& languageName, int newTextColumn,
                                                bool ignoreEmptyCells, bool isRTL) {
    if (table.empty()) return;
    if (newTextColumn <= 0) {
        VekDebug::LogWarning(
            "Error importing language from " + tableName +
            " - newTextColumn must be greater than zero, as the first column is reserved for ID numbers.");
        return;
    }
    int language = GetLanguageIndex(languageName);
    if (language >= 0) {
        languages[language].isRightToLeft = isRTL;
        VekDebug::Log("Updated language " + languageName);
    } else {
        // The language must exist before the table is read, because UpdateRuntimeTranslation drops
        // texts for which a line has no room.
        language = CreateLanguage(languageName, isRTL);
        VekDebug::Log("Created new language " + languageName);
    }
    ProcessTranslationFile(table, language, newTextColumn, ignoreEmptyCells);
}

int RuntimeLanguages::CreateLanguage(const std::string& name, bool isRTL) {
    Language& language = languages.emplace_back();
    language.name = name;
    language.isRightToLeft = isRTL;
    const int index = int(languages.size()) - 1;
    // Gives each line an empty entry for the new language. If its index is 3, lines are cut to two
    // entries and then extended to three, so a surplus third entry isn't mistaken for a
    // translation. The maximum covers index 0, where the list was empty before.
    for (SpeechLine& line : KickStarter::speechManager().lines) {
        line.translationText.resize(std::max(index - 1, 0));  // drops surplus entries
        line.translationText.resize(index);
    }
    return index;
}

void RuntimeLanguages::ProcessTranslationFile(const std::string& table, int language, int newTextColumn,
                                              bool ignoreEmptyCells) {
    const std::vector<std::vector<std::string>> grid = CSVReader::SplitCsvGrid(table);  // one larger
    // The grid is indexed by column, then row. For text column 1 it needs at least three columns,
    // the last being surplus. An empty grid already fails the first test, so grid[0] isn't
    // accessed.
    if (int(grid.size()) - 1 <= newTextColumn || grid[0].size() < 3) {
        VekDebug::LogWarning(
            "Cannot import translation file, as it does not have enough columns - searching for column index " +
            std::to_string(newTextColumn) + ".");
        return;
    }
    // Row 0 holds the headings and the last row is surplus: with five rows in the grid, 1 to 3 are
    // read. A row without a valid ID is left out and the rest are still imported.
    for (size_t row = 1; row + 1 < grid[0].size(); ++row) {
        const auto lineID = Engine::numberOfText<int>(grid[0][row]);
        if (!lineID) {
            VekDebug::LogWarning("Error importing translation (ID:" + grid[0][row] + ") on row #" +
                                 std::to_string(row) + ".");
            continue;
        }
        const std::string text = AddLineBreaks(grid[newTextColumn][row]);
        // Unless empty cells are ignored, one clears the existing translation, and TranslationOf
        // then uses the fallback.
        if (!text.empty() || !ignoreEmptyCells) UpdateRuntimeTranslation(*lineID, language, text);
    }
}

}

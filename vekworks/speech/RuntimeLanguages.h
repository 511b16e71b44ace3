#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/files/Assets.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/speech/Language.h"
#include "vekworks/speech/SpeechLine.h"

namespace Vek {

class Char;
class ITranslatable;
class MainData;
class SpeechManager;

/// The game's texts in the languages they were translated to. Language 0 is the one they were written in.
class RuntimeLanguages : public Engine::Component {
public:
    COMPONENT(RuntimeLanguages)

    void onEnabled() override;

    void OnInitPersistentEngine();
    /// Learns the lines anew, with the voices of this language.
    virtual void LoadAssetBundle(int language);

    // ---- Texts

    /// What stands in another language's place where its own text is missing depends on the language.
    std::string GetTranslation(const std::string& originalText, int lineID, int language);
    std::string GetTranslation(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    std::string GetTranslation(int lineID);
    /// The same wherever there may be no languages yet: the text is then shown as it was written.
    static std::string Translated(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    std::string GetTranslatableText(const ITranslatable& translatable, int index = 0);
    /// Without any replacement.
    std::string GetCurrentLanguageText(int lineID);
    std::vector<std::string> GetTranslations(int lineID) const;  // from language 1 on
    /// None where the text is shown as it was written.
    SpeechLine* GetSpeechLine(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    void UpdateRuntimeTranslation(int lineID, int languageIndex, const std::string& translationText);
    static std::string AddLineBreaks(std::string text);  // for each "[break]"

    /// The line that the last text came from, or none.
    const SpeechLine* speechLine() const { return FindLine(lastLineID); }

    // ---- Voices. None for a line that has none in the language that is spoken.

    virtual Engine::AudioClip* GetSpeechAudioClip(int lineID, Char* speaker);
    /// What moves the mouth to it.
    virtual Engine::Asset* GetSpeechLipsyncFile(int lineID, Char* speaker);
    bool IsLoadingBundle() const { return isLoadingBundle; }

    // ---- Lines that are spoken once in a game

    bool MarkLineAsSpoken(int lineID);  // false for one that must not be spoken again
    MainData& SaveMainData(MainData& mainData);
    void LoadMainData(const MainData& mainData);

    // ---- Languages. Those that are enabled can be counted on their own.

    const std::vector<Language>& Languages() const { return languages; }
    int GetLanguageIndex(const std::string& languageName) const;  // -1 for none
    int LanguageNameToIndex(const std::string& languageName) const { return GetLanguageIndex(languageName); }
    bool LanguageReadsRightToLeft(int languageIndex) const;
    bool LanguageReadsRightToLeft(const std::string& languageName) const;
    int GetNumEnabledLanguages() const;
    int TrueLanguageIndexToEnabledIndex(int trueIndex) const;
    int EnabledLanguageToTrueIndex(int enabledIndex) const;
    /// The language itself, or what stands in for a disabled one.
    int GetEnabledLanguageIndex(int trueIndex) const;
    /// Takes a language from a table: a line for each text, its number in the first column.
    void ImportRuntimeTranslation(const std::string& tableName, const std::string& table,
                                  const std::string& languageName, int newTextColumn, bool ignoreEmptyCells = false,
                                  bool isRTL = false);

private:
    const SpeechLine* FindLine(int lineID) const;
    SpeechLine* FindLine(int lineID) {
        return const_cast<SpeechLine*>(static_cast<const RuntimeLanguages*>(this)->FindLine(lineID));
    }
    bool HasLines() const;
    void NotAdded(const std::string& text);
    void TransferFromManager();
    void OnChangeLanguage(int language);
    int CreateLanguage(const std::string& name, bool isRTL);
    void ProcessTranslationFile(const std::string& table, int language, int newTextColumn, bool ignoreEmptyCells);

    /// The folder of one language's voices, loaded as a whole.
    struct Bundle {
        std::string name;
        std::vector<Engine::AssetLoad> contents;
    };
    void TakeLines(const SpeechManager& manager, int language);
    Engine::Routine LoadBundles(int language);
    Engine::Routine LoadBundle(Bundle& bundle, std::string name);
    /// Where its name says.
    Engine::Asset* LoadVoiceFile(const SpeechLine& line, Char* speaker, const Bundle& bundle, bool isLipsync) const;

    Bundle currentAudioAssetBundle, currentLipsyncAssetBundle;
    bool isLoadingBundle = false;
    std::unordered_map<int, SpeechLine> speechLinesDictionary;
    std::vector<Language> languages;
    std::vector<int> spokenOnceSpeechLineIDs;
    int speechManagerInstanceId = 0;  // the lines are from this one
    int lastLineID = -1;
    bool hasToldOfMissing = false;
};

}

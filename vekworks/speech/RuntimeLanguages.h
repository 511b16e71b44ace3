#pragma once
#include <string>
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

/// The game's texts and their translations. Language 0 is the original language.
class RuntimeLanguages : public Engine::Component {
public:
    COMPONENT(RuntimeLanguages)

    void onEnabled() override;

    void OnInitPersistentEngine();
    /// Takes the present speech manager's lines, and loads the audio for this language if it comes in bundles.
    virtual void LoadAssetBundle(int language);

    // ---- Texts

    /// If the translation is missing, the language's fallback language is used, or the original text.
    std::string GetTranslation(const std::string& originalText, int lineID, int language);
    /// Keeps the original text if the game doesn't translate this type.
    std::string GetTranslation(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    /// By line alone, in the current language.
    std::string GetTranslation(int lineID);
    /// The same as a static function.
    static std::string Translated(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    /// As players are told such a text: translated, and with the present values of its tokens.
    static std::string Told(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    /// What a player was told of such a text, in whatever language, as it reads in this one. Its tokens keep the values that
    /// they had then.
    static std::string Retold(const std::string& told, const std::string& originalText, int lineID, int language,
                              Vek_TextType textType);
    std::string GetTranslatableText(const ITranslatable& translatable, int index = 0);
    std::string GetCurrentLanguageText(int lineID);              // the same for "[line:…]" in a text
    std::vector<std::string> GetTranslations(int lineID) const;  // from language 1 on
    /// Null if the original text is used.
    SpeechLine* GetSpeechLine(const std::string& originalText, int lineID, int language, Vek_TextType textType);
    void UpdateRuntimeTranslation(int lineID, int languageIndex, const std::string& translationText);
    static std::string AddLineBreaks(std::string text);  // replaces "[break]"
    static std::string WithNewLines(std::string text);   // where an editor has written a backslash and an n

    /// The line of the last translated text, or null.
    const SpeechLine* speechLine() const { return FindLine(lastLineID); }

    // ---- Audio. Null if the line has none in the current voice language.

    virtual Engine::AudioClip* GetSpeechAudioClip(int lineID, Char* speaker);
    /// The lip sync data for that audio.
    virtual Engine::Asset* GetSpeechLipsyncFile(int lineID, Char* speaker);
    bool IsLoadingBundle() const { return isLoadingBundle; }

    // ---- Lines that are only spoken once

    bool MarkLineAsSpoken(int lineID);  // false if it already has been spoken and may not be repeated
    MainData& SaveMainData(MainData& mainData);
    void LoadMainData(const MainData& mainData);

    // ---- Languages. They can be disabled; enabled ones also have an index of their own.

    const std::vector<Language>& Languages() const { return languages; }
    int GetLanguageIndex(const std::string& languageName) const;  // -1 if there is none
    int LanguageNameToIndex(const std::string& languageName) const { return GetLanguageIndex(languageName); }
    bool LanguageReadsRightToLeft(int languageIndex) const;
    bool LanguageReadsRightToLeft(const std::string& languageName) const;
    int GetNumEnabledLanguages() const;
    int TrueLanguageIndexToEnabledIndex(int trueIndex) const;
    int EnabledLanguageToTrueIndex(int enabledIndex) const;  // 0, with a warning, if there is none
    /// The language itself or, if it is disabled, its replacement.
    int GetEnabledLanguageIndex(int trueIndex) const;
    /// Imports a language from a table with a row for each text. The first column contains the line ID.
    void ImportRuntimeTranslation(const std::string& tableName, const std::string& table,
                                  const std::string& languageName, int newTextColumn, bool ignoreEmptyCells = false,
                                  bool isRTL = false);

private:
    std::string TranslationOf(const SpeechLine& line, const std::string& originalText, int language) const;
    SpeechLine* FindLine(int lineID) const;  // null if it is of a kind that isn't translated
    bool HasLines() const;
    void LogNotAdded(const std::string& text);
    void TransferFromManager();
    void OnChangeLanguage(int language);
    int CreateLanguage(const std::string& name, bool isRTL);
    void ProcessTranslationFile(const std::string& table, int language, int newTextColumn, bool ignoreEmptyCells);

    /// The folder with one language's audio, loaded as a whole.
    struct Bundle {
        std::string name;
        std::vector<Engine::AssetLoad> contents;
    };
    Engine::Routine LoadBundles(int language);
    Engine::Routine LoadBundle(Bundle& bundle, std::string name);
    /// Finds the file by the line's name.
    Engine::Asset* LoadVoiceFile(const SpeechLine& line, Char* speaker, const Bundle& bundle, bool isLipsync) const;

    Bundle currentAudioAssetBundle, currentLipsyncAssetBundle;
    bool isLoadingBundle = false;
    Engine::Ref<SpeechManager> lines;  // where they are; twice they would take much memory
    std::vector<Language> languages;
    std::vector<int> spokenOnceSpeechLineIDs;
    int lastLineID = -1;
    bool hasToldOfMissing = false;
};

}

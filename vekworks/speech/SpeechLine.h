#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Asset;
class AudioClip;
}

namespace Vek {

/// One text of the game with its translations: entry n - 1 is that of language n.
class SpeechLine {
public:
    FIELD(int, lineID, -1);
    FIELD(Vek_TextType, textType, Vek_TextType::Speech);
    FIELD(std::string, text);
    FIELD(std::vector<std::string>, translationText);
    FIELD(std::string, owner);
    FIELD(std::string, scene);
    FIELD(std::string, description);
    FIELD(bool, isPlayer);
    FIELD(bool, onlyPlaySpeechOnce);
    FIELD(int, tagID, -1);
    FIELD(std::string, customFilename);
    // For the tools that gather and export the lines.
    FIELD(bool, alwaysRetainInSpeechManager);
    FIELD(bool, ignoreDuringExport);
    FIELD(bool, gotCommentFromDescription);
    FIELD(Engine::Ref<Engine::AudioClip>, customAudioClip);
    FIELD(Engine::Ref<Engine::Asset>, customLipsyncFile);
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, customTranslationAudioClips);
    FIELD(std::vector<Engine::Ref<Engine::Asset>>, customTranslationLipsyncFiles);

    size_t given = 0;  // so many translations have been written down; the text itself stands in for the others

    /// The text itself for language 0 and for one that the line has no translation for; nothing stands in for an
    /// empty one.
    std::string GetTranslation(const std::string& originalText, int language) const;
    /// What the file of its voice is called: who says it, and the line's number. Players who share a line have
    /// files of their own under their names.
    std::string GetFilename(const std::string& overrideName = "") const;
    bool SeparatePlayerAudio() const;

private:
    std::string GetSubfolderPath(const std::string& overrideName) const;
};

}

#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Ids.h"

namespace Engine {
class Asset;
class AudioClip;
}

namespace Vek {

/// A category that authors use to sort speech lines.
class SpeechTag {
public:
    SpeechTag() = default;
    explicit SpeechTag(const std::vector<int>& idArray) : ID(newID(idArray)) {}
    explicit SpeechTag(std::string newLabel) : label(std::move(newLabel)) {}

    FIELD(int, ID);
    FIELD(std::string, label);
};

/// A text of the game and its translations. Entry n - 1 is for language n.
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
    FIELD(int, tagID, -1);  // of its SpeechTag
    FIELD(std::string, customFilename);
    // For authoring tools.
    FIELD(bool, alwaysRetainInSpeechManager);
    FIELD(bool, ignoreDuringExport);
    FIELD(bool, gotCommentFromDescription);
    FIELD(Engine::Ref<Engine::AudioClip>, customAudioClip);
    FIELD(Engine::Ref<Engine::Asset>, customLipsyncFile);
    FIELD(std::vector<Engine::Ref<Engine::AudioClip>>, customTranslationAudioClips);
    FIELD(std::vector<Engine::Ref<Engine::Asset>>, customTranslationLipsyncFiles);

    size_t given = 0;  // number of translations in the data; the original text replaces the others

    /// Returns the original text for language 0 or if the line has no entry for the language. Empty entries are
    /// returned as they are.
    std::string GetTranslation(const std::string& originalText, int language) const;
    /// The name of its audio file: the speaker and the line ID, or its customFilename. If several players share the
    /// line, each has a separate file, and `overrideName` is the one who speaks.
    std::string GetFilename(const std::string& overrideName = "") const;
    bool SeparatePlayerAudio() const;

private:
    std::string GetSubfolderPath(const std::string& overrideName) const;
};

}

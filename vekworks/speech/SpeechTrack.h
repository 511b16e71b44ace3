#pragma once
#include "engine/motion/Timeline.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {

class Char;

/// Whether lines on a timeline last as long as usual, or as long as their clips.
ENUMERATION(SpeechTrackPlaybackMode, Natural, ClipDuration)

struct SpeechPlayableData {
    FIELD(int, lineID, -1);
    FIELD(std::string, messageText);
    FIELD(bool, isBackground);
};

/// A line on a timeline. It can't be skipped.
class SpeechPlayableClip : public Engine::TimelineShot {
public:
    OBJECT_CLASS(SpeechPlayableClip)
    FIELD(SpeechPlayableData, speechPlayableData);

    // Set by the track.
    Engine::Ref<Char> speaker;
    SpeechTrackPlaybackMode speechTrackPlaybackMode = SpeechTrackPlaybackMode::Natural;
    bool isPlayerLine = false;
    int playerID = -1;

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer&) override;
};

/// The lines of one character on a timeline. The speaker is the player, the character bound to the track, or the
/// one with the constant ID.
class SpeechTrack : public Engine::TimelineTrack, public ITranslatable {
public:
    OBJECT_CLASS(SpeechTrack)
    FIELD(bool, isPlayerLine);
    FIELD(int, playerID, -1);  // below 0 for the active player
    FIELD(int, speakerConstantID);
    FIELD(SpeechTrackPlaybackMode, playbackMode, SpeechTrackPlaybackMode::Natural);

    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer& player) override;

    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Speech; }

private:
    Char* FindSpeaker(const Engine::TimelinePlayer& player) const;
    const SpeechPlayableData* DataOf(int index) const;
};

}

/*
 * Plays speech lines from a timeline. SpeechTrack::makeMixer finds the speaker and writes it, with
 * the playback settings, into the track's clips. A clip's behaviour copies that speaker when it is
 * constructed, so the clip has to have it by then. The behaviour starts its line through the
 * Dialog when the clip begins to play and keeps hold of it, so that the mixer can end it later.
 */
#include "vekworks/speech/SpeechTrack.h"

#include <algorithm>

#include "engine/motion/TimelinePlayer.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

namespace {

Char* playerWith(int playerID) {
    return Action::AssignPlayer(playerID, nullptr, -1);
}

class SpeechPlayableBehaviour : public Engine::TimelineBehaviour {
public:
    explicit SpeechPlayableBehaviour(const SpeechPlayableClip& clip) : clip(clip), speaker(clip.speaker) {
        SpeechManager& settings = KickStarter::speechManager();
        // In the other reference modes nothing is loaded here, and voice stays empty.
        if (settings.referenceSpeechFiles != ReferenceSpeechFiles::ByAddress) return;
        const int lineID = clip.speechPlayableData.lineID;
        const SpeechLine* line = lineID >= 0 ? settings.GetLine(lineID) : nullptr;
        if (!line) return;
        const std::string address =
            settings.GetAutoAssetPathAndName(*line, speaker, Options::GetVoiceLanguageName());
        if (Engine::Assets::contains(address)) voice = Engine::Assets::loadAsync(address);
    }

    /// Starts the line, without audio if that hasn't been loaded yet.
    void onPlay(const Engine::TimelineFrame& frame) override {
        // A player that is finishing may still reach a clip; no new line starts then.
        if (frame.player.isFinishing()) return;
        const SpeechPlayableData& data = clip.speechPlayableData;
        Dialog* dialog = KickStarter::dialog();
        if (data.messageText.empty() || !dialog) return;
        std::string text =
            RuntimeLanguages::Told(data.messageText, data.lineID, Options::GetLanguage(), Vek_TextType::Speech);
        // The token is added after translation, because the lookup needs the text as it is stored.
        // "Hello" is told first and then becomes "Hello[hold]". The mixer ends such a line when
        // the clip is over.
        if (clip.speechTrackPlaybackMode == SpeechTrackPlaybackMode::ClipDuration) text += "[hold]";
        // The player may not have been found when the mixer was made, so it is looked up again at
        // the moment of speaking.
        if (!speaker && clip.isPlayerLine) speaker = playerWith(clip.playerID);
        line = dialog->StartDialog(speaker, text, data.isBackground, data.lineID, false, true,
                                   voice.result<Engine::AudioClip>());
    }

    void EndLine() {
        Dialog* dialog = KickStarter::dialog();
        // The line is forgotten as it is handed over. The mixer calls this in every frame without
        // an active clip, and from the second call on there is nothing left to end.
        if (line && dialog) dialog->FadeOutAndEnd(std::exchange(line, nullptr));
    }

private:
    // Only a reference, so the clip must outlive its behaviour.
    const SpeechPlayableClip& clip;
    Engine::Ref<Char> speaker;
    Engine::AssetLoad voice;
    Engine::Ref<Speech> line;
};

/// Ends the track's own lines when no clip is active.
class SpeechPlayableMixer : public Engine::TimelineMixer {
public:
    explicit SpeechPlayableMixer(SpeechTrackPlaybackMode playbackMode) : playbackMode(playbackMode) {}

    void onFrame(const Engine::TimelineFrame& frame) override {
        const auto isOn = [](const Engine::TimelineInput& input) { return input.weight > 0; };
        // With weights 0.3 and 0 a clip is still on and nothing ends. In Natural mode the lines
        // are left alone here, and only onStop ends them.
        if (playbackMode == SpeechTrackPlaybackMode::ClipDuration && !std::ranges::any_of(frame.inputs, isOn))
            StopSpeaking(frame);
    }
    void onStop(const Engine::TimelineFrame& frame) override { StopSpeaking(frame); }

private:
    static void StopSpeaking(const Engine::TimelineFrame& frame) {
        // The cast is unchecked. It relies on makeMixer having removed clips of other types from
        // the track.
        for (const Engine::TimelineInput& input : frame.inputs)
            static_cast<SpeechPlayableBehaviour*>(input.behaviour)->EndLine();
    }

    SpeechTrackPlaybackMode playbackMode;
};

}

std::unique_ptr<Engine::TimelineBehaviour> SpeechPlayableClip::makeBehaviour(Engine::TimelinePlayer&) {
    return std::make_unique<SpeechPlayableBehaviour>(*this);
}

std::unique_ptr<Engine::TimelineMixer> SpeechTrack::makeMixer(Engine::TimelinePlayer& player) {
    // This must come first: the casts below and those in the mixer take the type for granted.
    std::erase_if(clips, [](const auto& shot) { return !dynamic_cast<const SpeechPlayableClip*>(shot.get()); });
    Char* speaker = FindSpeaker(player);
    for (const auto& shot : clips) {
        auto& clip = static_cast<SpeechPlayableClip&>(*shot);
        clip.speaker = speaker;
        clip.speechTrackPlaybackMode = playbackMode;
        clip.isPlayerLine = isPlayerLine;
        clip.playerID = playerID;
    }
    return std::make_unique<SpeechPlayableMixer>(playbackMode);
}

Char* SpeechTrack::FindSpeaker(const Engine::TimelinePlayer& player) const {
    if (isPlayerLine) return playerWith(playerID);
    const auto* object = dynamic_cast<Engine::SceneObject*>(player.boundTo(*this));
    // A bound object without a Char doesn't settle it; the search then goes on with the constant
    // ID, where 0 means none.
    if (Char* bound = object ? object->get<Char>() : nullptr) return bound;
    return speakerConstantID != 0 ? ConstantID::GetComponent<Char>(speakerConstantID) : nullptr;
}

// Clips of other types can still be in the list before makeMixer has run, so the type is checked
// as well as the range. For null the callers answer with an empty text and the ID -1.
const SpeechPlayableData* SpeechTrack::DataOf(int index) const {
    const auto* clip = index >= 0 && size_t(index) < clips.size()
                           ? dynamic_cast<SpeechPlayableClip*>(clips[size_t(index)].get())
                           : nullptr;
    return clip ? &clip->speechPlayableData : nullptr;
}

std::string SpeechTrack::GetTranslatableString(int index) const {
    const SpeechPlayableData* data = DataOf(index);
    return data ? data->messageText : "";
}

int SpeechTrack::GetTranslationID(int index) const {
    const SpeechPlayableData* data = DataOf(index);
    return data ? data->lineID : -1;
}

}

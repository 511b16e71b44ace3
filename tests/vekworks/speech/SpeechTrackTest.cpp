/*
 * Plays timelines that hold a speech track and checks when the line of each clip starts and ends.
 * Both tests load talk.json into a player that doesn't start by itself, advance the clock in steps
 * and compare what has happened by then. took() reports only the events since it was last called,
 * so the calls and the time steps have to stay in this order.
 */
#include "engine/motion/TimelinePlayer.h"
#include "vekworks/SpeechGame.h"
#include "vekworks/character/Player.h"
#include "vekworks/speech/SpeechTrack.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

TEST(SpeechTrack, LineLastsAsLongAsItsClip) {
    // The clips run from 0.5 to 1.5, from 1.6 to 2.6 and from 3 to 4 seconds. The last one has no
    // text.
    SpeechGame game(R"("displayForever": true)", {},
                    {{"talk.json", R"({"class": "Timeline", "length": 5, "tracks": [
        {"class": "SpeechTrack", "name": "Speaker", "playbackMode": "ClipDuration", "clips": [
            {"class": "SpeechPlayableClip", "start": 0.5, "length": 1, "speechPlayableData": {"messageText": "Hm"}},
            {"class": "SpeechPlayableClip", "start": 1.6, "length": 1, "speechPlayableData": {"messageText": "Well"}},
            {"class": "SpeechPlayableClip", "start": 3, "length": 1}]}]})"}});
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    auto& player = Engine::SceneObject::make("Player").add<Engine::TimelinePlayer>();
    player.playsOnStart = false;
    player.setTimeline(Engine::Assets::load<Engine::Timeline>("talk"));
    player.bind(*player.timeline()->tracks[0], &game.ada->object());
    player.play();
    game.seconds(0.6f);
    EXPECT_TRUE(game.dialog().CharacterIsSpeaking(game.ada));
    game.tap();
    // This reaches 1.7 s, after the second clip has begun at 1.6.
    game.seconds(1.1f);
    EXPECT_EQ(game.took(), "start, rest, complete, end, start") << "it can't be skipped; the next one takes over";
    // 2.55 s, just before the second clip is over.
    game.seconds(0.85f);
    EXPECT_EQ(game.took(), "rest, complete");
    game.seconds(0.5f);
    EXPECT_EQ(game.took(), "end") << "0.4 s after its clip";
    game.seconds(1);
    EXPECT_EQ(game.took(), "") << "a clip without a text says nothing";
    game.say("Meanwhile", game.ada);
    game.seconds(1);
    EXPECT_TRUE(game.dialog().CharacterIsSpeaking(game.ada)) << "the timeline ends only its own lines";
    game.dialog().KillDialog(true, true);
    // Discards the events so far, so that the replay is compared on its own.
    game.took();

    player.setTime(0.5);
    player.play();
    game.seconds(0.2f);
    EXPECT_EQ(game.took(), "start, rest, complete") << "and again";
    // Stopping in the middle of the clip, at 0.7 s, must also end its line.
    player.stop();
    game.seconds(0.5f);
    EXPECT_EQ(game.took(), "end");
}

TEST(SpeechTrack, LineWithItsOwnDurationIsUnskippable) {
    SpeechGame game(R"("displayForever": true, "scrollSubtitles": false)", {},
                    {{"talk.json", R"({"class": "Timeline", "length": 5, "tracks": [
        {"class": "SpeechTrack", "name": "Speaker", "isPlayerLine": true, "clips": [
            {"class": "SpeechPlayableClip", "start": 0.5, "length": 1, "speechPlayableData": {"messageText": "So that is [token:1] it is."}}]}]})"}});
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    auto& player = Engine::SceneObject::make("Player").add<Engine::TimelinePlayer>();
    player.playsOnStart = false;
    player.setTimeline(Engine::Assets::load<Engine::Timeline>("talk"));
    // Nothing is bound to the track: isPlayerLine makes the player character the speaker, looked
    // up when the line starts.
    player.play();
    game.frames(3);
    auto& mara = Engine::SceneObject::make("Mara").add<Player>();
    KickStarter::setPlayer(&mara);  // the player character appears only now
    KickStarter::runtimeVariables().SetCustomToken(1, "how");
    game.seconds(0.8f);
    EXPECT_TRUE(game.dialog().CharacterIsSpeaking(&mara));
    EXPECT_EQ(game.dialog().GetLatestSpeech()->FullText(), "So that is how it is.");
    game.tap();
    // About 1.8 s, so the clip has been over since 1.5.
    game.seconds(1);
    EXPECT_TRUE(game.dialog().CharacterIsSpeaking(&mara)) << "nor does it end with its clip";
    game.seconds(1);
    EXPECT_FALSE(game.dialog().CharacterIsSpeaking(&mara)) << "but once it could be read";
}

/*
 * Registers the video player with its play, pause and stop operations, and ties four file
 * extensions to video clips.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/video/VideoPlayer.h"

namespace Engine {

void registerVideo(Classes& classes) {
    classes.add<VideoPlayer>()
        .operation("play", &VideoPlayer::play)
        .operation("pause", &VideoPlayer::pause)
        .operation("stop", &VideoPlayer::stop);
    Assets::addKind<VideoClip>({".mp4", ".webm", ".mkv", ".ogv"});
}

}

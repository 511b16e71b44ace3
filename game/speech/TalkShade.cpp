/*
 * Moves the group's alpha and the shared TalkBlur strength, frame by frame, toward goals that
 * depend on what is on screen: the speech window, a conversation menu or a question. A gap
 * counter, zero while one of these shows, bridges the short breaks between them. While the game is
 * paused, onFrame() leaves both values as they are.
 */
#include "game/speech/TalkShade.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "game/data/Variables.h"
#include "game/effects/TalkBlur.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/MenuState.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"

void TalkShade::onFrame() {
    if (!group || Vek::Present::state() == Vek::GameState::Paused) return;
    const float seconds = Engine::Time::unscaledDelta();
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    const bool isGoingOn = input && input->IsInConversation(true);
    const bool hasMenu = IsMenuComing("Conversation");
    using After = SubtitlesBG::After;
    const SubtitlesBG* window = SubtitlesBG::Present();
    const After next = window ? window->after : After::Talk;
    const bool isTalking = IntractIconManager::IsSpeechWindowOn() && next == After::Talk;
    // While a menu is there or coming, the flag says whether it belongs to a question; without
    // one, what the window says will follow does.
    const bool isAsking = !isTalking && (hasMenu ? IsSet("ConversationQuestionFlag") : next == After::Question);
    if (isTalking || hasMenu || isAsking)
        gap = 0;
    else
        gap = next == After::Room ? longestGap : gap + seconds;
    const Vek::MainCamera* camera = Vek::KickStarter::mainCamera();
    if (camera && camera->IsCoveredByLastScene()) group->alpha = TalkBlur::strength = 0;  // already dark
    const bool isShown = gap < (isGoingOn ? longestGap : longestGap / 3);
    const float goal = !isShown ? 0 : isAsking ? askingAlpha : 1, step = seconds / std::max(fadeTime, 0.01f);
    // Goes at most one step toward the goal and never past it: with a fadeTime of 0.25 and a frame
    // of 0.05 seconds, by 0.2, so five frames from 0 to 1.
    group->alpha = std::clamp(goal, group->alpha - step, group->alpha + step);

    // Kept during a gap, so that the blur doesn't come back briefly after a question.
    if (gap == 0) needsRoom = isAsking;
    const float blur = isShown && !needsRoom ? 1 : 0;
    TalkBlur::strength = std::clamp(blur, TalkBlur::strength - step, TalkBlur::strength + step);
}

void TalkShade::onDisabled() {
    // The strength is shared, and onFrame() no longer lowers it once this is off.
    TalkBlur::strength = 0;
}

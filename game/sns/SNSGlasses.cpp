/*
 * Runs the glasses with which the player looks at a post. A press of the button starts LookAtPost,
 * which scrolls to the post, shows a cut-in, waits and submits the look to the post's input
 * adapter. Answer then remembers the post, asks for an autosave and, after a pause, starts the
 * post's interaction. Both routines are kept in inGlassUsing and belong to the screen.
 */
#include "game/sns/SNSGlasses.h"

#include "engine/frame/Stream.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/effects/CutIns.h"
#include "game/input/MenuState.h"
#include "game/input/VekInputBridge.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSTimelineInputAdapter.h"
#include "game/sns/SNSUIController.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/save/Autosave.h"

using namespace Engine;

namespace {

constexpr const char* isTaught = "TutorialSNSGlassView";  // a variable

bool isAnythingPressed() {
    return Input::isMousePressed(0) || VekInputBridge::GetAnyButtonDown();
}

}

// ---- The button

void SNSGlasses::Begin() {
    // Presses count only while the screen accepts input, and at most one gets through per throttle
    // interval, so a double tap starts one look.
    if (screen.glassButton)
        Stream(screen.glassButton->onClick)
            .filter([this] { return screen.InputAcceptable(); })
            .throttle(1)
            .listen(&screen, [this] { Look(); });
    Show(glassButtonParent, false);
}

void SNSGlasses::ShowGlasses(bool isShown) const {
    Show(glassButtonParent, isShown);
    Show(glassKey, isShown);
}

void SNSGlasses::Offer() const {
    // Also hides the glasses if the player has none or that tutorial is still on.
    ShowGlasses(IsSet(Variable::HasGlasses) && !IsSet("TutorialSNSView", true));
}

void SNSGlasses::ShowInTutorial() const {
    if (!IsSet(isTaught, true)) return;
    ShowGlasses(true);
    Show(glassArrow, true);
    // The list is held still until EndTutorial or a look releases it.
    if (const SNSTimelineView* page = screen.TabScroller()->GetTimelineView())
        page->TimelineScroller()->SetScrollEnable(false);
}

// ---- A look

void SNSGlasses::Look() {
    inGlassUsing = Tasks::start(LookAtPost(), &screen);
}

/// Where there is nothing to find, the player hurries it by pressing anything. A menu that pauses the game stops it.
Routine SNSGlasses::Wait(float seconds, double (*clock)(), bool canHurry) const {
    // The end is measured on the clock passed in, so the caller decides which time counts. The
    // tolerance is taken off, so that a frame just short of the end still counts.
    const double end = clock() + seconds - Time::tolerance;
    // Both the time and a press count only during gameplay; a pause past the end therefore
    // finishes once play resumes.
    co_await until([&] { return screen.IsInGamePlay() && (clock() >= end || (canHurry && isAnythingPressed())); });
}

bool SNSGlasses::CanLook() const {
    const bool hasThem = glassButtonParent && glassButtonParent->isActive();
    const bool isCovered = IsMenuOn("Doc") || SNSUIController::IsSomethingShown();
    return hasThem && !isCovered && !screen.TabScroller()->CheckEndTimeline();
}

void SNSGlasses::EndTutorial() const {
    if (!IsSet(isTaught, true)) return;
    Show(glassArrow, false);
    screen.TabScroller()->EndTutorial();
    SetFlag(Variable::TutorialSNSGlassView, false);
}

Routine SNSGlasses::LookAtPost() {
    const Ref<SNSTimelineInputAdapter> post = screen.TabScroller()->GetTimelineInput();
    if (!post || !CanLook()) co_return;
    // Comes before the next check, so using the glasses ends the tutorial even if this post can't
    // be jumped to.
    EndTutorial();
    if (!post->GetCanJumpToSelectingData()) co_return;

    // Held until the routine leaves, also through the early return below.
    const Vek::Hold hold;
    const Ref<SNSTimelineScroller> posts = screen.TabScroller()->GetTimelineView()->TimelineScroller();
    posts->SetScrollEnable(false);
    // A drag that has already begun is ended as well, so that it doesn't work against the jump to
    // the post.
    posts->EndDrag();
    const RoutineHandle scrolled = Tasks::start(post->JumpToData(), post.get());
    // Made while the list is still scrolling, so that its canvas is ready sooner. Without a
    // template there is no cut-in, and the look goes on.
    const Ref<CutinManagerSNS> cutIn =
        template_glass_on_sns
            ? template_glass_on_sns->make(SceneObjectUtil::FindIfThere<SceneObject>("_UI")).get<CutinManagerSNS>()
            : nullptr;
    co_await scrolled;
    // The new canvas has the part of the screen that the posts have only in its second frame, once it has been drawn.
    co_await nextFrame();
    co_await endOfFrame();
    if (cutIn && post) cutIn->StartCut(post->GetRect());
    co_await Wait(1.5f, &Time::now, posts && !posts->HidesSomething());
    // The post or the list may have gone during the waits.
    if (!post || !posts) co_return;
    posts->SetScrollEnable(true);
    post->GlassSubmit(true);
}

// ---- What it finds

void SNSGlasses::Answer(Vek::InvItem& post, bool canHurry) {
    // Set before the autosave is asked for, so that the save can record the post as unanswered.
    unanswered = &post;
    Vek::Autosave::Ask();  // its letters are gold
    inGlassUsing = Tasks::start(RunList(post, canHurry), &screen);
}

Routine SNSGlasses::RunList(Vek::InvItem& post, bool canHurry) {
    co_await Wait(1, &Time::unscaled, canHurry);
    // Cleared just before the interaction starts; a save from now on no longer brings the answer
    // back.
    unanswered = nullptr;
    screen.SNSPostInteraction(post, "_inv");
    co_await until([this] { return !screen.IsAnswering(); });
}

Routine SNSGlasses::AnswerOnceQuiet(Vek::InvItem& post) {
    // Remembered before the wait, so that a save made meanwhile still has it. Answer then sets it
    // again and goes the usual way, without letting a press shorten the pause.
    unanswered = &post;
    co_await until([this] { return screen.IsOnPosts(); });
    Answer(post, false);
}

#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/ListView.h"

/// Slides and rotates a notebook page in or out, in real time.
class DocUITransitionAnimation : public Engine::Component {
public:
    COMPONENT(DocUITransitionAnimation)
    // The anchored position, x and y, and the rotation in degrees, while the page is shown and while it is away.
    FIELD(Engine::Vector3, position_in, 0, 0, 0);
    FIELD(Engine::Vector3, position_out, 0, 0, 0);
    FIELD(Engine::Vector3, rotation_in, 0, 0, 0);
    FIELD(Engine::Vector3, rotation_out, 0, 0, 0);
    FIELD(float, duration_in, 0.3f);
    FIELD(float, delay_in);  // waits for the previous page to leave
    FIELD(float, duration_out, 0.3f);
    NEEDED_FIELD(Engine::Ref<Engine::RectTransform>, basePoint);
    FIELD(Engine::Ref<Engine::ListView>, _listView);  // is scrolled back to its start

    /// If the same animation is already running, these do nothing and the callback isn't called.
    void PlayShowAnim(std::function<void()> callback = {});
    void PlayHideAnim(std::function<void()> callback = {});
    void CancelInTween(bool complete) { std::exchange(animSequence_in, {}).kill(complete); }
    void CancelOutTween(bool complete) { std::exchange(animSequence_out, {}).kill(complete); }

    void onDisabled() override;

private:
    Engine::Sequence Move(Engine::Vector3 position, Engine::Vector3 rotation, float seconds) const;
    Engine::Tween animSequence_in, animSequence_out;
};

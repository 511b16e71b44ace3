#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/ListView.h"

/// How a page of the notebook comes and goes: it slides and turns, in real time.
class DocUITransitionAnimation : public Engine::Component {
public:
    COMPONENT(DocUITransitionAnimation)
    // Where the moved rectangle is anchored, x and y, and how it is turned, in degrees, while it is seen and away.
    FIELD(Engine::Vector3, position_in, 0, 0, 0);
    FIELD(Engine::Vector3, position_out, 0, 0, 0);
    FIELD(Engine::Vector3, rotation_in, 0, 0, 0);
    FIELD(Engine::Vector3, rotation_out, 0, 0, 0);
    FIELD(float, duration_in, 0.3f);
    FIELD(float, delay_in);  // the page before goes first
    FIELD(float, duration_out, 0.3f);
    FIELD(Engine::Ref<Engine::RectTransform>, basePoint);
    FIELD(Engine::Ref<Engine::ListView>, _listView);  // goes back to its start

    /// While the same motion is under way already, nothing happens, and nobody is called.
    void PlayShowAnim(std::function<void()> callback = {});
    void PlayHideAnim(std::function<void()> callback = {});
    void CancelInTween(bool complete) { std::exchange(animSequence_in, {}).kill(complete); }
    void CancelOutTween(bool complete) { std::exchange(animSequence_out, {}).kill(complete); }

    void onDisabled() override;

private:
    Engine::Sequence move(Engine::Vector3 position, Engine::Vector3 rotation, float seconds) const;
    Engine::Tween animSequence_in, animSequence_out;
};

#pragma once
#include <optional>

#include "engine/motion/Animator.h"

/// Somebody who comes to read along on the pages of the library. Twice a second it does what it was told last.
class HalvaneAnimation : public Engine::Component {
public:
    COMPONENT(HalvaneAnimation)
    FIELD(Engine::Ref<Engine::Animator>, _animator);  // its object is there while it is
    FIELD(std::vector<std::string>, _animeKey);       // states, of which one is played whenever a page is turned

    Engine::Event<const std::string&> AnimationObserver;  // takes "entrance" and "end"

    bool IsShown() const { return _animator && _animator->object().isActiveSelf(); }
    void AnimeRootBox();
    void InvisibleAnime();

    void onCreated() override;

private:
    void Handle(const std::string& command);
    void AnimeStart();
    Engine::Routine EndAnime();
    void Play(std::string_view state, float time = 0);

    std::optional<std::string> latest;
    Engine::Cancellation _cts;  // of its way out
    bool isEnd = false;
};

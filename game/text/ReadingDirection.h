#pragma once
#include "engine/ui/RectTransform.h"
#include "game/text/LanguageChanger.h"

/// Mirrors the positions of its children for right-to-left languages, so that an icon before a text stays before
/// it, and a slider starts at the right. Controls among them also exchange their neighbours at the left and right.
/// Pages can be turned as a whole, with their arrows: then each of them turns itself back. What moves itself stands on
/// the other side wherever it is used, such as the button that closes a screen.
class ReadingDirection : public LanguageChanger {
public:
    COMPONENT(ReadingDirection)
    using NeedsTransform = Engine::RectTransform;
    using Parts = std::vector<Engine::Ref<Engine::RectTransform>>;
    FIELD(Parts, pointing);  // children to turn, as in a mirror, or itself
    FIELD(Parts, staying);   // children that keep their place
    FIELD(bool, movesItself, false);

protected:
    void Apply(int langID) override;

private:
    static bool IsTurned(const Engine::SceneObject* part);
    KEPT_FIELD(bool, isFromRight);
};

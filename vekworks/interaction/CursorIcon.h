#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/CachedTranslation.h"
#include "vekworks/core/ITranslatable.h"

namespace Engine {
class Sprite;
class Texture;
}

namespace Vek {

/// An optionally animated icon. The frames are in rows and columns of one texture, starting at the upper left.
class CursorIconBase {
public:
    FIELD(Engine::Ref<Engine::Texture>, texture);
    FIELD(bool, isAnimated);
    FIELD(int, numFrames, 1);
    FIELD(int, numRows, 1);
    FIELD(int, numCols, 1);
    FIELD(float, size, 0.04f);   // fraction of the screen's width
    FIELD(float, animSpeed, 4);  // frames per second
    FIELD(bool, endAnimOnLastFrame);
    FIELD(bool, skipFirstFrameWhenLooping);
    FIELD(Engine::Vector2, clickOffset, 0, 0);
    FIELD(std::vector<float>, frameSpeeds);  // for individual frames, instead of animSpeed
    FIELD(bool, alwaysAnimate);

    /// Copies the authored fields and restarts the animation.
    void Copy(const CursorIconBase& other);
    void ReplaceTexture(Engine::Texture* newTexture);
    void ClearCache();
    /// Restarts the animation.
    void Reset() { frameIndex = 0; }

    /// The current frame, or null without a texture. An inactive icon shows its first frame, unless alwaysAnimate
    /// is set. The animation advances once a frame, no matter how often this is called.
    Engine::Sprite* GetAnimatedSprite(bool isActive = true);
    /// The same as a separate texture, for system cursors and canvases.
    Engine::Texture* GetAnimatedTexture(bool isActive = true);
    Engine::Sprite* GetSprite(int frame);  // frames beyond the last one give the last one
    /// Draws it in immediate mode, centred on a point in pixels from the upper left.
    void Draw(Engine::Vector2 centre, bool isActive = true, Engine::Colour tint = {});

private:
    void MakeFrames();
    void Animate();
    size_t PresentFrame(bool isActive);

    float frameIndex = 0;
    int64_t lastFrame = -1;                                  // when the animation last advanced
    std::vector<std::shared_ptr<Engine::Sprite>> frames;     // created when first used
    std::vector<std::shared_ptr<Engine::Texture>> textures;  // the same
    Engine::Ref<Engine::Texture> framesOf;
};

/// The icon of a type of interaction, such as "look".
class CursorIcon : public CursorIconBase, public ITranslatable {
public:
    FIELD(bool, dontCycle);
    FIELD(std::string, label);
    FIELD(int, lineID, -1);
    FIELD(int, id);

    CursorIcon() = default;
    /// Takes the lowest id, from 0, that isn't in the array. The array must be sorted.
    explicit CursorIcon(const std::vector<int>& idArray);

    void Copy(const CursorIcon& other, bool includeTranslation);
    /// The name of the input that selects this icon.
    const std::string& GetButtonName() const;
    std::string GetLabel(int languageNumber);
    /// Call it if code has changed its translation.
    void UpdateLabel(int /*languageNumber*/) { translation = {}; }
    void ClearCache();

    std::string GetTranslatableString(int /*index*/) const override { return label; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::CursorIcon; }

private:
    mutable std::string buttonName;  // a member only to avoid allocations
    CachedTranslation translation;   // before tokens are replaced
};

}

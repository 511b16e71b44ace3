#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/speech/ITranslatable.h"

namespace Engine {
class Sprite;
class Texture;
}

namespace Vek {

/// A small picture that can be animated: frames of one texture, in rows and columns from its upper left.
class CursorIconBase {
public:
    FIELD(Engine::Ref<Engine::Texture>, texture);
    FIELD(bool, isAnimated);
    FIELD(int, numFrames, 1);
    FIELD(int, numRows, 1);
    FIELD(int, numCols, 1);
    FIELD(float, size, 0.04f);   // of the screen's width
    FIELD(float, animSpeed, 4);  // frames a second
    FIELD(bool, endAnimOnLastFrame);
    FIELD(bool, skipFirstFrameWhenLooping);
    FIELD(Engine::Vector2, clickOffset, 0, 0);
    FIELD(std::vector<float>, frameSpeeds);  // of single frames, in place of animSpeed
    FIELD(bool, alwaysAnimate);

    /// Its looks, as they are authored; the animation begins anew.
    void Copy(const CursorIconBase& other);
    void ReplaceTexture(Engine::Texture* newTexture);
    void ClearCache();
    /// Begins the animation anew.
    void Reset() { frameIndex = 0; }

    /// What it shows now; an inactive one stands still at its first frame, unless it always moves. None without a
    /// texture. The animation moves on once a frame, however often it is asked for.
    Engine::Sprite* GetAnimatedSprite(bool isActive = true);
    /// The same as a whole picture, which is all that systems and canvases take.
    Engine::Texture* GetAnimatedTexture(bool isActive = true);
    Engine::Sprite* GetSprite(int frame);  // one of the animation, the last for any beyond it
    /// In immediate-mode drawing; its centre in pixels from the upper left.
    void Draw(Engine::Vector2 centre, bool isActive = true, Engine::Colour tint = {});

private:
    void MakeFrames();
    void Animate();
    size_t PresentFrame(bool isActive);

    float frameIndex = 0;
    int64_t lastFrame = -1;                                  // of the game, in which the animation moved on
    std::vector<std::shared_ptr<Engine::Sprite>> frames;     // of the texture, made on first use
    std::vector<std::shared_ptr<Engine::Texture>> textures;  // of the frames, likewise
    Engine::Ref<Engine::Texture> framesOf;
};

/// The icon of something that can be done with a thing.
class CursorIcon : public CursorIconBase, public ITranslatable {
public:
    FIELD(bool, dontCycle);
    FIELD(std::string, label);
    FIELD(int, lineID, -1);
    FIELD(int, id);

    CursorIcon() = default;
    /// With a number that the list lacks, going through it once in order.
    explicit CursorIcon(const std::vector<int>& idArray);

    void Copy(const CursorIcon& other, bool includeTranslation);
    /// Of the input that selects it at once.
    const std::string& GetButtonName() const;
    std::string GetLabel(int languageNumber);
    void UpdateLabel(int languageNumber);
    void ClearCache();

    std::string GetTranslatableString(int /*index*/) const override { return label; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::CursorIcon; }

private:
    mutable std::string buttonName;  // keeps its memory: each frame asks for it
    std::string cachedLabel;         // in the present language, its tokens as written
};

}

#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// A small picture that can be animated: frames of one texture, in rows and columns.
class CursorIconBase {
public:
    FIELD(Engine::Ref<Engine::Texture>, texture);
    FIELD(bool, isAnimated);
    FIELD(int, numFrames, 1);
    FIELD(int, numRows, 1);
    FIELD(int, numCols, 1);
    FIELD(float, size, 0.04f);  // of the screen's width
    FIELD(float, animSpeed, 4);
    FIELD(bool, endAnimOnLastFrame);
    FIELD(bool, skipFirstFrameWhenLooping);
    FIELD(Engine::Vector2, clickOffset, 0, 0);
    FIELD(std::vector<float>, frameSpeeds);
    FIELD(bool, alwaysAnimate);

    void ClearCache() {}
};

/// The icon of something that can be done with a thing.
class CursorIcon : public CursorIconBase {
public:
    FIELD(bool, dontCycle);
    FIELD(std::string, label);
    FIELD(int, lineID, -1);
    FIELD(int, id);

    std::string GetLabel(int /*languageNumber*/) { return label; }
};

}

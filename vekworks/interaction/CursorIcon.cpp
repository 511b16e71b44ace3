/*
 * Cuts a texture into frames, advances through them in real time and hands out the current one as
 * a sprite or a separate texture, or draws it. The pieces are created on first use and kept until
 * ClearCache or a change of texture. GetAnimatedSprite and GetAnimatedTexture share one animation
 * position, which PresentFrame updates. CursorIcon adds an id, a label and its translation.
 */
#include "vekworks/interaction/CursorIcon.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/picture/Immediate.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

// ---- Icon

void CursorIconBase::Copy(const CursorIconBase& other) {
    *this = other;
    // The assignment also copied the other icon's position in its animation.
    Reset();
}

void CursorIconBase::ReplaceTexture(Engine::Texture* newTexture) {
    if (texture == newTexture) return;
    texture = newTexture;
    ClearCache();
}

void CursorIconBase::ClearCache() {
    frames.clear();
    textures.clear();
    framesOf = nullptr;
}

void CursorIconBase::MakeFrames() {
    // The cache only notices another texture. After a change to isAnimated or the numbers of
    // frames, rows or columns, call ClearCache.
    if (framesOf == texture && !frames.empty()) return;
    ClearCache();
    framesOf = texture;
    const int rows = std::max(numRows, 1), columns = std::max(numCols, 1);
    // There is at least one frame, which the index arithmetic in the other methods relies on.
    const int count = isAnimated ? std::clamp(numFrames, 1, rows * columns) : 1;
    const float width = isAnimated ? float(texture->width()) / float(columns) : float(texture->width());
    const float height = isAnimated ? float(texture->height()) / float(rows) : float(texture->height());
    for (int i = 0; i < count; ++i) {
        auto frame = std::make_shared<Engine::Sprite>();
        frame->texture = texture;
        const int row = i / columns, column = i % columns;
        // Areas count from the bottom of the texture. In a sheet of 128 by 64 pixels with 2 rows
        // and 4 columns, frame 5 is in row 1, column 1, and gets the area (32, 0, 32, 32).
        frame->area = {float(column) * width, float(texture->height()) - float(row + 1) * height, width, height};
        frames.push_back(std::move(frame));
    }
}

void CursorIconBase::Animate() {
    if (std::exchange(lastFrame, Engine::Time::frame()) == Engine::Time::frame()) return;
    const size_t present = std::min(size_t(frameIndex), frames.size() - 1);
    const float speed = present < frameSpeeds.size() ? frameSpeeds[present] : animSpeed;
    // A speed of 4 shows a frame for a quarter of a second. With a negative speed it stands still.
    frameIndex += std::max(speed, 0.0f) * Engine::Time::unscaledDelta();
    if (frameIndex < float(frames.size())) return;
    const auto last = float(frames.size() - 1);
    // With 4 frames, skipping the first gives 0, 1, 2, 3, 1, 2, 3.
    if (endAnimOnLastFrame)
        frameIndex = last;
    else
        frameIndex = skipFirstFrameWhenLooping ? std::min(1.0f, last) : 0;
}

size_t CursorIconBase::PresentFrame(bool isActive) {
    MakeFrames();
    // An inactive icon keeps its position and goes on from there when active again.
    if (!isActive && !alwaysAnimate) return 0;
    if (frames.size() > 1) Animate();
    return std::min(size_t(frameIndex), frames.size() - 1);
}

Engine::Sprite* CursorIconBase::GetAnimatedSprite(bool isActive) {
    return texture ? frames[PresentFrame(isActive)].get() : nullptr;
}

Engine::Texture* CursorIconBase::GetAnimatedTexture(bool isActive) {
    if (!texture) return nullptr;
    const size_t present = PresentFrame(isActive);
    if (frames.size() == 1) return texture;
    textures.resize(frames.size());
    std::shared_ptr<Engine::Texture>& own = textures[present];
    if (!own) {
        const Engine::Bitmap sheet = texture->read();
        const Engine::Rect area = frames[present]->pixels();
        Engine::Bitmap part{int(area.width), int(area.height), {}};
        for (int y = 0; y < part.height; ++y) {
            const auto row = sheet.pixels.begin() + ((y + int(area.y)) * sheet.width + int(area.x)) * 4;
            part.pixels.insert(part.pixels.end(), row, row + part.width * 4);
        }
        own = std::make_shared<Engine::Texture>(std::move(part));
    }
    return own.get();
}

Engine::Sprite* CursorIconBase::GetSprite(int frame) {
    if (!texture) return nullptr;
    MakeFrames();
    return frames[std::clamp(frame, 0, int(frames.size()) - 1)].get();
}

void CursorIconBase::Draw(Engine::Vector2 centre, bool isActive, Engine::Colour tint) {
    const Engine::Sprite* sprite = GetAnimatedSprite(isActive);
    if (!sprite) return;
    const Engine::Vector2 pixels = sprite->size();
    const float width = size * float(VekScreen::width());
    const float height = pixels.x > 0 ? width * pixels.y / pixels.x : width;
    Engine::Immediate::picture({centre.x - width / 2, centre.y - height / 2, width, height}, *sprite, tint);
}

// ---- Label

CursorIcon::CursorIcon(const std::vector<int>& idArray) {
    // The ids 0, 1 and 3 give 2: each match moves on to the next candidate, and 3 doesn't match.
    for (const int used : idArray) id += used == id;
    label = "Icon " + std::to_string(id + 1);
}

void CursorIcon::Copy(const CursorIcon& other, bool includeTranslation) {
    CursorIconBase::Copy(other);
    label = other.label;
    id = other.id;
    dontCycle = other.dontCycle;
    if (includeTranslation) lineID = other.lineID;
}

// The result is overwritten by the next call for this icon. "Look at" gives "Icon_Lookat".
const std::string& CursorIcon::GetButtonName() const {
    buttonName = "Icon_";
    if (label.empty()) return buttonName += std::to_string(id);
    for (const char letter : label)
        if (letter != ' ') buttonName += letter;
    return buttonName;
}

std::string CursorIcon::GetLabel(int languageNumber) {
    // Tokens are replaced in each call, as only the text before that is cached.
    return AdvGame::ConvertTokens(translation.Get(label, lineID, languageNumber, Vek_TextType::CursorIcon),
                                  languageNumber);
}

void CursorIcon::ClearCache() {
    CursorIconBase::ClearCache();
    translation = {};
}

}

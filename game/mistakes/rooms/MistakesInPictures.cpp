/*
 * Finds hotspots whose picture players can't see. TellOfHiddenThings first gathers the opaque,
 * unmoving pictures that could be covers, then narrows them for each hotspot to those painted
 * later and overlapping it. isHidden samples points on what is left, and one Opacity serves the
 * whole run, so a texture shared by several pictures is read once. Whatever may move, animate or
 * be sorted anew is left out on both sides, as a result for it would hold for a moment only.
 */
#include "game/mistakes/rooms/MistakesInPictures.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "engine/files/Assets.h"
#include "engine/motion/Animator.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/Place.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/navigation/FollowSortingMap.h"

using namespace Engine;
using Pictures = std::vector<const SpriteRenderer*>;

namespace {

/// Whether it stays as it is: neither its place in the order nor its shape changes during play.
bool isFixed(const SpriteRenderer& picture) {
    // Opacity::at uses the sprite and its texture without asking whether they are there, so
    // whatever is handed to it must have passed this test.
    const SceneObject& object = picture.object();
    return !IsBeyond(picture.object()) && picture.sprite && picture.sprite->picture() &&
           picture.mode == SpriteRenderer::Mode::Simple && !SortingGroup::around(&object) &&
           !object.getAbove<Vek::FollowSortingMap>() && !object.getAbove<Animator>();
}

bool isPaintedAfter(const SpriteRenderer& one, const SpriteRenderer& other) {
    // Compares the layer first, then the order within it, then the depth, where a smaller z is
    // nearer and painted later. With equal layers and orders, z -1 beats z 0, since 1 > 0. The ID
    // settles ties, so of two different pictures one always comes later.
    const auto order = [](const SpriteRenderer& picture) {
        return std::tuple(picture.sortingLayer.place, picture.sortingOrder, -picture.transform().position().z,
                          picture.instanceID());
    };
    return order(one) > order(other);
}

/// From its file, since few of these pictures are ever shown here.
CompactBitmap pixelsOf(const Texture& texture) {
    try {
        return CompactBitmap::read(Assets::fileOf(texture.address()));
    } catch (const std::runtime_error&) {
        // An empty bitmap reads as transparent everywhere, so such a picture neither hides others
        // nor is told as hidden.
        return {};  // that is told already
    }
}

/// Reads each picture once.
class Opacity {
public:
    /// Of a picture at a place in the scene, from 0 to 255.
    int at(const SpriteRenderer& picture, Vector3 place) {
        Vector2 point(picture.transform().toLocal(place));
        // Mirrors the point instead of the picture, so the pixels can be read as they are in the
        // file.
        if (picture.flipX) point.x = -point.x;
        if (picture.flipY) point.y = -point.y;
        const Rect area = picture.sprite->bounds(), pixels = picture.sprite->pixels();
        if (!area.contains(point)) return 0;
        const Texture* texture = picture.sprite->picture();
        // The entry is made before reading, so a file that gave an empty bitmap isn't tried again
        // for the next point.
        const auto [known, isNew] = images.try_emplace(texture);
        CompactBitmap& image = known->second;
        if (isNew) image = pixelsOf(*texture);
        if (image.pixels.empty()) return 0;
        // The far edge would fall one pixel too far: part 1 of 64 pixels from 0 gives 64, which is
        // clamped to 63.
        const auto pixel = [](float part, float first, float count, int most) {
            return std::clamp(int(first + part * count), 0, most - 1);
        };
        const int x = pixel((point.x - area.x) / area.width, pixels.x, pixels.width, image.width),
                  y = pixel((point.y - area.y) / area.height, pixels.y, pixels.height, image.height);
        const size_t at = size_t(y) * size_t(image.width) + size_t(x);
        // Without a table of colours a pixel has four bytes, the last being its opacity. Otherwise
        // it is one number that points into the table, whose entries have four bytes as well.
        return image.colours.empty() ? image.pixels[at * 4 + 3] : image.colours[size_t(image.pixels[at]) * 4 + 3];
    }

private:
    std::map<const Texture*, CompactBitmap> images;
};

/// Looks at places all over the picture.
bool isHidden(const SpriteRenderer& picture, const Pictures& covers, Opacity& opacity) {
    constexpr int tries = 16, barely = 25, solid = 255;
    const Bounds bounds = picture.bounds();
    bool isPainted = false;
    for (int i = 0; i < tries * tries; ++i) {
        // The middle of each cell in a grid of 16 by 16. For i = 17 both parts are 1.5 / 16, about
        // 0.09.
        const Vector3 part((float(i % tries) + 0.5f) / tries, (float(i / tries) + 0.5f) / tries, 0);
        const Vector3 place = bounds.lowest + bounds.size() * part;
        if (opacity.at(picture, place) < barely) continue;
        isPainted = true;
        // A single painted point without a fully solid cover settles it. Different points may have
        // different covers.
        if (std::ranges::none_of(covers,
                                 [&](const SpriteRenderer* cover) { return opacity.at(*cover, place) == solid; }))
            return false;
    }
    // Without any painted point there is nothing to hide, so that isn't told.
    return isPainted;
}

/// A room without depth is always seen from the same distance.
bool isBehindView(const SpriteRenderer& picture) {
    const Camera* camera = Vek::KickStarter::CameraMain();
    return camera && camera->orthographic &&
           camera->worldToScreen(picture.transform().position()).z < camera->nearPlane;
}

bool overlap(const Bounds& a, const Bounds& b) {
    // Edges that merely touch don't count, and depth plays no part here.
    return a.lowest.x < b.highest.x && b.lowest.x < a.highest.x && a.lowest.y < b.highest.y &&
           b.lowest.y < a.highest.y;
}

}

void TellOfHiddenThings(const OpenScene& scene) {
    Pictures fixed;
    for (const auto* picture : scene.All<SpriteRenderer>())
        if (picture->isActive() && picture->colour.a == 1 && isFixed(*picture) &&
            !scene.course.Moves(picture->object()))
            fixed.push_back(picture);
    Opacity opacity;
    for (const auto* hotspot : scene.All<Vek::Hotspot>()) {
        const auto* picture = hotspot->get<SpriteRenderer>();
        if (!picture || !isFixed(*picture)) continue;
        if (isBehindView(*picture))
            Mistake::Tell(*picture,
                          "nobody sees it, for the third number of its \"position\" puts it behind the camera");
        // A copy, for the next hotspot needs the full list again.
        Pictures covers = fixed;
        std::erase_if(covers, [&](const SpriteRenderer* other) {
            // Pictures below the same root belong to the same thing and may well lie over each
            // other.
            return &other->object().root() == &picture->object().root() || !isPaintedAfter(*other, *picture) ||
                   !overlap(other->bounds(), picture->bounds());
        });
        if (!covers.empty() && isHidden(*picture, covers, opacity))
            Mistake::Tell(*picture, "nobody sees it, for " + covers.front()->object().path() +
                                        " is painted over it; a higher \"sortingOrder\" is in front");
    }
}

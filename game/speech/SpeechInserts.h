#pragma once
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Vek {
class Char;
}
class Speakers;

/// What the portrait window shows between the two speakers, who make room for it. The fields are authored as those of the
/// window.
class SpeechInserts {
public:
    explicit SpeechInserts(Speakers* people) : people(*people) {}
    FIELD(Engine::Ref<Engine::RectTransform>, sp_photo);
    FIELD(Engine::Ref<Engine::Image>, sp_photo_image);
    FIELD(Engine::Ref<Engine::RectTransform>, sp_photo_vertical);
    FIELD(Engine::Ref<Engine::Image>, sp_photo_image_vertical);
    FIELD(Engine::Ref<Engine::Image>, sp_Bustup);
    FIELD(Engine::Ref<Engine::RectTransform>, panelInventory);
    FIELD(Engine::Ref<Engine::SceneObject>, item1);
    FIELD(Engine::Ref<Engine::SceneObject>, item2);
    FIELD(Engine::Ref<Engine::SceneObject>, item3);
    FIELD(Engine::Ref<Engine::SceneObject>, item4);
    FIELD(Engine::Ref<Engine::SceneObject>, darsk_good);  // shown as praise

    /// False if there is no such item, or if it has no picture.
    bool ImageSwapOn(int invID);
    void ImageSwapOnLoad(const std::string& path);
    void VerticalImageSwapOnLoad(const std::string& path);
    void ImageChange(const std::string& path);  // replaces the picture, without moving anything
    void ImageClose();                          // slides out the picture, unless it is a vertical one
    /// False if the character has no portrait.
    bool BustupSwap(Vek::Char* speaker);
    /// False if one of the items with an id above 0 doesn't exist.
    bool InventorySwap(int inv1, int inv2, int inv3, int inv4);

private:
    /// The pictures of one frame are numbered as they were asked for, since they may arrive in another order. These are the
    /// last numbers.
    struct Loads {
        int asked = 0, shown = 0, closed = 0;
    };

    void MakeRoom(Engine::RectTransform& frame, float room);
    void OpenPicture(Engine::RectTransform& frame);
    void SlideIn(Engine::RectTransform& frame);
    Engine::Routine ShowPicture(Loads& loads, std::string path, Engine::Ref<Engine::Image> image,
                                Engine::Ref<Engine::RectTransform> frame);

    Speakers& people;
    Loads landscape, vertical;
    std::vector<Engine::Ref<Engine::RectTransform>> open;  // the frames that push the speakers apart
};

#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "game/loading/LatePicture.h"

/// Enlarges a picture from its page and shrinks it back.
class EnlargedPicture {
public:
    void Open(Engine::SceneObject* background, Engine::RectTransform* picture);
    void Close(Engine::SceneObject* background, Engine::RectTransform* picture);

private:
    Engine::Tween change;
};

/// On the button of a picture among the notes: reports which picture was tapped.
class DocResearchSendPictureInfo : public Engine::Component {
public:
    COMPONENT(DocResearchSendPictureInfo)
    FIELD(Engine::Ref<Engine::Button>, _button);

    std::string _pictureName;  // its address; empty for one that can't be enlarged
    bool _Subscribe = false;   // it already has a listener
    Engine::Event<const std::string&> Observable;

    void onStart() override;
};

/// Enlarges pictures among the notes.
class DocResearchViewLagerPicture : public Engine::Component {
public:
    COMPONENT(DocResearchViewLagerPicture)
    FIELD(Engine::Ref<Engine::SceneObject>, _picBg);
    FIELD(Engine::Ref<Engine::RectTransform>, _imageTransform);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(Engine::Ref<Engine::Image>, pictureImage);

    void Init(DocResearchSendPictureInfo& info);  // again for the same picture, it does nothing
    void ViewLagerPicture(const std::string& pictureName);
    void PictureClose() { enlarged.Close(_picBg, _imageTransform); }

    void onCreated() override;
    void onDisabled() override { PictureClose(); }

private:
    EnlargedPicture enlarged;
    LatePicture picture;
};

/// Enlarges the picture of a library entry.
class DocZevViewLagerPicture : public Engine::Component {
public:
    COMPONENT(DocZevViewLagerPicture)
    FIELD(Engine::Ref<Engine::Button>, _pictButton);  // covers the picture
    FIELD(Engine::Ref<Engine::Image>, _pictImage);
    FIELD(Engine::Ref<Engine::Image>, _lagerImage);
    FIELD(Engine::Ref<Engine::SceneObject>, _lagerBg);
    FIELD(Engine::Ref<Engine::RectTransform>, _imageTransform);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);

    void ViewLagerPicture();
    void PictureClose() { enlarged.Close(_lagerBg, _imageTransform); }

    void onCreated() override;
    void onDisabled() override { PictureClose(); }

private:
    EnlargedPicture enlarged;
};

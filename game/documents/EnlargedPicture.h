#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "game/loading/LatePicture.h"

/// A picture that grows out of its page to be looked at, and back.
class EnlargedPicture {
public:
    void Open(Engine::SceneObject* background, Engine::RectTransform* picture);
    void Close(Engine::SceneObject* background, Engine::RectTransform* picture);

private:
    Engine::Tween change;
};

/// On the button of a picture among the notes: tells which one was tapped.
class DocResearchSendPictureInfo : public Engine::Component {
public:
    COMPONENT(DocResearchSendPictureInfo)
    FIELD(Engine::Ref<Engine::Button>, _button);

    std::string _pictureName;  // its address
    bool _Subscribe = false;   // somebody listens already
    Engine::Event<const std::string&> Observable;

    void onStart() override;
};

/// Shows them large.
class DocResearchViewLagerPicture : public Engine::Component {
public:
    COMPONENT(DocResearchViewLagerPicture)
    FIELD(Engine::Ref<Engine::SceneObject>, _picBg);
    FIELD(Engine::Ref<Engine::RectTransform>, _imageTransform);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(Engine::Ref<Engine::Image>, pictureImage);

    void Init(DocResearchSendPictureInfo& info);  // once is enough for each
    void ViewLagerPicture(const std::string& pictureName);
    void PictureClose() { enlarged.Close(_picBg, _imageTransform); }

    void onCreated() override;
    void onDisabled() override { PictureClose(); }

private:
    EnlargedPicture enlarged;
    LatePicture picture;
};

/// Shows the picture of a library entry large.
class DocZevViewLagerPicture : public Engine::Component {
public:
    COMPONENT(DocZevViewLagerPicture)
    FIELD(Engine::Ref<Engine::Button>, _pictButton);  // on the picture,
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

#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "game/loading/LatePicture.h"

/// Lies over a page, and shows a picture of it larger. What is behind the picture dims the page.
class EnlargedPicture : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::RectTransform>, _imageTransform);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);

    void PictureClose();

    void onCreated() override;
    void onDisabled() override { PictureClose(); }

protected:
    void Enlarge();

private:
    virtual Engine::SceneObject* behind() const = 0;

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
class DocResearchViewLagerPicture : public EnlargedPicture {
public:
    COMPONENT(DocResearchViewLagerPicture)
    FIELD(Engine::Ref<Engine::SceneObject>, _picBg);
    FIELD(Engine::Ref<Engine::Image>, pictureImage);

    void Init(DocResearchSendPictureInfo& info);  // again for the same button, it does nothing
    void ViewLagerPicture(const std::string& pictureName);

private:
    Engine::SceneObject* behind() const override { return _picBg; }

    LatePicture picture;
};

/// Enlarges the picture of a library entry.
class DocZevViewLagerPicture : public EnlargedPicture {
public:
    COMPONENT(DocZevViewLagerPicture)
    FIELD(Engine::Ref<Engine::Button>, _pictButton);  // covers the picture
    FIELD(Engine::Ref<Engine::Image>, _pictImage);
    FIELD(Engine::Ref<Engine::Image>, _lagerImage);
    FIELD(Engine::Ref<Engine::SceneObject>, _lagerBg);

    void ViewLagerPicture();

    void onCreated() override;

private:
    Engine::SceneObject* behind() const override { return _lagerBg; }
};

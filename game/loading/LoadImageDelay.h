#pragma once
#include "engine/files/Assets.h"
#include "engine/frame/Stream.h"
#include "engine/ui/Image.h"

/// Gives the image on its object a picture by address, once it is loaded.
class LoadImageDelay : public Engine::Component {
public:
    COMPONENT(LoadImageDelay)
    Engine::Stream<> LoadCompleteObservable() { return loadComplete; }  // raised by LoadSpritePerm()
    Engine::Image* getImage() const { return get<Engine::Image>(); }

    void LoadSpriteCompletion(const std::string& key);  // loads it at once
    void LoadSprite(const std::string& key);            // of several, the last one to be loaded stays
    /// Keeps the picture loaded until it is released or replaced, and drops results of its earlier requests. `delay` has no
    /// effect.
    void LoadSpritePerm(const std::string& key, float delay = 0);
    void ReleaseSprite();

    void onDestroyed() override { ReleaseSprite(); }

private:
    Engine::Routine Show(Engine::AssetLoad load);
    Engine::Routine ShowKept(int number);
    Engine::AssetLoad kept, next;
    int lastNumber = 0;  // of the pictures to keep
    Engine::Event<> loadComplete;
};

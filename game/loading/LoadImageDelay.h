#pragma once
#include "engine/files/Assets.h"
#include "engine/frame/Stream.h"
#include "engine/ui/Image.h"

/// Gives the image of its object a picture by address, once it has loaded.
class LoadImageDelay : public Engine::Component {
public:
    COMPONENT(LoadImageDelay)
    Engine::Stream<> LoadCompleteObservable() { return loadComplete; }  // of pictures that are kept
    Engine::Image* getImage() const { return get<Engine::Image>(); }

    void LoadSpriteCompletion(const std::string& key);  // at once
    void LoadSprite(const std::string& key);
    /// Keeps it loaded until it is released, or another one has taken its place.
    void LoadSpritePerm(const std::string& key, float delay = 0);
    void ReleaseSprite();

    void onDestroyed() override { ReleaseSprite(); }

private:
    Engine::Routine Show(Engine::AssetLoad load);
    Engine::Routine ShowKept(int number);
    Engine::AssetLoad kept, next;
    int lastNumber = 0;  // of the loads that are kept; what an earlier one brings comes too late
    Engine::Event<> loadComplete;
};

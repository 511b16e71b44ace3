#pragma once
#include "engine/files/Assets.h"
#include "engine/scene/Component.h"

class SystemInput;
namespace Vek {
class References;
}

// Tasks that the boot scene's lists start and wait for.
namespace Qarn::Bootup {

class VekReferencesLoader;
class MobileCloudServiceInitializer;

/// Once both have reported, "press to start" is enabled if there is an autosave to continue.
class InitializeChecker : public Engine::Component {
public:
    COMPONENT(InitializeChecker)
    HIDDEN_FIELD(Engine::Ref<SystemInput>, input);

    /// T is the class that reports: one of the two above. Any other changes nothing.
    template <class T>
    void setInitializedFlag(bool flag) {
        if constexpr (std::is_same_v<T, VekReferencesLoader>) isInitVekRefLoader = flag;
        if constexpr (std::is_same_v<T, MobileCloudServiceInitializer>) isInitMobileSetup = flag;
        check();
    }

private:
    void check();
    bool isInitVekRefLoader = false, isInitMobileSetup = false;
};

/// Loads the real managers and installs them when the boot scene ends.
class VekReferencesLoader : public Engine::Component {
public:
    COMPONENT(VekReferencesLoader)
    HIDDEN_FIELD(Engine::Ref<InitializeChecker>, initChecker);
    FIELD(int, loadingCompleteFlagID);  // a local variable, set to true when they are loaded

    static constexpr const char* VekReferencesAssets_g = "References";
    void startVekReferencesLoading();
    void onDestroyed() override;

private:
    Engine::Routine initializeAndLoadByAddress();
    void onCompleted();

    Engine::AssetLoad loadHandle;
    Engine::Ref<Vek::References> loadedData;
};

/// Signs the player in and downloads newer saves from the cloud. If anything fails or takes too long, the game
/// continues with what is on this device.
class MobileCloudServiceInitializer : public Engine::Component {
public:
    COMPONENT(MobileCloudServiceInitializer)
    HIDDEN_FIELD(Engine::Ref<InitializeChecker>, initChecker);
    FIELD(int, isInitializedFlagID, 1);  // a local variable, set to true when it has finished

    void initializeCloudSystem();

private:
    static Engine::Routine Initialize(Engine::Ref<MobileCloudServiceInitializer> self);
    static Engine::Routine TakeFromCloud(bool& hasSettings);
};

/// For the page with the content warning: only returning players may skip it.
class OpeningAttensinSkipEnable : public Engine::Component {
public:
    COMPONENT(OpeningAttensinSkipEnable)
    HIDDEN_FIELD(Engine::Ref<SystemInput>, systemInput);
    void onStart() override;
};

}

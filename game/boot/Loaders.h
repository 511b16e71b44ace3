#pragma once
#include "engine/files/Assets.h"
#include "engine/scene/Component.h"

class SystemInput;
namespace Vek {
class References;
}

// What the boot scene's lists start and wait for.
namespace Qarn::Bootup {

class VekReferencesLoader;
class MobileCloudServiceInitializer;

/// Once both have reported, press-to-start works if there is an autosave to go on with.
class InitializeChecker : public Engine::Component {
public:
    COMPONENT(InitializeChecker)
    HIDDEN_FIELD(Engine::Ref<SystemInput>, input);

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

/// Loads the real managers, and installs them when the boot scene ends.
class VekReferencesLoader : public Engine::Component {
public:
    COMPONENT(VekReferencesLoader)
    HIDDEN_FIELD(Engine::Ref<InitializeChecker>, initChecker);
    FIELD(int, loadingCompleteFlagID);  // a local variable, true once they are there

    static constexpr const char* VekReferencesAssets_g = "References";
    void startVekReferencesLoading();
    void onDestroyed() override;

private:
    Engine::Routine initializeAndLoadByAddress();
    void onCompleted();

    Engine::AssetLoad loadHandle;
    Engine::Ref<Vek::References> loadedData;
};

/// Signs the player in and takes from the cloud what is newer there. Whatever fails, the game goes on with what
/// this device has.
class MobileCloudServiceInitializer : public Engine::Component {
public:
    COMPONENT(MobileCloudServiceInitializer)
    HIDDEN_FIELD(Engine::Ref<InitializeChecker>, initChecker);
    FIELD(int, isInitializedFlagID, 1);  // a local variable, true at the end

    void initializeCloudSystem();

private:
    static Engine::Routine Initialize(Engine::Ref<MobileCloudServiceInitializer> self);
    static Engine::Routine TakeFromCloud(bool& hasSettings);
};

/// On the page that warns of the game's contents: only who has played before may skip it.
class OpeningAttensinSkipEnable : public Engine::Component {
public:
    COMPONENT(OpeningAttensinSkipEnable)
    HIDDEN_FIELD(Engine::Ref<SystemInput>, systemInput);
    void onStart() override;
};

}

#pragma once
#include "engine/files/Assets.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

class MusicAssetData;

/// The manager assets that the game uses.
class References : public Engine::Asset {
public:
    OBJECT_CLASS(References)

#define MANAGER(Type, name) FIELD(Engine::Ref<Type>, name);
    VEK_MANAGERS(MANAGER)
#undef MANAGER
    FIELD(Engine::Ref<MusicAssetData>, musicAssetData);
    FIELD(bool, viewingMenuManager);  // for authoring tools
};

/// Managers that replace those in the references.
class ManagerPackage : public Engine::Asset {
public:
    OBJECT_CLASS(ManagerPackage)

#define MANAGER(Type, name) FIELD(Engine::Ref<Type>, name);
    VEK_MANAGERS(MANAGER)
#undef MANAGER

    /// Managers that are already in use stay until KickStarter::ClearManagerCache is called.
    void AssignManagers();
    bool IsFullyAssigned() const;  // it has all managers
};

}

#pragma once
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberData.h"

namespace Vek {

ENUMERATION(Vek_OnOff, On, Off)

/// Remembers by a record of its own. A class says what goes into it and what it does with one that comes back.
template <class Data>
class RememberRecord : public Remember {
public:
    std::string SaveData() override {
        Data data;
        data.objectID = constantID;
        data.savePrevented = savePrevented;
        Save(data);
        return Serializer::SaveScriptData(data);
    }
    void LoadData(const std::string& stringData) override {
        const auto data = Serializer::LoadScriptData<Data>(stringData);
        if (!data) loadedData = false;
        if (!data || (savePrevented = data->savePrevented)) return;
        loadedData = true;
        stopAllRoutines();  // what an earlier record still waits for
        Load(*data);
    }
    /// Once something was restored, what an author wants at the beginning no longer counts.
    bool LoadedData() const { return loadedData; }

protected:
    virtual void Save(Data& data) = 0;
    virtual void Load(const Data& data) = 0;

private:
    bool loadedData = false;
};

}

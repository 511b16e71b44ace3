#pragma once
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberData.h"

namespace Vek {

ENUMERATION(Vek_OnOff, On, Off)

/// Saves its state as a record. Subclasses fill the record and apply a loaded one.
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
        stopAllRoutines();  // an earlier record may still be waiting for something
        Load(*data);
    }
    /// True once data has been restored. Initial settings must then be ignored.
    bool LoadedData() const { return loadedData; }

protected:
    virtual void Save(Data& data) = 0;
    virtual void Load(const Data& data) = 0;

private:
    bool loadedData = false;
};

}

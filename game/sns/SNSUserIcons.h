#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"
#include "engine/picture/Sprite.h"

struct IconData {
    FIELD(std::string, key);  // the writer's name, as it was written
    FIELD(Engine::Ref<Engine::Sprite>, icon);
};

/// A picture for everybody who writes posts. Who has none of their own gets one of a pool, in which none comes again
/// before all have been seen.
class SNSUserIcons : public Engine::Asset {
public:
    OBJECT_CLASS(SNSUserIcons)
    FIELD(std::string, randomIconKey, "名無し");  // of those without a name
    FIELD(std::vector<IconData>, iconDatas);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, randomIcons);

    std::vector<Engine::Ref<Engine::Sprite>> availableRandomIcons, usedRandomIcons;

    Engine::Sprite* GetIcon(const std::string& key);
    Engine::Sprite* GetRandomIcon();
    void finish() override;
};

#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"
#include "engine/picture/Sprite.h"

struct IconData {
    FIELD(std::string, key);  // the author's name, untranslated
    FIELD(Engine::Ref<Engine::Sprite>, icon);
};

/// The profile pictures for authors of posts. Authors without their own get one from a pool; it repeats only after
/// all have been used.
class SNSUserIcons : public Engine::Asset {
public:
    OBJECT_CLASS(SNSUserIcons)
    FIELD(std::string, randomIconKey, "名無し");  // the name of anonymous authors
    FIELD(std::vector<IconData>, iconDatas);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, randomIcons);

    std::vector<Engine::Ref<Engine::Sprite>> availableRandomIcons, usedRandomIcons;

    Engine::Sprite* GetIcon(const std::string& key);
    Engine::Sprite* GetRandomIcon();
    void finish() override;
};

#include "game/sns/SNSUserIcons.h"

#include <algorithm>

#include "engine/core/Random.h"

using namespace Engine;

void SNSUserIcons::finish() {
    availableRandomIcons = randomIcons;
    usedRandomIcons.clear();
}

Sprite* SNSUserIcons::GetIcon(const std::string& key) {
    const auto own = std::ranges::find(iconDatas, key, &IconData::key);
    return key != randomIconKey && own != iconDatas.end() ? own->icon.get() : GetRandomIcon();
}

Sprite* SNSUserIcons::GetRandomIcon() {
    if (availableRandomIcons.empty()) availableRandomIcons.swap(usedRandomIcons);
    if (availableRandomIcons.empty()) return nullptr;
    const auto chosen = availableRandomIcons.begin() + Random::range(0, int(availableRandomIcons.size()));
    usedRandomIcons.push_back(*chosen);
    availableRandomIcons.erase(chosen);
    return usedRandomIcons.back();
}

#pragma once

class Story;

/// Notes in the story how often each moment that counts something can happen at most: as often as players get what it takes
/// from them. Everything else must have been added.
void LimitCounts(Story& story);

#pragma once
#include <string>

class SNSSceneManager;

/// Finds posts that nobody can see or tap, and searches that find nothing.
void TellMistakesOfPosts(const SNSSceneManager& page, const std::string& place);

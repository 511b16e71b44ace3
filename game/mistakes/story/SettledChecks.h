#pragma once

class Story;

/// Tells of checks that ask for a variable which already has the same value for good when the game begins: it may have been
/// meant for two purposes.
void TellOfSettledChecks(const Story& story);

#pragma once

/// A play step that acts like a player who is lost on some screen:
///
///     back pad        # or keys, or finger: until Mara can act again
///
/// It closes whatever is open, reads lines on and answers questions, each time differently, since some repeat until
/// the answer is right; after five answers it is content. It fails after ten presses without effect or eighty in
/// all, or if a list of controls doesn't show what the keys have selected.
void AddWayBack();

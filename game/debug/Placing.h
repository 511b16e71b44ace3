#pragma once

/// For authors of rooms: whoever draws a frame round a part of the picture gets the thing that belongs there, ready to be
/// pasted into the scene's file. Where the player stands at that moment is its Spot.
void TellPlacesOfFrames();

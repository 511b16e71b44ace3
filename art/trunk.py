"""The trunk that nobody has fetched from the waiting room."""
from ink import *

W, H = 200, 124
WOOD = "#7a4b32"
parts = [box(8, 14, W - 16, H - 26, WOOD, 8), shape([(8, 52), (W - 8, 52), (W - 8, 58), (8, 58)], INK, width=1)]
for x in (36, W - 56):
    parts.append(box(x, 14, 20, H - 26, RUST, 2, width=4))
parts += [box(W / 2 - 13, 44, 26, 24, LAMP, 4, width=4), box(12, H - 12, 26, 8, INK, 2, width=2),
          box(W - 38, H - 12, 26, 8, INK, 2, width=2), path(f"M{W / 2 - 24},14 q24,-16 48,0", width=6),
          f'<g transform="rotate(-7 128 86)">{box(108, 76, 38, 24, PAPER, 2, width=3)}{text(127, 95, "25", 17, RUST)}</g>']
save("waitingroom/trunk", W, H, parts)

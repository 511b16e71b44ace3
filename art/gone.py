"""What lies about to be found, and what only the glasses show."""
import math

import items
import title
from gait import eased
from ink import *
from skin import LINE

save("stop/ticket", 76, 74, [place(-6, -8, items.ticket("left"), scale=0.7)])
save("stop/glow", 512, 512, [glow(256, 256, 256, LAMP, 0.5), glow(256, 256, 100, GLOW, 0.7)])
# Shortly before midnight, on the clock as it was with 24 hours.
save("waitingroom/clockBefore", 244, 244, [place(0, 0, title.clock(98, 24, 0, -0.014, number="24"))])
# As it is seen from the waiting room's window, once it has come.
save("waitingroom/tramAtStop", 375, 400, [place(188, 215, title.tram(0, 0), scale=1.1)])


def kite(x, y, size, opacity):
    """As a finger draws it on a misted pane."""
    lines = "M0,-50 L36,-6 L0,56 L-36,-6 Z M0,-50 V56 M-36,-6 H36 M0,56 C14,66 -14,78 2,92"
    return f'<g transform="translate({x},{y}) scale({size})">{path(lines, line=NIGHT[1], width=9, opacity=opacity)}</g>'


# Somebody has drawn it there again and again, by the warm light of the tram's lamps.
save("tram/kiteOnPane", 260, 250, [glow(130, 120, 120, LAMP, .75), glow(130, 120, 70, GLOW, .7),
                                   kite(92, 104, .8, .28), kite(168, 112, .72, .4), kite(132, 112, 1, .95)])


def locker(turn, lamp=False):
    """Locker 25: its place is that of the middle door, which opens towards us."""
    far, near = math.cos(math.radians(turn)), math.sin(math.radians(turn)) / math.sin(math.radians(72))
    edge = 7 + 120 * far
    corners = [(7, 6), (edge, 6 + 13 * near), (edge, 130 + 9 * near), (7, 130)]
    leaf = [shape(corners, "#287e86", width=5), f'<g opacity="{turn / 72:.3f}">{shape(corners, "#22707a", width=5)}</g>']
    if turn < 72:
        front = path("M20,22 H102 M20,34 H102", line=INK, width=4, opacity=0.6) + text(61, 66, 25, 30, PAPER)
        leaf.append(f'<g transform="matrix({far:.3f},{13*near/120:.3f},0,1,7,6)" opacity="{1 - turn / 72:.3f}">{front}</g>')
    return [box(6, 4, 122, 130, NIGHT[0], 6, width=5) + path("M12,100 H122", line=NIGHT[2], width=5),
            place(40, 31, items.lamp(in_bag=False), scale=.75) if lamp else "", *leaf, circle(edge - 9, 82, 5, LINE, width=3)]


save("waitingroom/lockerOpen", 134, 142, locker(72))
for i, turn in enumerate(72 * eased((i + 1) / 18) for i in range(18)):
    save(f"waitingroom/locker{i + 1}", 134, 142, locker(turn, lamp=True))

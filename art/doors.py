"""The doors that Mara goes through, on their way from shut to open, with what lies behind them."""
import math

import tram
from gait import eased
from ink import *

GROUND, FLOOR = 820, 824  # of the street, and of the waiting room
# The waiting room's door as it is seen from the street, and from inside: the arguments of leaf(). An area is given by its left
# upper corner, width and height; the knob by its middle and radius.
FROM_STREET = dict(area=(1180, 446, 170, GROUND - 446), fill="#274b52", glass=(1206, 474, 118, 130, LAMP), knob=(1328, 668, 8),
                   panel=(1206, 640, 92, 140, "#214148"))
FROM_INSIDE = dict(area=(214, 318, 232, FLOOR - 318), fill="#264d52", glass=(246, 352, 168, 200, NIGHT[2]), knob=(420, 590, 10),
                   panel=(246, 596, 168, 170, "#213f48"),
                   sky=[(386, 394, circle(0, 0, 23, GLOW, line="#e8cf98", width=4)), *(
                       (x, y, f'<circle r="2.5" fill="{GLOW}"/>') for x, y in ((268, 380), (300, 430), (284, 510), (352, 470), (396, 520)))])
AWAY = 900  # distance of the viewer in pixels, for the perspective of an open leaf


def leaf(area, fill, glass, knob, panel, sky=(), degrees=0):
    """A door, hinged on its left side. It opens away from the viewer. What its glass shows of the sky turns with it."""
    left, top, width, height = area
    turn, eyes = math.radians(degrees), top + height * .45

    def seen(x, y):
        nearness = 1 / (1 + (x - left) * math.sin(turn) / AWAY)
        return left + (x - left) * math.cos(turn) * nearness, eyes + (y - eyes) * nearness

    def pane(x, y, w, h, colour, line=6):
        return shape([seen(*corner) for corner in ((x, y), (x + w, y), (x + w, y + h), (x, y + h))], colour, width=line)

    x, y, w, h, _ = glass
    (x1, y1), (x2, y2) = seen(x + w / 2, y), seen(x + w / 2, y + h)
    bar = path(f"M{x1:.1f},{y1:.1f} L{x2:.1f},{y2:.1f}", width=5)
    lights = "".join(place(*seen(x, y), light, scale=f"{math.cos(turn):.3f},1") for x, y, light in sky)
    knob_x, knob_y, knob_r = knob
    return pane(*area, fill) + pane(*glass, 5) + lights + pane(*panel, 5) + circle(*seen(knob_x, knob_y), knob_r, LAMP, width=4) + bar


def light_on_floor(left, right, floor, colour, spread):
    """Gets wider towards the viewer, and brighter, by its spread from 0 to 1. A narrow one would look like a pole."""
    return (f'<polygon points="{left:.1f},{floor} {right},{floor} {right+46*spread:.1f},{floor+92} {left-30*spread:.1f},{floor+92}" '
            f'fill="{colour}" opacity="{.42*spread:.3f}"/>')


PICTURES, TRAM_PICTURES = 18, 24  # one a frame
WIDE_OPEN = 76  # degrees
BESIDE, ABOVE = 80, 110  # margins of the pictures, for the light on the floor


def open_door(name, door, behind, light, floor):
    """Pictures of the door opening, centred on the shut door. The light on the floor grows with the gap."""
    left, top, width, height = door["area"]
    outline = f'<rect x="{left}" y="{top}" width="{width}" height="{height}"/>'
    frame = box(left, top, width, height, "none")
    for i in range(PICTURES):
        degrees = WIDE_OPEN * eased((i + 1) / PICTURES)
        gap = (1 - math.cos(math.radians(degrees))) / (1 - math.cos(math.radians(WIDE_OPEN)))
        light_there = light_on_floor(left + width * (1 - .78 * gap), left + width, floor, light, gap)
        picture = cut(outline, behind + leaf(**door, degrees=degrees)) + frame + light_there
        save(f"{name}{i + 1}", width + 2 * BESIDE, height + 2 * ABOVE, [place(BESIDE - left, ABOVE - top, picture)])


waiting_room = "".join([
    box(1170, 436, 200, 400, "#a8624f", line="none"), path("M1170,690 H1360", line="#7a4150", width=12),
    box(1170, 784, 200, 50, "#6b4034", line="none"), glow(1290, 560, 240, GLOW, .95)])
open_door("stop/door", FROM_STREET, waiting_room, LAMP, GROUND + 6)

stars = "".join(f'<circle cx="{x}" cy="{y}" r="2.5" fill="{GLOW}"/>' for x, y in ((300, 350), (352, 392), (330, 450), (428, 340)))
houses = path("M204,640 h90 v-60 h70 v40 h100 v160 H204 z", NIGHT[2], width=4) + box(318, 640, 22, 30, LAMP, width=3)
street_lamp = path("M400,770 V440", width=9) + shape([(384, 404), (416, 404), (410, 442), (390, 442)], GLOW, width=5)
street = (box(204, 308, 260, 530, NIGHT[1], line="none") + glow(400, 420, 190, LAMP, .5) + stars + houses + street_lamp
          + box(204, 766, 260, 70, "#3c4a7d", width=5))
open_door("waitingroom/door", FROM_INSIDE, street, "#8fa8e8", FLOOR + 12)

# The tram's doors slide apart. The night is seen through their panes, and between them.
X, Y, WIDE, HIGH = tram.DOORWAY
doorway = f'<rect x="{X}" y="{Y}" width="{WIDE}" height="{HIGH}" rx="8"/>'


def tram_leaf(x):
    pane = f"M{x+26},338 h92 q14,0 14,14 v292 q0,14 -14,14 h-92 q-14,0 -14,-14 v-292 q0,-14 14,-14 z"
    wood = path(f"M{x},316 h144 v516 h-144 z {pane}", "#7a4d3b", width=8).replace("/>", ' fill-rule="evenodd"/>')
    return wood + path(pane, "#9fc4e0", line="none", opacity=0.1) + box(x + 20, 686, 104, 108, TEAL, 6, width=5)


for i in range(TRAM_PICTURES):
    slid = 122 * eased(i / (TRAM_PICTURES - 1))
    rail = path(f"M{280-slid:.1f},520 v100", width=18) + path(f"M{280-slid:.1f},520 v100", line=tram.BRASS, width=8)
    save(f"tram/door{i + 1}", 350, 556, [place(-105, -283, cut(doorway, tram_leaf(138 - slid) + tram_leaf(278 + slid) + rail))])

"""The doors that Mara goes through, on their way from shut to open, with what lies behind them."""
import math

from gait import eased
from ink import *

GROUND, FLOOR = 820, 824
PICTURES = 18  # one a frame; the tram's leaves take longer
STREET = dict(area=(1180, 446, 170, GROUND - 446), fill="#274b52", glass=(1206, 474, 118, 130, LAMP), knob=(1328, 668, 8),
              panel=(1206, 640, 92, 140, "#214148"))
OUT = dict(area=(214, 318, 232, FLOOR - 318), fill="#264d52", glass=(246, 352, 168, 200, NIGHT[2]), knob=(420, 590, 10),
           panel=(246, 596, 168, 170, "#213f48"))


def leaf(area, fill, glass, knob, panel, degrees=0):
    """It hangs on its left side and opens away from us."""
    left, top, width, height = area
    turn, middle = math.radians(degrees), top + height * .45

    def seen(x, y):
        nearness = 1 / (1 + (x - left) * math.sin(turn) / 900)
        return left + (x - left) * math.cos(turn) * nearness, middle + (y - middle) * nearness

    def pane(x, y, w, h, colour, line=6):
        return shape([seen(*corner) for corner in ((x, y), (x + w, y), (x + w, y + h), (x, y + h))], colour, width=line)

    x, y, w, h, _ = glass
    bar = [seen(x + w / 2, end) for end in (y, y + h)]
    return "".join([pane(*area, fill), pane(*glass, 5), pane(*panel, 5), circle(*seen(*knob[:2]), knob[2], LAMP, width=4),
                    path("M" + " L".join(f"{x:.1f},{y:.1f}" for x, y in bar), width=5)])


def open_door(name, door, behind, light, floor):
    """Its middle is that of the shut one. The light on the floor grows with the gap."""
    left, top, width, height = door["area"]
    wide, high = width + 160, height + 2 * 110
    outline = f'<rect x="{left}" y="{top}" width="{width}" height="{height}"/>'
    for i, degrees in enumerate(76 * eased((i + 1) / PICTURES) for i in range(PICTURES)):
        part = (1 - math.cos(math.radians(degrees))) / (1 - math.cos(math.radians(76)))
        end = left + width
        gap = end - width * .78 * part
        beam = (f'<polygon points="{gap:.1f},{floor} {end},{floor} {end+46*part:.1f},{floor+92} {gap-30*part:.1f},{floor+92}" '
                f'fill="{light}" opacity="0.42"/>')
        save(f"{name}{i + 1}", wide, high, [place(80 - left, 110 - top, cut(outline, behind + leaf(**door, degrees=degrees))
                                                  + box(left, top, width, height, "none") + beam)])


# The waiting room from the street: its lamp, its wall, its floor.
open_door("stop/door", STREET, "".join([
    box(1170, 436, 200, 400, "#a8624f", line="none"), path("M1170,690 H1360", line="#7a4150", width=12),
    box(1170, 784, 200, 50, "#6b4034", line="none"), glow(1290, 560, 240, GLOW, .95)]), LAMP, GROUND + 6)

# And the street from the waiting room.
open_door("waitingroom/door", OUT, "".join([
    box(204, 308, 260, 530, NIGHT[1], line="none"), glow(400, 420, 190, LAMP, .5),
    *(f'<circle cx="{x}" cy="{y}" r="2.5" fill="{GLOW}"/>' for x, y in ((300, 350), (352, 392), (330, 450), (428, 340))),
    path("M204,640 h90 v-60 h70 v40 h100 v160 H204 z", NIGHT[2], width=4), box(318, 640, 22, 30, LAMP, width=3),
    path("M400,770 V440", width=9), shape([(384, 404), (416, 404), (410, 442), (390, 442)], GLOW, width=5),
    box(204, 766, 260, 70, "#3c4a7d", width=5)]), "#8fa8e8", FLOOR + 12)

# The tram's leaves slide apart, before the stop.
LEFT, TOP, WIDE, HIGH = 131, 309, 298, 515
stop = "".join([
    box(LEFT, TOP, WIDE, HIGH, NIGHT[1], line="none"), glow(330, 440, 230, LAMP, .6),
    path(f"M{LEFT},600 h70 v-46 h80 v30 h150 v200 H{LEFT} z", NIGHT[2], width=4), path("M330,770 V430", width=9),
    shape([(313, 392), (347, 392), (341, 432), (319, 432)], GLOW, width=5), box(LEFT, 766, WIDE, 70, "#3c4a7d", width=5)])
for i, gap in enumerate(122 * eased((i + 1) / 24) for i in range(24)):
    leaves = "".join(
        box(x, 316, 144, 516, "#7a4d3b", 8, width=8) + box(x + 12, 338, 120, 320, NIGHT[2], 14, width=8)
        + box(x + 20, 686, 104, 108, TEAL, 6, width=5) for x in (138 - gap, 278 + gap))
    opening = f'<rect x="{LEFT}" y="{TOP}" width="{WIDE}" height="{HIGH}" rx="8"/>'
    save(f"tram/door{i + 1}", 350, 556, [place(-105, -283, cut(opening, stop + leaves))])

"""The last tram from inside: wood, brass and lamps, and the night that passes behind its windows. And as it is seen from outside."""
import random

import signs
from ink import *

W, H = 2880, 1080
# What things hang from or stand on, from top to bottom.
CEILING = 96  # its lower edge
BEAM = 118  # below the ceiling; the poles and the cab's walls reach up to it
SIGNS = 136  # the upper edge of what hangs above the windows, before it is all moved down by 88
SILL = 664
FLOOR = 836  # where it meets the wall
WOOD, DARK, LIGHT, BRASS, SEAT = "#7d4f3c", "#5a3538", "#a86b45", "#e0b765", "#9c4a3c"
ROOF, UPPER, LOWER = "#3b2440", "#d3bf98", "#27747b"  # outside; between the last two runs a line in RUST
LAMPS = (480, 1120, 1760, 2400)
# Panes of glass: the left upper corner, the width and the height.
WINDOWS = [(x, 322, 300, 318) for x in (560, 900, 1240, 1580, 1920)]
DOORWAY = (131, 309, 298, 515)  # doors.py draws its leaves
KERB = 700  # of a stop, seen when they are open
CAB = (2530, 340, 200, 280)  # the driver's, at the right end
random.seed(7)


def pane(x, y, w, h, r=26):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}"/>'


def seat(x, flip):
    """From the side; two stand back to back."""
    s = -1 if flip else 1
    back = (f"M{x+s*5},640 q0,-22 {s*17},-22 q{s*17},0 {s*19},20 l{s*16},98 h{s*64} "
            f"q{s*16},0 {s*16},18 q0,18 {-s*16},18 h{-s*92} q{-s*16},0 {-s*18},-18 z")
    return (path(f"M{x+s*30},{FLOOR+16} V770 M{x+s*112},{FLOOR+16} V770", width=11) + path(back, SEAT)
            + path(f"M{x+s*28},646 l{s*16},94", line="#c0634d", width=6) + path(f"M{x+s*62},750 h{s*52}", line="#c0634d", width=6)
            + path(f"M{x+s*6},636 q{s*4},-20 {s*18},-20 q{s*14},2 {s*18},18", line=BRASS, width=8))


def wall():
    """With the ceiling, and the light of the lamps."""
    parts = [fade("wood", "#8a5943", "#6a4037"), f'<rect width="{W}" height="{H}" fill="url(#wood)"/>']
    for x in range(0, W, 60):  # boards below the windows
        parts.append(path(f"M{x},{SILL+40} V{FLOOR}", line=DARK, width=4))
    parts.append(f'<rect width="{W}" height="{CEILING}" fill="#e3cfa8"/>')
    for x in range(0, W, 320):  # ribs of the ceiling
        parts.append(path(f"M{x},0 q14,60 0,{CEILING}", line="#bfa57c", width=8))
    for i, x in enumerate(range(24, 2340, 64)):  # a row of coloured glass, lit from within
        parts.append(box(x, 132, 52, 56, ("#3f9a92", "#d99a4e", "#3f9a92", "#b4583f")[i % 4], 12, width=5))
        parts.append(path(f"M{x+12},178 L{x+34},142", line="#ffffff", width=5, opacity=0.25))
    parts += [glow(x, 190, 430, GLOW, .5) for x in LAMPS]
    parts.append(box(-20, CEILING - 4, W + 40, 24, DARK) + path(f"M0,124 H{W}", line=BRASS, width=4))
    return parts


def plan():
    """Of the line, above the windows. Its end is dotted, for nobody knows it."""
    stops = SIGNS + 40
    return [
        box(900, SIGNS, 640, 72, PAPER, 6, width=5),
        path(f"M940,{stops} H1420", line=TEAL, width=9),
        path(f"M1420,{stops} H1500", line=RUST, width=7).replace("/>", ' stroke-dasharray="3 15"/>'),
        *(circle(x, stops, 9, PAPER, width=5) for x in range(940, 1421, 80)),
        circle(1500, stops, 12, RUST, width=5)
    ]


def adverts():
    """For things that nobody sells any more: moonlit hills, a hot drink. And a warning without words."""
    return [
        box(580, SIGNS, 260, 72, "#274b52", 6, width=5),
        circle(640, 172, 20, GLOW, line=INK, width=4),
        circle(650, 165, 16, "#274b52", line="none"),
        path("M690,184 q30,-44 60,0 q30,-44 60,0", line=PAPER, width=6),
        box(1600, SIGNS, 260, 72, RUST, 6, width=5),
        path("M1640,190 V160 h34 v30 z M1674,166 q18,2 0,18", PAPER, width=5),
        path("M1650,150 q6,-6 0,-12 M1664,150 q6,-6 0,-12", line=PAPER, width=4),
        path("M1720,164 H1830 M1720,184 H1790", line=PAPER, width=6),
        box(1940, SIGNS, 260, 72, "#3b2440", 6, width=5),
        *(path(f"M{x - 28},196 l28,-48 l28,48 z", LAMP, width=5) + path(f"M{x},167 v10 M{x},187 v0.1", width=6) for x in (2000, 2140))
    ]


def frames():
    """Of the windows, with a reflection on each pane, and the sill below them all."""
    parts = []
    for x, y, w, h in WINDOWS:
        parts.append(f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="26" fill="#9fc4e0" opacity="0.10"/>')
        parts.append(path(f"M{x+50},{y+h-8} L{x+190},{y+8} h50 L{x+100},{y+h-8} z", "#ffffff", line="none", opacity=0.07))
        parts.append(
            box(x - 8, y - 8, w + 16, h + 16, "none", 32, width=22)
            + box(x - 8, y - 8, w + 16, h + 16, "none", 32, line=LIGHT, width=10))
        parts.append(path(f"M{x},{y+88} H{x+w}", width=16) + path(f"M{x},{y+88} H{x+w}", line=LIGHT, width=5))
    parts.append(box(440, SILL, 1880, 30, LIGHT, 8))
    return parts


def door():
    """Where one gets on, with the kerb behind it, and the sign above."""
    x, y, w, h = DOORWAY
    return [
        box(x, KERB, w, y + h - KERB, "#3c4a7d", width=5),
        box(118, 296, 324, FLOOR - 292, "none", 14, width=26),
        box(118, 296, 324, FLOOR - 292, "none", 14, line=BRASS, width=8),
        box(118, FLOOR - 12, 324, 26, BRASS, 4),
        box(196, 224, 168, 52, "#20304f", 8),
        place(280, 250, signs.way_out(), scale=.85)
    ]


def cab():
    """The driver's door, with somebody's outline behind its window, and a sign that asks for quiet."""
    x, y, w, h = CAB
    return [
        box(2360, BEAM, 40, FLOOR - 112, DARK),
        box(2400, BEAM, 500, FLOOR - 112, "#6b4034"),
        box(2490, 296, 280, FLOOR - 292, WOOD, 10),
        box(x, y, w, h, "#141d42", 18, width=8),
        cut(
            box(x, y, w, h, "none", 18),
            place(
                0, 40,
                glow(2700, 420, 190, TEAL, .5) + path("M2560,600 q4,-118 70,-126 q66,8 70,126 z", INK, line="none")
                + path("M2594,470 q-8,-64 36,-66 q44,2 38,66 z M2580,412 q50,-46 100,0 l-4,16 h-92 z", INK, line="none"))
            + path(f"M{x-10},{y-10} h120 q-20,150 -110,190 z", SEAT, width=6)
            + path(f"M{x+40},{y} q-4,100 -30,140 M{x+76},{y} q-10,80 -44,130", line="#7a352e", width=5)),
        box(x, y, w, h, "none", 18, width=8),
        box(2530, 660, 200, 140, DARK, 8, width=5),
        circle(2748, 640, 11, BRASS, width=5),
        box(2508, 230, 244, 40, PAPER, 5, width=4),
        place(2630, 250, signs.let_sleep())
    ]


def pole(x):
    return (path(f"M{x},{BEAM} V{FLOOR+24}", width=20) + path(f"M{x},{BEAM} V{FLOOR+24}", line=BRASS, width=9)
            + path(f"M{x-3},130 V{FLOOR+10}", line=GLOW, width=2))


def floor():
    """Boards that lead away from the viewer, and the light of each lamp on them."""
    parts = [
        fade("floor", "#4a2f3d", "#271a33"), f'<rect y="{FLOOR}" width="{W}" height="{H-FLOOR}" fill="url(#floor)"/>',
        path(f"M0,{FLOOR} H{W}", width=8)
    ]
    for i, y in enumerate((884, 930, 990)):
        parts.append(path(f"M0,{y} H{W}", line="#2a1a30", width=4))
        parts += [path(f"M{x},{y} l{(x-W/2)*.03:.0f},{(46, 60, 90)[i]}", line="#2a1a30", width=4) for x in range(90 + i * 130, W, 420)]
    for x in LAMPS:
        parts.append(
            f'<radialGradient id="f{x}"><stop offset="0" stop-color="{LAMP}" stop-opacity="0.42"/>'
            f'<stop offset="1" stop-color="{LAMP}" stop-opacity="0"/></radialGradient>'
            f'<ellipse cx="{x}" cy="960" rx="330" ry="70" fill="url(#f{x})"/>')
    return parts


# The wall has holes where the glass is, through which the night is seen.
holes = "".join(pane(*one) for one in WINDOWS) + pane(*DOORWAY, 8)
mask = f'<mask id="glass"><rect width="{W}" height="{H}" fill="#fff"/><g fill="#000">{holes}</g></mask>'
save("tram/inside", W, H, [  # from back to front
    mask, '<g mask="url(#glass)">', *wall(), '<g transform="translate(0,88)">', *plan(), *adverts(), "</g></g>", *frames(), *door(),
    *cab(), *(seat(x, flip) for x in (730, 1410, 2090) for flip in (True, False)), *floor(),
    *(pole(x) for x in (500, 1220, 1900, 2290))
])

# what hangs from the ceiling; lamp.json and strap.json beside it name their places
save("tram/hanging", 256, 250, [
    glow(90, 168, 80, GLOW, .9),
    path("M90,0 V114", width=9),
    path("M90,0 V114", line=BRASS, width=3),
    path("M44,152 q6,-46 46,-46 q40,0 46,46 z", TEAL),
    path("M64,154 q26,44 52,0 z", GLOW, width=5),
    path("M220,0 V80", width=15),
    path("M220,0 V80", line=LIGHT, width=6),
    path("M220,80 L196,134 H244 z", line=INK, width=17),
    path("M220,80 L196,134 H244 z", line=PAPER, width=7)
])

# ---- Outside


def sky():
    parts = [fade("sky", NIGHT[0], "#30467d"), f'<rect width="{W}" height="480" fill="url(#sky)"/>']
    for _ in range(110):
        x, y = random.randrange(W), random.randrange(330)
        parts.append(
            f'<circle cx="{x}" cy="{y}" r="{random.choice([1.5, 2, 3])}" fill="{GLOW}" opacity="{random.uniform(.3, .9):.2f}"/>')
    return parts + [
        glow(1430, 150, 230, GLOW, .4),
        circle(1430, 150, 56, GLOW, line="#e8cf98", width=4),
        circle(1412, 136, 11, "#e8cf98", line="none"),
        circle(1448, 168, 7, "#e8cf98", line="none")
    ]


def far(width):
    """Hills with the last houses of the town; its ends fit together."""
    parts = [
        path(
            f"M0,150 C{width*.1},60 {width*.2},70 {width*.3},140 S{width*.52},190 {width*.62},110 S{width*.9},240 {width},150 V320 H0 z",
            "#1c2a5a", line="#131c44", width=5)
    ]
    for x, y, w, h in ((90, 120, 46, 60), (150, 106, 60, 74), (222, 112, 40, 68), (880, 110, 54, 70), (946, 96, 44, 84), (1002, 104,
                                                                                                                          62, 76)):
        parts.append(
            shape([(x, y + h), (x, y), (x + w / 2, y - 24), (x + w, y), (x + w, y + h)], "#17224a", line="#101838", width=4))
        parts.append(f'<rect x="{x+w*.3:.0f}" y="{y+14}" width="11" height="14" fill="{LAMP}"/>')
    parts.append(shape([(1096, 180), (1096, 70), (1112, 20), (1128, 70), (1128, 180)], "#17224a", line="#101838", width=4))
    parts.append(f'<path d="M0,196 Q{width*.25},150 {width*.5},200 T{width},196 V320 H0 z" fill="#141d42"/>')
    return parts


def near(width):
    """What stands beside the track: trees, poles with their wire, a shed with a light on."""
    parts = []
    step = width // 4
    for x in range(-step // 2, width, step):
        parts.append(
            path(f"M{x-34},88 Q{x+step/2-34},150 {x+step-34},88 M{x+24},108 Q{x+step/2+24},172 {x+step+24},108", line="#0c1330",
                 width=4))
    for x in range(step // 2, width, step):
        parts.append(path(f"M{x},30 V400 M{x-34},92 H{x+34} M{x-24},112 H{x+24}", line="#0c1330", width=13))
    for x, s in ((130, 1.0), (470, .7), (780, 1.15), (1420, .8), (1530, 1.1), (2150, .9)):
        parts.append(
            f'<g transform="translate({x},400) scale({s})">' + path("M0,0 V-110", line="#0c1330", width=20)
            + path("M-84,-90 q-26,-60 24,-84 q0,-66 60,-66 q60,0 62,62 q50,22 24,88 q-84,30 -170,0 z", "#101a3e", line="#0c1330")
            + path("M-40,-150 q20,-40 54,-44", line="#22315f", width=6) + "</g>")
    parts.append(
        box(1010, 236, 230, 180, "#1a1f45", line="#0c1330")
        + shape([(990, 240), (1125, 160), (1260, 240)], "#101a3e", line="#0c1330"))
    parts.append(
        glow(1125, 306, 110, LAMP, .5) + box(1098, 276, 54, 62, LAMP, 3, line="#0c1330", width=5)
        + path("M1125,276 v62", line="#0c1330", width=4))
    parts.append(f'<rect y="372" width="{width}" height="60" fill="#0c1330"/>')
    for x in range(0, width, 48):
        parts.append(path(f"M{x},376 l10,-18 l8,18 M{x+24},376 l6,-12 l8,12", "#0c1330", line="#0c1330", width=3))
    return parts


save("tram/sky", W, 480, sky())
save("tram/far", 1440, 320, far(1440))
save("tram/near", 2400, 432, near(2400))
save("tram/lampOutside", 340, 450, [  # of a stop
    glow(170, 170, 170, LAMP, .5), path("M170,450 V180", width=9),
    shape([(153, 142), (187, 142), (181, 182), (159, 182)], GLOW, width=5)])

# ---- From outside


def from_afar(x, y, scale=1.0, line=5):
    """With its windows lit. Its rails are at y."""
    line /= scale
    parts = path("M10,-54 l16,-18 l16,18", width=line * .8) + path("M-64,-2 H64", width=5) + box(-84, -52, 168, 48, UPPER, 10, width=line)
    parts += path("M-84,-18 H84 V-14 q0,10 -10,10 H-74 q-10,0 -10,-10 z", LOWER, width=line) + path("M-80,-18 H80", line=RUST, width=5)
    parts += path("M-88,-48 q2,-11 16,-11 H72 q14,0 16,11 z", ROOF, width=line)
    return place(x, y, parts + "".join(box(-74 + i * 31, -44, 23, 20, LAMP, 3, width=line * .6) for i in range(5)), scale=scale)


# ---- At the stop: its last platform, where one gets on, and the lit windows of the rest


def platform():
    """What is behind those who get on: the floor, from the far side's edge. There it is open to the street."""
    back = 606
    return [glow(150, 200, 148, GLOW, .45), box(196, back, 110, 60, "#4a2f3d", width=6), path(f"M196,{back+27} H306", line="#2a1a30", width=4)]


def at_stop():
    width, sill, floor = 700, 470, 660
    parts = [path("M560,128 L470,14 M462,12 h18", width=9)]  # up to the wire
    parts.append(glow(500, 330, 330, LAMP, .3))
    parts.append(path(f"M300,150 V{floor}", line=DARK, width=26))  # the saloon's end wall, seen through the platform
    parts += [path(f"M{x},150 V{floor}", width=18) + path(f"M{x},150 V{floor}", line=BRASS, width=8) for x in (64, 196)]
    parts.append(path(f"M64,150 H196 V{sill+34} H64 z", "#9fc4e0", line="none", opacity=0.1)  # the driver's pane
                 + path("M76,420 L184,236 V300 L90,460 z", "#ffffff", line="none", opacity=0.12))
    parts.append(path("M130,150 v22", width=7) + path("M100,198 q4,-30 30,-30 q26,0 30,30 z", TEAL) + path("M112,200 q18,28 36,0 z", GLOW, width=5))

    # the saloon
    parts.append(box(300, 150, 440, 510, UPPER))
    for x in (330, 520):
        parts.append(box(x, 214, 160, 206, LAMP, 14, width=8) + glow(x + 80, 300, 120, GLOW, .8))
        parts.append(path(f"M{x},268 h160", width=6))
    parts += [box(300, sill, 440, floor - sill, LOWER), box(300, sill - 16, 440, 24, RUST, width=5)]
    parts += [path(f"M322,{sill+30} H{width+20} M322,{floor-24} H{width+20}", line=BRASS, width=4)]
    parts += [circle(505, 566, 50, PAPER, width=8), circle(505, 566, 37, "none", line=RUST, width=7), text(505, 583, "25", 44, INK)]

    # the platform's low wall, the roof over all of it, and what it stands on
    parts.append(path(f"M40,{sill+34} H204 V{floor} H66 q-26,-60 -26,-{floor-sill-34} z", LOWER))
    parts.append(path(f"M34,{sill+34} H206", width=20) + path(f"M34,{sill+34} H206", line=BRASS, width=9))
    parts.append(circle(78, 566, 15, GLOW, width=5) + glow(78, 566, 76, GLOW, .9))  # its headlight
    parts.append(path(f"M14,152 q10,-50 90,-54 H{width+20} V152 z", ROOF) + path(f"M22,150 H{width+20}", line=BRASS, width=4))
    parts.append(box(40, floor, width, 34, DARK, 6))
    parts.append(path(f"M208,{floor+4} h92 M226,{floor+34} v22 M282,{floor+34} v22 M214,{floor+58} h80", width=10))
    for x in (400, 600):
        parts.append(circle(x, 732, 50, "#2a3563", width=9) + circle(x, 732, 30, "none", line="#8d9cc9", width=5) + circle(x, 732, 9, BRASS, width=4))
    parts.append(box(340, floor + 34, 330, 26, INK, 6))
    return parts


save("tram/atStop", 700, 830, at_stop())
save("tram/platform", 320, 620, [place(0, -50, "".join(platform()))])

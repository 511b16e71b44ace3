"""The end of the line: houses asleep, the shelter, the door of the waiting room, and rails that go on."""
import random

import doors
import signs
from ink import *

W, H = 2880, 1080

# What things hang from or stand on, from top to bottom, and where the larger ones are from left to right.
WIRES = (236, 252)
LAMP_TOP = 300
GROUND = 820  # the front edge of the houses; the pavement reaches from here to the kerb
KERB = GROUND + 48
PUDDLE = 900  # in front of the kerb
RAILS = (946, 1004)
HALL_LEFT, HALL_RIGHT, HALL_TOP = 980, 1540, 390  # the waiting room's front
SHELTER_LEFT, SHELTER_RIGHT, SHELTER_TOP = 1690, 2090, 500
SIGN = 2190  # the post with the tram's number
LAMPS = (830, 1610)
PUDDLES = [(420, 300), (1180, 240), (1800, 360), (2420, 200)]  # the middle of each, and its width
random.seed(25)


def sky():
    parts = [fade("sky", NIGHT[0], NIGHT[3]), f'<rect width="{W}" height="{H}" fill="url(#sky)"/>']
    for _ in range(90):
        x, y = random.randrange(W), random.randrange(420)
        parts.append(
            f'<circle cx="{x}" cy="{y}" r="{random.choice([1.5, 2, 3])}" fill="{GLOW}" opacity="{random.uniform(.3, .9):.2f}"/>')
    return parts + moon(2330, 190)


def moon(x, y):
    craters = ((x - 20, y - 20, 14), (x + 22, y + 24, 9), (x, y + 42, 6))
    return [glow(x, y, 300, GLOW, 0.35) + circle(x, y, 74, GLOW, line="#e8cf98", width=4),
            *(f'<circle cx="{cx}" cy="{cy}" r="{r}" fill="#e8cf98"/>' for cx, cy, r in craters)]


def hills():
    """Behind everything else, with the woods that the line goes into."""
    parts = [path(f"M-10,760 C400,560 700,600 1100,700 S1700,560 2080,640 S2600,520 {W+10},640 V{GROUND} H-10 z", "#1d2a5c",
                  line="#16214c", width=5)]
    for x in range(1560, 2200, 46):  # firs, as high as their places happen to make them
        top = 640 + (x * 37) % 50
        parts.append(shape([(x - 30, 800), (x, top), (x + 30, 800)], "#182350", line="#131c44", width=4))
    return parts


def house(x, w, top, colour, roof, windows):
    """Two rows of windows; behind some of them somebody is awake."""
    parts = [box(x, top, w, GROUND - top, colour)]
    if roof == "gable":
        parts.append(shape([(x - 16, top), (x + w / 2, top - 110), (x + w + 16, top)], NIGHT[0]))
    else:  # flat, with a chimney
        parts.append(box(x - 14, top - 26, w + 28, 30, NIGHT[0], 4))
        parts.append(box(x + w * .7, top - 90, 34, 66, NIGHT[0]))
    for row in range(2):
        for column in range(windows):
            wx, wy = x + (column + .5) * w / windows - 32, top + 50 + row * 150
            lit = random.random() < .22
            if lit:
                parts.append(glow(wx + 32, wy + 46, 110, LAMP, .35))
            parts.append(box(wx, wy, 64, 92, LAMP if lit else NIGHT[1], 3, width=5))
            parts.append(path(f"M{wx+32},{wy} v92 M{wx},{wy+42} h64", width=4))
    return "".join(parts)


def town():
    return [
        house(-40, 330, 400, NIGHT[2], "gable", 3),
        house(300, 280, 330, "#2b2a55", "flat", 2),
        house(590, 360, 430, NIGHT[2], "flat", 3),
        house(2180, 300, 420, "#2b2a55", "gable", 2),
        house(2500, 420, 360, NIGHT[2], "flat", 4)
    ]


def wall():
    """A low one of bricks, beside the waiting room."""
    parts = [box(640, 706, 346, GROUND - 706, "#4a3a5c"), box(628, 690, 364, 24, "#5d4a70", 5)]
    for row, y in enumerate((740, 768, 796)):
        parts.append(path(f"M644,{y} H982", line="#38294a", width=4))
        parts += [path(f"M{x},{y} v-26", line="#38294a", width=4) for x in range(680 + row % 2 * 34, 980, 68)]
    return parts


def waiting_room():
    """From outside: bricks, a door with a window on each side, and a sign."""
    left, right, top = HALL_LEFT, HALL_RIGHT, HALL_TOP
    parts = [box(left, top, right - left, GROUND - top, BRICK),
             shape([(left - 40, top + 2), (left + 20, top - 100), (right - 20, top - 100), (right + 40, top + 2)], "#3b2440")]
    parts += [path(f"M{left+4},{y} H{right-4}", line="#5e2f3c", width=3) for y in range(top + 30, GROUND, 44)]
    parts += [glow(1265, 600, 290, LAMP, .4), doors.leaf(**doors.FROM_STREET)]
    parts += [box(x, 500, 110, 130, NIGHT[1], 4) + path(f"M{x+55},500 v130 M{x},565 h110", width=4) for x in (1018, 1402)]
    return parts + [box(1080, 322, 370, 66, "#20304f", 8) + place(1262, 355, signs.waiting())]


def hook():
    d = "M1967,528 v14 q0,12 -10,12 q-9,0 -9,-9"
    return path(d, width=11) + path(d, line="#c4d1f2", width=4)


def shelter():
    left, right, top, middle = SHELTER_LEFT, SHELTER_RIGHT, SHELTER_TOP, (SHELTER_LEFT + SHELTER_RIGHT) // 2
    return [
        f'<rect x="{left}" y="{top}" width="{right-left}" height="{GROUND-top}" fill="#6fa8b5" opacity="0.22"/>',  # glass
        path(f"M{left},{top} V{GROUND} M{right},{top} V{GROUND} M{middle},{top} V{GROUND}", width=12),
        path(f"M{left-30},{top} q230,-70 460,0 l-8,26 h-444 z", TEAL),
        box(1730, 716, 320, 20, "#8a5a3c", 6),  # the bench
        path("M1760,736 v84 M2020,736 v84", width=10),
        hook()  # and nothing on it
    ]


def sign():
    """The tram's number, and below it a timetable."""
    return [
        path(f"M{SIGN},{GROUND} V330", width=14),
        circle(SIGN, 330, 62, PAPER, width=10),
        circle(SIGN, 330, 46, "none", line=RUST, width=8),
        text(SIGN, 351, "25", 56, INK),
        box(SIGN - 50, 420, 100, 130, PAPER, 4),
        *(path(f"M{SIGN-36},{440+i*18} h{72 if i % 3 else 44}", line="#8f8674", width=4) for i in range(6))
    ]


def lamp(x):
    """Half of its light; the other half is a picture of its own, and flickers."""
    top = LAMP_TOP
    return (glow(x, top + 30, 360, LAMP, .28) + path(f"M{x},{GROUND} V{top+60}", width=14)
            + path(f"M{x-16},{GROUND} h32 l-8,-60 h-16 z", INK)
            + shape([(x - 34, top), (x + 34, top), (x + 24, top + 66), (x - 24, top + 66)], "#d9a95c", width=7)
            + shape([(x - 44, top + 2), (x, top - 38), (x + 44, top + 2)], INK))


def street():
    parts = [
        fade("road", "#2a3563", "#151d3f"), f'<rect y="{GROUND}" width="{W}" height="{H-GROUND}" fill="url(#road)"/>',
        path(f"M0,{GROUND} H{W}", width=8), f'<rect y="{GROUND+4}" width="{W}" height="42" fill="#3c4a7d"/>',
        path(f"M0,{KERB} H{W}", width=5)
    ]
    parts += [path(f"M{x},{GROUND+6} l-14,40", line="#2a3563", width=4) for x in range(40, W, 160)]  # slabs of the pavement
    parts += [path(f"M0,{y} H{W}", line="#8d9cc9", width=7) + path(f"M0,{y+7} H{W}", width=5) for y in RAILS]
    for x in range(0, W, 96):  # worn setts between the rails
        for row, y in enumerate((962, 978, 1030, 1052)):
            parts.append(path(f"M{x+row*29%96},{y} h{26+(x//96*7+row*5)%22}", line="#2c3a6e", width=4))
    for x, w in PUDDLES:
        parts.append(f'<ellipse cx="{x}" cy="{PUDDLE+2}" rx="{w/2}" ry="17" fill="#0f1738"/>'
                     f'<ellipse cx="{x}" cy="{PUDDLE}" rx="{w/2-5}" ry="14" fill="#31457f"/>')
    return parts


def wires():
    return [path(f"M0,{y} Q{W/4},{y+34} {W/2},{y} T{W},{y}", line="#0b1024", width=4) for y in WIRES]


save("stop/background", W, H, [  # from back to front
    *sky(), *hills(), *town(), *wall(), *waiting_room(), glow(1890, 520, 330, LAMP, .45), *shelter(), *wires(),
    *(lamp(x) for x in LAMPS), *sign(), *street()
])

# ---- What moves

# The lantern's glass and its light, drawn at twice the size.
save("stop/lampLight", 360, 360, [
    '<g transform="scale(0.5)">',
    glow(360, 360, 350, LAMP, .42),
    glow(360, 366, 100, GLOW, .6),
    shape([(330, 333), (390, 333), (381, 393), (339, 393)], "#fff3d2", line="none"), "</g>"
])


def reflection(width):
    """Of a lamp in a puddle, in flat strokes."""
    strokes = "".join(
        path(f"M{width/2-w/2+shift},{y} h{w}", line=colour, width=5)
        for y, w, shift, colour in ((7, width * .5, 6, LAMP), (14, width * .62, -8, GLOW), (21, width * .36, 12, LAMP)))
    return f'<g opacity="0.85">{strokes}</g>'


save("stop/reflection", 200, 28, [reflection(200)])


def cat(eyes, tail):
    """It sits and looks at the viewer. Its tail is "down" or "up", its eyes are "open", "narrow" or "shut"."""
    coat = "#141a38"
    outline = {"down": "M84,104 C120,104 118,150 104,164", "up": "M84,104 C124,110 128,134 142,128"}[tail]
    parts = [path(outline, line=INK, width=17), path(outline, line=coat, width=9)]
    # Its body, its head with the ears, then its legs and nose.
    parts.append(path("M30,108 C24,72 38,56 58,54 C84,56 98,84 92,108 z", coat, width=5))
    parts.append(path("M26,44 L24,12 L42,24 Q52,20 62,24 L80,12 L78,44 Q74,66 52,66 Q30,66 26,44 z", coat, width=5))
    parts.append(path("M44,108 v-20 M60,108 v-20", line=INK, width=4) + path("M49,52 l3,3 l3,-3", line=RUST, width=3))
    high = 8 if eyes == "open" else 4
    for x in (40, 64):
        parts.append(
            path(f"M{x-6},42 h12", line=LAMP, width=3) if eyes == "shut" else
            f'<ellipse cx="{x}" cy="41" rx="7" ry="{high}" fill="{LAMP}"/><ellipse cx="{x}" cy="41" rx="2" ry="{min(high, 6)}" fill="{INK}"/>')
    return parts


for name, eyes, tail in (("cat", "open", "down"), ("catBlinks", "shut", "down"), ("catListens", "open", "up"),
                         ("catDozes", "narrow", "down")):
    save(f"stop/{name}", 152, 176, cat(eyes, tail))

# ---- What breathes under the pavement

save("stop/grating", 140, 40, [
    box(4, 8, 132, 26, "#3a4672", 4, width=5),
    *(path(f"M{x},14 v14", line="#0b1024", width=7) for x in range(20, 130, 14)),
])
save("stop/hook", 60, 60, [place(-1927, -506, hook())])
save("stop/steam", 96, 96, [glow(48, 48, 48, "#b9c8f5", .42), glow(48, 48, 34, "#b9c8f5", .3)])
save("stop/lantern", 64, 100, [
    path("M18,34 q14,-34 28,0", width=5),
    box(12, 32, 40, 12, RUST, 4, width=5),
    box(16, 44, 32, 34, "#7a4a35", 3, width=5),
    box(8, 78, 48, 16, RUST, 4, width=5)
])
save("stop/page", 70, 84, [
    '<g transform="rotate(8 35 42)">',
    box(11, 10, 48, 62, PAPER, 3, width=4),
    *(path(f"M18,{y} h{w}", line="#8f8674", width=3) for y, w in ((22, 34), (32, 22), (42, 34), (52, 28))),
    "</g>"
])

# ---- What is farther than the street, and what is nearer


def cloud(x, y, width):
    """Flat, and thin enough for the moon."""
    bars = ((0, 0, 1), (0.12, -16, 0.6), (0.3, 16, 0.62))
    return "".join(f'<rect x="{x+shift*width}" y="{y+rise}" width="{width*part}" height="22" rx="11" fill="#3a4f8c" opacity="0.5"/>'
                   for shift, rise, part in bars)


save("stop/clouds", 2600, 200, [cloud(x, y, w) for x, y, w in
                                ((60, 90, 330), (560, 50, 240), (930, 130, 380), (1480, 40, 300), (1900, 120, 260), (2230, 80, 340))])

NEAR = "#060a1a"
near = []  # a railing with gaps, which passes in front of everything
for left, right in ((0, 820), (1330, 2120), (2700, 3500)):
    near.append(f'<rect x="{left}" y="66" width="{right-left}" height="9" fill="{NEAR}"/>'
                f'<rect x="{left}" y="120" width="{right-left}" height="9" fill="{NEAR}"/>')
    near += [f'<path d="M{x-5},150 V44 l5,-18 l5,18 V150 z" fill="{NEAR}"/>' for x in range(left + 8, right, 58)]
for x in (880, 1010, 1255, 2190, 2380, 2640):  # weeds between the railings
    near += [f'<path d="M{x+lean*0.2},150 q{lean*0.3},-40 {lean},{-height} q{-lean*0.2},50 {10-lean},{height} z" fill="{NEAR}"/>'
             for lean, height in ((-34, 60), (-12, 96), (16, 84), (38, 52))]
save("stop/near", 3500, 150, near)

"""The end of the line: houses asleep, the shelter, the door of the waiting room, and rails that go on."""
import random

from ink import *

W, H, GROUND = 2880, 1080, 820
random.seed(25)

sky = [fade("sky", NIGHT[0], NIGHT[3]), f'<rect width="{W}" height="{H}" fill="url(#sky)"/>']
for _ in range(90):
    x, y = random.randrange(W), random.randrange(420)
    sky.append(f'<circle cx="{x}" cy="{y}" r="{random.choice([1.5, 2, 3])}" fill="{GLOW}" opacity="{random.uniform(.3, .9):.2f}"/>')
sky.append(glow(2330, 190, 300, GLOW, 0.35) + circle(2330, 190, 74, GLOW, line="#e8cf98", width=4))
for x, y, r in [(2310, 170, 14), (2352, 214, 9), (2330, 232, 6)]:
    sky.append(f'<circle cx="{x}" cy="{y}" r="{r}" fill="#e8cf98"/>')


def house(x, w, top, colour, roof, windows):
    parts = [box(x, top, w, GROUND - top, colour)]
    if roof == "gable":
        parts.append(shape([(x - 16, top), (x + w / 2, top - 110), (x + w + 16, top)], NIGHT[0]))
    else:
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


town = [house(-40, 330, 400, NIGHT[2], "gable", 3), house(300, 280, 330, "#2b2a55", "flat", 2),
        house(590, 360, 430, NIGHT[2], "flat", 3), house(2180, 300, 420, "#2b2a55", "gable", 2),
        house(2500, 420, 360, NIGHT[2], "flat", 4)]

# the waiting room, brick, with its door at 1210
hall = [box(980, 390, 560, GROUND - 390, BRICK), shape([(940, 392), (1000, 290), (1520, 290), (1580, 392)], "#3b2440")]
for y in range(420, GROUND, 44):
    hall.append(path(f"M984,{y} H1536", line="#5e2f3c", width=3))
hall.append(glow(1265, 640, 260, LAMP, .4))
hall.append(box(1190, 540, 150, GROUND - 540, "#274b52") + box(1212, 566, 106, 110, LAMP, 4, width=5))
hall.append(path("M1265,566 v110", width=4) + circle(1316, 716, 8, LAMP, width=4))
for x in (1030, 1390):
    hall.append(box(x, 520, 110, 130, NIGHT[1], 4) + path(f"M{x+55},520 v130 M{x},585 h110", width=4))
hall.append(box(1080, 420, 370, 66, "#20304f", 8) + text(1265, 466, "WAITING ROOM", 40))

# the shelter with the number nobody remembers
shelter = [glow(1890, 520, 330, LAMP, .45),
           f'<rect x="1690" y="500" width="400" height="{GROUND-500}" fill="#6fa8b5" opacity="0.22"/>',
           path(f"M1690,500 V{GROUND} M2090,500 V{GROUND} M1890,500 V{GROUND}", width=12),
           path("M1660,500 q230,-70 460,0 l-8,26 h-444 z", TEAL),
           box(1730, 716, 320, 20, "#8a5a3c", 6), path("M1760,736 v84 M2020,736 v84", width=10)]
sign = [path(f"M2190,{GROUND} V330", width=14), circle(2190, 330, 62, PAPER, width=10), circle(2190, 330, 46, "none", line=RUST, width=8),
        text(2190, 351, "25", 56, INK), box(2140, 420, 100, 130, PAPER, 4)]
for i in range(6):
    sign.append(path(f"M2154,{440+i*18} h{72 if i % 3 else 44}", line="#8f8674", width=4))


def lamp(x):
    return (glow(x, 330, 360, LAMP, .5) + path(f"M{x},{GROUND} V360", width=14) + path(f"M{x-16},{GROUND} h32 l-8,-60 h-16 z", INK)
            + shape([(x - 34, 300), (x + 34, 300), (x + 24, 366), (x - 24, 366)], GLOW, width=7)
            + shape([(x - 44, 302), (x, 262), (x + 44, 302)], INK))


street = [fade("road", "#2a3563", "#151d3f"), f'<rect y="{GROUND}" width="{W}" height="{H-GROUND}" fill="url(#road)"/>',
          path(f"M0,{GROUND} H{W}", width=8), f'<rect y="{GROUND+4}" width="{W}" height="42" fill="#3c4a7d"/>',
          path(f"M0,{GROUND+48} H{W}", width=5)]
for x in range(40, W, 160):
    street.append(path(f"M{x},{GROUND+6} l-14,40", line="#2a3563", width=4))
for y in (946, 1004):
    street.append(path(f"M0,{y} H{W}", line="#8d9cc9", width=7) + path(f"M0,{y+7} H{W}", width=5))
for x, w in [(420, 300), (1180, 240), (1800, 360), (2420, 200)]:  # puddles hold the lamps
    street.append(f'<ellipse cx="{x}" cy="900" rx="{w/2}" ry="13" fill="{LAMP}" opacity="0.28"/>')

save("stop/background", W, H, sky + town + hall + shelter + [lamp(830), lamp(1610)] + sign + street)

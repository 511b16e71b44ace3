"""Inside the waiting room: a clock with one hour too many, a counter that never closes, and a stove."""
import random

import doors
import signs
from ink import *

W, H, FLOOR, RAIL = 2400, 1080, 835, 548
WALL, PANEL, TRIM, WOOD, COUNTER = "#3f2846", "#4d2f4c", "#8a4f5c", "#a8663c", "#693850"

wall = [fade("wall", "#3a2440", "#5c3350"), f'<rect width="{W}" height="{FLOOR}" fill="url(#wall)"/>']
for y in range(90, RAIL, 66):
    wall.append(path(f"M0,{y} H{W}", line="#7a4150", width=3))
wall.append(f'<rect y="{RAIL}" width="{W}" height="{FLOOR-RAIL}" fill="{PANEL}"/>' + box(-10, RAIL, W + 20, 22, TRIM, width=5))
for x in range(30, W, 150):
    wall.append(box(x, 592, 118, 196, "#5a3350", 10, width=4))
wall.append(box(-10, 812, W + 20, 24, WALL, width=5))

floor = [fade("floor", "#4a2e48", "#241d40"), f'<rect y="{FLOOR}" width="{W}" height="{H-FLOOR}" fill="url(#floor)"/>']
rows = [FLOOR, 880, 940, 1015, H]
for row, (y, below) in enumerate(zip(rows, rows[1:])):
    floor.append(path(f"M0,{y} H{W}", line="#1d1a38", width=4))
    for x in range(-200 + row * 70, W + 200, 230 + row * 26):
        floor.append(path(f"M{x},{y} l{-(below-y)*.8:.0f},{below-y}", line="#1d1a38", width=4))

exit_door = [box(195, 300, 270, 524, "#2b1c36"), doors.leaf(**doors.FROM_INSIDE),
             # beside it, for the hints lie above
             box(16, 310, 160, 50, "#20304f", 8), place(96, 335, signs.way_out(), scale=.74)]

window = [box(560, 196, 360, 296, "#43283c", 4), box(580, 214, 320, 262, NIGHT[1])]
window.append(path("M580,476 v-76 h70 v-28 h62 v46 h78 v-32 h110 v90 z", NIGHT[2], width=4))
for x, y in [(604, 422), (668, 394), (812, 406), (852, 406)]:
    window.append(box(x, y, 20, 26, LAMP, width=2))
for x, y in [(610, 240), (700, 262), (640, 330), (760, 310), (820, 236), (868, 300)]:
    window.append(f'<circle cx="{x}" cy="{y}" r="2.5" fill="{GLOW}"/>')
window.append(path("M580,300 q160,-26 320,-40", line="#182040", width=3))
window.append(path("M740,214 v262 M580,346 h320", width=6) + box(545, 492, 390, 24, TRIM, 4))

HIGH = 410  # the clock's middle, below what lies over a room's upper corners
clock = [circle(1105, HIGH, 118, TRIM, width=7), circle(1105, HIGH, 98, PAPER, width=5)]
for hour in range(25):  # the twenty-fifth stands where twelve should be
    inner, colour, width = (72, RUST, 7) if hour == 0 else (82, INK, 4)
    clock.append(spoke(1105, HIGH, hour / 25, inner, 90, line=colour, width=width))
clock += [text(1105, HIGH + 62, "25", 34, RUST), path(f"M1105,{HIGH} v-56", width=9), circle(1105, HIGH, 7, INK, width=2)]

bench = [path("M650,600 v102 M1020,600 v102", width=9)]
for y in (600, 640):
    bench.append(box(600, y, 470, 22, WOOD, 5))
bench += [box(650 - 9, 718, 18, 114, INK, width=1), box(1020 - 9, 718, 18, 114, INK, width=1), box(590, 694, 490, 26, WOOD, 6)]
paper = [shape([(908, 654), (970, 654), (980, 694), (900, 694)], PAPER, width=4)]
for y in (664, 674, 684):
    paper.append(path(f"M916,{y} h46", line="#8f8674", width=3))

tickets = [box(1290, 170, 520, 340, "#34213c", 6), box(1320, 236, 460, 270, NIGHT[2], 4),
           box(1354, 300, 70, 206, "#2c3560", width=4), box(1450, 330, 58, 176, "#2c3560", width=4),
           path("M1640,506 v-40 q4,-60 52,-60 q48,0 50,60 v40 z", "#33406e", width=5), circle(1692, 372, 34, "#33406e", width=5)]
for i, colour in enumerate((RUST, LAMP, TEAL, BRICK, PAPER)):
    tickets.append(box(1360 + i * 12, 314, 11, 66, colour, width=2))
for x in range(1372, 1780, 52):
    tickets.append(path(f"M{x},238 v266", line="#c9a44c", width=4))
tickets += [place(1550, 204, signs.ticket()), box(1290, 530, 520, 292, COUNTER, 4)]
for x in (1322, 1486, 1650):
    tickets.append(box(x, 570, 138, 218, "#7a4458", 8, width=5))
tickets += [box(1262, 500, 574, 36, WOOD, 6), path("M1400,498 q4,-22 40,-22 q36,0 40,22 z", "#c9a44c", width=5),
            circle(1440, 472, 5, LAMP, width=3), box(1560, 486, 70, 12, PAPER, 2, width=3)]

# It begins where the view from the door ends on a 16:9 screen. What line it is can be read beside the bag, which hangs before it then.
plan = [box(1930, 154, 290, 270, PAPER, 4), place(1961, 222, signs.line(7, TEAL)),
        path("M1965,374 C2017,340 1991,320 2051,304 S2094,270 2120,276 S2137,250 2180,250", line=TEAL, width=8)]
for x, y in [(1965, 374), (2011, 342), (2051, 304), (2104, 278)]:
    plan.append(circle(x, y, 9, PAPER, width=5))
plan += [circle(2180, 250, 15, RUST, width=5), text(2180, 296, "?", 32, RUST)]
for i, w in enumerate((80, 106, 92)):
    plan.append(path(f"M2080,{324+i*22} h{w}", line="#8f8674", width=4))
shelf = [box(1930, 502, 290, 18, WOOD, 4), box(1958, 474, 90, 28, "#7a4a34", 3, width=5), box(1984, 462, 36, 12, "#7a4a34", 3, width=4),
         path("M2090,502 l16,-62 q16,-14 36,0 l18,62 z", "#c9a44c", width=5),
         box(2168, 488, 48, 14, RUST, 2, width=4), box(2174, 474, 36, 14, TEAL, 2, width=4)]

stove = [box(2300, -10, 46, 552, "#22315f", width=7), glow(2322, 680, 210, "#ff9a4a", .5), box(2268, 560, 110, 250, "#2c3150", 6, width=7),
         box(2254, 540, 138, 26, "#3b4468", 5, width=6), box(2286, 640, 74, 70, "#ffb45a", 4, width=5),
         path("M2304,640 v70 M2322,640 v70 M2340,640 v70", width=5), path("M2280,810 v22 M2366,810 v22", width=12)]


def lamp(x):
    """So high that the hints hide all of it, not half."""
    return (glow(x, 92, 380, LAMP, .5) + path(f"M{x},0 V32", line="#6d5a4c", width=6)
            + path(f"M{x-24},80 q24,34 48,0 z", GLOW, width=4)
            + path(f"M{x-62},80 q4,-50 62,-50 q58,0 62,50 z", "#7a4458", width=6)
            + f'<g transform="translate({x},925) scale(1,.17)">{glow(0, 0, 420, LAMP, .42)}</g>')


lamps = [lamp(760), lamp(1550)]
save("waitingroom/background", W, H,
     wall + floor + exit_door + window + clock + bench + paper + tickets + plan + shelf + stove + lamps)
# What the paper covers, for those who take it away.
save("waitingroom/bareBench", 100, 56, [place(-890, -646, wall + floor + bench + lamps)])

# ---- The wall to the left, which only a near view of the lockers shows. It comes towards us.

SIDE = 300


def nearer(y):
    return 500 + (y - 500) * 1.25


side = [floor[0], f'<rect y="{FLOOR}" width="{SIDE}" height="{H-FLOOR}" fill="url(#floor)"/>',
        *(path(f"M0,{y} H{SIDE}", line="#1d1a38", width=4) for y in rows[1:-1]), shape([(-9, -9), (SIDE, -9), (SIDE, FLOOR), (-9, nearer(FLOOR))], "#33203a", width=5),
        shape([(-9, nearer(RAIL)), (SIDE, RAIL), (SIDE, FLOOR), (-9, nearer(FLOOR))], "#3a2440", width=5),
        shape([(-9, nearer(RAIL)), (SIDE, RAIL), (SIDE, RAIL + 22), (-9, nearer(RAIL + 22))], "#5f3a48", width=5)]
side += [path(f"M0,{nearer(y)} L{SIDE},{y}", line="#4d2c42", width=3) for y in range(90, RAIL, 66)]
save("waitingroom/side", SIDE, H, side)

# A hand of its own, for it never gets past the twenty-fifth mark.
save("waitingroom/clockHand", 24, 168, [path("M12,84 V12", line=RUST, width=5), circle(12, 84, 7, INK, width=2)])

# ---- The street, as somebody sees it who stands at the window. It lies behind a fixed camera, at half the size.

sky = [fade("far", NIGHT[0], NIGHT[3]), '<rect width="960" height="540" fill="url(#far)"/>']
random.seed(25)
for _ in range(60):
    sky.append(f'<circle cx="{random.randrange(960)}" cy="{random.randrange(260)}" r="{random.choice([1, 1.5, 2])}" fill="{GLOW}" '
               f'opacity="{random.uniform(.3, .9):.2f}"/>')
sky += [glow(742, 96, 130, GLOW, .35), circle(742, 96, 34, GLOW, line="#e8cf98", width=3)]
town = [path("M-10,330 C140,250 300,280 430,312 S700,236 970,300 V420 H-10 z", "#1d2a5c", line="#16214c", width=4)]
for x, w, top in ((60, 62, 292), (126, 48, 268), (178, 74, 300), (690, 56, 284), (750, 80, 262), (834, 60, 296)):
    town.append(box(x, top, w, 390 - top, NIGHT[2], width=3))
    town += [box(wx, top + 16, 9, 14, LAMP if (wx + top) % 3 == 0 else NIGHT[1], width=2) for wx in range(x + 10, x + w - 12, 18)]
rails = ['<rect y="388" width="960" height="152" fill="#1a2449"/>', path("M0,388 H960", width=4),
         path("M0,424 C300,414 660,414 960,424 M0,452 C300,438 660,438 960,452", line="#8d9cc9", width=4)]
street_lamp = [glow(430, 330, 120, LAMP, .5), path("M430,390 V322", width=5), box(421, 308, 18, 18, LAMP, 3, width=3)]
shelter = [path("M510,348 q48,-16 96,0 l-3,8 h-90 z", TEAL, width=3), path("M516,356 v34 M600,356 v34", width=4)]
sign = [path("M634,390 V326", width=4), circle(634, 322, 12, PAPER, width=3), text(634, 327, "25", 12, INK)]
light_below = f'<ellipse cx="430" cy="404" rx="90" ry="8" fill="{LAMP}" opacity="0.25"/>'
inner_wall = path("M-10,-10 H970 V550 H-10 z M54,46 V470 H906 V46 z", WALL, width=5).replace("<path", '<path fill-rule="evenodd"')
frame = [path(d, line=line, width=width)
         for d, outer, inner in (("M44,36 H916 V480 H44 z", 29, 20), ("M480,46 V470", 17, 9), ("M54,190 H906", 17, 9))
         for line, width in ((INK, outer), (TRIM, inner))]
save("waitingroom/outside", 960, 540, [*sky, *town, *rails, *street_lamp, *shelter, *sign, light_below, inner_wall, *frame,
                                       box(20, 470, 920, 26, TRIM, 5, width=5)])

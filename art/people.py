"""Whom Mara meets, from the side: the night watchman, the conductor, and a girl who should be in bed."""
import math

from gait import *

PALE, BROWN, FRECKLED = "#dba088", "#8f5c45", "#eeb18c"
BRASS = "#e0b765"
BLUE, DARK_BLUE = "#8fb7d6", "#6d95b8"  # her pyjamas


def face(x, y, skin, nose=6):
    return path(f"M{x-26},{y-8} q0,-24 26,-24 q26,0 26,30 l{nose},12 l-{nose+2},4 q0,22 -22,22 q-26,0 -28,-20 z", skin)


def eye(x, y, lids="open"):
    if lids == "happy":
        return path(f"M{x-6},{y+2} q5,-8 11,0", width=4)
    return path(f"M{x-5},{y} h9", width=4) if lids == "shut" else f'<ellipse cx="{x}" cy="{y:.1f}" rx="4" ry="6" fill="{INK}"/>'


# The night watchman's
GREATCOAT, DARK_GREEN, WHITE, SCARF = "#2f5d63", "#234a50", "#c9ccd8", "#8a3d3f"
TROUSERS, TROUSERS_BEHIND = "#27335c", "#1d2747"
STROLL = dict(stride=150, ground=.6, reach=38, heel=10, toe=-30, lift=8)


def lantern():
    """Its origin is the hand that holds it."""
    handle = path("M0,0 v16", width=4) + path("M-14,22 q14,-14 28,0", width=5)
    glass = box(-13, 22, 26, 34, GLOW, 4, width=5) + path("M0,22 v34", width=3)
    return glow(0, 42, 60, LAMP, .7) + handle + glass + box(-17, 54, 34, 8, "#3b2440", 3, width=4)


def watchmans_head(y, mouth="closed", lids="open"):
    """From the side."""
    hair = path(f"M86,{y+4} q-6,-30 6,-40 h40 v46 q-10,16 -34,14 q-12,-4 -12,-20 z", WHITE)
    eyebrow = path(f"M142,{y-14} l14,3", line=WHITE, width=7)
    speaking = "" if mouth == "closed" else mouths(150, y + 28)[mouth]
    moustache = path(f"M130,{y+17} q14,-10 34,2 q2,14 -10,10 q-10,8 -24,2 q-4,-6 0,-14 z", WHITE, width=5)
    cap = path(f"M84,{y-28} q-2,-32 42,-32 q36,0 40,24 l2,10 z", DARK_GREEN)
    peak = path(f"M128,{y-28} q32,-8 52,8 q-26,4 -52,2 z", INK)
    return (hair + face(136, y, PALE, 10) + eye(148, y, lids) + eyebrow + speaking + moustache + cap + peak
            + circle(150, y - 42, 6, BRASS, width=4))


def watchmans_head_at_door(front):
    hair = path("M80,100 q-4,-44 38,-44 q42,0 38,44 q-2,22 -14,28 q-24,10 -48,0 q-12,-6 -14,-28 z", WHITE)
    cap = path("M76,66 q-4,-34 42,-34 q46,0 42,34 q-42,10 -84,0 z", DARK_GREEN)
    if not front:
        nape = path("M98,104 h40 v28 h-40 z", PALE)
        ears = circle(81, 98, 8, PALE) + circle(155, 98, 8, PALE)
        hair = path("M82,76 h72 q4,26 -6,42 l-11,-7 l-9,8 l-10,-7 l-10,7 l-9,-8 l-11,7 q-10,-16 -6,-42 z", WHITE)
        strands = path("M100,92 q1,8 -2,14 M118,94 v14 M136,92 q-1,8 2,14", line="#8f94ab", width=4)
        return nape + ears + hair + strands + place(0, 14, cap)
    skin = path("M90,92 q0,-28 28,-28 q28,0 28,28 q2,36 -28,36 q-30,0 -28,-36 z", PALE)
    eyes = circle(106, 92, 3, INK, width=3) + circle(130, 92, 3, INK, width=3)
    eyebrows = path("M99,80 h13 M124,80 h13", line=WHITE, width=7)
    moustache = path("M118,106 q-18,-8 -26,8 q12,10 26,2 q14,8 26,-2 q-8,-16 -26,-8 z", WHITE, width=5)
    peak = path("M82,68 q36,-12 72,0 q-4,12 -36,10 q-32,2 -36,-10 z", INK)
    return hair + skin + eyes + eyebrows + moustache + cap + peak + circle(118, 50, 6, BRASS, width=4)


def coat_buttons(x, y=0):
    return "".join(circle(x, at + y, 4, BRASS, width=3) for at in (168, 196))


def greatcoat(seen, y=0):
    """Seen from the "side", "front" or "back". The hem stays in place while his shoulders sink by y."""
    if seen == "side":
        coat = path(f"M80,{136+y} q36,-20 72,2 q14,40 12,{84-y} l8,104 q-52,16 -108,0 l8,-104 q-6,-50 8,{-86+y} z", GREATCOAT)
        seam, belt = path(f"M134,{146+y} q10,70 8,{178-y}", width=4), path(f"M68,{232+y*.5} q48,12 98,0", width=9)
        return coat + seam + belt + coat_buttons(126, y)
    coat = path("M82,138 q36,-20 72,0 q12,40 10,82 l10,106 q-56,16 -112,0 l10,-106 q-2,-42 10,-82 z", GREATCOAT)
    belt = path("M70,232 q48,12 96,0", width=9)
    if seen == "back":
        return coat + belt + path("M118,262 v70", width=4)
    return coat + belt + path("M118,142 v188", width=4) + coat_buttons(132)


def watchmans_scarf(left, y=0):
    return path(f"M{left},{130+y} q{118-left},20 72,0 l4,18 q-40,20 -80,0 z", SCARF)


def watchman(drop=0, mouth="closed", hand=0, lids="open", light=(38, 26), phase=None):
    """A greatcoat for the draught from the door, and a lantern that he doesn't need indoors. `light` is
    the angle of the arm that holds it, and of its elbow. With a phase he walks, without one he stands."""
    if phase is None:
        legs = leg(112, 272, 0, TROUSERS_BEHIND) + leg(122, 272, 0, TROUSERS)
    else:
        legs = step((112, 272), foot(phase + .5, **STROLL), TROUSERS_BEHIND) + step((122, 272), foot(phase, **STROLL), TROUSERS)
    lifted, elbow = light
    arm_with_lantern = arm(114, 162 + drop, lifted, DARK_GREEN, elbow, PALE, behind=lantern())
    near_arm = arm(106, 164 + drop, hand - 4, GREATCOAT, 70 if hand else 10, PALE)
    return (arm_with_lantern + legs + greatcoat("side", drop) + near_arm + watchmans_head(92 + drop, mouth, lids)
            + watchmans_scarf(84, drop))


def watchman_at_door(stride, front, looks=False):
    """Seen from the front or from behind. A stride of 1 lifts one foot, -1 the other. With `looks` his head is turned to the right."""
    shoe = path("M-12,-4 q0,20 6,20 h12 q8,0 6,-20 z" if front else "M-12,4 q0,-14 12,-14 q12,0 12,14 v10 h-24 z", INK)
    legs, arms = "", ""
    for x, side in (104, -1), (132, 1):
        lift = max(0, side * stride) * 14
        legs += limb(x, 272, 116 - lift, 0, 24, TROUSERS)[0] + place(x, f"{388 - lift:.1f}", shoe)
    for side in -1, 1:
        has_lantern = side == (1 if front else -1)  # it is in his left hand
        arms += arm(118 + side * 30, 164, side * 9 + 7 * stride, GREATCOAT, -side * 7, PALE,
                    behind=lantern() if has_lantern else "")
    head = watchmans_head(92) if looks else watchmans_head_at_door(front)
    return legs + greatcoat("front" if front else "back") + arms + head + watchmans_scarf(82)


def through_his_door(front, away=9, aside=7):
    """The pictures of him leaving: he turns, walks away from us, then sideways until the door frame hides him. With `front`, and
    played backwards, he comes out."""
    yield through_door(0, watchman_at_door(0, front, looks=True), 404)
    for part in range(1, away + 1):
        yield through_door(eased(part / away), watchman_at_door(math.sin(2 * math.pi * part / away), front), 404)
    for i in range(aside):
        way = 165 * (i + .4) / aside
        figure = watchman(phase=(-way if front else way) / STROLL["stride"] + .25)
        figure = f'<g transform="translate({way+240:.1f}) scale(-1,1)">{figure}</g>' if front else place(f"{way:.1f}", 0, figure)
        yield cut('<rect x="55" y="0" width="130" height="390"/>', through_door(1, figure, 404))


def ribbon(x, y, size):
    """Teal, as in the girl's hair."""
    tails = "M-1,2 L-9,22 M1,2 L8,21"
    loops = path("M0,0 C-12,-14 -22,-10 -20,0 C-22,10 -12,12 0,0 C12,-14 22,-10 20,0 C22,10 12,12 0,0 z", TEAL, width=4)
    return place(x, y, path(tails, width=10) + path(tails, line=TEAL, width=5) + loops + circle(0, 0, 4, TEAL, width=3), 14, size)


PLUM, DARK_PLUM = "#6b3a5b", "#522a49"  # the conductor's uniform


def uniform(y):
    """Her coat, and the bag across it. The hem stays in place while her shoulders sink by y."""
    coat = path(f"M96,{122+y} q26,-14 50,0 q10,50 6,{92-y} l8,92 q-42,12 -80,0 l10,-92 q-6,-50 6,{-92+y} z", PLUM)
    seam, belt = path(f"M132,{128+y} q8,80 4,{176-y}", width=4), path(f"M92,{212+y*.5} q30,8 60,0", width=8)
    buttons = "".join(circle(142 - (at - 150) * .03, at + y, 4, BRASS, width=3) for at in (146, 170, 194))
    strap = "".join(path(f"M138,{124+y} L84,{222+y}", line=colour, width=width) for colour, width in ((INK, 10), ("#a86b45", 4)))
    bag = box(60, 214 + y, 46, 42, "#8a5a3c", 6) + path(f"M60,{228+y} h46", width=5) + circle(83, 230 + y, 4, BRASS, width=3)
    return coat + seam + belt + buttons + strap + bag + ribbon(96, 200 + y, 0.7)


def conductor_neck(y):
    return path(f"M124,{y+20} v34 h20 v-24 z", BROWN)


def conductor_head(y, mouth, lids):
    black = "#1c1428"
    hair = path(f"M92,{y+8} q-16,-10 -6,-34 h50 v40 q-20,10 -44,-6 z", black) + circle(92, y + 12, 13, black)
    eyebrow = path(f"M142,{y-13} q8,-5 14,0", width=4)
    glasses = circle(150, y + 2, 11, "none", line=BRASS, width=3) + path(f"M139,{y+1} l-24,-3", line=BRASS, width=3)
    cap = path(f"M90,{y-22} l-4,-26 q44,-20 82,0 l-2,22 z", PLUM) + path(f"M88,{y-32} q40,8 80,0 v12 h-80 z", DARK_PLUM)
    peak = path(f"M132,{y-22} h36 q14,4 14,12 q-26,-4 -50,-2 z", INK)
    return (hair + face(136, y, BROWN) + eye(150, y + 2, lids) + eyebrow + mouths(152, y + 23)[mouth] + glasses + cap + peak
            + circle(146, y - 36, 6, BRASS, width=4))


PUNCH = path("M2,-2 l22,-10 M2,4 l22,4", line=INK, width=11) + path("M2,-2 l22,-10 M2,4 l22,4", line="#b9c2dc", width=4)


def conductor(drop=0, mouth="closed", hand=0, lids="open"):
    """Upright as a timetable. The bag holds tickets to places that have no stop."""
    far_arm = arm(122, 148 + drop, 6, DARK_PLUM, 14, BROWN)
    legs = leg(116, 268, 0, "#1a1f3f") + leg(122, 268, 0, "#262b52")
    near_arm = arm(118, 150 + drop, hand - 2, PLUM, 74 if hand else 60, BROWN, held=PUNCH)
    return far_arm + legs + uniform(drop) + near_arm + conductor_neck(78 + drop) + conductor_head(78 + drop, mouth, lids)


BOOT = path("M-18,-52 h34 v44 q22,4 22,24 h-54 z", RUST)
KITE_TAIL = path("M0,92 q-16,22 2,40 q16,16 -4,38", line=PAPER, width=4) + "".join(
    shape([(x - 9, y - 7), (x + 9, y + 7), (x + 9, y - 7), (x - 9, y + 7)], colour, width=4)
    for x, y, colour in ((-5, 116, TEAL), (6, 146, LAMP)))
KITE = (KITE_TAIL + shape([(0, -88), (56, -18), (0, 92), (-56, -18)], PAPER) + shape([(0, -88), (56, -18), (0, -18)], RUST)
        + shape([(0, -18), (0, 92), (-56, -18)], TEAL) + path("M0,-88 V92 M-56,-18 H56", width=5))
SKIP = dict(stride=190, ground=.56, reach=48, heel=12, toe=-36)  # how she walks


def pyjamas(y):
    """The jacket, with its dots."""
    jacket = path(f"M94,{152+y} q24,-12 48,0 l10,{118-y} q-32,14 -68,0 z", BLUE)
    dots = "".join(circle(x, at + y, 3, LAMP, line="none") for x, at in ((108, 190), (132, 176), (126, 222), (104, 238), (142, 250)))
    return jacket + dots + path(f"M126,{156+y} q6,56 4,{112-y}", width=4)


def girl_head(y, mouth, lids, up, plait=0):
    """Her plait hangs, or flies."""
    red = "#b5562c"
    braid = path(f"M84,{y+16} q-22,6 -26,32 q12,0 18,-8 q4,8 12,2 q10,-10 8,-26 z", red)
    if plait:
        braid = f'<g transform="rotate({plait} 88 {y+18})">{braid}</g>'
    hair = path(f"M84,{y} q-8,-54 40,-54 q44,0 44,46 l-68,34 q-16,-6 -16,-26 z", red)
    fringe = path(f"M104,{y-6} q24,2 34,-22 q20,6 26,16 q-4,-36 -40,-38 q-36,2 -36,36 z", red)
    freckles = "".join(f'<circle cx="{x}" cy="{y+at}" r="1.8"/>' for x, at in ((138, 10), (144, 13), (150, 12)))
    lips = path(f"M146,{y+21} q6,5 10,-1", width=4) if mouth == "closed" else mouths(152, y + 21)[mouth]
    head = braid + hair + face(136, y, FRECKLED, 4) + eye(150, y + 2, lids) + f'<g fill="{red}">{freckles}</g>' + lips + fringe
    return f'<g transform="translate(126,{y}) rotate({-up}) scale(1.22) translate(-126,{-y})">{head}</g>'


def girl(drop=0, mouth="closed", hand=0, lids="open", up=0, phase=None, share=1.0):
    """Pyjamas, boots and a kite. She is drawn as large as the others, then scaled down. `up` is how far she raises her head. With a
    phase she walks, without one she stands."""
    far_foot, near_foot, swing = (0, ANKLE, 0), (0, ANKLE, 0), 0
    if phase is not None:
        far_foot, near_foot = both_feet(phase, SKIP, share)
        swing, drop = -20 * share * math.cos(2 * math.pi * phase), (5 + 6 * math.cos(4 * math.pi * (phase - .03))) * share
    kite = f'<g transform="translate(-58,-128) rotate({-14-drop*.6})">{KITE}</g>'
    far_arm = arm(112, 176 + drop, -20 + swing * 0.2, DARK_BLUE, 20, FRECKLED, behind=kite)
    legs = step((112, 268 + drop), far_foot, DARK_BLUE, BOOT) + step((122, 268 + drop), near_foot, BLUE, BOOT)
    near_arm = arm(116, 178 + drop, hand + 2 + swing, BLUE, 66 if hand else 14, FRECKLED)
    figure = far_arm + legs + pyjamas(drop) + near_arm + girl_head(96 + drop, mouth, lids, up)
    return f'<g transform="translate(32,110) scale(0.73)">{figure}</g>'


IDLE = {watchman: dict(drop=4, lids="shut"), conductor: dict(hand=14), girl: dict(up=14)}  # he nods off, she looks up to her kite

for person, idle in IDLE.items():
    name = person.__name__
    save(f"{name}/stand", 240, 420, [person()])
    save(f"{name}/blink", 240, 420, [person(lids="shut")])
    save(f"{name}/idle", 240, 420, [person(**idle)])
    for i, (mouth, hand) in enumerate(TALK):
        save(f"{name}/talk{i + 1}", 240, 420, [person(mouth=mouth, hand=hand)])
for i in range(6):
    part = eased((i + 1) / 6)
    save(f"watchman/gives{i + 1}", 240, 420, [watchman(light=(38 + 38 * part, 26 - 16 * part))])
for name, pictures in ("leaves", through_his_door(False)), ("comes", reversed(list(through_his_door(True)))):
    for i, picture in enumerate(pictures):
        save(f"watchman/{name}{i + 1}", 240, 420, [picture])
for i, phase in enumerate(phases(**SKIP)):
    save(f"girl/walk{i + 1}", 240, 420, [girl(phase=phase)])
for name, shares in ("start", STARTS), ("end", ENDS):
    for i, (at, share) in enumerate(shares):
        save(f"girl/{name}{i + 1}", 240, 420, [girl(phase=phases(**SKIP)[at], share=share)])

# Under everybody's feet, on all floors
save("shadow", 160, 32, ['<radialGradient id="soft"><stop offset="0.35" stop-color="#0b1024" stop-opacity="0.5"/><stop offset="1" stop-color="#0b1024" '
                         'stop-opacity="0"/></radialGradient><ellipse cx="80" cy="16" rx="80" ry="16" fill="url(#soft)"/>'])

"""Whom Mara meets, from the side: the night watchman, the conductor, and a girl who should be in bed."""
from gait import *

PALE, BROWN, FRECKLED = "#dba088", "#8f5c45", "#eeb18c"
BRASS = "#e0b765"


def face(x, y, skin, nose=6):
    return path(f"M{x-26},{y-8} q0,-24 26,-24 q26,0 26,30 l{nose},12 l-{nose+2},4 q0,22 -22,22 q-26,0 -28,-20 z", skin)


def eye(x, y, lids="open"):
    return path(f"M{x-5},{y} h9", width=4) if lids == "shut" else f'<ellipse cx="{x}" cy="{y:.1f}" rx="4" ry="6" fill="{INK}"/>'


COAT, DARK, WHITE = "#2f5d63", "#234a50", "#c9ccd8"  # the night watchman's
STROLL = dict(stride=150, ground=.6, reach=38, heel=10, toe=-30, lift=8)


def lantern():
    """About the hand that holds it."""
    return (glow(0, 42, 60, LAMP, .7) + path("M0,0 v16", width=4) + path("M-14,22 q14,-14 28,0", width=5)
            + box(-13, 22, 26, 34, GLOW, 4, width=5) + path("M0,22 v34", width=3) + box(-17, 54, 34, 8, "#3b2440", 3, width=4))


def watchmans_head(head, mouth="closed", lids="open"):
    parts = [path(f"M86,{head+4} q-6,-30 6,-40 h40 v46 q-10,16 -34,14 q-12,-4 -12,-20 z", WHITE)]  # hair
    parts.append(face(136, head, PALE, 10) + eye(148, head, lids))
    parts.append(path(f"M142,{head-14} l14,3", line=WHITE, width=7))
    if mouth != "closed":
        parts.append(mouths(150, head + 28)[mouth])
    parts.append(path(f"M130,{head+17} q14,-10 34,2 q2,14 -10,10 q-10,8 -24,2 q-4,-6 0,-14 z", WHITE, width=5))
    parts.append(
        path(f"M84,{head-28} q-2,-32 42,-32 q36,0 40,24 l2,10 z", DARK) + path(f"M128,{head-28} q32,-8 52,8 q-26,4 -52,2 z", INK))
    return "".join(parts) + circle(150, head - 42, 6, BRASS, width=4)


def watchman(drop=0, mouth="closed", hand=0, lids="open", light=(38, 26), phase=None):
    """A greatcoat for the draught from the door, and a lantern that he doesn't need indoors. `light` is how far he lifts the
    arm with it, and its elbow; the phase is that of his steps."""
    y = drop
    legs = leg(112, 272, 0, "#1d2747") + leg(122, 272, 0, "#27335c")
    if phase is not None:
        legs = step((112, 272), foot(phase + .5, **STROLL), "#1d2747") + step((122, 272), foot(phase, **STROLL), "#27335c")
    parts = [arm(114, 162 + y, light[0], DARK, light[1], PALE, behind=lantern()), legs]
    parts.append(path(f"M80,{136+y} q36,-20 72,2 q14,40 12,{84-y} l8,104 q-52,16 -108,0 l8,-104 q-6,-50 8,{-86+y} z", COAT))
    parts.append(path(f"M134,{146+y} q10,70 8,{178-y}", width=4) + path(f"M68,{232+y*.5} q48,12 98,0", line=INK, width=9))
    parts += [circle(126, at + y, 4, BRASS, width=3) for at in (168, 196)]
    parts.append(arm(106, 164 + y, hand - 4, COAT, 70 if hand else 10, PALE))
    parts.append(watchmans_head(92 + y, mouth, lids))
    parts.append(path(f"M84,{130+y} q34,20 72,0 l4,18 q-40,20 -80,0 z", "#8a3d3f"))
    return "".join(parts)


def watchman_at_door(stride, front, looks=False):
    """From the front or from behind. A stride of 1 lifts one foot, one of -1 the other. He may look to the right."""
    shoe = "M-12,-4 q0,20 6,20 h12 q8,0 6,-20 z" if front else "M-12,4 q0,-14 12,-14 q12,0 12,14 v10 h-24 z"
    parts = [limb(x, 272, 116 - max(0, side * stride) * 14, 0, 24, "#27335c")[0]
             + place(x, f"{388 - max(0, side * stride) * 14:.1f}", path(shoe, INK)) for x, side in ((104, -1), (132, 1))]
    holds = 1 if front else -1  # the lantern is in his left hand
    arms = [arm(118 + side * 30, 164, side * 9 + 7 * stride, COAT, -side * 7, PALE, behind=lantern() if side == holds else "")
            for side in (-1, 1)]
    coat = path("M82,138 q36,-20 72,0 q12,40 10,82 l10,106 q-56,16 -112,0 l10,-106 q-2,-42 10,-82 z", COAT)
    coat += path("M70,232 q48,12 96,0", width=9) + path("M118,142 v188" if front else "M118,262 v70", width=4)
    if front:
        coat += "".join(circle(132, at, 4, BRASS, width=3) for at in (168, 196))
    parts += [coat, *arms]
    if looks:
        parts.append(watchmans_head(92))
    else:
        parts.append(path("M80,100 q-4,-44 38,-44 q42,0 38,44 q-2,22 -14,28 q-24,10 -48,0 q-12,-6 -14,-28 z", WHITE))
        if front:
            parts.append(path("M90,92 q0,-28 28,-28 q28,0 28,28 q2,36 -28,36 q-30,0 -28,-36 z", PALE) + circle(106, 92, 3, INK, width=3)
                         + circle(130, 92, 3, INK, width=3) + path("M99,80 h13 M124,80 h13", line=WHITE, width=7)
                         + path("M118,106 q-18,-8 -26,8 q12,10 26,2 q14,8 26,-2 q-8,-16 -26,-8 z", WHITE, width=5))
        parts.append(path("M76,66 q-4,-34 42,-34 q46,0 42,34 q-42,10 -84,0 z", DARK))
        if front:
            parts.append(path("M82,68 q36,-12 72,0 q-4,12 -36,10 q-32,2 -36,-10 z", INK) + circle(118, 50, 6, BRASS, width=4))
    parts.append(path("M82,130 q36,20 72,0 l4,18 q-40,20 -80,0 z", "#8a3d3f"))
    return "".join(parts)


def through_his_door(front, away=9, aside=7):
    """He turns, goes away from us, and beyond the door to the side, where its frame hides him. Seen from the front, and from the
    last picture to the first, he comes out."""
    def there(part, figure):
        scale = 1 - .16 * part
        return place(f"{120*(1-scale):.1f}", f"{404*(1-scale)-26*part:.1f}", figure, scale=f"{scale:.3f}")

    yield there(0, watchman_at_door(0, front, looks=True))
    for part in range(1, away + 1):
        yield there(eased(part / away), watchman_at_door(math.sin(2 * math.pi * part / away), front))
    for i in range(aside):
        way = 165 * (i + .4) / aside
        figure = watchman(phase=(-way if front else way) / STROLL["stride"] + .25)
        figure = f'<g transform="translate({way+240:.1f}) scale(-1,1)">{figure}</g>' if front else place(f"{way:.1f}", 0, figure)
        yield cut('<rect x="60" y="0" width="120" height="390"/>', there(1, figure))


def ribbon(x, y, size):
    """Teal, as in the girl's hair."""
    tails = "M-1,2 L-9,22 M1,2 L8,21"
    loops = path("M0,0 C-12,-14 -22,-10 -20,0 C-22,10 -12,12 0,0 C12,-14 22,-10 20,0 C22,10 12,12 0,0 z", TEAL, width=4)
    return place(x, y, path(tails, width=10) + path(tails, line=TEAL, width=5) + loops + circle(0, 0, 4, TEAL, width=3), 14, size)


def conductor(drop=0, mouth="closed", hand=0, lids="open"):
    """Upright as a timetable. The bag holds tickets to places that have no stop."""
    coat, dark = "#6b3a5b", "#522a49"
    y = drop
    punch = path("M2,-2 l22,-10 M2,4 l22,4", line=INK, width=11) + path("M2,-2 l22,-10 M2,4 l22,4", line="#b9c2dc", width=4)
    parts = [arm(122, 148 + y, 6, dark, 14, BROWN), leg(116, 268, 0, "#1a1f3f"), leg(122, 268, 0, "#262b52")]
    parts.append(path(f"M96,{122+y} q26,-14 50,0 q10,50 6,{92-y} l8,92 q-42,12 -80,0 l10,-92 q-6,-50 6,{-92+y} z", coat))
    parts.append(path(f"M132,{128+y} q8,80 4,{176-y}", width=4) + path(f"M92,{212+y*.5} q30,8 60,0", width=8))
    parts += [circle(142 - (at - 150) * .03, at + y, 4, BRASS, width=3) for at in (146, 170, 194)]
    parts.append(path(f"M138,{124+y} L84,{222+y}", line=INK, width=10) + path(f"M138,{124+y} L84,{222+y}", line="#a86b45", width=4))
    parts.append(
        box(60, 214 + y, 46, 42, "#8a5a3c", 6) + path(f"M60,{228+y} h46", width=5) + circle(83, 230 + y, 4, BRASS, width=3))
    parts.append(ribbon(96, 200 + y, 0.7))
    parts.append(arm(118, 150 + y, hand - 2, coat, 74 if hand else 60, BROWN, held=punch))
    head = 78 + y
    parts.append(path(f"M124,{head+20} v34 h20 v-24 z", BROWN))
    parts.append(path(f"M92,{head+8} q-16,-10 -6,-34 h50 v40 q-20,10 -44,-6 z", "#1c1428") + circle(92, head + 12, 13, "#1c1428"))
    parts.append(face(136, head, BROWN) + eye(150, head + 2, lids) + path(f"M142,{head-13} q8,-5 14,0", width=4))
    parts.append(mouths(152, head + 23)[mouth])
    parts.append(circle(150, head + 2, 11, "none", line=BRASS, width=3) + path(f"M139,{head+1} l-24,-3", line=BRASS, width=3))
    parts.append(path(f"M90,{head-22} l-4,-26 q44,-20 82,0 l-2,22 z", coat) + path(f"M88,{head-32} q40,8 80,0 v12 h-80 z", dark))
    parts.append(path(f"M132,{head-22} h36 q14,4 14,12 q-26,-4 -50,-2 z", INK) + circle(146, head - 36, 6, BRASS, width=4))
    return "".join(parts)


BOOT = path("M-18,-52 h34 v44 q22,4 22,24 h-54 z", RUST)
SKIP = dict(stride=190, ground=.56, reach=48, heel=12, toe=-36)  # as Mara's walk


def girl(drop=0, mouth="closed", hand=0, lids="open", up=0, phase=None):
    """Pyjamas, boots and a kite. Smaller than the others, which is done at the end. `up` is where she looks, and the phase
    that of her steps."""
    feet, swing = [(0, ANKLE, 0)] * 2, 0
    if phase is not None:
        feet = [foot(at, **SKIP) for at in (phase + .5, phase)]
        swing, drop = -20 * math.cos(2 * math.pi * phase), 5 + 6 * math.cos(4 * math.pi * (phase - .03))
    pyjamas, dark, hair = "#8fb7d6", "#6d95b8", "#b5562c"
    y = drop
    kite = (f'<g transform="translate(-58,-128) rotate({-14-y*.6})">' + path("M0,92 q-16,22 2,40 q16,16 -4,38", line=PAPER, width=4)
            + "".join(
                shape([(x - 9, at - 7), (x + 9, at + 7), (x + 9, at - 7), (x - 9, at + 7)], colour, width=4)
                for x, at, colour in ((-5, 116, TEAL), (6, 146, LAMP))) + shape([(0, -88), (56, -18), (0, 92),
                                                                                 (-56, -18)], PAPER) + shape([(0, -88), (56, -18),
                                                                                                              (0, -18)], RUST)
            + shape([(0, -18), (0, 92), (-56, -18)], TEAL) + path("M0,-88 V92 M-56,-18 H56", width=5) + "</g>")
    parts = [arm(112, 176 + y, -20 + swing * 0.2, dark, 20, FRECKLED, behind=kite)]
    parts += [step((x, 268 + y), at, colour, BOOT) for x, colour, at in ((112, dark, feet[0]), (122, pyjamas, feet[1]))]
    parts.append(path(f"M94,{152+y} q24,-12 48,0 l10,{118-y} q-32,14 -68,0 z", pyjamas))
    for x, at in ((108, 190), (132, 176), (126, 222), (104, 238), (142, 250)):
        parts.append(circle(x, at + y, 3, LAMP, line="none"))
    parts.append(path(f"M126,{156+y} q6,56 4,{112-y}", width=4))
    parts.append(arm(116, 178 + y, hand + 2 + swing, pyjamas, 66 if hand else 14, FRECKLED))
    head = 96 + y
    parts.append(f'<g transform="translate(126,{head}) rotate({-up}) scale(1.22) translate(-126,{-head})">')
    parts.append(path(f"M84,{head+16} q-22,6 -26,32 q12,0 18,-8 q4,8 12,2 q10,-10 8,-26 z", hair))  # a plait
    parts.append(path(f"M84,{head} q-8,-54 40,-54 q44,0 44,46 l-68,34 q-16,-6 -16,-26 z", hair))
    parts.append(face(136, head, FRECKLED, 4) + eye(150, head + 2, lids))
    parts.append(f'<g fill="#b5562c">' + "".join(f'<circle cx="{x}" cy="{head+at}" r="1.8"/>'
                                                 for x, at in ((138, 10), (144, 13), (150, 12))) + "</g>")
    parts.append(path(f"M146,{head+21} q6,5 10,-1", width=4) if mouth == "closed" else mouths(152, head + 21)[mouth])
    parts.append(path(f"M104,{head-6} q24,2 34,-22 q20,6 26,16 q-4,-36 -40,-38 q-36,2 -36,36 z", hair) + "</g>")
    return f'<g transform="translate(32,110) scale(0.73)">{"".join(parts)}</g>'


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

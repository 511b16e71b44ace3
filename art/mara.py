"""Mara, who asks the questions, from the side: standing, talking, walking and running."""
import math

from gait import *
from items import lamp, ticket

COAT, DARK, SCARF, HAIR, TROUSERS = "#c9a44c", "#a5823a", RUST, "#2b1c2a", "#27335c"
FAR = "#1d2747"  # the leg behind
HIP = 268


def head_from_side(mouth, lids):
    """Looking to the right."""
    hair = path("M84,92 q-8,-58 40,-58 q44,0 44,48 q0,14 -6,22 l-64,12 q-16,-4 -14,-24 z", HAIR)
    skin = path("M112,84 q0,-24 26,-24 q26,0 26,30 l6,12 l-8,4 q0,22 -22,22 q-26,0 -28,-20 z", SKIN)
    fringe = path("M106,82 q20,4 38,-20 q16,6 22,14 q-4,-34 -40,-36 q-34,0 -36,34 z", HAIR)
    eye = path("M145,95 h9", width=4) if lids == "shut" else f'<ellipse cx="150" cy="94" rx="4" ry="6" fill="{INK}"/>'
    return hair + skin + fringe + eye + (mouths(151, 115)[mouth] if mouth else path("M144,114 q8,4 12,-2", width=4))


def upper(drop=0, lean=0, arms=(4, 4), bends=(18, 18), hem=0, tail=(26, 14), mouth=None, lids="open", up=0, held="", over=False):
    """What the legs carry, lower by the drop. The arms are the far one and the near one, the tail is the scarf's: how far back it
    hangs, and how low. `up` is where she looks, and `over` means that her hand is before her face."""
    far_arm, near_arm = arm(118, 162, arms[0], DARK, bends[0]), arm(118, 162, arms[1], COAT, bends[1], behind=held)
    coat = path(f"M92,138 q28,-16 54,0 l10,96 q{8+hem*.6:.1f},44 {14+hem:.1f},66 q-50,16 -98,0 q{8-hem*.4:.1f},-40 {10-hem:.1f},-66 z", COAT)
    coat += path(f"M124,158 l{4+hem*.3:.1f},140", width=4) + circle(138, 200, 4, INK, width=1) + circle(140, 236, 4, INK, width=1)
    head = f'<g transform="rotate({-up} 116 126)">{head_from_side(mouth, lids)}</g>'
    neck = path("M106,112 h28 v42 h-28 z", SKIN)  # seen only when she looks up
    back, fall = tail
    scarf = path("M92,136 q30,20 62,-2 l2,16 q-32,18 -66,2 z", SCARF)
    scarf += path(f"M96,148 q-30,8 -{back:.1f},{fall:.1f} l14,10 q16,-18 32,-20 z", SCARF)
    figure = far_arm + (coat + neck + head + scarf + near_arm if over else coat + near_arm + neck + head + scarf)
    return f'<g transform="translate(0,{drop:.1f}) rotate({lean:.1f} 120 {HIP})">{figure}</g>'


def standing(**more):
    return leg(120, HIP, 0, FAR) + leg(120, HIP, 0, TROUSERS) + upper(**more)


def moving(phase, gait, share=1.0, steady=1.0):
    """The near arm swings less if it is to keep a flame steady."""
    wave, lift = math.cos(2 * math.pi * phase), math.cos(4 * math.pi * (phase - .03))
    drop = (gait["low"] + gait["bob"] * lift) * share
    far, near = both_feet(phase, gait["feet"], share)
    arms = [4 + side * gait["swing"] * wave * share + 2 for side in (1, -steady)]
    bends = [18 + (gait["bends"] - 18) * share + max(0, angle) * .35 for angle in arms]
    back, fall = gait["tail"]
    tail = 26 + (back - 26) * share, 14 + (fall + 5 * math.sin(4 * math.pi * phase - 1) - 14) * share
    hip = 120, HIP + drop
    return (step(hip, far, FAR) + step(hip, near, TROUSERS)
            + upper(drop, gait["lean"] * share, arms, bends, hem=4 * wave * share, tail=tail))


def closing(near, far, drop, lean, arms, tail):
    """Between a step and standing. A foot is given by how far it is before her, and how high."""
    hip = 120, HIP + drop
    near, far = [(x, ANKLE + height, -height * 1.6) for x, height in (near, far)]
    return step(hip, far, FAR) + step(hip, near, TROUSERS) + upper(drop, lean, arms, tail=tail)


def turning(brake=0):
    """For a moment she is seen from the front. Out of a run she brakes with one foot far out, and leans the new way."""
    hip, shoe = HIP + 20 * brake, path("M-12,4 q0,-14 12,-14 q12,0 12,14 v12 h-24 z", INK)
    legs = "".join(step((x, hip), (ahead * brake, ANKLE, 0), TROUSERS, shoe) for x, ahead in ((106, -72), (134, 36)))
    coat = path(f"M92,141 q28,-16 56,0 l8,96 q{6+8*brake},40 {12+12*brake},66 q{-48-10*brake},16 {-96-30*brake},0 "
                f"q{6+10*brake},-26 {12+18*brake},-66 z", COAT)
    coat += path("M120,160 v148", width=4) + "".join(circle(128, y, 4, INK, width=1) for y in (203, 239))
    arms = arm(96, 166, -12 - 40 * brake, COAT, 6 - 30 * brake) + arm(144, 166, 12 + 30 * brake, COAT, -6 + 46 * brake)
    hair = path("M78,98 q-6,-62 42,-62 q48,0 42,62 l-10,18 h-64 z", HAIR)
    skin = path("M90,88 q0,-26 30,-26 q30,0 30,26 q2,40 -30,40 q-32,0 -30,-40 z", SKIN)
    fringe = path("M88,92 q2,-14 22,-24 q24,4 42,24 q2,-40 -32,-40 q-34,0 -32,40 z", HAIR)
    eyes = "".join(f'<ellipse cx="{x}" cy="98" rx="4" ry="6" fill="{INK}"/>' for x in (109, 132))
    scarf = path("M90,139 q30,18 60,0 l2,16 q-32,16 -64,0 z", SCARF)
    scarf += path(f"M104,154 l{-8-30*brake},{34-8*brake} l{17-3*brake},{8*brake} l{6+26*brake},-30 z", SCARF)
    figure = coat + arms + hair + skin + fringe + eyes + path("M114,117 q7,4 13,0", width=4) + scarf
    return legs + f'<g transform="translate(0,{20*brake}) rotate({11*brake} 120 {HIP})">{figure}</g>'


def bending(part, held=""):
    """Down to what lies on the ground, with one foot behind her."""
    drop, lean, back = 58 * part, 62 * part, 22 * part
    hip = 120 - back, HIP + drop
    far, near = (-30 * part, ANKLE + 10 * part, -34 * part), (back + 8 * part, ANKLE, 0)
    arms = 4 + 34 * part, 4 + 74 * part
    return (step(hip, far, FAR) + step(hip, near, TROUSERS)
            + place(-back, 0, upper(drop, lean, arms, (18, 18 - 12 * part), 10 * part, (26 + 8 * part, 14 + 30 * part), held=held)))


def reaching(part, angle, bend, up=0, held=""):
    """Up to what is within her reach; the elbow bends on the way."""
    elbow = 18 + (bend - 18) * part + 34 * math.sin(math.pi * part)
    return place(40, 0, standing(arms=(4, 4 + (angle - 4) * part), bends=(18, elbow), up=up * part, held=held))


# With her phone: how her arm lies and bends, how the phone leans, and where she looks.
POCKET, EAR, SCREEN = (4, 18, 0, 0), (94, 138, -32, 0), (34, 86, 26, -14)


def phoning(pose, to=None, part=0, **more):
    """On her way from one of these poses to another. Her elbow stays low, or her hand would pass before her eyes."""
    to = to or pose
    low = part**2 if to[0] > pose[0] else 1 - (1 - part)**2
    angle, bend, turn, up = [a + (b - a) * way for a, b, way in zip(pose, to, (low, part, part, part))]
    side = box(-7, -25, 14, 38, "#9fd4ff", 2, line="none") if bend < 115 else circle(0, -22, 3, INK, width=1)
    held = place(0, 0, box(-11, -30, 22, 50, INK if bend < 115 else NIGHT[4], 5, width=4) + side, turn)
    return place(40, 0, standing(arms=(4, angle), bends=(18, bend), up=up, held=held, over=True, **more))


def movement(count):
    """How much of it is done in each picture, up to 1."""
    return [eased((i + 1) / count) for i in range(count)]


def leaving(stride):
    """Seen from behind. A stride of 1 lifts the right foot, one of -1 the left."""
    legs = ""
    for x, side in (106, -1), (134, 1):
        length = 118 - max(0, side * stride) * 22
        legs += limb(x, HIP, length - 6, 0, 22, TROUSERS)[0] + path(f"M{x-12},{HIP+length+6} q0,-14 12,-14 q12,0 12,14 v10 h-24 z", INK)
    arms = arm(96, 166, -10 + 8 * stride, COAT, 6) + arm(144, 166, 10 + 8 * stride, COAT, -6)
    coat = path("M92,141 q28,-16 56,0 l8,96 q6,40 12,66 q-48,16 -96,0 q6,-26 12,-66 z", COAT) + path("M120,232 v76 M98,232 h44", width=4)
    scarf = path("M90,139 q30,18 60,0 l2,16 q-32,16 -64,0 z", SCARF) + path("M126,154 l10,36 h-18 l-6,-30 z", SCARF)
    hair = path("M80,102 q-8,-66 40,-66 q48,0 40,66 q-2,22 -14,28 q-26,10 -52,0 q-12,-6 -14,-28 z", HAIR)
    return legs + arms + coat + scarf + hair


# Pixels that she goes in two steps, the part of them for which a foot stands, and how far before her it is set down.
WALK = dict(feet=dict(stride=208, ground=.58, reach=53), low=6, bob=5, lean=2, swing=25, bends=16, tail=(40, 26))
SHORT = dict(feet=dict(stride=104, ground=.58, reach=26.5, heel=9, toe=-26, lift=8), low=3, bob=2, lean=1, swing=11, bends=17, tail=(32, 19))
RUN = dict(feet=dict(stride=336, ground=.34, reach=52, heel=6, toe=-58, lift=42), low=6, bob=-8, lean=9, swing=46, bends=62, tail=(50, 22))

# The feet (how far before her, and how high), then how low she is, how she leans, her arms and her scarf.
STOPS = [(dict(lead=(46, 0), trail=(-26, 14)), 7, 1, (10, -4), (34, 24)), (dict(lead=(26, 8), trail=(0, 0)), 6, 0, (8, 0), (24, 20)),
         (dict(lead=(3, 0), trail=(-2, 0)), 5, -1, (2, 6), (18, 10))]

save("mara/stand", 240, 420, [standing()])
save("mara/blink", 240, 420, [standing(lids="shut")])
save("mara/looksUp", 240, 420, [standing(up=16)])
save("mara/turn", 240, 420, [turning()])
save("mara/runTurn", 320, 420, [place(40, 0, turning(1))])
for i, (mouth, hand) in enumerate(TALK):
    save(f"mara/talk{i + 1}", 240, 420, [standing(mouth=mouth, arms=(4, hand), bends=(18, 70))])
for i, part in enumerate(movement(7)):
    save(f"mara/hangs{i + 1}", 320, 420, [reaching(part, 114, 6, 12)])
    save(f"mara/reaches{i + 1}", 320, 420, [reaching(part, 92, 14, 6)])
    save(f"mara/bends{i + 1}", 400, 420, [place(80, 0, bending(part))])
    save(f"mara/rises{i + 1}", 400, 420, [place(80, 0, bending(1 - part * .96, place(-30, -16, ticket("left"), scale=.7)))])
for i, part in enumerate(movement(6)):
    save(f"mara/letsGo{i + 1}", 320, 420, [reaching(1 - part * .94, 118, 8, 12)])
    save(f"mara/offers{i + 1}", 320, 420, [reaching(part, 50, 75, -5)])
# The signal lamp and the hand that holds it, which is the middle: it lies over her own hand and moves with it.
for name, lit in (("lamp", False), ("lampLit", True)):
    save(f"mara/{name}", 160, 256, [place(16, 111, lamp(lit, in_bag=False)) + circle(80, 128, 11, SKIN, width=5)])
# As it leaves its locker: she has it by its side, and it swings below her hand.
for i in range(6):
    aside = 1 - eased(i / 6)
    held = place(f"{16+35*aside:.1f}", f"{111-49*aside:.1f}", lamp(in_bag=False)) + circle(80, 128, 11, SKIN, width=5)
    save(f"mara/takesLamp{i + 1}", 160, 256, [held])
# She rubs over what hangs before her.
for i, angle in enumerate((108, 113, 119, 124)):
    save(f"mara/rubs{i + 1}", 320, 420, [reaching(1, angle, 10 - 2 * i, 8)])
for i in range(6):
    save(f"mara/answers{i + 1}", 320, 420, [phoning(POCKET, EAR, (i + 1) / 6)])
    save(f"mara/hangsUp{i + 1}", 320, 420, [phoning(EAR, SCREEN, (i + 1) / 6)])
    save(f"mara/takesOut{i + 1}", 320, 420, [phoning(POCKET, SCREEN, (i + 1) / 6)])
for i, (mouth, _) in enumerate(TALK):
    save(f"mara/calls{i + 1}", 320, 420, [phoning(EAR, mouth=mouth)])
    save(f"mara/reads{i + 1}", 320, 420, [phoning(SCREEN, mouth=mouth)])
for i in range(10):
    save(f"mara/leaves{i + 1}", 240, 420, [through_door(i / 9, leaving(math.sin(2 * math.pi * i / 9)), 396, 34)])
# Further away than that, step by step; the clip makes her smaller.
for i, stride in enumerate((-1, -.7, 0, .7, 1)):
    save(f"mara/away{i + 1}", 240, 420, [leaving(stride)])
for name, gait in (("walk", WALK), ("run", RUN)):
    for i, phase in enumerate(phases(**gait["feet"])):
        save(f"mara/{name}{i + 1}", 240, 420, [moving(phase, gait)])
        save(f"mara/{name}WithLamp{i + 1}", 240, 420, [moving(phase, gait, steady=.3)])
for i, phase in enumerate(phases(**SHORT["feet"])):
    save(f"mara/shortStep{i + 1}", 240, 420, [moving(phase, SHORT)])
for name, gait, shares in ("start", WALK, STARTS), ("runStart", RUN, STARTS), ("end", WALK, ENDS):
    for i, (at, share) in enumerate(shares):
        save(f"mara/{name}{i + 1}", 240, 420, [moving(phases(**gait["feet"])[at], gait, share)])
for i, (feet, *more) in enumerate(STOPS):
    save(f"mara/stop{i + 1}", 240, 420, [closing(feet["lead"], feet["trail"], *more)])
    save(f"mara/stop{i + 4}", 240, 420, [closing(feet["trail"], feet["lead"], *more)])

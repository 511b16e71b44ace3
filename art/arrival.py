"""The last tram comes. The girl hears the rails, goes up on her toes and waves her kite. Behind the tram's window her mother comes to the
glass and lays a hand on it: she looks out for a kite. The driver stands on the front platform."""
from people import *
from reunion import in_rows, reach

# ---- The girl


def head_towards_us(y, turned, up):
    """`turned` is how far she looks to the right, below 1, where only one eye is left to see."""
    red = "#b5562c"
    x = 122 + 10 * turned
    braid = path(f"M84,{y+16} q-22,6 -26,32 q12,0 18,-8 q4,8 12,2 q10,-10 8,-26 z", red)
    hair = path(f"M82,{y+6} q-8,-60 42,-60 q46,0 44,{52-4*turned:.1f} q0,12 -6,20 h-70 q-8,-4 -10,-12 z", red)
    skin = path(f"M{x-34:.1f},{y-8} q0,-26 34,-26 q34,0 {32-4*turned:.1f},26 q4,40 -{30-4*turned:.1f},44 q-38,-2 -36,-44 z", FRECKLED)
    middle, y, top = x + 9 * turned, y + 5 * (1 - turned), y
    eyes = eye(middle - 14 + 2 * turned, y + 2) + eye(middle + 14 - 2 * turned, y + 2)
    nose = path(f"M{middle+1:.1f},{y+8} q{2+3*turned:.1f},4 -1,5", width=3)
    freckles = "".join(f'<circle cx="{middle+at:.1f}" cy="{y+12+i%2*2}" r="1.8"/>' for i, at in enumerate((-20, -14, 12, 18)))
    lips = path(f"M{middle-6:.1f},{y+21} q6,5 12,0", width=4)
    fringe = path(f"M{x-38:.1f},{top+6} q0,-16 6,-20 q{22+8*turned:.1f},2 {36+8*turned:.1f},-16 q12,14 {30-12*turned:.1f},34 "
                  f"q10,-52 -{34-2*turned:.1f},-54 q-42,0 -38,56 z", red)
    head = braid + hair + skin + eyes + nose + f'<g fill="{red}">{freckles}</g>' + lips + fringe
    return f'<g transform="translate(126,{top}) rotate({-up}) scale(1.22) translate(-126,{-top})">{head}</g>'


def boot(raised):
    """On its toes, the heel this far up."""
    return path(f"M-18,-52 h34 v44 q22,{4+raised*.7:.1f} 22,{24+raised:.1f} h-24 L-18,16 z", RUST)


def awaits(raised=0, leans=0, up=0, turned=1, hand=(95.6, 263), near=(119, 266), kite=(-58, -128, -14), mouth="closed"):
    """`hand` has the kite, whose middle and turn are seen from there; `near` is the other one. At first all is as in `girl`."""
    (hx, hy), (x, y, turn) = hand, kite
    far = place(f"{hx+x:.1f}", f"{hy+y:.1f}", KITE, f"{turn:.1f}") + "".join(reach((112, 176), hand, DARK_BLUE, FRECKLED))
    hip = 268 - raised
    legs = "".join(step((at, hip), (0, ANKLE + raised, 0), colour, boot(raised)) for at, colour in ((112, DARK_BLUE), (122, BLUE)))
    head = girl_head(96, mouth, "open", up) if turned == 1 else head_towards_us(96, turned, up)

    def body(parts):
        return place(117, f"{hip:.1f}", place(-117, -268, parts), f"{leans:.1f}")
    figure = body(far) + legs + body(pyjamas(0) + "".join(reach((116, 178), near, BLUE, FRECKLED)) + head)
    return f'<g transform="translate(32,110) scale(0.73)">{figure}</g>'


LIFTS = ((60, 240), (-46, -114, -13)), ((46, 198), (-26, -102, -10)), ((43, 150), (-20, -90, -11))  # the hand, and the kite


def swings(side):
    """Her kite high above her, from -1 to 1."""
    turn = 15 * side
    kite = 88 * math.sin(math.radians(turn)), -88 * math.cos(math.radians(turn)), turn
    return awaits(18 + 6 * abs(side), 2 + 2 * side, 10, hand=(56 + 10 * side, 108 - 9 * side), near=(146 + 8 * side, 240 - 6 * side),
                  kite=kite, mouth="smile")


for i, turned in enumerate((.75, .3)):
    save(f"girl/turns{i + 1}", 240, 420, [awaits(turned=turned, up=-8 * i)])
for i, raised in enumerate((7, 17, 24)):
    save(f"girl/toes{i + 1}", 240, 420, [awaits(raised, raised / 8, raised / 2, mouth="smile" if i else "closed")])
for i, (hand, kite) in enumerate(LIFTS):
    save(f"girl/lifts{i + 1}", 240, 420, [awaits(24, 3 - i, 12 - i, hand=hand, near=(122 + 6 * i, 262 - 6 * i), kite=kite, mouth="smile")])
for i in range(5):
    save(f"girl/swings{i + 1}", 240, 420, [swings(math.sin((i - 2) * math.pi / 4))])


def write_clip():
    """Head, toes, kite; then back again."""
    times, frames = [], []

    def show(at, names, step=.07):
        for i, name in enumerate(names.split()):
            times.append(f"{at + i * step:.4g}")
            frames.append(f'"pictures/girl/{name}"')
        return at + len(names.split()) * step

    waves = "swings1 swings2 swings3 swings4 swings5 swings4 swings3 swings2 "
    show(0, "stand")
    show(.1, "turns1 turns2")  # the rails, which begin to sing
    show(1.6, "turns1 stand")
    show(1.9, "toes1 toes2 toes3")
    at = show(2.75, "lifts1 lifts2 lifts3")
    at = show(at, waves * 2)
    at = show(at, "swings1 swings2 swings3 swings4 swings3 swings2 " * 2, .17)  # until the tram stands
    at = show(at, waves * 5 + "swings1 lifts3 lifts2 lifts1 toes3")
    at = show(at + .5, "toes2 toes1 stand")
    (CONTENT.parent / "animations" / "girl" / "greets.json").write_text(
        '// She hears the tram, then sees it.\n{"class": "AnimationClip", "sprites": [{\n'
        f'    "times": [\n        {in_rows([*times, f"{at + .1:.4g}"], 16)}],\n    "frames": [\n        {in_rows(frames, 6)}]}}]}}\n')


# ---- Her mother, as far as the lit window shows her: dark, and clearer the closer she comes to the glass


def mixed(first, second, part):
    return "#" + "".join(f"{round(int(first[i:i+2], 16) * (1 - part) + int(second[i:i+2], 16) * part):02x}" for i in (1, 3, 5))


def behind_glass(near=0, turned=-1, aside=0, hand=0, lids="open"):
    """`turned` is -1 when she looks to the left, and 0 towards us. `hand` is how far her hand is up."""
    haze, clear = "#6a3f35", .65 * near
    coat, hair, skin, cap, line = (mixed(haze, colour, clear) for colour in (PLUM, "#1c1428", BROWN, DARK_PLUM, INK))
    brass = mixed(haze, BRASS, .3 + .6 * near)
    drawn = dict(line=line, width=4)
    x = 12 * turned  # how far her face has moved aside
    side = abs(turned)
    parts = [
        circle(-2.2 * x, -26, 7 + 5 * side, hair, **drawn),
        path("M-52,150 q0,-136 14,-146 q18,-9 38,-9 q20,0 38,9 q14,10 14,146 z", coat, **drawn),
        path("M-9,-24 h18 v20 q-9,8 -18,0 z", skin, **drawn),
        path("M-26,-56 h52 q4,24 -6,36 h-40 q-10,-12 -6,-36 z", hair, **drawn)
    ]
    parts.append(path(f"M{x*.7-21:.1f},-52 h42 q2,40 -21,40 q-23,0 -21,-40 z", skin, **drawn))
    if side > .8:
        parts.append(path(f"M{x*2.2:.1f},-38 l{x*.5:.1f},11 l{-x*.6:.1f},3", skin, **drawn))
    for eye_x in (-10, 10):
        at = eye_x * (1 - .3 * side) + 1.1 * x
        parts.append(f'<ellipse cx="{at:.1f}" cy="-36" rx="2.8" ry="{4 if lids == "open" else 1}" fill="{line}"/>'
                     + circle(at, -36, 8, "none", line=brass, width=2.5))
    parts.append(path(f"M{x-4:.1f},-20 h8", line=line, width=3))
    parts.append(path("M-29,-54 l-4,-20 q33,-16 66,0 l-4,20 z", cap, **drawn))
    parts.append(path(f"M{-26+1.3*x:.1f},-54 q26,-8 52,0 q-4,8 -26,8 q-22,0 -26,-8 z", line, **drawn))
    parts.append(circle(1.4 * x, -65, 4, brass, line=line, width=2))
    parts.append(path("M22,4 L-30,100", line=line, width=5 * near))  # her bag's strap
    if hand:  # it comes up to the peak of her cap, against what the pane reflects
        wrist = f"{-52+18*hand:.1f},{70-116*hand:.1f}"
        reach = math.radians(78 * hand)
        fingers = f"M{wrist} l{38*math.sin(reach):.1f},{-38*math.cos(reach):.1f}"
        sleeve = f"M-42,{100-52*hand:.1f} Q{-60-24*hand:.1f},{100-56*hand:.1f} {wrist}"
        parts += [path(fingers, line=line, width=21), path(fingers, line=skin, width=14)]
        parts += [path(sleeve, line=line, width=26), path(sleeve, line=coat, width=19)]
    return place(f"{82 + aside + 10*near:.1f}", f"{143 + 16*near:.1f}", "".join(parts), scale=f"{.95 + .2*near:.3f}")


AT_GLASS = dict(turned=0, near=1, hand=1)
WATCHES = (
    dict(), dict(turned=-.5), dict(turned=0),  # she stands inside, and turns to the window
    *(dict(turned=0, near=near, aside=aside) for near, aside in ((.25, -3), (.5, -1), (.75, 3), (1, 0))),
    *(AT_GLASS | dict(hand=hand) for hand in (.3, .7, 1)),
    *(AT_GLASS | dict(hand=hand) | change for hand in (1, 0)
      for change in (dict(lids="shut"), dict(turned=-.35), dict(turned=-.7), dict(turned=.4))))
for i, pose in enumerate(WATCHES):  # as much as the pane shows below its bar
    save(f"conductor/watches{i + 1}", 152, 144, [place(-4, -58, behind_glass(**pose))])
PANE = '<rect y="-20" width="152" height="164" rx="10"/>'
for i in range(7):  # to the door, until the window's edge hides her
    save(f"conductor/leaves{i + 1}", 152, 144, [cut(PANE, place(-4, -58 - 4 * (i % 2), behind_glass(aside=-17 * (i + 1))))])

# ---- The driver, as far as the platform's low wall lets him be seen


def driver(lids="open"):
    """His hands are on what makes the tram go."""
    coat, dark, hair = "#3d4f86", "#2f3d6b", "#7d4a33"
    handle = "".join(path("M182,330 V236 M156,232 h40", line=colour, width=width) for colour, width in ((INK, 19), (BRASS, 8)))
    body = path("M80,136 q38,-20 74,2 q22,56 14,122 l4,70 h-104 l2,-70 q-8,-70 10,-124 z", coat)
    seam = path("M140,146 q18,60 12,184", width=4) + coat_buttons(139)
    nape = path("M86,96 q-8,-30 6,-40 h44 v46 q-14,18 -36,14 q-10,-4 -14,-20 z", hair)
    beard = path("M112,96 q10,12 22,8 q14,-4 28,4 q4,32 -24,36 q-30,0 -32,-34 q0,-10 6,-14 z", hair)
    cap = path("M84,66 q-4,-32 42,-32 q38,0 42,24 l2,10 z", coat) + path("M82,62 q44,8 88,0 v10 h-88 z", dark)
    peak = path("M130,66 q34,-6 52,10 q-26,4 -52,2 z", INK)
    head = nape + face(136, 92, PALE, 8) + eye(149, 91, lids) + beard + cap + peak + circle(150, 52, 5, BRASS, width=4)
    return arm(122, 166, 22, dark, 40, PALE) + body + seam + handle + arm(108, 166, 14, coat, 66, PALE) + head


for name, lids in ("driver", "open"), ("driverBlinks", "shut"):
    save(f"tram/{name}", 152, 300, [f'<g transform="translate(194,-26) scale(-.94,.94)">{driver(lids)}</g>'])

if __name__ == "__main__":
    write_clip()

"""In the last tram a daughter lets go of her kite and runs, and her mother kneels down to her. They hold each other, and stay hand in
hand. Only then does the girl remember her kite.

Drawn as if the mother looked to the right; in the tram it is the other way round."""
from people import *

COAT, DARK, TROUSERS, FAR = "#6b3a5b", "#522a49", "#262b52", "#1a1f3f"
SMALL, TOP = .73, 110  # how the girl's own measures become these
RUN = dict(stride=270, ground=.42, reach=52, heel=8, toe=-50, lift=30)
HANDS = 174, 248  # where they hold each other's
WAVES = (-34, 276), (-58, 236), (-67, 204), (-55, 176)

# Poses at their seconds, in pixels and degrees. In between they are eased from one into the next.
MOTHER = dict(
    kneels=[(.2, 0), (.9, .9), (4.4, .9), (5.2, 0)],
    leans=[(.2, 0), (.6, 10), (.95, 4), (1.15, 3), (1.32, -1), (1.7, 7), (2.4, 5), (3.1, 7), (3.6, 6), (4.2, 0), (4.45, 0), (4.8, 5),
           (5.3, 0)],
    nods=[(.1, 0), (.45, 12), (.95, 8), (1.15, 0), (1.32, 2), (1.75, 11), (2.4, 8), (3.1, 12), (3.6, 10), (4.2, 10), (4.5, 10), (5, 20),
          (6.2, 20), (6.8, 14)],
    near=[(0, (152, 220)), (.2, (94, 234)), (.28, (94, 234)), (.6, (150, 236)), (.92, (198, 246)), (1.12, (204, 270)), (1.4, (198, 266)),
          (1.8, (201, 263)), (2.4, (197, 268)), (3.1, (202, 261)), (3.6, (198, 266)), (4.2, (212, 252)), (4.45, (212, 252)),
          (5.2, HANDS)],
    far=[(0, (141, 235)), (.28, (141, 235)), (.6, (166, 216)), (.92, (206, 176)), (1.12, (206, 190)), (1.4, (206, 244)), (3.6, (206, 244)),
         (4.2, (204, 250)), (4.45, (200, 250)), (4.8, (166, 250)), (5.2, (141, 235))],
    shuts=[(1.26, 0), (1.3, 1), (3.85, 1), (3.9, 0)])
GIRL = dict(  # how far her hands are before her, and how high
    x=[(1.28, 190), (3.6, 190), (4.25, 224)],
    leans=[(.5, 0), (.75, 11), (1.15, 12), (1.36, 4), (1.7, 6), (2.4, 4), (3.1, 7), (3.6, 6), (4.2, 0)],
    nods=[(.1, 0), (.5, 8), (1.1, 8), (1.4, -4), (3.6, -4), (4.2, 12), (4.5, 12), (4.8, 4), (6.2, 8), (6.5, 18), (6.9, 14)],
    sinks=[(1, 0), (1.3, 15), (3.6, 15), (4.2, 0)],
    near=[(.4, (7, 304)), (.6, (30, 270)), (.85, (84, 218)), (1.1, (88, 226)), (1.4, (82, 262)), (3.6, (82, 262)), (4.25, (66, 262)),
          (4.45, (62, 264)), (4.85, (14, 296)), (6.15, (-4, 300)), (6.6, (224 - HANDS[0], HANDS[1]))],
    far=[(.4, (-18, 302)), (.6, (-6, 284)), (.85, (84, 202)), (1.1, (88, 214)), (1.4, (78, 262)), (3.6, (78, 262)), (4.25, (60, 262)),
         (4.45, (56, 264)), (4.8, (-18, 302))],
    plait=[(.65, 0), (.85, 44), (1.15, 52), (1.4, -24), (1.65, 8), (1.9, 0)],
    shuts=[(1.2, 0), (1.25, 1), (3.9, 1), (3.95, 0)])
PICKS = dict(  # turned to the kite, which she takes with the near hand
    x=[(4.9, 224), (5.35, 230), (5.6, 230), (6.15, 224)],
    leans=[(4.9, 0), (5.4, 58), (5.58, 58), (6.15, 0)],
    nods=[(4.9, -8), (5.3, -16), (5.6, -10), (6.15, 4)],
    sinks=[(4.9, 0), (5.4, 46), (5.58, 46), (6.1, 0)],
    near=[(4.9, (10, 300)), (5.42, (86, 366)), (5.56, (86, 366)), (6.15, (18, 302))],
    far=[(4.9, (-10, 300)), (5.4, (18, 322)), (5.6, (18, 322)), (6.15, (-22, 296))],
    plait=[(4.9, 0), (5.4, -50), (5.6, -56), (6, 8), (6.15, 0)],
    shuts=[(5, 0), (6, 0)])
TURNS, TAKES, RETURNS = 4.9, 5.5, 6.15  # to the kite, the kite, to her mother
BACK = [(3.6, (190, 190)), (3.93, (224, 190)), (4.25, (224, 224))]  # where her far foot and her near one are as she steps back


def runs(at, start=.65, fast=.8, slows=1.14, ends=1.28):
    """How much of her way lies behind her."""
    def gone(at):
        speeding, full, braking = (max(0, min(at, end) - begin) for begin, end in ((start, fast), (fast, slows), (slows, ends)))
        return speeding**2 / 2 / (fast - start) + full + braking - braking**2 / 2 / (ends - slows)
    return gone(at) / gone(ends)


def posed(person, at):
    """The pose at this second."""
    def now(keys):
        for (start, first), (end, second) in zip(keys, keys[1:]):
            if at < end:
                part = eased(max(0, (at - start) / (end - start)))
                mixed = [a + (b - a) * part for a, b in zip(*(pose if isinstance(pose, tuple) else (pose,) for pose in (first, second)))]
                return tuple(mixed) if len(mixed) > 1 else mixed[0]
        return keys[-1][1]
    return {name: now(keys) for name, keys in person.items()}


class Body:
    """Turns about the hip, with all that is drawn on it."""

    def __init__(self, x, y, degrees, hip, scale=(1, 1)):
        self.x, self.y, self.degrees, self.hip, self.scale = x, y, degrees, hip, scale

    def holds(self, parts):
        return (f'<g transform="translate({self.x:.1f},{self.y:.1f}) scale({self.scale[0]},{self.scale[1]}) rotate({self.degrees:.1f}) '
                f'translate({-self.hip[0]},{-self.hip[1]})">{parts}</g>')

    def inside(self, place):
        """Where that is, as the body is drawn."""
        turn, x, y = math.radians(self.degrees), (place[0] - self.x) / self.scale[0], (place[1] - self.y) / self.scale[1]
        return self.hip[0] + x * math.cos(turn) + y * math.sin(turn), self.hip[1] - x * math.sin(turn) + y * math.cos(turn)

    def outside(self, place):
        turn, x, y = math.radians(self.degrees), place[0] - self.hip[0], place[1] - self.hip[1]
        return (self.x + self.scale[0] * (x * math.cos(turn) - y * math.sin(turn)),
                self.y + self.scale[1] * (x * math.sin(turn) + y * math.cos(turn)))


def stretched(shoulder, hand):
    """How far the hand is from the shoulder, at most an arm's length, and in which direction."""
    x, y = hand[0] - shoulder[0], hand[1] - shoulder[1]
    return min(math.hypot(x, y), 89.5), math.atan2(x, y)


def reach(shoulder, hand, colour, skin, held=""):
    """The upper arm, and the lower one: something may lie between them."""
    (x, y), (way, along) = shoulder, stretched(shoulder, hand)
    upper, ex, ey = limb(x, y, 48, math.degrees(along - math.acos((48**2 + way**2 - 42**2) / (2 * 48 * way))), 22, colour)
    hx, hy = x + way * math.sin(along), y + way * math.cos(along)
    lower = limb(ex, ey, 42, math.degrees(math.atan2(hx - ex, hy - ey)), 20, colour)[0] + circle(hx, hy, 11, skin, width=5)
    return upper, lower + (place(f"{hx:.1f}", f"{hy:.1f}", held) if held else "")


def mother(kneels, leans, nods, near, far, shuts, mouth="smile", punch=False):
    """Body, head, upper and lower arm, from the back to the front."""
    hip = 119 - 6 * kneels, 268 + 52 * kneels
    body = Body(*hip, leans, (119, 268))
    back = "".join(reach((122, 148), body.inside(far), DARK, BROWN))
    legs = (step((hip[0] - 3, hip[1]), (44 * kneels, ANKLE, 0), FAR)
            + step((hip[0] + 3, hip[1]), (-60 * kneels, ANKLE + 4 * kneels, -74 * kneels), TROUSERS))
    neck, head = (place(128, 124, place(-128, -124, parts), f"{nods:.1f}")
                  for parts in (conductor_neck(78), conductor_head(78, mouth, "happy" if shuts > .5 else "open")))
    upper, lower = reach((118, 150), body.inside(near), COAT, BROWN, PUNCH if punch else "")
    return body.holds(back) + legs + body.holds(uniform(0) + neck), body.holds(head), body.holds(upper), body.holds(lower)


SHOULDERS = (112, 176), (116, 178)  # the far one, and the near one


def small_body(x, leans, low=0, side=1):
    return Body(x, TOP + SMALL * (268 + low), leans, (120, 268), (-SMALL * side, SMALL))


def daughter(x, leans, nods, sinks, near, far, plait, shuts, steps=0, share=0, feet=None, looks_back=False, turned=False):
    """Body, head and arm, from the back to the front. Turned away from her mother she bends her knees."""
    side = -1 if turned else 1
    low, sinks = (sinks, 0) if turned else (0, sinks)
    body, upright = small_body(x, leans, low, side), small_body(x, 0, 0, side)
    feet = feet or [(ahead * share, ANKLE + (height - ANKLE) * share, pitch * share)
                    for ahead, height, pitch in (foot(at, **RUN) for at in (steps + .5, steps))]
    legs = [step((at, 268 + sinks * .3 + low), one, colour, BOOT)
            for at, colour, one in ((112, DARK_BLUE, feet[0]), (122, BLUE, feet[1]))]
    behind, before = (
        "".join(reach(shoulder, body.inside((x - side * ahead, y)), colour, FRECKLED))
        for shoulder, (ahead, y), colour in zip(SHOULDERS, (far, near), (DARK_BLUE, BLUE)))
    head = girl_head(96 + sinks, "open" if share and not shuts else "closed", "happy" if shuts > .5 else "open", nods, plait)
    if looks_back:
        head = f'<g transform="translate(236,0) scale(-1,1)">{head}</g>'
    return body.holds(behind) + upright.holds("".join(legs)) + body.holds(pyjamas(0)), body.holds(head), body.holds(before)


def together(at):
    pose, way = posed(GIRL, at), runs(at)
    if way < 1:
        pose["x"] = 360 - 170 * way
    elif at < TURNS:
        (start, _), (end, _) = BACK[0][1], BACK[-1][1]
        pose["feet"] = [((pose["x"] - x) / SMALL, ANKLE + 12 * math.sin(math.pi * (x - start) / (end - start)), 0)
                        for x in posed(dict(feet=BACK), at)["feet"]]
    if TURNS <= at < RETURNS:
        pose = posed(PICKS, at) | dict(turned=True)
    pose["looks_back"] = TURNS - .12 < at < TURNS or RETURNS - .12 < at < RETURNS
    mouth = "closed" if at < .2 else "open" if at < .8 else "smile"
    body, head, upper, lower = mother(**posed(MOTHER, at), mouth=mouth, punch=at < .2)
    small_body, small_head, small_arm = daughter(**pose, steps=170 * way / SMALL / RUN["stride"] + .13, share=min(1, 8 * way, 8 * (1 - way)))
    return body + small_body + small_arm + upper + small_head + head + lower


def moments():
    """When each picture begins: more of them for what is fast."""
    at = 0
    for end, rate in ((.55, 12), (1.5, 24), (3.6, 14), (4.5, 20), (4.8, 14), (6.3, 24), (6.9, 14)):
        while at < end - .5 / rate:
            yield round(at, 3)
            at += 1 / rate


def mirrored(width, *parts):
    return f'<g transform="translate({width},0) scale(-1,1)">{"".join(parts)}</g>'


def in_rows(items, count):
    return ",\n        ".join(", ".join(items[i:i + count]) for i in range(0, len(items), count))


def kite_at(hand, turn, flat=1.0):
    """Where the kite's middle is in the tram when the hand holds its tail: the hand as pixels from where she stands."""
    turn = math.radians(turn)
    return 1.16 + hand[0] / 100 - .85 * math.sin(turn), .2 - hand[1] / 100 + .85 * math.cos(turn) * flat


def kite_hand(pose, turned=False):
    """The hand that has the kite: pixels to the right of where she stands, and from the top."""
    side, shoulder = (-1, SHOULDERS[1]) if turned else (1, SHOULDERS[0])
    body = small_body(pose["x"], pose["leans"], pose["sinks"] if turned else 0, side)
    ahead, y = pose["near" if turned else "far"]
    way, along = stretched(shoulder, body.inside((pose["x"] - side * ahead, y)))
    x, y = body.outside((shoulder[0] + way * math.sin(along), shoulder[1] + way * math.cos(along)))
    return 224 - x, y


def write_kite(name, about, keys):
    """A curve through places of the kite: second, x, y, how flat it lies, and its turn."""
    curves = []
    moved = ("", "position.x"), ("", "position.y"), ("", "scale.y"), ('"object": "Picture", ', "rotation.z")
    for part, (thing, what) in enumerate(moved, 1):
        points = []
        for i, key in enumerate(keys):
            before, after = keys[max(0, i - 1)], keys[min(len(keys) - 1, i + 1)]
            still = i in (0, len(keys) - 1) or (key[part] - before[part]) * (after[part] - key[part]) <= 0
            slope = 0 if still else (after[part] - before[part]) / (after[0] - before[0])
            points.append(f"[{key[0]:.3g}, {key[part]:.4g}" + (f", {slope:.3g}]" if slope else "]"))
        curves.append(f'    {{{thing}"property": "Transform.{what}", "keys": [\n        {in_rows(points, 6)}]}}')
    (CONTENT.parent / "animations" / "tram" / f"{name}.json").write_text(
        f'// {about}\n{{"class": "AnimationClip", "curves": [\n' + ",\n".join(curves) + "\n]}\n")


HELD = 35  # how the kite leans away from her


def write_kites():
    """The seconds of its fall begin half a second after those of the embrace."""
    lies = (*kite_at(kite_hand(posed(PICKS, TAKES), True), 66, .45), .45, 66)
    keys = [(0, -.806, -1.886, 1, 14), (.3, -.7, -2.05, .95, 2), (.62, lies[0] - .1, -2.95, .7, 52), (.95, *lies),
            (TAKES - .5, *lies)]
    for i in range(1, 9):
        at = TAKES + i * (RETURNS - TAKES) / 8
        part = eased(i / 8)
        flat, turn = .45 + .55 * part, 66 + (HELD - 66) * part
        keys.append((at - .5, *kite_at(kite_hand(posed(PICKS, at), True), turn, flat), flat, turn))
    held = (*kite_at(kite_hand(posed(GIRL, 9)), HELD), 1, HELD)
    write_kite("kiteFalls", "Out of her hand, flat onto the floor, and up again with her.", [*keys, (RETURNS - .2, *held)])
    write_kite("kiteHeld", "In the hand that is free.", [(0, *held)])
    hands = [kite_hand(posed(GIRL, 9) | dict(x=224, far=hand)) for hand in WAVES]
    swings = [(0, *held)] + [(at, *kite_at(hands[i], turn), 1, turn) for at, i, turn in ((.12, 0, 42), (.2, 1, 36), (.29, 2, 30))]
    swings += [(.42 + .16 * i, *kite_at(hands[3 - i % 2], turn), 1, turn) for i in range(10) for turn in [22 if i % 2 else 8]]
    write_kite("kiteWaves", "She waves with it.", swings)


def write_clip(times):
    frames = [f'"pictures/reunion/{i + 1}"' for i in range(len(times))]
    seconds = [f"{at:g}" for at in times] + ["12"]  # the last one stays
    (CONTENT.parent / "animations" / "tram" / "reunion.json").write_text(
        '{"class": "AnimationClip", "sprites": [{\n'
        f'    "times": [\n        {in_rows(seconds, 16)}],\n    "frames": [\n        {in_rows(frames, 6)}]}}]}}\n')


times = [*moments()]
for i, at in enumerate(times):
    save(f"reunion/{i + 1}", 400, 420, [mirrored(420, together(at))])
if __name__ == "__main__":
    write_clip(times)
    write_kites()

# Hand in hand, for the rest of the ride: as they stand, with eyes shut, and looking elsewhere.
for name, change in ("stands", {}), ("blinks", dict(shuts=1)), ("looks", dict(nods=2)):
    save(f"conductor/{name}", 240, 420, mother(**posed(MOTHER, 9) | change))
    save(f"girl/{name}", 240, 420, [mirrored(240, *daughter(**posed(GIRL, 9) | dict(x=120) | change))])
# Over her shoulder to who gets out, with the hand that has the kite.
for i, hand in enumerate(WAVES):
    wave = posed(GIRL, 9) | dict(x=120, nods=4, far=hand)
    save(f"girl/waves{i + 1}", 240, 420, [mirrored(240, *daughter(**wave, looks_back=True))])
save("girl/kite", 200, 300, [place(100, 150, KITE, scale=SMALL)])

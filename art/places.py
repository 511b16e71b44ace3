"""The ambience of places, as loops: something far, something near, and what happens there now and then."""
from math import exp, tau

import numpy as np

from sounds import (INSIDE, RATE, STREET, TRAM, add, burst, chance, coloured, creak, even, grains, hump, keep_loop, level, low,
                    make, mixed, noise, place, ring_out, rising, swell, through, times)

STILL = {"to": keep_loop, "rate": 24000}  # little in them is above 10 kHz


def behind_music(sides):
    """A phone plays only what is above 500 Hz. There, soft notes must stand clear of the wind."""
    return through(sides, lambda pitch: 1 - .6 * pitch**2 / (pitch**2 + 450**2), ring=True)


def lean(sides):
    """Takes away 3 to 4 dB below 80 Hz, where a motor would tire whoever wears headphones."""
    return through(sides, lambda pitch: 1 - .38 / (1 + (pitch / 115)**4), ring=True)


def gusts(seconds, *each):
    """A curve of the wind's strength. Each gust: when it starts, how long it lasts, how strong it is."""
    wind = np.zeros(seconds * RATE)
    for start, lasts, strength in each:
        add(wind, hump(lasts, .4), start, strength)
    return wind


def drip(pitch):
    """A bubble that a drop leaves in water, and that shrinks."""
    t = times(.04)
    return rising(np.exp(-pitch / 14 * t) * np.sin(tau * pitch * t * (1 + 2.5 * t)), .0005)


def some(a_second, seconds):
    """Random moments, so many a second."""
    return (chance.uniform(0, seconds) for _ in range(int(a_second * seconds)))


def restless(seconds, hertz, depth):
    """Random changes of loudness, different for each ear. `hertz` is how fast they are."""
    return np.exp(depth * level(low(low(noise(seconds, 2), hertz), hertz), 0))


def drops(sides, seconds, often, pitch, gain, where):
    """Drops that fall on metal at one place, about `often` seconds apart."""
    start = chance.uniform(0, often)
    while start < seconds:
        off = chance.uniform(.9, 1.12)
        metal = ring_out([(pitch * off, .4, 75), (pitch * 2.6 * off, .25, 120)], .1)
        fall = mixed(.12, (0, burst(.04, 190, 900, 7000), .8), (.001, metal, 1), (.012, drip(pitch * off * 1.3), .6))
        place(sides, fall, start, gain * chance.uniform(.45, 1), where)
        start += often * exp(chance.gauss(-.2, .65)) + .12


def trickle(sides, start, lasts, where, gain):
    """Water that runs out of a gutter, less and less of it."""
    at = 0.0
    while at < lasts:
        left = 1 - at / lasts
        place(sides, drip(480 * exp(chance.uniform(0, 1.3))), start + at, gain * (.3 + .7 * left) * chance.uniform(.3, 1), where)
        at += chance.expovariate(4 + 34 * left**1.5)


def night():
    """The hour after the rain: gusts in the leaves and the wires, a sign that creaks after two of them, and drops that are late."""
    seconds = 48
    wind = gusts(seconds, (1, 13, .75), (11, 11, .6), (20, 13, .7), (31, 15, 1))
    late = np.roll(wind, RATE // 2)  # the trees stand further down the street
    blows = level(coloured(noise(seconds, 2), {40: -12, 100: -2, 260: 0, 600: -5, 1400: -13, 4000: -28, 9000: -46}), -20)
    rushes = level(coloured(noise(seconds, 2), {200: -24, 500: -5, 900: 0, 1800: -4, 4000: -12, 8000: -22, 12000: -40}), -25)
    leaves = level(coloured(noise(seconds, 2), {700: -24, 1800: -5, 3200: 0, 6500: -2, 8500: -9, 12000: -34}), -24)
    sides = blows * (.4 + wind) * restless(seconds, 1.5, .25) + rushes * (.28 + .9 * wind) * restless(seconds, 2.5, .4)
    sides += leaves * (.2 + .7 * late) * restless(seconds, 6, .4)
    spent = np.roll(wind, RATE * 3 // 2)  # wires are heard when the gust is nearly over; at the seam there is none
    for pitch, gain, where in (587.3, 1, .3), (880, .8, .65), (1174.7, .35, .4):
        hum = np.sin(np.cumsum(tau * pitch * (1 + .01 * spent)) / RATE) * spent * restless(seconds, 2, .4)[0]
        place(sides, hum, 0, .028 * gain, where)

    near = np.zeros((2, len(wind)))
    for often, pitch, gain, where in (2.3, 1250, .2, .22), (3.7, 860, .26, .72), (5.3, 1720, .15, .45), (1.9, 2300, .06, .9):
        drops(near, seconds, often, pitch, gain, where)
    trickle(near, 13.2, 2.6, .2, .07)
    trickle(near, 46.4, 3.4, .78, .05)
    for start, lasts, fast, gain in (11.2, .7, 60, .8), (12.6, .5, 52, .5), (42.3, .8, 64, 1), (43.9, .6, 55, .6):
        sign = creak(lasts, 22, fast, [(610, 1, 110), (1130, .8, 140), (1940, .5, 180), (3300, .2, 260)])
        place(near, sign, start, .09 * gain, .68)
    sides += STREET.hears(near, .6, ring=True)
    even("night", -26.2, *behind_music(np.roll(sides, -4 * RATE, -1)), **STILL)  # whoever comes out meets a gust


def night_inside():
    """The same night behind walls: it leans on them, finds a gap, shakes a window. Drops fall on the sill."""
    seconds = 32
    wind = gusts(seconds, (3, 9, 1), (14, 5, .35), (20, 10, .7))
    blows = level(coloured(noise(seconds, 2), {40: -14, 90: -2, 200: 0, 450: -5, 1000: -16, 2500: -32, 8000: -54}), -20)
    gap = level(coloured(noise(seconds, 2), {250: -30, 520: -6, 700: 0, 950: -4, 1800: -9, 4000: -15, 7000: -24, 11000: -44}), -28)
    sides = blows * (.35 + wind) * restless(seconds, 1.5, .25) + gap * (.12 + wind**1.5) * restless(seconds, 3, .4)
    panes = np.zeros((2, len(wind)))
    for start, where in (6.3, .25), (7.4, .25), (24.6, .7):
        for shake in range(chance.randint(4, 7)):
            pane = ring_out([(240, 1, 70), (1380, .3, 90), (2250, .15, 130)], .08)
            knock = mixed(.08, (0, pane, 1), (0, burst(.03, 200, 300, 3000), .4))
            place(panes, rising(knock, .001), start + shake * chance.uniform(.07, .085), .03 * .8**shake, where)
    drops(panes, seconds, 3.4, 930, .035, .3)
    drops(panes, seconds, 5.2, 1340, .025, .75)
    even("nightInside", -21.5, *(sides + INSIDE.hears(panes, .7, ring=True)), **STILL)


def tram():
    """The motor below the floor, and welded rails: only where they cross others is there a gap, and never in time, so that no music
    can miss it. What is loose in the car answers."""
    seconds = 30
    count = seconds * RATE
    t = times(seconds)
    sides = np.zeros((2, count))
    for pitch, gain in ((36.7, .4), (73.4, 1), (146.8, .6), (220.2, .3), (293.6, .14), (440.4, .09), (734, .05), (1321.2, .02)):
        sways = .5 * (swell(count, (3, 5, 11), 1) - 1) * pitch / 100  # whole waves in 30 s, and the D that the bridge hums
        for side in 0, 1:
            sides[side] += .13 * gain * np.sin(tau * pitch * t + sways + .5 * side) * swell(count, (1, 3, 8), .3)
    rolls = level(coloured(noise(seconds, 2), {30: -16, 60: 0, 160: -3, 420: -10, 1000: -18, 2500: -29, 6000: -42, 13000: -60}), -19)
    draught = level(coloured(noise(seconds, 2), {400: -24, 1400: -5, 3000: 0, 6000: -6, 12000: -26}), -47)
    sides += rolls * (1 + .12 * np.sin(tau * 2.3 * t)) * swell(count, (2, 7), .2) + draught * swell(count, (1, 4, 9), .7)
    struck = np.zeros((2, count))
    for n, at in enumerate((.9, 4.2, 6.1, 10.7, 13.2, 17.9, 19.5, 23.8, 27.1)):
        far = chance.uniform(.55, 1)  # some are no more than a seam
        for axle, gain in ((0, 1), (.17, .78), (.6, .3), (.77, .24)):  # the other two are at the far end
            off = chance.uniform(.94, 1.06)
            clack = ring_out([(88 * off, 1, 28), (163 * off, .5, 40), (410 * off, .2, 70), (930 * off, .14, 90)], .25)
            clack = mixed(.3, (0, rising(clack, .001), 1), (0, burst(.08, 70, 200, 3500 if gain > .5 else 900), .55))
            place(struck, clack, at + axle, .42 * far * gain * chance.uniform(.8, 1.1), .5 + chance.uniform(-.12, .12))
        if n % 3:
            pane = [(1420, .5, 90), (2310, .5, 120), (3870, .3, 170), (5600, .15, 240)]
            for shake in range(chance.randint(3, 6)):
                place(struck, ring_out(pane, .05), at + .05 + shake * .036, .035 * .75**shake, .15 if n % 2 else .85)
        if n % 5 == 3:
            strap = creak(.5, 18, 45, [(520, 1, 160), (1150, .7, 200), (2300, .3, 260)])
            place(struck, strap, at + .9, .03, chance.uniform(.3, .7))
    even("tram", -19, *lean(sides + TRAM.hears(struck, .7, ring=True)), **STILL)


def bridge():
    """It stands out there and waits: a motor across the water, that is heard when nothing else is. Near are only the ripples."""
    seconds = 35
    count = seconds * RATE
    t = times(seconds)
    wind = gusts(seconds, (7, 11, 1), (23, 9, .6))
    river = level(coloured(noise(seconds, 2), {40: -8, 90: 0, 220: -5, 600: -14, 1600: -22, 5000: -38, 11000: -58}), -14)
    laps = level(coloured(noise(seconds, 2), {250: -16, 600: 0, 1300: -4, 3000: -12, 7000: -24, 12000: -44}), -32)
    sides = river * swell(count, (3, 4, 7), .3) * (1 + .5 * wind)
    for side, periods in enumerate(((11, 17, 23), (13, 19, 29))):  # ripples come to each ear in their own time
        sides[side] += laps[side] * np.maximum(0, swell(count, periods, 2.2))
    for pitch, gain in ((73.4, .3), (146.8, .22), (220.2, .07), (293.6, .04)):  # whole waves in 35 s
        for side in 0, 1:
            sides[side] += .55 * gain * swell(count, (1, 2, 5), .8) * np.sin(tau * pitch * t + side * .7)
    for start in some(1.6, seconds):
        for _ in range(chance.randint(1, 4)):
            place(sides, drip(chance.uniform(500, 1500)), start, .05 * chance.random(), chance.random())
            start += chance.uniform(.05, .12)
    far = np.zeros((2, count))
    for start, pitch in ((12.3, 131), (26.8, 117)):  # its steel
        groan = ring_out([(pitch, .5, 1.6), (pitch * 1.98, 1, 2), (pitch * 3.3, .4, 3), (pitch * 5.1, .15, 5)], 2.5)
        place(far, rising(groan, .25), start, .035, chance.uniform(.25, .75))
    even("bridge", -25.1, *lean(sides + STREET.hears(far, 1.5, ring=True)), **STILL)


def town():
    """Where those live who are awake: streets far below, a little wind over the roofs, and now and then a car in the wet."""
    seconds = 40
    wind = gusts(seconds, (3, 10, .8), (17, 8, .5), (28, 11, 1))
    streets = level(coloured(noise(seconds, 2), {50: -14, 120: 0, 300: -2, 700: -9, 1600: -19, 4000: -36, 10000: -60}), -20)
    roofs = level(coloured(noise(seconds, 2), {150: -20, 420: 0, 800: -3, 1600: -10, 4000: -22, 10000: -48}), -24)
    sides = streets * swell(len(wind), (2, 3, 7), .25) + roofs * (.35 + wind) * swell(len(wind), (5, 9, 13), .3)
    for start, lasts, begins, ends in (1, 9, .15, .6), (14, 11, .85, .3), (29, 8, .4, .8):
        tyres = coloured(noise(lasts), {90: -8, 260: 0, 700: -3, 1800: -7, 4000: -20, 9000: -44}, False) * hump(lasts, .45)**2
        there = np.linspace(begins, ends, len(tyres)) * tau / 4
        for side, part in zip(sides, (np.cos(there), np.sin(there))):
            add(side, level(tyres, -25) * part, start)
    even("town", -27.9, *behind_music(STREET.hears(sides, .4, ring=True)), **STILL)


def stove():
    """The draught, embers that tick, logs that crack, and iron that stretches in the heat."""
    seconds = 32
    count = seconds * RATE
    draught = level(coloured(noise(seconds, 2), {40: -10, 90: 0, 220: -3, 500: -15, 1500: -30, 6000: -48}), -22)
    flicker = np.maximum(.15, low(noise(seconds), 6) * 40 + 1)
    embers = level(coloured(grains(seconds, 90, .9, 2), {400: -20, 1300: -6, 3000: 0, 6500: 0, 11000: -8}), -31)
    sides = draught * flicker * swell(count, (2, 5, 11), .5) + embers * swell(count, (3, 7), .5)
    fire = np.zeros((2, count))
    for start in some(1.1, seconds):  # wood cracks in quick rows
        for _ in range(chance.choice((1, 1, 2, 3, 7))):
            crack = burst(.05, chance.uniform(140, 420), chance.uniform(300, 900), chance.uniform(2500, 7000))
            place(fire, crack, start, exp(min(chance.gauss(-1.4, .7), -.3)), chance.uniform(.35, .65))
            start += chance.expovariate(14)
    for start in some(.2, seconds):
        pitch = chance.uniform(900, 1300)
        place(fire, ring_out([(pitch, 1, 60), (pitch * 2.3, .6, 80), (pitch * 3.9, .3, 120)], .1), start, .05, .5)
    log = mixed(.5, (0, ring_out([(83, 1, 22), (140, .6, 30), (260, .3, 45)], .3), 1), (0, burst(.2, 30, 200, 3500), .8))
    place(fire, log, 26.4, .5, .45)
    even("stove", -30, *(sides + INSIDE.hears(fire, .6, ring=True)), **STILL)


if __name__ == "__main__":
    make(night, night_inside, tram, bridge, town, stove)

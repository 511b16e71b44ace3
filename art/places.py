"""What is always heard in a place: each is a bed of something far, something near, and what happens there now and then."""
from math import exp, tau

import numpy as np

from sounds import (INSIDE, RATE, STREET, TRAM, add, burst, chance, coloured, creak, even, grains, hump, keep_loop, level, low,
                    make, mixed, noise, place, ring_out, rising, swell, times)

STILL = {"to": keep_loop, "rate": 24000}  # little in them is above 10 kHz


def gusts(seconds, *each):
    """Each one: when, how long, how strong."""
    wind = np.zeros(seconds * RATE)
    for start, lasts, strength in each:
        add(wind, hump(lasts, .4), start, strength)
    return wind


def drip(pitch):
    """A bubble that a drop leaves in water, and that shrinks."""
    t = times(.04)
    return rising(np.exp(-pitch / 14 * t) * np.sin(tau * pitch * t * (1 + 2.5 * t)), .0005)


def some(a_second, seconds):
    """Moments, without any order."""
    return (chance.uniform(0, seconds) for _ in range(int(a_second * seconds)))


def night():
    """Rain over the next valley, on the street, and on the shelter's roof; its gutter runs at the left. Three gusts drive it."""
    seconds = 48
    wind = gusts(seconds, (5, 9, .8), (22, 6, .45), (33, 10, 1))
    drives = 1 + .5 * np.roll(wind, RATE)
    far = level(coloured(noise(seconds, 2), {60: -30, 250: -12, 800: 0, 2000: -1, 4000: -6, 8000: -15, 14000: -32}), -24)
    near = level(coloured(grains(seconds, 2500, .9, 2), {300: -26, 1000: -7, 2400: 0, 5000: -3, 8000: -10, 14000: -30}), -26)
    blows = level(coloured(noise(seconds, 2), {40: -14, 110: 0, 260: -7, 600: -20, 2000: -44}), -18)
    whistles = level(coloured(noise(seconds, 2), {200: -40, 420: -8, 560: 0, 760: -9, 1500: -34}), -29)
    sides = far * swell(len(wind), (2, 3, 7), .25) + near * drives + blows * (.35 + wind) + whistles * wind**2

    for start in some(70, seconds):  # on the kerb and the rails, each to be heard by itself
        splash = burst(.015, chance.uniform(350, 900), chance.uniform(700, 2200), chance.uniform(2200, 5000))
        place(sides, splash, start, exp(min(chance.gauss(.2, .9), 1.4)), chance.random())
    for start in some(16, seconds):
        pitch, loud = chance.uniform(330, 900), exp(min(chance.gauss(-2.6, .7), -2))
        roof = ring_out([(pitch, .6, 130), (pitch * 1.62, .5, 170), (pitch * 2.7, .35, 230), (pitch * 4.6, .25, 330)], .05)
        place(sides, rising(roof, .0004) + .5 * burst(.05, 420, 1500, 5000), start, 5 * loud, chance.uniform(.2, .8))
    for start in some(7, seconds):
        place(sides, drip(chance.uniform(1500, 4200)), start, exp(min(chance.gauss(-1.3, .6), -.7)), chance.random())
    runs = level(coloured(grains(seconds, 900, 1), {500: -16, 1400: -3, 3500: 0, 7000: -8, 13000: -28}), -28)
    for start in some(26, seconds):
        add(runs, drip(420 * exp(chance.uniform(0, 1.4))), start, exp(chance.gauss(-2.1, .6)))
    place(sides, runs * swell(len(runs), (3, 5), .4), 0, .8, .16)
    for edge, often in enumerate((.83, 1.27, 1.9, 2.6)):  # four places where the roof lets go of its drops
        start = chance.random()
        while start < seconds:
            fall = mixed(.06, (0, burst(.03, 260, 1200, 8000), 1), (.008, drip(chance.uniform(1100, 1900)), .5))
            place(sides, fall, start, chance.uniform(.7, 1.3), .3 + .15 * edge)
            start += often * chance.uniform(.85, 1.15)
    even("night", -24, *low(sides, 8000), **STILL)


def night_inside():
    """The same night behind walls, and what it throws against the panes."""
    seconds = 32
    wind = gusts(seconds, (4, 8, 1), (21, 9, .7))
    roof = level(coloured(noise(seconds, 2), {50: -20, 160: -3, 400: 0, 900: -9, 2500: -24, 8000: -50}), -2)
    blows = level(coloured(noise(seconds, 2), {40: -12, 100: 0, 240: -8, 700: -30}), -3)
    sides = roof * swell(len(wind), (2, 5), .2) + blows * (.3 + wind)
    panes = level(coloured(grains(seconds, 120, .9, 2), {500: -12, 1100: -2, 2500: 0, 5000: -3, 8000: -14, 12000: -40}), -15)
    sides += INSIDE.hears(panes * (.6 + wind), .7, ring=True)
    even("nightInside", -24, *sides, **STILL)


def tram():
    """The motor below the floor, and rails that end every 1.25 s, as they do for a tram of this speed and a waltz of that. What is
    loose in the car answers them now and then."""
    seconds = 30
    count = seconds * RATE
    t = times(seconds)
    sides = np.zeros((2, count))
    for pitch, gain in ((50, .5), (100, 1), (150, .3), (200, .34), (300, .14), (400.2, .09), (630.3, .06), (1260.6, .02)):
        sways = .5 * (swell(count, (3, 5, 11), 1) - 1) * pitch / 100
        for side in 0, 1:
            sides[side] += .13 * gain * np.sin(tau * pitch * t + sways + .5 * side) * swell(count, (1, 3, 8), .3)
    rolls = level(coloured(noise(seconds, 2), {30: -16, 60: 0, 160: -3, 420: -10, 1000: -18, 2500: -29, 6000: -42, 13000: -60}), -19)
    draught = level(coloured(noise(seconds, 2), {400: -24, 1400: -5, 3000: 0, 6000: -6, 12000: -26}), -47)
    sides += rolls * (1 + .12 * np.sin(tau * 2.3 * t)) * swell(count, (2, 7), .2) + draught * swell(count, (1, 4, 9), .7)
    struck = np.zeros((2, count))
    for at in range(24):
        for axle, gain in ((0, 1), (.17, .78), (.6, .3), (.77, .24)):  # the other two are at the far end
            off = chance.uniform(.94, 1.06)
            clack = ring_out([(88 * off, 1, 28), (163 * off, .5, 40), (410 * off, .16, 70), (930 * off, .08, 110)], .25)
            clack = mixed(.3, (0, rising(clack, .001), 1), (0, burst(.08, 70, 200, 3500 if gain > .5 else 900), .55))
            place(struck, clack, at * 1.25 + axle, .42 * gain * chance.uniform(.8, 1.1), .5 + chance.uniform(-.12, .12))
        if at % 8 in (2, 5, 7):
            pane = [(1420, .5, 90), (2310, .5, 120), (3870, .3, 170), (5600, .15, 240)]
            for shake in range(chance.randint(3, 6)):
                place(struck, ring_out(pane, .05), at * 1.25 + .05 + shake * .036, .02 * .75**shake, .15 if at % 2 else .85)
        if at % 11 == 4:
            strap = creak(.5, 18, 45, [(520, 1, 160), (1150, .7, 200), (2300, .3, 260)])
            place(struck, strap, at * 1.25 + .5, .03, chance.uniform(.3, .7))
    even("tram", -20, *(sides + TRAM.hears(struck, .7, ring=True)), **STILL)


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
    even("bridge", -27, *(sides + STREET.hears(far, 1.5, ring=True)), **STILL)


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
    even("town", -30, *STREET.hears(sides, .4, ring=True), **STILL)


def stove():
    """The draught, embers that tick, logs that crack, and iron that stretches in the heat."""
    seconds = 32
    count = seconds * RATE
    draught = level(coloured(noise(seconds, 2), {40: -10, 90: 0, 220: -3, 500: -15, 1500: -30, 6000: -48}), -14)
    flicker = np.maximum(.15, low(noise(seconds), 6) * 40 + 1)
    embers = level(coloured(grains(seconds, 60, 1.3, 2), {400: -18, 1300: -4, 3000: 0, 6500: -5, 11000: -22}), -36)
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
    even("stove", -26, *(sides + INSIDE.hears(fire, .6, ring=True)), **STILL)


if __name__ == "__main__":
    make(night, night_inside, tram, bridge, town, stove)

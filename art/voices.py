"""What is heard of people: their steps, what they murmur, and the ticks as their text appears."""
from math import pi

import numpy as np

from sounds import (INSIDE, RATE, STREET, add, burst, chance, coloured, creak, even, grains, hump, level, low, make, mixed, noise,
                    ring_out, rising)


def steps():
    """A heel, a sole that rolls over grit or dust, and a toe: on wet stone and on boards, one of which creaks."""
    for i in range(1, 7):
        size, toe, hard = chance.uniform(.9, 1.12), chance.uniform(.095, .13), chance.uniform(.8, 1.2)
        roll = hump(toe + .06)
        heel = mixed(.09, (0, ring_out([(92 * size, .3, 60), (188 * size, .3, 75), (640 * size, .35, 230), (1210 * size, .4, 330),
                                        (2380 * size, .2, 280)], .08), 1), (0, burst(.03, 260, 900, 5500), 1.6 * hard))
        grit = coloured(grains(toe + .06, 260, 1.1), {500: -24, 1500: -8, 3500: 0, 6500: -5, 12000: -20}, False) * roll
        wet = coloured(noise(toe + .06), {600: -24, 1800: -6, 3500: 0, 7000: -7, 13000: -24}, False) * roll
        peel = coloured(noise(.05), {900: -12, 2600: 0, 6000: -6, 12000: -22}, False) * hump(.05, .2)
        stone = mixed(.34, (0, heel, 1), (.012, grit, .5), (.012, wet, .09), (toe, low(heel, 3000, False), .5), (toe + .07, peel, .1))
        even(f"stone{i}", -25.1, *STREET.hears(np.tanh(level(stone, -17)), .8))

        board = [(112 * size, .6, 34), (187 * size, .6, 40), (318 * size, .5, 52), (545 * size, .55, 75), (980 * size, .5, 110),
                 (1730 * size, .25, 160)]
        heel = mixed(.24, (0, rising(ring_out(board, .22), .001), 1), (0, burst(.04, 170, 500, 6000), 1 * hard))
        dust = coloured(grains(toe + .06, 120, 1), {400: -16, 1500: 0, 4500: -6, 11000: -24}, False) * roll
        gives = creak(.17, 60, chance.uniform(95, 150), [(430 * size, 1, 120), (890 * size, .7, 150), (1620 * size, .4, 210)])
        wood = mixed(.36, (0, heel, 1), (.012, dust, .25), (toe, heel, .38), (.05, gives, .15 if i == 6 else 0))
        even(f"wood{i}", -24.8, *INSIDE.hears(wood, .6))


def boots():
    """The girl's, of rubber, and she is light: a soft blow with a slap, on any floor."""
    for i in range(1, 5):
        size = chance.uniform(.92, 1.1)
        sole = ring_out([(165 * size, .6, 70), (290 * size, .5, 85), (610 * size, .3, 150)], .1)
        slap = burst(.05, 110, 500, chance.uniform(2600, 3600))
        boot = mixed(.2, (0, rising(sole, .003), 1), (.004, slap, .7), (chance.uniform(.07, .09), slap, .3))
        even(f"boot{i}", -28.5, *STREET.hears(boot, .5), quality=1)


# The sounds of speech, in hertz: four formants, then the frequency that the nose amplifies and the one that it removes. For an open
# mouth these two are equal and cancel out.
MOUTHS = {"m": (265, 1180, 2250, 3250, 980, 720), "u": (400, 900, 2650, 3500, 900, 900), "o": (540, 980, 2750, 3600, 900, 900),
          "a": (700, 1350, 2800, 3700, 900, 900)}
WIDTHS = 85, 180, 200, 260, 340, 450  # bandwidths: of the four formants, and of two fixed ones above them
GIRL, CONDUCTOR, PORTER = 1.2, .97, .88  # scale the formants: a smaller head than Mara's has higher ones


def airflow(pitch):
    """Air through the vocal cords in one period, up to 1. They are open for 0.7 of it, and close faster than they open."""
    opened = np.linspace(0, 1 / .7, int(RATE / pitch))
    return np.where(opened < 1, opened**2 * (1 - opened), 0) * 6.75


def resonance(pitches, mouth, head):
    """The filter that mouth, nose and lips make, at each of these frequencies."""
    *rings, nose, swallowed = mouth
    lips = pitches / (pitches - 70j) * (1 + 1j * pitches / 1400)  # radiate high frequencies better
    closed = (900 - swallowed) / 180
    heard = lips * (1 + closed * np.exp(-np.log2((pitches + 1) / 1500)**4))  # a hum needs more around 1500 Hz to be heard on a phone
    for ring, width in zip((*rings, 4500, 5600), WIDTHS):
        ring *= head
        heard *= ring**2 / (ring**2 - pitches**2 + 1j * width * pitches)
    through_nose = (swallowed**2 - pitches**2 + 260j * pitches) / (nose**2 - pitches**2 + 260j * pitches)
    return heard * through_nose * (nose / swallowed)**2


def murmur(name, loud, *score, head=1):
    """A short sound without words. It is made pulse by pulse, as vocal cords do, each filtered by the mouth of that moment. The
    score's points are (seconds, sound of MOUTHS, pitch, voice, breath), with straight lines between them."""
    chance.seed(name)
    when, mouths, pitches, voices, breaths = zip(*score)
    shapes = [*zip(*(MOUTHS[mouth] for mouth in mouths))]
    seconds, at = when[-1], .01
    samples, window = np.zeros(int((seconds + .1) * RATE)), 2048
    pitch_of = np.fft.rfftfreq(window, 1 / RATE)
    drift = 0.0
    while at < seconds:
        drift = .9 * drift + chance.gauss(0, .0035)
        pitch = np.interp(at, when, pitches) * (1 + drift + chance.gauss(0, .005))
        voice, breath = (np.interp(at, when, how)**1.5 for how in (voices, breaths))
        flow = airflow(pitch)
        pulse = np.diff(flow, prepend=0) * 12 * voice * chance.gauss(1, .05)
        air = noise(len(flow) / RATE + .001)[:len(flow)] * (.25 + flow) * breath * .4
        between_samples = np.exp(-2j * pi * pitch_of * (at * RATE % 1) / RATE)  # shifts the pulse by a part of a sample
        shape = between_samples * resonance(pitch_of, [np.interp(at, when, values) for values in shapes], head)
        spectrum = np.fft.rfft(pulse + air, window) * shape + np.fft.rfft(air, window) * .12  # some breath bypasses the mouth
        add(samples, np.fft.irfft(spectrum, window)[:len(samples) - int(at * RATE)], at)
        at += 1 / pitch
    even(name, loud, *INSIDE.hears(mixed(seconds + .1, (0, samples, 1)), .12), quality=3)


def murmurs():
    murmur("murmurThink1", -17.3,  # hm.
           (0, "m", 212, 0, 0), (.05, "m", 212, 0, .7), (.11, "m", 214, .4, .5), (.2, "m", 206, 1, .2), (.45, "m", 188, .75, .15),
           (.8, "m", 172, 0, 0))
    murmur("murmurThink2", -17.8,  # mmm, and the voice runs out
           (0, "m", 186, 0, 0), (.12, "m", 192, .6, .2), (.3, "m", 205, 1, .15), (.5, "m", 196, .85, .15), (.66, "m", 168, .55, .2),
           (.74, "m", 120, .5, .2), (.85, "m", 92, 0, 0))
    murmur("murmurThink3", -17.6,  # hm-hmm
           (0, "m", 222, 0, 0), (.06, "m", 224, .5, .4), (.14, "m", 218, .9, .2), (.25, "m", 205, .5, .2), (.32, "m", 190, .08, .6),
           (.42, "m", 184, .8, .3), (.55, "m", 192, 1, .15), (.95, "m", 176, 0, 0))
    murmur("murmurThink4", -17.8,  # hmf. As if she had known
           (0, "m", 196, 0, 0), (.04, "m", 198, .3, .6), (.1, "m", 208, 1, .2), (.24, "m", 194, .8, .2), (.34, "m", 178, .2, .7),
           (.52, "m", 172, 0, 0))
    murmur("murmurAsk1", -19.7,  # hm?
           (0, "m", 202, 0, 0), (.05, "m", 200, 0, .8), (.11, "m", 200, .5, .5), (.2, "m", 222, 1, .2), (.34, "m", 296, .8, .2),
           (.44, "m", 330, 0, 0))
    murmur("murmurAsk2", -18,  # mm-oh?
           (0, "m", 214, 0, 0), (.07, "m", 212, .7, .2), (.15, "m", 203, .8, .15), (.23, "o", 212, .9, .3), (.36, "o", 252, .9, .3),
           (.52, "u", 296, 0, 0))
    murmur("murmurAsk3", -18.8,  # mm … mm?
           (0, "m", 196, 0, 0), (.06, "m", 198, .6, .3), (.15, "m", 190, .8, .2), (.24, "m", 186, .1, .5), (.34, "m", 200, .7, .3),
           (.46, "m", 238, 1, .2), (.6, "m", 282, 0, 0))
    murmur("murmurWarm1", -18.7,  # oh.
           (0, "a", 222, 0, 0), (.06, "a", 226, .35, .6), (.16, "o", 252, 1, .3), (.32, "o", 228, .85, .25), (.5, "u", 198, .45, .35),
           (.72, "u", 184, 0, 0))
    murmur("murmurWarm2", -17.9,  # mhm
           (0, "m", 204, 0, 0), (.06, "m", 206, .8, .2), (.15, "m", 198, .7, .2), (.21, "m", 206, .03, .9), (.29, "m", 232, .7, .5),
           (.38, "m", 248, 1, .2), (.64, "m", 212, 0, 0))
    murmur("murmurWarm3", -18.3,  # ah, mm
           (0, "a", 218, 0, .2), (.05, "a", 222, .5, .5), (.14, "o", 236, 1, .3), (.26, "m", 224, .8, .2), (.46, "m", 200, .7, .2),
           (.7, "m", 186, 0, 0))

    murmur("murmurGirl1", -19,  # mhm!
           (0, "m", 318, 0, 0), (.05, "m", 322, .8, .2), (.13, "m", 312, .7, .2), (.18, "m", 325, .03, .8), (.25, "m", 356, .8, .4),
           (.33, "m", 376, 1, .2), (.5, "m", 338, 0, 0), head=GIRL)
    murmur("murmurGirl2", -19,  # she laughs, but not loud
           (0, "a", 330, 0, .5), (.05, "a", 372, .7, .8), (.1, "a", 362, .5, .5), (.15, "a", 340, 0, .7), (.2, "a", 366, .8, .7),
           (.25, "a", 350, .5, .5), (.3, "o", 325, 0, .6), (.35, "o", 342, .5, .6), (.4, "u", 318, .2, .5),
           (.48, "u", 300, 0, 0), head=GIRL)
    murmur("murmurGirl3", -20,  # mm. It doesn't matter any more
           (0, "m", 338, 0, 0), (.07, "m", 342, .5, .4), (.2, "m", 330, .9, .25), (.42, "m", 304, .6, .3), (.62, "m", 292, 0, 0),
           head=GIRL)
    murmur("murmurPorter1", -18.5,  # hm. He would rather not
           (0, "m", 112, 0, 0), (.05, "m", 112, 0, .7), (.12, "m", 114, .6, .4), (.25, "m", 108, 1, .2), (.5, "m", 98, .7, .2),
           (.72, "m", 93, 0, 0), head=PORTER)
    murmur("murmurPorter2", -18.5,  # ah, well
           (0, "a", 108, 0, .3), (.07, "a", 112, .6, .4), (.18, "o", 119, 1, .25), (.36, "o", 108, .8, .25), (.55, "m", 97, .5, .3),
           (.75, "m", 92, 0, 0), head=PORTER)
    murmur("murmurConductor1", -19.5,  # "Tickets, pl…", and her breath is caught
           (0, "u", 190, 0, 0), (.4, "u", 190, 0, 0), (.6, "a", 190, 0, 1), (.66, "a", 190, 0, .8), (.69, "a", 190, 0, 0),
           head=CONDUCTOR)
    murmur("murmurConductor2", -18.7,  # oh …
           (0, "a", 205, 0, .4), (.08, "a", 208, .3, .7), (.2, "o", 226, .9, .4), (.4, "o", 205, .8, .3), (.62, "u", 178, .4, .4),
           (.85, "u", 166, 0, 0), head=CONDUCTOR)
    murmur("murmurConductor3", -21,  # mm? She knows how it is to wait
           (0, "m", 176, 0, 0), (.1, "m", 178, .5, .35), (.28, "m", 170, .9, .2), (.5, "m", 176, .8, .2), (.72, "m", 206, .5, .3),
           (.92, "m", 222, 0, 0), head=CONDUCTOR)


def letters():
    """The ticks as a speaker's text appears: felt on wooden bars, about as high as the voice."""
    voices = (("letter", 520, -36), ("letterMara", 430, -36), ("letterGirl", 690, -39), ("letterPorter", 255, -36),
              ("letterConductor", 560, -42))  # she and the girl say what matters most, without music
    for name, pitch, loud in voices:
        for i, step in enumerate((1, .944, 1.06, .89), 1):
            bar = ring_out([(pitch * step, 1, 70),
                            (pitch * step * 2.76, .2 * max(1, 500 / pitch)**2.5, 170), (pitch * step * 5.4, .05, 320)], .055)
            even(f"{name}{i}", loud, mixed(.055, (0, rising(bar, .002), 1), (0, burst(.02, 300, 900, 3500), .12)), quality=1)


if __name__ == "__main__":
    make(steps, boots, murmurs, letters)

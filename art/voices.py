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
        heel = rising(mixed(.09, (0, ring_out([(92 * size, .3, 60), (188 * size, .3, 75), (640 * size, .35, 230), (1210 * size, .4, 330),
                                        (2380 * size, .2, 280)], .08), 1), (0, burst(.03, 260, 900, 5500), 1.6 * hard)), .0012)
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


# What shapes a voice, in hertz: four formants, their bandwidths, then the frequency that the nose amplifies and the one that it removes.
# For an open mouth these two are equal and cancel out.
HUM = (310, 1080, 2200, 3200), (120, 260, 330, 400), 930, 800
GASP = (700, 1350, 2800, 3700), (180, 220, 280, 350), 900, 900
GIRL, CONDUCTOR, PORTER = 1.2, .97, .88  # scale the formants: a smaller head than Mara's has higher ones


def airflow(pitch):
    """Air through the vocal cords in one period, up to 1. They are open for 0.7 of it, and close faster than they open."""
    opened = np.linspace(0, 1 / .7, int(RATE / pitch))
    return np.where(opened < 1, opened**2 * (1 - opened), 0) * 6.75


def resonance(pitches, shape, head):
    """The filter that throat, nose and lips make, at each of these frequencies."""
    rings, widths, nose, swallowed = shape
    heard = pitches / (pitches - 70j) * (1 + 1j * pitches / 1400)  # high frequencies radiate better
    for ring, width in zip((*rings, 4500, 5600), (*widths, 450, 550)):
        ring *= head
        heard *= ring**2 / (ring**2 - pitches**2 + 1j * width * pitches)
    heard *= 1 + 2.6 * pitches**4 / (pitches**4 + 600**4)  # a phone plays little below that, and would leave a thin voice
    return heard * (swallowed**2 - pitches**2 + 260j * pitches) / (nose**2 - pitches**2 + 260j * pitches) * (nose / swallowed)**2


def murmur(name, loud, *score, head=1, shape=HUM):
    """A short sound without words, with the mouth closed: that is how one murmurs, and what is easiest to believe. It is made pulse by
    pulse, as vocal cords do. The score's points are (seconds, pitch, voice, breath), with smooth curves between them."""
    chance.seed(name)
    when, *curves = zip(*score)
    seconds, at = when[-1], .01
    soft = np.hanning(60) / np.hanning(60).sum()  # of milliseconds: muscles turn no corners
    moments = np.arange(-.1, seconds + .1, .001)
    pitches, voices, breaths = (np.convolve(np.interp(moments, when, curve), soft, "same") for curve in curves)
    samples, window = np.zeros(int((seconds + .1) * RATE)), 2048
    pitch_of = np.fft.rfftfreq(window, 1 / RATE)
    filtered = resonance(pitch_of, shape, head)
    drift = 0.0
    while at < seconds:
        drift = .96 * drift + chance.gauss(0, .0018)
        pitch, voice, breath = (np.interp(at, moments, curve) for curve in (pitches, voices, breaths))
        pitch *= 1 + drift + chance.gauss(0, .003)
        flow = airflow(pitch)
        pulse = np.diff(flow, prepend=0) * 12 * voice**1.5 * chance.gauss(1, .025)
        air = noise(len(flow) / RATE + .001)[:len(flow)] * (.65 + voice * (flow - .4)) * breath**1.5 * .4
        effort = 1 / (1 + 1j * pitch_of / (700 + 2000 * voice))  # a softer voice is duller, too
        between_samples = np.exp(-2j * pi * pitch_of * (at * RATE % 1) / RATE)  # shifts the pulse by a part of a sample
        spectrum = np.fft.rfft(pulse, window) * effort + np.fft.rfft(air, window)
        add(samples, np.fft.irfft(spectrum * filtered * between_samples, window)[:len(samples) - int(at * RATE)], at)
        at += 1 / pitch
    even(name, loud, *INSIDE.hears(mixed(seconds + .1, (0, samples, 1)), .12), quality=3)


def murmurs():
    murmur("murmurThink1", -15.5,  # hm.
           (0, 208, 0, 0), (.05, 208, 0, .6), (.11, 208, .5, .45), (.19, 202, 1, .2), (.36, 187, .7, .2), (.58, 176, 0, 0))
    murmur("murmurThink2", -16,  # mmm, and the voice runs out
           (0, 188, 0, 0), (.1, 190, .6, .2), (.24, 199, 1, .2), (.42, 186, .7, .2), (.66, 164, 0, 0))
    murmur("murmurThink3", -15.8,  # hm-hmm
           (0, 216, 0, 0), (.05, 216, .5, .4), (.13, 210, .9, .2), (.22, 198, .4, .3), (.29, 186, .1, .5), (.37, 184, .8, .3),
           (.47, 188, .9, .2), (.72, 174, 0, 0))
    murmur("murmurThink4", -16,  # hmf. As if she had known
           (0, 196, 0, 0), (.04, 198, .3, .6), (.1, 205, 1, .2), (.22, 194, .8, .2), (.33, 178, .15, .6), (.48, 172, 0, 0))
    murmur("murmurAsk1", -17,  # hm?
           (0, 196, 0, 0), (.05, 196, 0, .6), (.11, 198, .5, .45), (.2, 214, 1, .2), (.32, 252, .7, .2), (.42, 268, 0, 0))
    murmur("murmurAsk2", -16.5,  # mm?
           (0, 206, 0, 0), (.07, 204, .6, .2), (.17, 200, .9, .2), (.3, 226, .8, .2), (.44, 258, 0, 0))
    murmur("murmurAsk3", -16.8,  # mm … mm?
           (0, 196, 0, 0), (.06, 198, .6, .3), (.14, 191, .8, .2), (.23, 186, .1, .45), (.32, 198, .7, .3), (.42, 224, .9, .2),
           (.56, 252, 0, 0))
    murmur("murmurWarm1", -21.8,  # mm.
           (0, 206, 0, 0), (.08, 210, .5, .35), (.19, 222, .9, .25), (.34, 204, .7, .25), (.58, 184, 0, 0))
    murmur("murmurWarm2", -21.2,  # mhm
           (0, 200, 0, 0), (.06, 202, .8, .2), (.14, 196, .7, .2), (.2, 202, .05, .6), (.28, 220, .7, .4), (.36, 230, .9, .2),
           (.56, 206, 0, 0))
    murmur("murmurWarm3", -21.5,  # hm, and it is a smile
           (0, 210, 0, 0), (.05, 212, 0, .6), (.1, 216, .5, .45), (.18, 228, .9, .3), (.3, 212, .6, .3), (.5, 194, 0, 0))

    murmur("murmurGirl1", -22,  # mhm!
           (0, 296, 0, 0), (.05, 300, .8, .2), (.12, 292, .7, .2), (.17, 300, .05, .6), (.24, 326, .8, .35), (.31, 340, .9, .2),
           (.46, 312, 0, 0), head=GIRL)
    murmur("murmurGirl2", -22.5,  # she laughs through her nose
           (0, 310, 0, 0), (.04, 312, 0, .7), (.09, 336, .8, .4), (.15, 322, .1, .7), (.21, 326, .7, .45), (.28, 306, .1, .6),
           (.42, 296, 0, 0), head=GIRL)
    murmur("murmurPorter1", -16.5,  # hm. He would rather not
           (0, 112, 0, 0), (.05, 112, 0, .6), (.12, 113, .6, .4), (.23, 108, 1, .2), (.4, 99, .7, .2), (.6, 93, 0, 0), head=PORTER)
    murmur("murmurPorter2", -16.5,  # mm, well
           (0, 108, 0, 0), (.07, 111, .6, .35), (.18, 118, 1, .25), (.33, 108, .8, .25), (.58, 94, 0, 0), head=PORTER)
    murmur("murmurPorter3", -17,  # hm-hm. The impossible is a house rule
           (0, 110, 0, 0), (.05, 111, .6, .4), (.13, 107, .9, .25), (.21, 102, .2, .4), (.28, 106, .3, .35), (.37, 104, .9, .25),
           (.58, 92, 0, 0), head=PORTER)
    murmur("murmurPorter4", -17,  # mm? If he may
           (0, 102, 0, 0), (.07, 103, .6, .3), (.18, 100, .9, .25), (.3, 112, .9, .25), (.46, 127, 0, 0), head=PORTER)
    murmur("murmurPorter5", -17,  # hm! Nobody has ever got it right
           (0, 118, 0, 0), (.04, 120, 0, .7), (.09, 134, .7, .4), (.18, 141, 1, .25), (.32, 118, .7, .3), (.55, 98, 0, 0), head=PORTER)
    murmur("murmurConductor", -27,  # "Tickets, pl…", and her breath is caught
           (0, 190, 0, 0), (.57, 190, 0, 0), (.66, 190, 0, 1), (.72, 190, 0, .6), (.78, 190, 0, 0), head=CONDUCTOR, shape=GASP)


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

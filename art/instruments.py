"""Small instruments, modelled on real ones: each partial has its own loudness and decay, and harder playing sounds brighter. All but
the reed play a single note: its pitch in hertz, its seconds, and a force from 0 to 1."""
from math import pi, tau

import numpy as np

from sounds import RATE, add, leaving, level, ring_out, rising, through, times

hand = np.random.default_rng(25)  # small differences between notes


def air(count, lowest, highest):
    """Noise between two pitches, with soft edges."""
    samples = hand.standard_normal(1 << count.bit_length())  # an FFT of such a length is fast
    return through(samples, lambda pitch: ((1 + (lowest / (pitch + 1e-9))**4) * (1 + (pitch / highest)**4))**-.5, ring=True)[:count]


def knock(tone, seconds, lowest, highest, loud):
    """Adds the noise of the finger, pin or felt that strikes."""
    count = int(seconds * 5 * RATE)
    add(tone, air(count, lowest, highest) * np.exp(-np.arange(count) / RATE / seconds), 0, loud)


def wander(count, every, much):
    """A slow random curve, with a new value every so many seconds."""
    knots = hand.standard_normal(int(count / RATE / every) + 3)
    return much * np.interp(np.arange(count) / RATE / every, np.arange(len(knots)), knots)


def music_box(pitch, _, force):
    """A steel tooth, held at one end, on a little wooden box."""
    tooth = ((1, 1, 1), (1.0012, .3, 2.6), (2.003, .12 * force, 2.4), (2.92, .1, 5), (6.24, .45 * force, 5), (6.31, .2 * force, 9),
             (17.3, .2 * force**2, 22))
    tone = ring_out([(pitch * high, loud, (1 + pitch / 900) * dies) for high, loud, dies in tooth], 4.5)
    add(tone, ring_out([(310, .05, 55), (545, .07, 70), (930, .05, 90), (1480, .03, 130)], .12), 0, force)
    knock(tone, .003, 2500, 9000, .16 * force)
    return leaving(rising(tone, .0012), .4) * force


def guitar(pitch, seconds, force):
    """Nylon, plucked by a fingertip. A string swings in two directions, and one of them fades later: each partial is there twice."""
    n = np.arange(1, int(min(45, 11000 / pitch)) + 1)
    partials = pitch * n * np.sqrt(1 + 4e-5 * n**2)
    loud = np.abs(np.sin(n * pi * hand.uniform(.17, .24))) / n / (1 + (partials / (1700 + 4000 * force))**2)
    modes = (104, 14, .7), (208, 16, 1.1), (392, 30, .7), (560, 40, -.4), (830, 70, .6), (1300, 120, -.4), (2600, 700, 1.4)
    body = 1 + sum(gain / (1 + ((partials - at) / width)**2) for at, width, gain in modes)
    loud *= body / np.sqrt(((loud * body)**2).sum())
    dies = .7 + partials / 230 + (partials / 2600)**2
    tone = ring_out([*zip(partials, loud, dies * 1.3), *zip(partials * 1.0007, loud * .4, dies * .6)], min(seconds + .25, 5))
    add(tone, ring_out([(104, .08, 28), (208, .08, 34), (392, .032, 50)], .2), 0, force)
    knock(tone, .004, 900, 8000, .15 * force)
    return leaving(rising(tone, .0015), .2) * force


def felt_piano(pitch, seconds, force):
    """Three slightly detuned strings to a key, behind a strip of felt."""
    n = np.arange(1, int(min(40, 11000 / pitch)) + 1)
    partials = pitch * n * np.sqrt(1 + 2.5e-4 * (pitch / 262)**1.3 * n**2)
    loud = (.25 + np.abs(np.sin(n * pi / 7.6))) / n**.7 * np.exp(-partials / (1000 + 2400 * force))
    loud *= 10**(np.random.default_rng(int(pitch)).normal(0, 1.2, len(n)) / 20) / np.sqrt(2 * (loud**2).sum())  # keys differ
    dies = .35 + pitch / 700 + partials / 1400
    tone = ring_out([*zip(partials, loud, dies), *zip(partials * 1.0003, loud * .35, dies * .4),
                     *zip(partials * .9996, loud * .2, dies * .3)], min(seconds + .5, 9))
    add(tone, ring_out([(88, .054, 30), (167, .072, 38), (263, .045, 45), (415, .027, 60)], .18), 0)
    knock(tone, .005, 400, 7000, .14)
    return leaving(rising(tone, .004), .45) * force


def reed(phrase):
    """A low clarinet. One breath carries a phrase: notes of (start, seconds, pitch, force), the first of which starts at 0."""
    end = phrase[-1][0] + phrase[-1][1]
    count = int((end + .3) * RATE)
    time = np.arange(count) / RATE
    pitch, breath, trembling = np.empty(count), np.zeros(count), np.zeros(count)
    for i, (start, seconds, hertz, force) in enumerate(phrase):
        since = time - start
        now = since >= (0 if i else -1)
        pitch[now] = np.log2(hertz)
        swell = .86 + .14 * np.sin(pi * np.clip(since / seconds, 0, 1)**.8)
        tongue = 1 - (.35 if i else 0) * np.exp(-(since / .03)**2)
        breath[now] = (force * swell * tongue)[now]
        trembling[now] = np.clip((since - .45) / .8, 0, 1)[now]
    smooth = np.hanning(int(.03 * RATE))
    smooth /= smooth.sum()
    pitch, breath = (np.convolve(np.pad(line, len(smooth), "edge"), smooth, "same")[len(smooth):-len(smooth)]
                     for line in (pitch, breath))
    breath *= np.clip(time / .09, 0, 1)**1.3 * np.clip((end + .28 - time) / .3, 0, 1)**1.5 * (1 + wander(count, .12, .025))
    vibrato = trembling * np.sin(tau * np.cumsum(4.9 + wander(count, .5, .25)) / RATE)
    cents = 8 * vibrato + wander(count, .2, 2) - 30 * np.exp(-time / .035)
    hertz = 2**(pitch + cents / 1200)
    wave = np.exp(2j * pi * np.cumsum(hertz) / RATE)
    breath *= 1 + .07 * vibrato
    tone, harmonic = np.zeros(count), np.ones(count, complex)
    for n in range(1, 31):
        harmonic = harmonic * wave
        at = n * hertz.mean()
        if at > 9000:
            break
        closed = 1 if n % 2 else .1 + .9 / (1 + (1500 / at)**4)  # a closed pipe lacks the low even harmonics
        tone += closed / n**.75 / (1 + (at / 2600)**2) * breath**(1 + min(n, 9) * .16) * harmonic.imag
    blown = air(count, 900, 6500) * (.012 + .05 * np.exp(-time / .07)) * (1 + .6 * wave.real)
    return (tone + blown * breath) * .7


def wood(pitch):
    """The filter that a viola's body makes: resonances of its air, wood and bridge. The mute takes away the treble."""
    modes = ((118, 26, .7), (196, 30, .8), (280, 24, 2), (452, 22, 2), (542, 24, 2), (745, 50, 1.3), (1020, 90, 1.6),
             (1500, 350, -.5), (2450, 800, 2.4))
    rings = sum(gain / (1 + 1j * (pitch / at - at / (pitch + 1)) * at / width) for at, width, gain in modes)
    return (1 + rings) / (1 + 1j * pitch / 3200)


def strings(pitch, seconds, force):
    """Four muted players, each a little out of tune and time. More force makes them brighter."""
    time, turn = times(seconds + .6), np.arange(4096) / 4096
    count = len(time)
    soft, hard = (sum(np.sin(tau * n * turn) / n / (1 + (n * pitch / bright)**2) for n in range(1, int(9000 / pitch) + 1))
                  for bright in (900, 7000))
    tone = np.zeros(count)
    for _ in range(4):
        since = np.maximum(0, time - hand.uniform(0, .05))
        bow = (1 - np.exp(-since / .14))**1.3 * (1 + wander(count, .25, .1))
        bow *= .8 + .2 * np.sin(pi * np.minimum(1, since / seconds))
        cents = hand.normal(0, 4) + wander(count, .35, 2.5) - hand.uniform(15, 35) * np.exp(-since / .07)
        trembling = 9 * np.clip((since - .3) / .7, 0, 1)
        cents += trembling * np.sin(tau * np.cumsum(hand.uniform(4.6, 5.8) + wander(count, .6, .2)) / RATE + hand.uniform(0, 6))
        phase = (np.cumsum(pitch * 2**(cents / 1200)) / RATE + hand.uniform()) % 1
        at = (phase * 4096).astype(int)
        tone += bow * (soft[at] + (6 * force)**2 * bow * hard[at])
        scratch = air(count, 600, 6000) * (1.5 - phase)  # loudest as the string slips
        tone += scratch * bow * (.03 + .12 * np.exp(-since / .12))
    return leaving(rising(level(through(tone, wood, ring=False), -6.3), .03), .6) * force


def tick(pitch, _, force):
    """An old clock on a wooden wall."""
    tone = ring_out([(pitch, .6, 95), (pitch * 1.63, .5, 120), (pitch * 2.71, .4, 150), (pitch * 4.3, .25, 200),
                     (pitch * .27, .8, 45)], .16)
    knock(tone, .002, 1800, 9000, .25)
    return leaving(rising(tone, .0006), .05) * force

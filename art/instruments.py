"""Small instruments, built from what is known of real ones: every partial has a loudness and a life of its own, and what is
played harder is brighter. And the rooms they stand in. All of it needs numpy: apt install python3-numpy."""
import numpy as np
from numpy import pi

from sounds import RATE

hand = np.random.default_rng(25)  # nobody plays a note twice alike


def dying(seconds, hertz, loud, dies):
    """What was struck or plucked: sines that die, each as fast as it does."""
    hertz, loud, dies = np.broadcast_arrays(hertz, loud, dies)
    heard = hertz < .47 * RATE
    speed = (2j * pi * hertz[heard] - dies[heard]) / RATE
    count, block = int(seconds * RATE), 256
    starts = np.exp(np.outer(np.arange(0, count, block), speed)) * loud[heard]
    return (starts @ np.exp(np.outer(speed, np.arange(block)))).imag.ravel()[:count]


def noise(count, lowest, highest):
    """Between two pitches, with soft edges."""
    length = 1 << count.bit_length()  # which is fast
    pitch = np.fft.rfftfreq(length, 1 / RATE) + 1e-9
    spectrum = np.fft.rfft(hand.standard_normal(length)) / np.sqrt((1 + (lowest / pitch)**4) * (1 + (pitch / highest)**4))
    return np.fft.irfft(spectrum)[:count]


def knock(tone, seconds, lowest, highest, loud):
    """What is heard of the finger, the pin, the felt."""
    count = int(seconds * 5 * RATE)
    tone[:count] += loud * noise(count, lowest, highest) * np.exp(-np.arange(count) / RATE / seconds)


def eased(tone, rise, fall):
    rise, fall = max(2, int(rise * RATE)), int(fall * RATE)
    tone[:rise] *= np.sin(np.linspace(0, pi / 2, rise))**2
    tone[-fall:] *= np.cos(np.linspace(0, pi / 2, fall))**2
    return tone


def wander(count, every, much):
    """No hand and no breath is quite steady."""
    knots = hand.standard_normal(int(count / RATE / every) + 3)
    return much * np.interp(np.arange(count) / RATE / every, np.arange(len(knots)), knots)


def music_box(pitch, _, force):
    """A steel tooth, held at one end, on a little wooden box."""
    dies = 1 + pitch / 900
    tone = dying(4.5, pitch * np.array([1, 1.0012, 2.003, 2.92, 6.24, 6.31, 17.3]),
                 np.array([1, .3, .12 * force, .1, .45 * force, .2 * force, .2 * force**2]),
                 dies * np.array([1, 2.6, 2.4, 5, 5, 9, 22]))
    box = dying(.12, (310, 545, 930, 1480), np.array([.5, .7, .5, .3]) * .1, (55, 70, 90, 130))
    tone[:len(box)] += box * force
    knock(tone, .003, 2500, 9000, .16 * force)
    return eased(tone, .0012, .4) * force


def guitar(pitch, seconds, force):
    """Nylon, plucked by a fingertip. Each partial moves up and down, and to and fro, which dies later."""
    n = np.arange(1, int(min(45, 11000 / pitch)) + 1)
    partials = pitch * n * np.sqrt(1 + 4e-5 * n**2)
    loud = np.abs(np.sin(n * pi * hand.uniform(.17, .24))) / n / (1 + (partials / (1700 + 4000 * force))**2)
    modes = (104, 14, .7), (208, 16, 1.1), (392, 30, .7), (560, 40, -.4), (830, 70, .6), (1300, 120, -.4), (2600, 700, 1.4)
    body = 1 + sum(gain / (1 + ((partials - at) / width)**2) for at, width, gain in modes)
    loud *= body / np.sqrt(((loud * body)**2).sum())
    dies = .7 + partials / 230 + (partials / 2600)**2
    length = min(seconds + .25, 5)
    tone = dying(length, np.concatenate((partials, partials * 1.0007)), np.concatenate((loud, loud * .4)),
                 np.concatenate((dies * 1.3, dies * .6)))
    thump = dying(.2, (104, 208, 392), np.array([.5, .5, .2]) * .16, (28, 34, 50))
    tone[:len(thump)] += thump[:len(tone)] * force
    knock(tone, .004, 900, 8000, .15 * force)
    return eased(tone, .0015, .2) * force


def felt_piano(pitch, seconds, force):
    """Strings in threes behind a strip of felt: first they sound together, then against each other, and longer."""
    n = np.arange(1, int(min(40, 11000 / pitch)) + 1)
    partials = pitch * n * np.sqrt(1 + 2.5e-4 * (pitch / 262)**1.3 * n**2)
    loud = (.25 + np.abs(np.sin(n * pi / 7.6))) / n**.7 * np.exp(-partials / (700 + 1700 * force))
    loud *= 10**(hand.normal(0, 1.2, len(n)) / 20) / np.sqrt((loud**2).sum())
    dies = .35 + pitch / 700 + partials / 1400
    length = min(seconds + .5, 9)
    tone = dying(length, np.concatenate((partials, partials * 1.0003, partials * .9996)),
                 np.concatenate((loud, *(loud * much * np.exp(2j * pi * hand.uniform(size=len(n))) for much in (.35, .2)))),
                 np.concatenate((dies, dies * .4, dies * .3)))
    wood = dying(.18, (88, 167, 263, 415), np.array([.6, .8, .5, .3]) * .09, (30, 38, 45, 60))
    tone[:len(wood)] += wood[:len(tone)]
    knock(tone, .005, 400, 7000, .08)
    return eased(tone, .004, .45) * force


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
    vibrato = trembling * np.sin(2 * pi * np.cumsum(4.9 + wander(count, .5, .25)) / RATE)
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
        closed = 1 if n % 2 else .1 + .9 / (1 + (1500 / at)**4)  # closed at one end it has odd ones, up to where holes leak
        tone += closed / n**.75 / (1 + (at / 2600)**2) * breath**(1 + min(n, 9) * .16) * harmonic.imag
    air = noise(count, 900, 6500) * (.012 + .05 * np.exp(-time / .07)) * (1 + .6 * wave.real)
    return (tone + air * breath) * .7


SAW = sum(np.sin(2 * pi * n * np.arange(4097) / 4096) / n / (1 + (n / 9)**2) for n in range(1, 25))


def strings(pitch, seconds, force):
    """A few of them, with mutes on, who don't quite agree."""
    count = int((seconds + .9) * RATE)
    tone = np.zeros(count)
    for _ in range(4):
        cents = hand.normal(0, 4) + wander(count, .35, 2.5)
        cents += 7 * np.sin(2 * pi * np.cumsum(hand.uniform(4.6, 5.8) + wander(count, .6, .2)) / RATE + hand.uniform(0, 6))
        phase = (np.cumsum(pitch * 2**(cents / 1200)) / RATE + hand.uniform()) % 1
        tone += SAW[(phase * 4096).astype(int)] * (1 + wander(count, .25, .12))
    tone += noise(count, 1200, 5000) * .05
    return eased(tone, min(1, seconds / 2), .9) * force * .35


def tick(pitch, _, force):
    """An old clock on a wooden wall."""
    tone = dying(.16, pitch * np.array([1, 1.63, 2.71, 4.3, .27]), (.6, .5, .4, .25, .8), (95, 120, 150, 200, 45))
    knock(tone, .002, 1800, 9000, .25)
    return eased(tone, .0006, .05) * force


def hall(size, seat, lasts, wet):
    """What both ears hear of a clap: itself, each wall, then everywhere. Seats are metres to the right, and ahead."""
    size, length = np.array(size, float), int(lasts * 1.1 * RATE)
    ear, source = size * (.5, .3, 0) + (0, 0, 1.4), size * (.5, .3, 0) + (*seat, 1)
    far = np.linalg.norm(source - ear)
    grid = np.stack(np.meshgrid(*[np.arange(-2, 3)] * 3), -1).reshape(-1, 3)
    images = grid * size + np.where(grid % 2, size - source, source)
    way, walls = images - ear, np.abs(grid).sum(1)
    distance = np.linalg.norm(way, axis=1)
    time, tails = np.arange(length) / RATE, np.random.default_rng(7)
    pitch = np.fft.rfftfreq(length, 1 / RATE)
    ears = []
    for side in -1, 1:
        heard = np.zeros(length)
        shade = 1 + np.where(walls, .3, .8) * side * way[:, 0] / distance
        at = ((distance - far) / 343 + .001) * RATE
        gains = shade * far / distance * .72**walls
        for lag, gain, order in zip(at.astype(int), gains, walls):
            dull = ((1,), (.2, .6, .2), (.1, .25, .3, .25, .1))[min(order, 2)]  # each wall takes a little of the treble
            if lag + len(dull) < length:
                heard[lag:lag + len(dull)] += gain * np.array(dull)
        tail = np.zeros(length)
        for lowest, highest, life in (60, 400, 1.1), (400, 2000, 1), (2000, 6000, .72), (6000, 15000, .42):
            share = np.fft.rfft(tails.standard_normal(length)) * ((pitch >= lowest) & (pitch < highest))
            tail += np.fft.irfft(share, length) * 10**(-3 * time / lasts / life)
        tail *= np.clip((time - .012) / .05, 0, 1)
        ears.append(heard + tail * wet / np.sqrt((tail**2).sum()))
    left, right = ears
    return left + .5 * right, right + .5 * left  # a note that only one ear hears is tiring

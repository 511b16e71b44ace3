"""All sounds of the case, made of sines and noise. What loops is made on a ring, so that its end runs into its beginning."""
import random
import subprocess
from itertools import accumulate
from math import exp, pi, sin, tau
from pathlib import Path

RATE = 32000
TO = Path(__file__).resolve().parent.parent / "content" / "sounds"
chance = random.Random(25)


def keep(name, *channels, peak=0.5, quality=2):
    """Writes content/sounds/NAME.ogg, its loudest sample at the peak."""
    loudest = max(max(map(abs, channel)) for channel in channels)
    scale = 32767 * peak / loudest
    data = b"".join(int(sample * scale).to_bytes(2, "little", signed=True) for frame in zip(*channels) for sample in frame)
    TO.mkdir(exist_ok=True)
    command = (f"ffmpeg -y -loglevel error -f s16le -ar {RATE} -ac {len(channels)} -i - "
               f"-c:a libvorbis -q:a {quality} -fflags +bitexact -flags:a +bitexact")
    subprocess.run([*command.split(), str(TO / f"{name}.ogg")], input=data, check=True)


def keep_loop(name, *channels, **how):
    """The encoder hears silence before the beginning, so a ring is cut where it is nearly silent: a moment early."""
    def loudness(at):
        return sum(abs(channel[at]) + 4 * abs(channel[at] - channel[at - 1]) for channel in channels)

    cut = min(range(-RATE // 25, 0), key=loudness)
    fade = RATE // 1000
    ends = [sin(pi / 2 * i / fade) for i in range(fade)]
    cut_open = []
    for channel in channels:
        samples = channel[cut:] + channel[:cut]
        samples[:fade] = [sample * gain for sample, gain in zip(samples, ends)]
        samples[-fade:] = [sample * gain for sample, gain in zip(samples[-fade:], reversed(ends))]
        cut_open.append(samples)
    keep(name, *cut_open, **how)


def noise(seconds):
    return [chance.uniform(-1, 1) for _ in range(int(seconds * RATE))]


def low(samples, hertz, ring=True):
    """Keeps what is below. On a ring the filter comes from the end."""
    part = 1 - exp(-tau * hertz / RATE)
    value = 0.0
    for sample in samples[-RATE:] if ring else ():
        value += part * (sample - value)
    return list(accumulate(samples, lambda before, sample: before + part * (sample - before), initial=value))[1:]


def band(samples, lowest, highest, ring=True):
    below = low(samples, highest, ring)
    return [a - b for a, b in zip(below, low(below, lowest, ring))]


def add(to, samples, start, gain=1.0):
    """Mixes into a ring."""
    at = int(start * RATE) % len(to)
    while samples:
        part = samples[:len(to) - at]
        to[at:at + len(part)] = [a + gain * b for a, b in zip(to[at:at + len(part)], part)]
        samples, at = samples[len(part):], 0


def ring_out(partials, seconds):
    """Struck things: each partial has a pitch, a loudness and how fast it dies."""
    return [sum(a * exp(-d * t) * sin(tau * f * t) for f, a, d in partials) for t in (i / RATE for i in range(int(seconds * RATE)))]


def burst(seconds, dies, lowest, highest):
    return [sample * exp(-dies * i / RATE) for i, sample in enumerate(band(noise(seconds), lowest, highest, ring=False))]


def mixed(seconds, *parts):
    """Each part: when it starts, its samples, its gain. The end is faded."""
    to = [0.0] * int(seconds * RATE)
    for start, samples, gain in parts:
        add(to, samples[:len(to) - int(start * RATE)], start, gain)
    fade = RATE // 50
    return to[:-fade] + [sample * (1 - i / fade) for i, sample in enumerate(to[-fade:])]


# ---- Short ones


def bell():
    stroke = ring_out([(1180 * p, a, d)
                       for p, a, d in ((1, 1, 5), (2.01, 0.6, 7), (2.98, 0.45, 9), (4.2, 0.3, 14), (5.43, 0.2, 20))], 1.4)
    keep("bell", mixed(1.4, (0, stroke, 1), (0.28, stroke, 1)), peak=0.6, quality=3)


def door():
    """A latch, an old hinge, and wood that meets its frame."""
    latch = ring_out([(1900, .5, 90), (3100, .4, 130), (620, .5, 60)], 0.15)
    phase, creak = 0.0, []
    for i in range(int(0.6 * RATE)):
        t = i / RATE / 0.6
        phase += (70 + 60 * t + 9 * sin(tau * 5 * t)) / RATE
        creak.append((phase % 1)**8 * sin(pi * t)**2)
    hinge = [a + b for a, b in zip(band(creak, 500, 1400, False), band(creak, 1800, 2600, False))]
    thud = ring_out([(74, 1, 16), (121, .6, 22), (233, .25, 40)], 0.45)
    keep("door",
         mixed(1.35, (0, latch, .35), (0.12, hinge, 1.1), (0.85, thud, 1), (0.85, burst(0.2, 45, 80, 900), 1.6), (0.9, latch, .25)))


def steps():
    for i in range(3):
        pitch = chance.uniform(0.92, 1.08)
        heel = ring_out([(1350 * pitch, .22, 150), (2300 * pitch, .14, 190), (140 * pitch, .5, 55)], 0.12)
        sole = burst(0.14, 48, 250, 2600)
        keep(f"stone{i + 1}", mixed(0.24, (0, heel, 1), (0, burst(0.06, 90, 300, 4000), 1.1), (0.055 + .012 * i, sole, .55)),
             peak=0.4)
        board = ring_out([(128 * pitch, 1, 30), (207 * pitch, .55, 38), (391 * pitch, .3, 60)], 0.22)
        keep(f"wood{i + 1}", mixed(0.3, (0, board, 1), (0, burst(0.08, 70, 150, 1800), 1.2), (0.06 + .01 * i, board, .3)),
             peak=0.45)


def paper():
    parts = [(start, burst(0.12, chance.uniform(25, 60), 1800, 8000), chance.uniform(.3, 1))
             for start in (0, .03, .08, .12, .17, .2, .26, .31)]
    keep("paper", mixed(0.5, *parts), peak=0.35)


def click():
    keep(
        "click",
        mixed(0.09, (0, ring_out([(1650, 1, 95), (2480, .5, 140), (410, .6, 70)], 0.09), 1), (0, burst(0.02, 300, 1000, 7000), .8)),
        peak=0.4)


def murmur(name, seconds, pitches, breath=0.0, opens=0.0):
    """Mara behind closed lips: a voice is all multiples of its pitch, as loud as nose and mouth let them through."""
    air, count = random.Random(name), int(seconds * RATE)
    nose, mouth = ((270, 70, 1), (1050, 160, .1), (2300, 260, .05)), ((640, 110, .8), (1180, 140, .35), (2650, 240, .1))

    def through(hertz, open_):
        return sum(gain * (1 - open_ if way is nose else open_) / (1 + ((hertz - middle) / width)**2)
                   for way in (nose, mouth) for middle, width, gain in way)

    phase, samples, gains = 0.0, [], []
    for i in range(count):
        t = i / count
        if i % 160 == 0:  # 200 times a second is enough for a face
            at = t * (len(pitches) - 1)
            low_, high = pitches[int(at)], pitches[min(int(at) + 1, len(pitches) - 1)]
            pitch = (low_ + (high - low_) * (at % 1)) * (1 + .012 * sin(tau * 5.3 * t * seconds) + air.uniform(-.004, .004))
            gains = [through(n * pitch, opens * sin(pi * t)**2) / n**.6 for n in range(1, 22)]
        phase += pitch / RATE
        voice = sum(gain * sin(tau * n * phase) for n, gain in enumerate(gains, 1))
        samples.append(voice * min(1, t / .12, (1 - t) / .35)**1.5)
    hiss = band([air.uniform(-1, 1) for _ in range(RATE // 9)], 500, 2600, ring=False)
    hiss = [sample * sin(pi * i / len(hiss))**2 for i, sample in enumerate(hiss)]
    keep(name, mixed(seconds + .1, (0, hiss, breath), (.07 if breath else 0, samples, 1)), peak=0.35, quality=3)


def murmurs():
    murmur("murmurThink", .85, (208, 196, 190, 186))
    murmur("murmurAsk", .42, (205, 222, 262, 300), breath=.5)
    murmur("murmurWarm", .7, (225, 246, 214, 192), opens=.55)


def letters():
    """What each of a speaker's letters sounds like: a touch on a wooden bar, as high as the voice."""
    for name, pitch in ("letter", 520), ("letterMara", 430), ("letterGirl", 690), ("letterPorter", 255):
        keep(name, mixed(.055, (0, ring_out([(pitch, 1, 70), (pitch * 2.76, .3, 130)], .055), 1)), peak=.12, quality=1)


# ---- What is always there


def swell(length, periods, depth):
    """Slow changes that come round with the ring."""
    phases = [(n, chance.uniform(0, tau)) for n in periods]
    return [1 + depth * sum(sin(tau * n * i / length + phase) for n, phase in phases) / len(phases) for i in range(length)]


def night():
    """Rain over the next valley, a little wind, and drops from the shelter's roof."""
    seconds = 20
    channels = []
    for side in range(2):
        rain = band(noise(seconds), 700, 3800)
        wind = low(band(noise(seconds), 90, 320), 420)
        length = len(rain)
        channels.append(
            [r * a + 2.2 * w * b for r, a, w, b in zip(rain, swell(length, (2, 3, 7), .35), wind, swell(length, (1, 2, 5), .9))])
    for _ in range(26):
        start, pitch, side = chance.uniform(0, seconds), chance.uniform(900, 2100), chance.uniform(.15, .85)
        drop = ring_out([(pitch, 1, 70), (pitch * 1.52, .4, 110)], 0.1)
        gain = chance.uniform(.05, .2)
        add(channels[0], drop, start, gain * (1 - side))
        add(channels[1], drop, start + .0004, gain * side)
    keep_loop("night", *channels, peak=0.3, quality=1)


def tram():
    """The motor below the floor, and rails that end every 1.25 s, as they do for a tram of this speed and a waltz of that."""
    seconds = 10
    length = seconds * RATE
    hum = [0.0] * length
    for hertz, gain in ((50, .5), (100, 1), (150, .3), (200, .34), (300, .14), (400.2, .08), (630.3, .05)):
        wave = [gain * sin(tau * hertz * i / RATE) for i in range(length)]
        hum = [a + b * c for a, b, c in zip(hum, wave, swell(length, (1, 3), .25))]
    rumble = low(band(noise(seconds), 40, 160), 220)
    hum = [a * .16 + b * 2.4 for a, b in zip(hum, rumble)]
    for at in range(8):
        clack = mixed(0.3, (0, ring_out([(88, 1, 28), (163, .5, 40), (540, .12, 90)], 0.25), 1), (0, burst(0.1, 60, 200, 1500), .5))
        for delay, gain in ((0, .34), (0.17, .26)):
            add(hum, clack, at * 1.25 + delay, gain)
    keep_loop("tram", hum, peak=0.4, quality=4)


# ---- Music: 16 bars of a slow waltz. Both pieces have the same harmonies, so one can fade into the other at any time.

BAR = 2.5
BEAT = BAR / 3
CHORDS = [
    "D F A", "D F A", "Bb D F", "A C F", "G Bb D", "F A D", "E G Bb", "A C# G", "D F A", "Bb D F", "G Bb D", "C E Bb", "F A C",
    "G Bb D", "A C# E", "A C# G"
]
TUNE = ("D5 F5 A5 | G5 - F5 | F5 D5 Bb4 | C5 - - | Bb4 D5 G5 | F5 - D5 | E5 G5 Bb5 | A5 - - | "
        "D6 - C6 | Bb5 - A5 | G5 Bb5 D6 | C6 - - | A5 F5 C5 | D5 E5 F5 | E5 - C#5 | - - A4")
ANSWER = "A4 A4 D5 C5 Bb4 A4 G4 A4 F4 D5 Bb4 G4 A4 Bb4 A4 G4"  # a bar each


def hertz(note, octave=None):
    names = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
    name = note if octave is not None else note[:-1]
    step = names[name[0]] + ("#" in name) - ("b" in name)
    return 440 * 2**((step - 9) / 12 + (int(note[-1]) if octave is None else octave) - 4)


TABLE = 8192


def cycle(*harmonics):
    return [sum(a * sin(tau * n * i / TABLE) for n, a in enumerate(harmonics, 1)) for i in range(TABLE)]


PAD, REED, STRING = cycle(1, .4, .16, .07, .03), cycle(1, .5, .42, .2, .16, .08, .05), cycle(1, .55, .3, .16, .1, .05)


def held(wave, pitch, seconds, attack, release):
    count, rise, fall = int((seconds + release) * RATE), int(attack * RATE), int(release * RATE)
    step = pitch * TABLE / RATE
    tone = [wave[int(i * step) % TABLE] for i in range(count)]
    tone[:rise] = [s * sin(pi / 2 * i / rise)**2 for i, s in enumerate(tone[:rise])]
    tone[-fall:] = [s * sin(pi / 2 * (1 - i / fall))**2 for i, s in enumerate(tone[-fall:])]
    return tone


def plucked(wave, pitch, seconds, dies):
    step, fade, start = pitch * TABLE / RATE, exp(-dies / RATE), RATE // 250
    count = int(seconds * RATE)
    gains = accumulate(range(count - 1), lambda gain, _: gain * fade, initial=1.0)
    tone = [wave[int(i * step) % TABLE] * gain for i, gain in enumerate(gains)]
    tone[:start] = [s * i / start for i, s in enumerate(tone[:start])]
    tone[-RATE // 20:] = [s * (1 - i / (RATE // 20)) for i, s in enumerate(tone[-RATE // 20:])]
    return tone


class Piece:
    def __init__(self):
        self.sides = [[0.0] * int(len(CHORDS) * BAR * RATE) for _ in range(2)]
        self.made = {}

    def play(self, start, gain, place, make, *how):
        """Place runs from 0, the left, to 1."""
        tone = self.made.get((make, id(how[0]), *how[1:])) or self.made.setdefault((make, id(how[0]), *how[1:]), make(*how))
        for side, part in zip(self.sides, (1 - place, place)):
            add(side, tone, start, gain * 2 * part)

    def room(self, wet):
        """A hall, from echoes of echoes."""
        send = low([a + b for a, b in zip(*self.sides)], 2600)
        for side, delays in zip(self.sides, ((1187, 1423, 1693), (1259, 1361, 1777))):
            for delay in delays:
                line, echo = [0.0] * delay, []
                for _ in range(2):  # once round the ring, so that the beginning hears the end
                    echo = []
                    for at in range(0, len(send), delay):
                        line = [s + .78 * e for s, e in zip(send[at:at + delay], line)]
                        echo += line
                    line = echo[-delay:]
                side[:] = [a + wet * b for a, b in zip(side, echo)]


def street_music():
    piece = Piece()
    for bar, chord in enumerate(CHORDS):
        names = chord.split()
        for i, name in enumerate(names):
            for place, detune in ((.2, .9975), (.8, 1.0025)):
                piece.play(bar * BAR, .10, place, held, PAD, hertz(name, 3) * detune, BAR, .9, 1.3)
        piece.play(bar * BAR, .34, .5, plucked, STRING, hertz(names[0], 2), 2.4, 2.2)
        for beat in (1, 2):
            for name in names[1:]:
                piece.play((bar + beat / 3) * BAR, .05, .62, plucked, STRING, hertz(name, 3), 1.2, 5)
    chime = cycle(1, 0, 0, .12)
    beats = TUNE.replace("|", "").split()
    for beat, name in enumerate(beats):
        if name != "-":
            piece.play(beat * BEAT, .22, .38 + .24 * (beat % 2), plucked, chime, hertz(name), 2.6, 2.4)
            piece.play(beat * BEAT, .05, .5, plucked, chime, hertz(name) * 2.756, .5, 14)
    piece.room(.05)
    keep_loop("streetMusic", *piece.sides, quality=5)


def tram_music():
    piece = Piece()
    for bar, (chord, answer) in enumerate(zip(CHORDS, ANSWER.split())):
        names = chord.split()
        piece.play(bar * BAR, .34, .5, plucked, STRING, hertz(names[0], 2), 2.0, 2.8)
        for half in range(6):  # wheels
            name = names[(0, 2, 1, 2, 1, 2)[half]]
            piece.play((bar + half / 6) * BAR, .13 if half % 2 == 0 else .085, .3 + .08 * half, plucked, STRING, hertz(name, 3), .9,
                       6.5)
        for name in names:
            for place, detune in ((.3, .997), (.7, 1.003)):
                piece.play(bar * BAR, .035, place, held, REED, hertz(name, 4) * detune, BAR * .92, .35, .5)
        for place, detune in ((.4, 1), (.6, 1.004)):
            piece.play(bar * BAR, .07, place, held, REED, hertz(answer) * detune, BAR * .9, .25, .5)
    piece.room(.045)
    keep_loop("tramMusic", *piece.sides, quality=5)


if __name__ == "__main__":
    for make in (bell, door, steps, paper, click, night, tram, street_music, tram_music, murmurs, letters):
        make()

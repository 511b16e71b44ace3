"""The tram's bell: two strokes on a small bronze plate."""
import math
import struct
import subprocess
from pathlib import Path

RATE = 44100
PARTIALS = [(1, 1, 5), (2.01, 0.6, 7), (2.98, 0.45, 9), (4.2, 0.3, 14), (5.43, 0.2, 20)]  # pitch, loudness, how fast it dies


def stroke(time):
    return 0 if time < 0 else sum(a * math.exp(-time * d) * math.sin(math.tau * 1180 * p * time) for p, a, d in PARTIALS)


samples = [0.3 * (stroke(i / RATE) + stroke(i / RATE - 0.28)) for i in range(int(RATE * 1.4))]
data = b"".join(struct.pack("<h", int(32767 * max(-1, min(1, s)))) for s in samples)
to = Path(__file__).resolve().parent.parent / "content" / "sounds" / "bell.ogg"
to.parent.mkdir(exist_ok=True)
subprocess.run(["ffmpeg", "-y", "-loglevel", "error", "-f", "s16le", "-ar", str(RATE), "-ac", "1", "-i", "-", "-c:a", "libvorbis",
                "-q:a", "3", "-fflags", "+bitexact", "-flags:a", "+bitexact", str(to)], input=data, check=True)

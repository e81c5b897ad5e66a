"""Instruments and effects as numpy arrays, one sound sample after another at RATE, between -1 and 1."""
import numpy as np

RATE = 44100
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def pitch(name):
    """Frequency of a note such as C4, F#3 or Bb5."""
    step = NOTES[name[0]] + name.count("#") - name[1:].count("b") + 12 * (int(name[-1]) - 4)
    return 261.6256 * 2 ** (step / 12)


def times(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def shape(seconds, attack=0.005, fall=5.0, release=0.03):
    """Rises within attack, then falls by the factor e^-fall until the end, and always ends in silence."""
    t = times(seconds)
    curve = np.minimum(t / attack, 1) * np.exp(-fall * t / seconds)
    return curve * np.clip((seconds - t) / release, 0, 1)


def partials(frequency, seconds, table):
    """Sum of sines: (multiple of the frequency, strength, how fast it dies)."""
    t = times(seconds)
    return sum(strength * np.sin(2 * np.pi * frequency * multiple * t) * np.exp(-fall * t)
               for multiple, strength, fall in table if frequency * multiple < RATE / 2.2)


def bell(frequency, seconds):
    return partials(frequency, seconds, ((1, 0.6, 3), (2.76, 0.2, 6), (5.4, 0.1, 12), (2, 0.15, 4))) * shape(
        seconds, 0.002, 1)


def marimba(frequency, seconds):
    return partials(frequency, seconds, ((1, 0.7, 6), (4, 0.2, 16), (10, 0.05, 40))) * shape(seconds, 0.002, 1)


def pluck(frequency, seconds):
    return partials(frequency, seconds, [(n, 0.5 / n ** 1.3, 2 + 1.6 * n) for n in range(1, 10)]) * shape(
        seconds, 0.003, 1)


def flute(frequency, seconds):
    t = times(seconds)
    wobble = 1 + 0.004 * np.sin(2 * np.pi * 5.2 * t) * np.clip(t / 0.3 - 0.5, 0, 1)
    phase = 2 * np.pi * frequency * np.cumsum(wobble) / RATE
    tone = 0.7 * np.sin(phase) + 0.18 * np.sin(2 * phase) + 0.07 * np.sin(3 * phase)
    return tone * np.clip(t / 0.05, 0, 1) * np.clip((seconds - t) / 0.08, 0, 1)


def brass(frequency, seconds):
    t = times(seconds)
    bright = np.clip(t / 0.07, 0, 1)
    return sum(np.sin(2 * np.pi * frequency * n * t) / n ** 1.2 * bright ** (n / 2) for n in range(1, 9)) * 0.35 * (
        np.clip((seconds - t) / 0.07, 0, 1) * np.exp(-0.6 * t))


def strings(frequency, seconds):
    t = times(seconds)
    voices = sum(np.sin(2 * np.pi * frequency * drift * n * t + n * drift) / n ** 1.7
                 for drift in (0.997, 1.0, 1.004) for n in range(1, 7))
    return voices * 0.16 * np.clip(t / 0.25, 0, 1) * np.clip((seconds - t) / 0.3, 0, 1)


def bass(frequency, seconds):
    return partials(frequency, seconds, ((1, 0.8, 1.2), (2, 0.25, 3), (3, 0.08, 6))) * shape(seconds, 0.008, 0.6, 0.05)


def band(signal, low, high):
    """Keeps the frequencies between low and high, with soft edges."""
    spectrum = np.fft.rfft(signal)
    frequencies = np.fft.rfftfreq(len(signal), 1 / RATE)
    keep = 1 / (1 + (low / np.maximum(frequencies, 1)) ** 4) / (1 + (frequencies / high) ** 4)
    return np.fft.irfft(spectrum * keep, len(signal))


def noise(seconds, low, high, seed=1):
    hiss = band(np.random.default_rng(seed).standard_normal(int(seconds * RATE)), low, high)
    return hiss / max(np.abs(hiss).max(), 1e-9)


def sweep(start, end, seconds):
    """A sine that glides from one frequency to another."""
    t = times(seconds)
    return np.sin(2 * np.pi * np.cumsum(start * (end / start) ** (t / seconds)) / RATE)


def mix(*parts):
    """Adds (start in seconds, strength, signal) into one signal."""
    length = max(int(start * RATE) + len(signal) for start, _, signal in parts)
    result = np.zeros(length)
    for start, strength, signal in parts:
        first = int(start * RATE)
        result[first:first + len(signal)] += strength * signal
    return result


def room(signal, seconds=0.5, wet=0.2, seed=7, loop=False):
    """Adds the echo of a room; in a loop the end rings on into the beginning."""
    tail = noise(seconds, 200, 5000, seed) * np.exp(-6 * times(seconds) / seconds)
    tail /= np.sqrt(np.sum(tail ** 2))
    length = len(signal) if loop else len(signal) + len(tail)
    echo = np.fft.irfft(np.fft.rfft(signal, length) * np.fft.rfft(tail, length), length)
    dry = np.pad(signal, (0, length - len(signal)))
    return dry + wet * echo


def melody(instrument, text, beat, octave=0):
    """Notes such as "C4:1 E4:.5 -:2" one after another, lengths in beats."""
    parts, at = [], 0.0
    for note in text.split():
        name, length = note.split(":")
        length = float(length) * beat
        if name != "-":
            parts.append((at, 1, instrument(pitch(name) * 2 ** octave, length * 1.05 + 0.05)))
        at += length
    return mix((at - 1 / RATE, 0, np.zeros(1)), *parts)

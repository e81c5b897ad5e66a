"""The theme of the base (C major, calm) and of the attack (A minor, driving). Both run in a loop without a seam."""
import numpy as np

from content.synth import (RATE, bass, bell, brass, flute, marimba, melody, mix, noise, pitch, pluck, room, shape, strings,
                           sweep)

CHORDS = {"C": "C4 E4 G4", "G": "B3 D4 G4", "Am": "C4 E4 A4", "F": "C4 F4 A4", "Dm": "D4 F4 A4", "Em": "B3 E4 G4",
          "E": "B3 E4 G#4"}
ROOTS = {"C": "C2", "G": "G1", "Am": "A1", "F": "F1", "Dm": "D2", "Em": "E2", "E": "E2"}


def in_time(bars, beat, place):
    """place(chord, bar) gives (beat in the bar, strength, signal) for every bar; the length is exactly that of the bars."""
    parts = [((4 * bar + at) * beat, strength, signal)
             for bar, chord in enumerate(bars.split()) for at, strength, signal in place(chord, bar)]
    return mix(*parts)


def loop(signal, beats, beat):
    """What rings beyond the last bar is laid over the first."""
    length = int(beats * beat * RATE)
    result = np.zeros(length)
    for start in range(0, len(signal), length):
        piece = signal[start:start + length]
        result[:len(piece)] += piece
    return result


def stereo(centre, left, right, beats, beat, wet):
    centre, left, right = (loop(signal, beats, beat) for signal in (centre, left, right))
    return np.stack([room(centre + 0.8 * left + 0.35 * right, 1.4, wet, 21, True),
                     room(centre + 0.35 * left + 0.8 * right, 1.4, wet, 22, True)])


def kick():
    return sweep(110, 48, 0.16) * shape(0.16, 0.003, 4)


def snare(seed):
    return noise(0.12, 900, 6000, seed) * shape(0.12, 0.002, 5)


def shaker(seed):
    return noise(0.06, 5000, 11000, seed) * shape(0.06, 0.015, 3)


def main():
    beat = 60 / 100
    bars = "C G Am F C G F G " "Am F C G Am F Dm G " "F G Em Am Dm G C C"
    beats = 4 * len(bars.split())
    pads = in_time(bars, beat, lambda chord, bar: [(0, 0.22, strings(pitch(note), 4.1 * beat))
                                                   for note in CHORDS[chord].split()])
    # A marimba runs up and down the chord; a harp answers on the other side.
    steps = (0, 1, 2, 1, 3, 2, 1, 2)

    def run(chord, bar):
        tones = [pitch(note) for note in CHORDS[chord].split()]
        tones.append(tones[0] * 2)
        return [(n / 2, 0.2 if n % 2 else 0.27, marimba(tones[step], 0.5)) for n, step in enumerate(steps)]

    harp = in_time(bars, beat, lambda chord, bar: [(2 + n / 4, 0.14, pluck(pitch(note) * 2, 1.2))
                                                   for n, note in enumerate(CHORDS[chord].split())])
    low = in_time(bars, beat, lambda chord, bar: [(0, 0.5, bass(pitch(ROOTS[chord]) * 2, 1.8 * beat)),
                                                  (2.5, 0.35, bass(pitch(ROOTS[chord]) * 2, 1.2 * beat))])
    drums = in_time(bars, beat, lambda chord, bar: [(0, 0.4, kick()), (2.5, 0.25, kick()), (2, 0.1, snare(bar))] + [
        (n / 2, 0.05 if n % 2 else 0.03, shaker(n)) for n in range(8)])
    tune = melody(flute, """
        E5:1.5 D5:.5 C5:1 G4:1  B4:1.5 C5:.5 D5:2  C5:1.5 D5:.5 E5:1 A4:1  A4:1 G4:.5 F4:.5 A4:2
        E5:1.5 D5:.5 C5:1 G5:1  F5:.5 E5:.5 D5:1 G4:2  A4:1 C5:1 F5:1 E5:1  D5:3 -:1
        C5:1 E5:1 A5:1.5 G5:.5  F5:1 E5:.5 D5:.5 C5:2  E5:1 G5:1 C6:1.5 B5:.5  G5:3 -:1
        C5:1 E5:1 A5:1.5 G5:.5  A5:1 G5:.5 F5:.5 C5:2  D5:1 F5:1 A5:1 F5:1  G5:3 -:1
        A5:1.5 G5:.5 F5:1 C5:1  B4:1 D5:1 G5:2  G5:1.5 F#5:.5 G5:1 B4:1  C5:3 E5:1
        F5:1.5 E5:.5 D5:1 A4:1  B4:1 C5:.5 D5:.5 F5:2  E5:3 D5:.5 E5:.5  C5:3 -:1""", beat)
    sparkle = in_time(bars, beat, lambda chord, bar: [(3, 0.08, bell(pitch(CHORDS[chord].split()[-1]) * 4, 1.0))]
                      if bar % 4 == 3 else [(0, 0, np.zeros(1))])
    centre = mix((0, 1, low), (0, 1, drums), (0, 0.3, tune), (0, 0.7, pads))
    return stereo(centre, in_time(bars, beat, run), mix((0, 1, harp), (0, 1, sparkle)), beats, beat, 0.3)


def attack():
    beat = 60 / 132
    bars = "Am Am F G Am Am F E " "Dm Am F G Dm Am E E " "Am F C G Am F E E"
    beats = 4 * len(bars.split())
    pulse = in_time(bars, beat, lambda chord, bar: [
        (n / 2, 0.5 if n in (0, 3, 6) else 0.3, bass(pitch(ROOTS[chord]) * 2, 0.45 * beat)) for n in range(8)])
    pads = in_time(bars, beat, lambda chord, bar: [(0, 0.25, strings(pitch(note), 4.1 * beat))
                                                   for note in CHORDS[chord].split()])
    stabs = in_time(bars, beat, lambda chord, bar: [(at, 0.16, pluck(pitch(note), 0.4)) for at in (0.5, 1.5, 2.5, 3.5)
                                                    for note in CHORDS[chord].split()])
    drums = in_time(bars, beat, lambda chord, bar: [(at, 0.6, kick()) for at in (0, 1.5, 2)] + [
        (at, 0.22, snare(bar + int(at))) for at in (1, 3)] + [(n / 2, 0.06, shaker(n)) for n in range(8)] + (
        [(3.25, 0.12, snare(31)), (3.5, 0.16, snare(32)), (3.75, 0.2, snare(33))] if bar % 4 == 3 else []))
    tune = melody(brass, """
        A4:1.5 B4:.5 C5:1 E5:1  D5:1 C5:.5 B4:.5 A4:2  C5:1.5 A4:.5 F4:1 A4:1  B4:3 -:1
        A4:1.5 B4:.5 C5:1 E5:1  F5:1 E5:.5 D5:.5 C5:2  A4:1 C5:1 F5:1 E5:1  E5:3 -:1
        F5:1.5 E5:.5 D5:2  E5:1.5 D5:.5 C5:2  A4:1 C5:1 F5:1.5 E5:.5  D5:3 -:1
        F5:1.5 E5:.5 D5:2  E5:1.5 D5:.5 C5:2  B4:1 D5:1 E5:2  G#4:3 -:1
        A4:1 C5:1 E5:1.5 D5:.5  C5:1 A4:1 F4:2  G4:1 C5:1 E5:1.5 D5:.5  B4:3 -:1
        A4:1 C5:1 E5:1.5 D5:.5  F5:1 E5:1 C5:2  B4:1 C5:1 D5:1 B4:1  G#4:3 -:1""", beat)
    centre = mix((0, 0.9, pulse), (0, 1, drums), (0, 0.28, tune), (0, 0.6, pads))
    return stereo(centre, stabs, mix((0.25 * beat, 0.8, stabs)), beats, beat, 0.22)


SOUNDS = {"main": main, "outHouse": attack}

"""Plays the scores of content/sounds/ and encodes them. A score is a module whose SOUNDS name a function for each file."""
import importlib
import io
import pathlib
import subprocess
import sys
import wave
from concurrent.futures import ProcessPoolExecutor

import numpy as np

from content.synth import RATE

LOUD = 0.18   # strength of the loudest fifth of a second, in every file
PEAK = 0.9

FOLDER = pathlib.Path(__file__).resolve().parents[2] / "content/sounds"


def level(signal):
    """One loudness for all: short cracks are raised, and their peaks rounded off."""
    window = RATE // 5
    power = np.cumsum(np.pad((signal ** 2).mean(axis=0), (1, window)))
    strength = np.sqrt((power[window:] - power[:-window]).max() / window)
    return PEAK * np.tanh(signal * LOUD / strength / PEAK)


def encode(module, name, target):
    signal = getattr(importlib.import_module(module), "SOUNDS")[name]()
    signal = level(np.atleast_2d(signal))  # one row a channel
    plain = io.BytesIO()
    with wave.open(plain, "wb") as file:
        file.setparams((len(signal), 2, RATE, 0, "NONE", ""))
        file.writeframes((signal.T * 32767).astype("<i2").tobytes())
    subprocess.run(["lame", "--quiet", "-V", "4", "-", str(target)], input=plain.getvalue(), check=True)
    return target


def build(out):
    folder = out / "Music"
    folder.mkdir(exist_ok=True)
    if str(FOLDER) not in sys.path:
        sys.path.insert(0, str(FOLDER))
    scores = [path.stem for path in sorted(FOLDER.glob("*.py"))]
    with ProcessPoolExecutor() as players:
        jobs = [players.submit(encode, score, name, folder / f"{name}.mp3")
                for score in scores for name in importlib.import_module(score).SOUNDS]
        return [job.result() for job in jobs]

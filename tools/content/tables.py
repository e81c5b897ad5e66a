"""Puts the topics of content/tables/ together to the scrambled configuration and the plain files beside it.

A topic is a Python module with one or both of
  SECTIONS  {section of the configuration: value}
  FILES     {path in the resource folder: value}
"""
import importlib
import json
import pathlib
import sys

from content import scrambler

ROOT = pathlib.Path(__file__).resolve().parents[2]
FOLDER = ROOT / "content/tables"


def topics(folder=FOLDER):
    # Topics import each other by name (the shop asks the army for its kinds).
    if str(folder) not in sys.path:
        sys.path.insert(0, str(folder))
    for path in sorted(folder.glob("*.py")):
        yield importlib.import_module(path.stem)


def merge(member):
    merged = {}
    for topic in topics():
        part = getattr(topic, member, {})
        twice = merged.keys() & part.keys()
        if twice:
            raise SystemExit(f"{topic.__name__}: {', '.join(sorted(twice))} stand in another topic too")
        merged.update(part)
    return merged


def text(value):
    return json.dumps(value, ensure_ascii=False, separators=(",", ":")) + "\n"


def build(out):
    settings = json.loads((ROOT / "content/settings.json").read_text())
    plain = text(merge("SECTIONS")).encode()
    files = [out / "config.dat"]
    files[0].write_bytes(scrambler.shift(plain, settings["scrambleEven"], settings["scrambleOdd"]))
    for name, value in merge("FILES").items():
        files.append(out / name)
        files[-1].parent.mkdir(parents=True, exist_ok=True)
        files[-1].write_text(text(value), "utf-8")
    return files

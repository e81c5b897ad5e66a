"""The two guided battles of the first minutes: bases in the form in which the server sends one."""
import buildings
from looks import side


def spot(category, name, x, y):
    """The map point of a building whose first cell is (x, y)."""
    cells = side(category, name)
    x, y = (x + cells // 2) * 28 + 14, (y + cells // 2) * 28 + 14
    return {"x": x - y + 1280, "y": (x + y) // 2 + 408 - (0 if cells % 2 else 14)}


def base(number, name, pieces):
    """pieces: category, name, level, first cells."""
    table, bid = {}, 0
    for category, kind, level, cells in pieces:
        life = buildings.SECTIONS[category][kind][str(level)]["_data"]["life"]
        records = table.setdefault(category, {}).setdefault(kind, {"_ab": {}})["_ab"]
        for x, y in cells:
            bid += 1
            records[str(bid)] = {"life": life, "level": level, "start": 0, "st": 0, "status": 0} | spot(
                category, kind, x, y)
    attributes = {value: {"_p": 1, "base": 0, "equipment": 0} for value in ("d", "df", "l", "s")}
    return {"d": {
        "time": number,
        "u": {"id": number, "name": name, "level": 1, "ra": 1000, "rb": 1000, "rc": 0, "maxRa": 2000, "maxRb": 2000,
              "maxRc": 0, "buff": {}},
        "b": table,
        "s": {"soilders.c1": {"_c": 0, "level": 1, "attr": attributes, "u": True}},
        "hero": {"soul": 0, "jf": 0, "deploy": {}, "d": {"h1": {}, "h2": {}}, "window": {"jf": 0, "yf": 0}},
        "g": {}, "a": {"dia": {}, "equipment": {}}, "attr": {}, "resource": {}, "alliance": {}, "x": {},
    }}


def wall(x0, y0, x1, y1):
    """The cells of a ring."""
    return [(x, y) for x in range(x0, x1 + 1) for y in range(y0, y1 + 1) if x in (x0, x1) or y in (y0, y1)]


# The tutorial's hand points at the cells (19, 29), (18, 26) and (19, 24) of the first and at (21, 27) of the second:
# troops must be allowed to land there.
FILES = {"checketPoint.json": {
    "100001": base(100001, "Outpost", [
        ("basement", "basement", 1, [(21, 20)]), ("storage", "s1", 1, [(26, 20)]), ("producer", "ra", 1, [(24, 25)]),
        ("house", "h1", 1, [(18, 19)]), ("tower", "t1", 1, [(22, 17)])]),
    "100002": base(100002, "Stronghold", [
        ("basement", "basement", 1, [(20, 20)]), ("storage", "s1", 1, [(25, 21)]), ("producer", "ra", 1, [(25, 16)]),
        ("producer", "rb", 1, [(21, 15)]), ("house", "h1", 1, [(17, 16)]), ("tower", "t1", 1, [(17, 22)]),
        ("defense", "d1", 1, wall(16, 14, 29, 25))]),
}}

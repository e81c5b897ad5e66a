"""Goods and cards: what the shop sells and prizes give. Prices in gold, but for gems and credit goods."""
from army import GOLDEN, TROOPS
from content.curves import levels, nice

DAY = 86400
GEM_LEVELS = 10
# Gold a gem, by level. Four from a box cost less than one of the next level, so that combining pays.
GEM_GOLD = {1: 12, 2: 45, 3: 170}
CREDIT_A_GOLD = 25


def gem(kind):
    """d1 damage, d2 defence, d3 life, d4 range, d5 critical hits; four of a level make one of the next."""
    strong = {"d1": 1, "d2": 1.5, "d3": 1.5, "d4": 0.4, "d5": 0.5}[kind]

    def row(level):
        result = {"addPercent": round(strong * 2 * level ** 1.15, 1), "target": kind}
        if level == 1:
            return result | {"credit": CREDIT_A_GOLD * GEM_GOLD[1]}
        return result | ({"gold": GEM_GOLD[level]} if level in GEM_GOLD else {})

    return levels(GEM_LEVELS, row)


def pack(gems):
    """Gems of all five kinds in one box, a fifth cheaper."""
    full = 5 * GEM_GOLD[gems]
    return {"r": {str(n): {"name": f"diamond.d{n}", "num": 1, "n": {"level": gems}} for n in range(1, 6)},
            "sgold": full, "gold": nice(full * 0.8), "sdiscount": 0.8}


def soldier_cards():
    """A card is one unit: the game houses as many as cards are used."""
    kinds = [kind for kind in TROOPS if kind.startswith("c")] + list(GOLDEN)
    return {kind: {"t": kind, "soilderNum": 1, "expire": 7 * DAY} for kind in kinds}


HEROES = {f"o{n}": {"expire": 30 * DAY, "jf": [0]} for n in range(1, 25)}  # that very hero
GRADES = {key: {"expire": 30 * DAY, "jf": [points]}  # a draw of a grade: 1 to 3 near, 11 to 13 far
          for tens in ("", "1") for key, points in ((f"a{tens}1", 1), (f"a{tens}2", 8), (f"a{tens}3", 40))}

SHOP_GOLD = {"f1": (100, 4.99), "g0": (60, 0.99), "g01": (130, 1.99), "g02": (340, 4.99), "g1": (720, 9.99),
             "g2": (1500, 19.99), "g3": (2350, 29.99), "g4": (4100, 49.99), "g5": (8600, 99.99)}

SECTIONS = {
    "protect": {f"prt{n}": {"hour": 24 * days, "gold": price, "cd": 24 * rest}
                for n, (days, price, rest) in enumerate(((1, 100, 5), (2, 150, 10), (7, 250, 35)), 1)},
    "suite": {f"s{n}": pack(n) for n in (1, 2, 3)},
    "diamond": {f"d{n}": gem(f"d{n}") for n in range(1, 6)},
    "magic": {"m1": {"add": 10, "gold": 20}, "m2": {"add": 50, "gold": 90}},
    "order": {"o1": {"add": 1, "gold": 10, "sgold": 10, "sdiscount": 1.0},
              "o2": {"add": 5, "gold": 45, "sgold": 50, "sdiscount": 0.9},
              "o3": {"add": 10, "gold": 80, "sgold": 100, "sdiscount": 0.8}},
    "gold": {key: {"add": gold, "priceEN": dollars} for key, (gold, dollars) in SHOP_GOLD.items()},
    "buyResource": {f"{resource}{n}": {"percent": share} for resource in ("ra", "rb", "rc")
                    for n, share in ((1, 0.1), (2, 0.5), (3, 1.0))},
    "vipcard": {f"v{n}": {"xp": xp} for n, xp in ((1, 10), (2, 100), (3, 500))},
    "specialcard": {
        "soildercard": soldier_cards(),
        "herocard": GRADES | HEROES,
        "heroJfBook": {f"b{n}": {"expire": 30 * DAY, "jf": [points]} for n, points in ((1, 5), (2, 20), (3, 100))},
        "rescard": {f"{letter}{n}": {"expire": 7 * DAY, "resource": {"ra": 0, "rb": 0, "rc": 0} | {resource: amount}}
                    for letter, resource, scale in (("a", "ra", 1), ("b", "rb", 1), ("c", "rc", 0.05))
                    for n, amount in ((1, int(10000 * scale)), (2, int(100000 * scale)), (3, int(500000 * scale)))},
        "missilecard": {f"m{n}": {"t": f"m{n}", "soilderNum": 1, "expire": 7 * DAY} for n in range(1, 6)},
    },
    "exWorker": {str(n): {"gold": gold} for n, gold in ((2, 250), (3, 500), (4, 1000), (5, 2000))},
    # The landscapes 4, 5, 6 and 8 come from events.
    "basementMap": {str(n): {"gold": gold, "needVipLevel": vip} for n, (gold, vip) in enumerate(
        ((0, 0), (500, 0), (800, 2), (0, 0), (0, 0), (0, 0), (1200, 4), (0, 0)), 1)},
}
SECTIONS["gold"]["f1"]["dayadd"] = 40  # the month card pays daily

"""Troops and missiles.

A troop's base values are those of level 1; every level adds a share of them, and a better aptitude starts and grows
higher. Ranges are points on the map (a cell is 28), speeds are turned into points a second by the battle (x 0.156).
"""
from content.curves import levels, nice, ramp

LEVELS = 10
HOUR, DAY = 3600, 86400

GROUND, AIR, BOTH = 0, 1, 2

# group (s infantry, t tanks, a aircraft), housing, seconds to train, price, life, damage of a hit, ms between hits,
# speed, range, splash radius, what it may hit, flies, buildings it prefers. c6 and c101 fire straight down, and so
# have next to no range; c8 heals the ground only.
TROOPS = {
    "c1": ("s", 1, 10, 10, 52, 9, 1000, 260, 70, 0, BOTH, False, []),
    "c2": ("s", 1, 15, 20, 30, 13, 1100, 250, 160, 0, BOTH, False, []),
    "c3": ("s", 2, 20, 45, 70, 15, 1000, 430, 40, 0, GROUND, False, ["producer", "storage"]),
    "c4": ("t", 5, 60, 200, 480, 32, 1500, 210, 110, 0, GROUND, False, ["tower"]),
    "c5": ("s", 2, 40, 200, 34, 10, 1000, 420, 20, 40, GROUND, False, ["defense"]),
    "c6": ("a", 4, 90, 450, 230, 48, 1200, 270, 20, 0, BOTH, True, []),
    "c7": ("t", 6, 120, 700, 190, 90, 3000, 180, 240, 50, GROUND, False, ["tower"]),
    "c8": ("a", 8, 180, 1200, 340, 30, 700, 220, 100, 110, GROUND, True, []),
    "c9": ("a", 10, 240, 1800, 520, 170, 2000, 260, 40, 55, GROUND, True, ["tower"]),
    "c10": ("t", 20, 420, 3500, 2900, 230, 1600, 170, 130, 0, BOTH, False, []),
    "c101": ("a", 2, 45, 8, 68, 24, 800, 360, 15, 0, BOTH, True, []),
    "c102": ("t", 5, 90, 25, 420, 55, 900, 230, 90, 0, GROUND, False, []),
    "c103": ("t", 8, 150, 45, 780, 85, 1200, 240, 50, 0, GROUND, False, ["storage"]),
    "c104": ("t", 12, 240, 80, 1100, 110, 1500, 190, 140, 0, GROUND, False, ["tower"]),
    "c105": ("t", 14, 300, 110, 620, 70, 1800, 300, 260, 0, BOTH, False, []),
    "c106": ("a", 25, 480, 200, 2600, 210, 1500, 200, 110, 0, BOTH, True, ["tower"]),
    "d104": ("t", 0, 0, 0, 160, 22, 1000, 250, 60, 0, GROUND, False, []),
    "d105": ("t", 0, 0, 0, 90, 26, 900, 320, 16, 0, GROUND, False, []),
    "d106": ("a", 0, 0, 0, 260, 40, 1000, 280, 90, 0, BOTH, True, []),
}
# The golden company: what cards and prizes give, a little better than the kind it comes from.
GOLDEN = {f"h{kind}": f"c{kind}" for kind in (*range(6, 11), *range(101, 107))}
SUMMONERS = ("c104", "c105", "c106", "h104", "h105", "h106")


def traits(kind):
    source = GOLDEN.get(kind, kind)
    row = list(TROOPS[source])
    if kind in GOLDEN:
        row[4], row[5] = nice(row[4] * 1.3), nice(row[5] * 1.3)
    return row


def resource(kind):
    return "rc" if kind.startswith("c10") and kind != "c10" else "rb"


def rank(kind):
    """The barracks level that opens the kind; summoned ones go with their summoner."""
    number = int(GOLDEN.get(kind, kind)[1:])
    return number - 100 + 4 if number > 100 else number


def troop(kind):
    group, housing, train, price, _, _, interval, _, reach, splash, targets, flies, likes = traits(kind)

    def level_row(level):
        paid = resource(kind)
        dear = 45000 if paid == "rc" else 2000000
        cheap = (300 if paid == "rc" else 500) * rank(kind)
        row = {
            "resource": {paid: nice(price * (1 + 0.22 * (level - 1)))},
            "ur": {paid: 0 if level == 1 else ramp(cheap, dear * (0.3 + 0.07 * min(rank(kind), 10)), level, LEVELS)},
            "uh": 0 if level == 1 else ramp(60 * rank(kind), (4 + rank(kind)) * DAY, level, LEVELS),
            "tcLevel": min(10, max(1, level - 1 + (rank(kind) - 1) // 3)),
        }
        if kind in SUMMONERS:
            row |= {"summonTime": 12, "summonLimit": 2 + level // 4, "summonLimitMax": 10 + 2 * level}
        if level == 1:
            row |= {"_data": {"h": housing, "t": train, "ft": likes}, "type": group, "isAir": int(flies),
                    "targetType": targets, "atkRange": reach, "areaRange": splash, "isRange": reach > 60,
                    "atkSpeed": interval}
            if kind in SUMMONERS:  # shares of the summoner's own values
                row |= {"summonStateAtk": 0.3, "summonStateAc": 0.3, "summonStateLife": 0.25, "summonStateSpeed": 1.2}
        return row

    return levels(LEVELS, level_row)


def values(kind):
    """Damage, defence, life and speed by aptitude: the start, and what each further level adds."""
    row = traits(kind)
    base = {"d": row[5], "df": max(1, round(row[4] * 0.12)), "l": row[4], "s": row[7]}
    growth = {"d": 0.13, "df": 0.15, "l": 0.14, "s": 0.01}
    table = {}
    for value, first in base.items():
        table[value] = {}
        for aptitude in range(1, 5):
            start = first * (1 + (0.04 if value == "s" else 0.12) * (aptitude - 1))
            steps = [round(start * (1 + growth[value]) ** level) for level in range(LEVELS)]
            table[value][str(aptitude)] = {
                "base": [steps[0]],
                "addValue": {str(level): steps[level] - steps[level - 1] for level in range(1, LEVELS)}}
    return table


def missile(kind):
    number = int(kind[1:])

    def row(level):
        data = {"t": 300 * number + 120, "ut": 0 if level == 1 else ramp(1800 * number, 6 * DAY, level, LEVELS),
                "br": 80 + 10 * number + 3 * level}
        # m1 shells a place, m2 heals, m3 drives on, m4 cracks walls, m5 stuns.
        data |= {"m1": {"d": ramp(120, 900, level, LEVELS), "r": 120, "n": 6, "dur": 300},
                 "m2": {"d": ramp(25, 160, level, LEVELS), "r": 0, "n": 10, "dur": 1000},
                 "m3": {"sBoost": round(1.2 + 0.05 * level, 2), "dBoost": round(1.15 + 0.07 * level, 2),
                        "boostTime": 2, "r": 0, "n": 10 + level // 2, "dur": 1000},
                 "m4": {"dBoost": round(0.4 + 0.15 * level, 2), "boostTime": 10 + level, "r": 0, "n": 1, "dur": 1000},
                 "m5": {"boostTime": 4 + level // 2, "r": 0, "n": 1, "dur": 1000}}[kind]
        return {"_data": data, "resource": {"rb": ramp(2000 * number, 12000 * number, level, LEVELS)},
                "uresource": {"rb": 0 if level == 1 else ramp(30000 * number, 1200000 + 200000 * number, level, LEVELS)},
                "_need": {"techcenter.tc1": [min(10, level + 2 + number // 2)]}}

    return levels(LEVELS, row)


KINDS = [*TROOPS, *GOLDEN]
SECTIONS = {
    "soilders": {kind: troop(kind) for kind in KINDS},
    "soilderP": {f"soilders.{kind}": values(kind) for kind in KINDS},
    "missile": {f"m{n}": missile(f"m{n}") for n in range(1, 6)},
    # A new draw of a troop's aptitudes: free once a day, full after so many draws, gold for each one kept.
    "changeSoilderAttr": {"lasttime": DAY, "to": 30,
                          "lock": {str(kept): {"price": (10, 30, 80, 200)[kept]} for kept in range(4)}},
}

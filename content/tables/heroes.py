"""Heroes: twelve fight near (h1), twelve from afar (h2), three of each grade. Each strengthens one kind of troops and,
as a commander, a whole branch."""
from army import TROOPS
from content.curves import levels, nice, ramp

TOP_LEVEL, COMMANDER_LEVELS, BREAKS = 35, 60, 5
# Every dismissed hero leaves at least these souls: an unwanted recruit gives back most of what his uranium was worth.
SOULS_OF_A_RECRUIT = 16

TRAINED = [kind for kind in TROOPS if kind.startswith("c")]


def hero(roster, number):
    """number 1 .. 12: grade 1 to 4, three heroes each."""
    grade = (number + 2) // 3
    better = 1 + 0.35 * (grade - 1) + 0.05 * (number % 3)
    near = roster == "h1"
    # The commander's own branch counts most; the fourth weight is for buildings.
    weights = [400 * grade] * 4
    weights[number % 4] = 1600 * grade
    commander = {line: [nice(40 * better), round(3 * better + (number + shift) % 4, 1)]
                 for shift, line in enumerate(("atrAtk", "atrDef", "atrHlp", "atrCri"))}
    return {"p": grade,
            "d": [nice((70 if near else 26) * better), nice((9 if near else 3.4) * better)],
            "l": [nice((1500 if near else 800) * better), nice((170 if near else 95) * better)],
            "s": [240 if near else 300, 1],
            "pl": [round(1.2 * better, 2), round(0.11 * better, 2)],
            "realtion": weights} | commander


def level_up(level):
    return {"resource": {"rc": ramp(60, 40000, level, TOP_LEVEL)}, "soul": ramp(5, 2500, level, TOP_LEVEL),
            "t": ramp(60, 4 * 86400, level, TOP_LEVEL), "sell": SOULS_OF_A_RECRUIT + ramp(4, 1200, level, TOP_LEVEL)}


def totals(count, first, power):
    return [0] + [nice(first * step ** power) for step in range(1, count)]


def break_totals(grade):
    """Each level takes one hero more than the last; the rarer grades begin with one."""
    first = 2 if grade < 3 else 1
    return [sum(range(first, first + step)) for step in range(1, BREAKS + 1)]


NEAR = {f"o{n}": hero("h1", n) for n in range(1, 13)}
FAR = {f"o{n + 12}": hero("h2", n) for n in range(1, 13)}

SECTIONS = {
    "hero": {
        "data": {"h1": NEAR, "h2": FAR},
        "init": {"h1": {"id": 1, "c": "o1", "s": "k1"}, "h2": {"id": 2, "c": "o13", "s": "k2"}},
        "baseState": {"h1": {"attackRange": 20, "attackRate": 1200, "healedFix": 0.5, "searchRange": 590},
                      "h2": {"attackRange": 220, "attackRate": 360, "healedFix": 0.5, "searchRange": 590}},
        "levelup": {roster: levels(TOP_LEVEL, level_up) for roster in ("h1", "h2")},
        "maxHeroNum": {"h1": 5, "h2": 5},
        "window": {side: {str(place): {"vip": place, "gold": 100 * place * place} for place in range(1, 9)}
                   for side in ("jin", "yuan")},
        "sellRatio": {"1": 1.0, "2": 1.5, "3": 2.5, "4": 4.0},
        "recruit": {"1": {"resource": {"rc": 400}, "gold": 30, "jf": [5]},
                    "2": {"resource": {"rc": 2000}, "gold": 120, "jf": [15]}, "3": {"gold": 360, "jf": [45]}},
        "expValue": 10,
        "commandLv": {"maxlv": COMMANDER_LEVELS, "xp": totals(COMMANDER_LEVELS, 60, 2.2)},
        # There is one total a break level. The bonus has one value more, which the game reads as the maximum.
        "breakCost": {"breakLv": BREAKS} | {str(grade): break_totals(grade) for grade in range(1, 5)},
        "breakEffect": {str(grade): [12 * grade * min(step, BREAKS) for step in range(1, BREAKS + 2)]
                        for grade in range(1, 5)},
        "stateUp": {"addLimit": 20, "addEffect": 3, "addCost": 15},
    },
    # k1, k2 ...: a skill a kind of troops; its strength follows the hero's grade.
    "heroSkill": {f"k{n}": {"target": kind, "add": {"1": 0.05, "2": 0.1, "3": 0.16, "4": 0.25}}
                  for n, kind in enumerate(TRAINED, 1)},
    "heroXpBook": {"x1": {"xp": 100}, "x2": {"xp": 500}, "x3": {"xp": 2500}},
}

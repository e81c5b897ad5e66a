"""Equipment: what troops wear.

A name is made of the group that may wear it (s infantry, t tanks, a aircraft), the value it raises (d damage, df defence,
l life, s all of them), its make (1, 2) and its quality (1 to 4): "tdf23". The last level of a quality leads to the next
quality. Rare pieces ("srd") come from prizes only and stay as they are.
"""
from content.curves import levels, nice
from items import CREDIT_A_GOLD

LEVELS = 10
RARE = 10  # a quality beyond the four
GROUPS, VALUES, MAKES, QUALITIES = "sta", ("d", "df", "l", "s"), (1, 2), (1, 2, 3, 4)


def piece(group, value, make, quality):
    price = 60 * 3 ** (quality - 1) * (1 + make)

    def row(level):
        result = {
            "sLevel": 1 if make == 1 else 5,  # the troop's level that can carry it
            "target": value, "type": group,
            "percent": max(100 - 6 * (level - 1) - 5 * (quality - 1), 30),
            "sell": nice(price * (1 + 0.35 * (level - 1)) / 4),
            "_need": {"credit": nice(price * (1 + 0.35 * (level - 1))),
                      "gold": nice(price * (1 + 0.35 * (level - 1)) / CREDIT_A_GOLD)},
        }
        if level == 1:
            if quality < QUALITIES[-1]:
                result["n"] = f"{group}{value}{make}{quality + 1}"
            if quality == 1:  # the shop sells the plain make for credit and the better one for gold
                result |= {"credit": nice(price * 2)} if make == 1 else {"gold": nice(price / 3)}
        return result

    return levels(LEVELS, row)


def bonus(value, make, quality):
    share = (0.6 if value == "s" else 1) * (1 if make == 1 else 1.4)
    base, step = ((2.5, 1), (13, 1.5), (28, 2.2), (50, 3))[quality - 1]  # a quality begins above the top of the last
    steps = [round(share * step, 1)] * (LEVELS - 1)
    return {str(quality): {"base": [round(share * base, 1)],
                           "addPercent": {str(level): step for level, step in enumerate(steps, 2)}}}


PLAIN = [(g, v, m, q) for g in GROUPS for v in VALUES for m in MAKES for q in QUALITIES]
RARES = {f"{group}r{value}": (group, value) for group in GROUPS for value in ("d", "l")}

SECTIONS = {
    "equipment": {f"{g}{v}{m}{q}": piece(g, v, m, q) for g, v, m, q in PLAIN} | {
        name: {"1": {"sLevel": 1, "target": value, "type": group, "percent": 0, "sell": 5000,
                     "_need": {"credit": 0, "gold": 0}}} for name, (group, value) in RARES.items()},
    "equipmentP": {f"{g}{v}{m}{q}": bonus(v, m, q) for g, v, m, q in PLAIN} | {
        name: {str(RARE): {"base": [80], "addPercent": {}}} for name in RARES},
}

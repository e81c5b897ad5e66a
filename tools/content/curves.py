"""Smooth curves for the tables: a row of the balance is a few numbers, and these make its levels."""


def nice(value):
    """Rounds to two leading digits (1234 -> 1200), so that prices and times read well."""
    value = float(value)
    if value < 10:
        return int(round(value))
    step = 10 ** (len(str(int(value))) - 2)
    if value / step < 20:  # 1050 and 1100 rather than 1000 and 1100
        step = max(step // 2, 1)
    return int(round(value / step)) * step


def grow(first, factor, level):
    """first at level 1, times factor for every further level."""
    return nice(first * factor ** (level - 1))


def between(first, last, level, top, bend=1.0):
    """From first at level 1 to last at the top level; bend above 1 rises late, below 1 early."""
    if top <= 1:
        return first
    return first + (last - first) * ((level - 1) / (top - 1)) ** bend


def ramp(first, last, level, top):
    """Like between, but by equal factors: every level costs the same share more."""
    if top <= 1 or first <= 0:
        return nice(last if level >= top and first <= 0 else first)
    return nice(first * (last / first) ** ((level - 1) / (top - 1)))


def levels(top, row):
    """{"1": row(1), ... "top": row(top)}"""
    return {str(level): row(level) for level in range(1, top + 1)}

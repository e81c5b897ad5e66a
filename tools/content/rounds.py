"""The round parts that figures are built of, seen from any side. A heading (tools/paint) lays points of the figure on the
screen; a part gives path data: its outline, and pieces of its skin as far as they are seen."""
import math


def path(points):
    return "M" + " L".join("%.1f,%.1f" % point for point in points) + "Z"


def unit(vector):
    length = math.hypot(*vector)
    return tuple(v / length for v in vector)


def cross(a, b):
    return a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]


def dot(a, b):
    return sum(x * y for x, y in zip(a, b))


def towards(azimuth, elevation):
    """A direction on an egg: (0, 0) is forwards, (90, 0) its left side, (0, 90) its top, (0, 180) its back."""
    a, e = math.radians(azimuth), math.radians(elevation)
    return math.cos(a) * math.cos(e), math.sin(a) * math.cos(e), math.sin(e)


class Hull:
    """What is wrapped around balls, (forwards, sideways, up, thickness in points) each: two make a limb, more a cloak."""

    def __init__(self, heading, *balls):
        self.place = tuple(sum(ball[i] for ball in balls) / len(balls) for i in range(3))
        rim = [(math.cos(math.radians(a)) / 2, math.sin(math.radians(a)) / 2) for a in range(0, 360, 15)]
        points = [(x + size * dx, y + size * dy) for *point, size in balls for x, y in [heading.project(*point)]
                  for dx, dy in rim]
        corners = []
        for row in (sorted(points), sorted(points, reverse=True)):
            side = []
            for x, y in row:
                while len(side) > 1 and ((side[-1][0] - side[-2][0]) * (y - side[-2][1])
                                         <= (side[-1][1] - side[-2][1]) * (x - side[-2][0])):
                    side.pop()
                side.append((x, y))
            corners += side[:-1]
        self.outline = path(corners)


class Egg:
    """An egg around a point. `size` is half its length forwards, sideways and up; it is tilted by `lean` degrees forwards
    and `roll` to its left."""

    def __init__(self, heading, place, size, lean=0, roll=0):
        (cl, sl), (cr, sr) = ((math.cos(math.radians(a)), math.sin(math.radians(a))) for a in (lean, roll))
        axes = (cl, 0, -sl), (sl * sr, cr, cl * sr), (sl * cr, -sr, cl * cr)
        self.place = place
        self.middle = heading.project(*place)
        self.axes = [heading.project(*(length * part for part in axis)) for length, axis in zip(size, axes)]
        # The skin is that of a ball which is stretched; this is where the ball is looked at from.
        self.eye = unit([dot(axis, heading.eye) / length for length, axis in zip(size, axes)])

    def on(self, point):
        """Where a point of the ball lies on the screen."""
        return tuple(self.middle[i] + sum(p * axis[i] for p, axis in zip(point, self.axes)) for i in (0, 1))

    def circle(self, pole, size):
        """Points of the ball that lie `size` degrees from the pole."""
        one = unit(cross(pole, (0.31, 0.52, 0.8) if abs(pole[2]) < 0.9 else (1, 0, 0)))
        two, c, s = cross(pole, one), math.cos(math.radians(size)), math.sin(math.radians(size))
        turns = [math.radians(a) for a in range(0, 360, 8)]
        return [tuple(c * p + s * (math.cos(t) * a + math.sin(t) * b) for p, a, b in zip(pole, one, two)) for t in turns]

    @property
    def outline(self):
        return path(map(self.on, self.circle(self.eye, 90)))

    def cap(self, azimuth, elevation, size):
        """The round piece of skin that reaches `size` degrees from a direction."""
        pole = towards(azimuth, elevation)
        covers = lambda point: dot(point, pole) > math.cos(math.radians(size))
        edge = self.circle(pole, size)
        seen = [dot(point, self.eye) > 0 for point in edge]
        if not any(seen):
            return self.outline if covers(self.eye) else "M0,0"
        if all(seen):
            hole = path(map(self.on, edge))
            return self.outline + hole if covers([-e for e in self.eye]) else hole
        start = next(i for i in range(len(edge)) if seen[i] and not seen[i - 1])
        edge, seen = edge[start:] + edge[:start], seen[start:] + seen[:start]
        edge = edge[:seen.index(False)]
        # From the end of the edge the piece follows the outline of the egg back to its start.
        rim = self.circle(self.eye, 90)
        first, last = (max(range(len(rim)), key=lambda i: dot(rim[i], end)) for end in (edge[0], edge[-1]))
        ways = [[rim[(last + way * i) % len(rim)] for i in range((first - last) * way % len(rim) + 1)] for way in (1, -1)]
        return path(map(self.on, edge + max(ways, key=lambda way: sum(map(covers, way)) / len(way))))

    def line(self, *directions):
        """A line over the skin, through directions."""
        out, pen = "", "M"
        for (a, e), (a2, e2) in zip(directions, directions[1:]):
            steps = int(max(abs(a2 - a), abs(e2 - e)) / 10) + 1
            for k in range(steps + 1):
                point = towards(a + (a2 - a) * k / steps, e + (e2 - e) * k / steps)
                seen = dot(point, self.eye) > 0
                out += pen + "%.1f,%.1f" % self.on(point) if seen else ""
                pen = " L" if seen else " M"
        return out or "M0,0"

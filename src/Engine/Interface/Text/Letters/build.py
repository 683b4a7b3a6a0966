#!/usr/bin/env python3
"""Makes Display.ttf and Body.ttf from letters.txt, which explains how a letter is written down.

    apt-get install python3-fonttools python3-shapely python3-numpy
    /usr/bin/python3 build.py

A pen follows the centre lines; what it covers becomes one outline without overlaps. Room beside the letters and kerning
are measured on the outlines, so that a changed letter needs no second look at its neighbours.
"""
import math
import re
import sys
import unicodedata
from dataclasses import dataclass
from pathlib import Path

import numpy as np
from fontTools.cu2qu import curve_to_quadratic
from fontTools.fontBuilder import FontBuilder
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import newTable
from fontTools.ttLib.tables._k_e_r_n import KernTable_format_0
from shapely import affinity
from shapely.geometry import LineString, Polygon
from shapely.geometry.polygon import orient
from shapely.ops import transform, unary_union

HERE = Path(__file__).parent
SCALE = 2                 # units of the file for one unit of letters.txt, of which an em has 1000
SQUARENESS = 2.08         # of the pen: 2 is an ellipse, more has fuller corners
FULLNESS = 1.06           # of curves: 1 is an ellipse
STRAIGHT = 24             # edges longer than this are lines, not parts of a curve
NARROWEST = 0.74          # of what it is drawn like, a letter may become to have its width
WIDEST = 1.16
CROTCH = 18               # radius in the corners between strokes
RIM = 80                  # how wide the game's rim is outside of the letters
MARKED = [*range(0xC0, 0x180), *range(0x218, 0x21C), *range(0x400, 0x460)]   # letters that players' names may have
HEIGHTS = dict(b=-8, x=562, c=724, a=772, d=-228)   # of the line, small letters, capitals, ascenders, descenders


@dataclass(frozen=True)
class Face:
    """How a face differs from the letters as they are written down."""
    name: str
    weight: int
    pen: tuple = (1, 0, 0)    # its size: a part of the written one, with so much added to the width and to the height
    swell: float = 1          # how much is left where the pen changes its size
    stance: float = 0.08      # how much wider letters are at their feet than at the height of capitals
    lean: float = 1           # how much of their tilt is left
    room: float = 62          # beside a straight stem
    least: float = 8          # room beside any letter
    closest: float = 76       # between the ink of two letters
    crowded: float = 44       # the same where the widths of letters leave no room
    has_widths: bool = False  # whether widths.txt says how wide letters are; only pairs that would be crowded stand farther apart


FACES = [
    Face('Display', 800),
    # For what is read in lines: thinner, more even and upright, and no wider than the face that the windows were made with.
    Face('Body', 700, pen=(0.5, 64, 49), swell=0.6, stance=0.04, lean=0.4, room=64, least=22, closest=92, has_widths=True),
]
face = FACES[0]

ARROWS = {'^': 90, 'v': -90, '<': 180, '>': 0}
POINT = re.compile(r'(?P<x>[^,\s]+?),(?P<y>[^\s^v<>@*]+)(?P<way>[\^v<>]|@-?[\d.]+)?(?:\*(?P<width>[\d.]+))?$')
PART = re.compile(r'\{(?P<name>[^}]+|\})\}(?P<turn>[-~]?)(?P<move>[+-]?[\d.]+,[+-]?[\d.]+)?$')


class Letter:
    """An outline with the room that it takes."""

    def __init__(self, name, strokes, pen, options):
        self.name, self.strokes, self.pen, self.options = name, strokes, pen, options
        self.base = self        # the letter without its accents, whose neighbours it shares
        self.stretch = 1
        self.width = None       # what it has to take, with its room
        self.left = self.advance = 0

    def take(self, shape):
        self.shape = stand(self.name, shape, float(self.options.get('tilt', 0)) * face.lean)


def stand(name, shape, tilt):
    """Letters stand with their feet apart, and some lean a little."""
    if shape.is_empty or len(name) > 1 or not name.isalnum():
        return shape
    x0, _, x1, _ = shape.bounds
    middle = (x0 + x1) / 2
    if name.isalpha():
        shape = transform(lambda x, y: (middle + (np.asarray(x) - middle) * (1 + face.stance * (0.5 - np.asarray(y) / HEIGHTS['c'])), y), shape)
    return affinity.rotate(shape, tilt, origin=(middle, HEIGHTS['x'] / 2))


# ---- centre lines -----------------------------------------------------------------------------------------------

def number(text, half):
    """A coordinate: a number, or a height at which a pen of this half height touches a guide, with sums of them."""
    guides = {name: height - half for name, height in HEIGHTS.items()}
    guides['d'], guides['b'] = HEIGHTS['d'] + half, HEIGHTS['b'] + half
    guides['m'], guides['h'] = (HEIGHTS['b'] + HEIGHTS['x']) / 2, (HEIGHTS['b'] + HEIGHTS['c']) / 2
    return float(eval(text, {'__builtins__': {}}, guides))


def handles(start, way0, end, way1):
    """The two inner points of a Bézier curve that leaves and arrives in the given directions."""
    chord = end - start
    length, angle = math.hypot(*chord), math.atan2(chord[1], chord[0])
    is_arch = way0 is not None and way1 is not None
    if way0 is None:
        way0 = 2 * angle - way1
    if way1 is None:
        way1 = 2 * angle - way0
    u0, u1 = np.array([math.cos(way0), math.sin(way0)]), np.array([math.cos(way1), math.sin(way1)])
    cross = u0[0] * u1[1] - u0[1] * u1[0]
    if abs(cross) > 0.02:
        # Where both tangents meet: a part of an ellipse, if it lies between the two points.
        s = (chord[0] * u1[1] - chord[1] * u1[0]) / cross
        t = (chord[1] * u0[0] - chord[0] * u0[1]) / cross
        if s > 0 and t > 0:
            turn = abs(math.remainder(way1 - way0, math.tau))
            k = 4 / 3 * math.tan(turn / 4) / math.tan(turn / 2) * FULLNESS
            # Narrow arches are squarer, or the white below them would be pointed.
            k0, k1 = (k * min(max(1, b / a), 2 if is_arch else 1) ** 0.35 for a, b in ((s, t), (t, s)))
            return start + u0 * s * k0, end - u1 * t * k1
    return start + u0 * length * 0.4, end - u1 * length * 0.4


def follow(points):
    """Points on the way of the pen, each with the pen's size there."""
    way = []
    for (p, a, w), (q, b, v) in zip(points, points[1:]):
        if a is None and b is None:
            way += [(p, w), (q, v)]
            continue
        p1, p2 = handles(p, a, q, b)
        steps = max(8, int(math.hypot(*(q - p)) / 5))
        for i in range(steps + 1):
            t = i / steps
            s = 1 - t
            way.append((p * s ** 3 + p1 * 3 * s * s * t + p2 * 3 * s * t * t + q * t ** 3, w + (v - w) * t * t * (3 - 2 * t)))
    return way


def brush(way, pen):
    turn = np.linspace(0, math.tau, 120, endpoint=False)
    round_off = lambda v: np.sign(v) * np.abs(v) ** (2 / SQUARENESS)
    nib = np.stack([round_off(np.cos(turn)) * pen[0] / 2, round_off(np.sin(turn)) * pen[1] / 2], axis=1)
    prints = [nib * size + place for place, size in way]
    if len(prints) == 1:
        return Polygon(prints[0])
    return unary_union([LineString(np.concatenate(two)).convex_hull for two in zip(prints, prints[1:])])


def soften(shape):
    """Rounds the corners between strokes."""
    return shape.buffer(CROTCH, 24).buffer(-CROTCH, 24)


def read_stroke(text, pen, letters, stretch):
    if part := PART.match(text):
        shape = outline(letters[part['name']], letters, stretch)
        if part['turn'] == '-':
            shape = affinity.scale(shape, -1, 1, origin=(0, 0))
        if part['turn'] == '~':
            shape = affinity.rotate(shape, 180, origin=(0, (HEIGHTS['b'] + HEIGHTS['x']) / 2))
        if part['move']:
            x, y = map(float, part['move'].split(','))
            shape = affinity.translate(shape, x * stretch, y)
        return shape
    words = text.split()
    is_ring = words[0] == 'ring'
    points = []
    for word in words[is_ring:]:
        match = POINT.match(word)
        if not match:
            raise ValueError(f'what is "{word}"?')
        way = match['way']
        angle = None if not way else math.radians(ARROWS[way] if way in ARROWS else float(way[1:]))
        width = 1 + (float(match['width'] or 1) - 1) * face.swell
        x, y = (number(match[axis], pen[1] / 2 * width) for axis in 'xy')
        points.append((np.array([x * stretch, y]), angle, width))
    if is_ring:
        ((x0, y0), _, w), ((x1, y1), _, v) = points
        x, y = (x0 + x1) / 2, (y0 + y1) / 2
        up, left, down, right = math.pi / 2, math.pi, -math.pi / 2, 0
        points = [(np.array(p), a, s) for p, a, s in [((x0, y), up, w), ((x, y1), right, 1), ((x1, y), down, v), ((x, y0), left, 1), ((x0, y), up, w)]]
    return brush(follow(points) if len(points) > 1 else [(points[0][0], points[0][2])], pen)


def outline(letter, letters, stretch=1):
    """What the pen covers when the letter is so much wider; the pen itself stays as it is."""
    if not letter.strokes:
        return Polygon()
    return soften(unary_union([read_stroke(stroke, letter.pen, letters, stretch) for stroke in letter.strokes]))


def fit_width(letter, letters, width):
    """Stretches a letter, but not until it looks strange, and makes up for the rest with the room beside it."""
    for _ in range(2 if letter.strokes else 0):
        space(letter)
        x0, _, x1, _ = letter.shape.bounds
        way = (x1 - x0 - letter.pen[0]) / letter.stretch
        if way < 20:
            break
        letter.stretch = min(max(letter.stretch + (width - letter.advance) / way, NARROWEST), WIDEST)
        letter.take(outline(letter, letters, letter.stretch))
    letter.width = width


def read_widths(file):
    widths = {}
    for line in file.read_text(encoding='utf8').splitlines():
        if line and not line.startswith('#'):
            width, *names = line.split()
            widths.update(dict.fromkeys(names, float(width)))
    return widths


def read_letters(file):
    letters, pen = {}, (100, 100)
    widths = read_widths(HERE / 'widths.txt') if face.has_widths else {}
    for at, line in enumerate(file.read_text(encoding='utf8').splitlines(), 1):
        line = re.sub(r'(^|\s)#(\s.*|$)', '', line).strip()
        if not line:
            continue
        name, _, rest = line.partition(' ')
        rest = rest.strip()
        if name.startswith('U+'):
            name = chr(int(name[2:], 16))
        try:
            if name == 'pen':
                pen = tuple(float(size) * face.pen[0] + more for size, more in zip(rest.split(), face.pen[1:]))
                continue
            options = dict(re.findall(r'\b(\w+)=(\S+)', rest))
            rest = re.sub(r'\b\w+=\S+', '', rest).strip()
            if rest.startswith('= '):
                letters[name] = compose(name, rest[2:].split(), letters, options)
                continue
            letters[name] = letter = Letter(name, [stroke.strip() for stroke in rest.split(' / ')] if rest else [], pen, options)
            letter.take(outline(letter, letters))
            if name in widths:
                fit_width(letter, letters, widths[name])
        except Exception as e:
            sys.exit(f'{file.name}({at}): {e!r}')
    for name in map(chr, MARKED):
        parts = parts_of(name)
        if name not in letters and parts and all(part in letters for part in parts):
            letters[name] = compose(name, parts, letters, {})
    return letters


def parts_of(name):
    """A letter and its mark as letters.txt calls them: "é" is e and acute."""
    parts = unicodedata.decomposition(name).split()
    if len(parts) != 2 or parts[0].startswith('<'):
        return None
    letter, mark = (chr(int(part, 16)) for part in parts)
    mark = unicodedata.name(mark).removeprefix('COMBINING ').removesuffix(' ACCENT').lower().replace(' ', '-')
    return 'ı' if letter == 'i' and mark != 'ogonek' else letter, mark


def middle_of(letter, otherwise):
    return float(letter.options['middle']) * letter.stretch if 'middle' in letter.options else otherwise


def compose(name, parts, letters, options):
    """A letter with marks: those that are drawn above small letters go up for capitals."""
    base = letters[parts[0]]
    shape = base.shape
    x0, _, x1, top = shape.bounds
    middle = middle_of(base, (x0 + x1) / 2)
    for mark in parts[1:]:
        drawn = letters[mark].shape
        lift = max(0, top - HEIGHTS['x']) if drawn.bounds[1] > HEIGHTS['x'] / 2 and top > HEIGHTS['x'] + 20 else 0
        m = middle_of(letters[mark], (drawn.bounds[0] + drawn.bounds[2]) / 2)
        drawn = affinity.translate(drawn, middle - m, lift)
        shape = soften(unary_union([shape, drawn])) if drawn.intersects(shape) else unary_union([shape, drawn])
    letter = Letter(name, base.strokes, base.pen, {**base.options, **options})
    letter.shape, letter.base, letter.width = shape, base.base, base.width
    return letter


# ---- outlines ---------------------------------------------------------------------------------------------------

def unit(v):
    return v / (math.hypot(*v) or 1)


def fit(points, t0, t1, direction, first):
    """Bézier curves through points that lie closely together, with the given directions at both ends."""
    p0, p3 = points[0], points[-1]
    steps = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(points, axis=0).T))])
    u = steps / steps[-1]
    for _ in range(6):
        s = 1 - u
        b0, b1, b2, b3 = s ** 3, 3 * s * s * u, 3 * s * u * u, u ** 3
        a1, a2 = b1[:, None] * t0, b2[:, None] * -t1
        rest = points - (b0 + b1)[:, None] * p0 - (b2 + b3)[:, None] * p3
        m = np.array([[np.sum(a1 * a1), np.sum(a1 * a2)], [np.sum(a1 * a2), np.sum(a2 * a2)]])
        y = np.array([np.sum(a1 * rest), np.sum(a2 * rest)])
        chord = math.hypot(*(p3 - p0))
        try:
            l0, l1 = np.linalg.solve(m, y)
        except np.linalg.LinAlgError:
            l0 = l1 = 0
        if min(l0, l1) < chord * 0.05 or max(l0, l1) > chord * 2:
            l0 = l1 = chord / 3
        c = np.array([p0, p0 + t0 * l0, p3 - t1 * l1, p3])
        at = b0[:, None] * c[0] + b1[:, None] * c[1] + b2[:, None] * c[2] + b3[:, None] * c[3]
        d1 = 3 * ((s * s)[:, None] * (c[1] - c[0]) + (2 * s * u)[:, None] * (c[2] - c[1]) + (u * u)[:, None] * (c[3] - c[2]))
        off = at - points
        u = np.clip(u - np.sum(off * d1, axis=1) / np.maximum(np.sum(d1 * d1, axis=1), 1e-9), 0, 1)
        u[0], u[-1] = 0, 1
    worst = int(np.argmax(np.hypot(*off.T)))
    if math.hypot(*off[worst]) < 0.5 or len(points) < 7:
        return [c]
    cut = min(max(worst, 3), len(points) - 4)
    t = direction(first + cut)
    return fit(points[:cut + 1], t0, t, direction, first) + fit(points[cut:], t, t1, direction, first + cut)


def trace(ring):
    """Lines and curves for one contour. Long edges are straight, and curves have a point wherever they turn back."""
    points = np.array(ring.coords)[:-1]
    points = points[np.hypot(*(points - np.roll(points, 1, axis=0)).T) > 0.05]
    edges = np.roll(points, -1, axis=0) - points
    is_line = np.hypot(*edges.T) > STRAIGHT
    n = len(points)
    nodes = {}   # the direction at each point that the contour has to pass
    for i in np.nonzero(is_line)[0]:
        nodes[i] = nodes[(i + 1) % n] = unit(edges[i])
    for i in range(n):
        before, after = edges[i - 1], edges[i]
        for axis in (0, 1):
            turns = before[axis] * after[axis] < 0 or (before[axis] != 0 and after[axis] == 0 and not is_line[i])
            if turns and not any((i + k) % n in nodes for k in range(-5, 6)):
                nodes[i] = np.zeros(2)
                nodes[i][1 - axis] = math.copysign(1, (before + after)[1 - axis])

    def direction(i):
        return unit(points[(i + 2) % n] - points[(i - 2) % n])

    result = []
    order = sorted(nodes)
    for a, b in zip(order, order[1:] + [order[0] + n]):
        if b - a == 1 and is_line[a]:
            result.append([points[a], points[b % n]])
        else:
            result += fit(points[np.arange(a, b + 1) % n], nodes[a], nodes[b % n], direction, a)
    return result


def contours(shape):
    for polygon in getattr(shape, 'geoms', [shape]):
        polygon = orient(polygon, -1)
        yield trace(polygon.exterior)
        for ring in polygon.interiors:
            # A rim is drawn with a pen that is wider than small counters. Where their outline is curved it would leave holes
            # on the far side, but not where there are corners.
            if Polygon(ring).buffer(-RIM * 1.4).is_empty:
                corners = np.array(ring.simplify(0.2).coords)
                yield list(zip(corners, corners[1:]))
            else:
                yield trace(ring)


def draw(letter):
    pen = TTGlyphPen(None)
    at = lambda p: (round(p[0] * SCALE), round(p[1] * SCALE))
    for pieces in contours(affinity.translate(letter.shape, letter.left, 0)) if not letter.shape.is_empty else ():
        pen.moveTo(at(pieces[0][0]))
        for piece in pieces:
            if len(piece) == 2:
                pen.lineTo(at(piece[1]))
            else:
                pen.qCurveTo(*map(at, curve_to_quadratic([tuple(p) for p in piece], 0.4)[1:]))
        pen.closePath()
    return pen.glyph()


# ---- room and kerning -------------------------------------------------------------------------------------------

ROWS = np.arange(-290, 850, 20)   # those at both ends are empty
DEEP = 130         # white that lies deeper in a letter than this no longer counts
WORTH_IT = 16      # what is moved by less stays where it is


def sides(shape, x0, x1):
    """For each row how far the ink lies within these two edges, from the left and from the right."""
    left, right = np.full(len(ROWS), 999.0), np.full(len(ROWS), 999.0)
    for polygon in getattr(shape, 'geoms', [shape]):
        ring = np.array(polygon.exterior.coords)
        for p, q in zip(ring, ring[1:]):
            p, q = (p, q) if p[1] <= q[1] else (q, p)
            for i in np.nonzero((ROWS >= p[1] - 10) & (ROWS <= q[1] + 10))[0]:
                x = np.interp([ROWS[i] - 10, ROWS[i] + 10], [p[1], q[1] + 1e-6], [p[0], q[0]])
                left[i], right[i] = min(left[i], x.min() - x0), min(right[i], x1 - x.max())
    return left, right


def band(letter):
    """The rows in which white counts: those of small letters for them, else those of capitals."""
    is_small = letter.base.name.islower() or letter.base.shape.bounds[3] < HEIGHTS['x'] + 60
    return (ROWS >= 0) & (ROWS <= HEIGHTS['x' if is_small else 'c'])


def space(letter):
    """Room at both sides: the more white a side has of its own, the less is added."""
    if letter.shape.is_empty:
        letter.advance = letter.width or float(letter.options['width'])
        return
    x0, _, x1, _ = letter.base.shape.bounds
    letter.sides, letter.body = sides(letter.shape, x0, x1), sides(letter.base.shape, x0, x1)
    rows = band(letter)
    l, r = (max(face.least, face.room - 0.62 * np.mean(np.minimum(side[rows], DEEP))) for side in letter.body)
    l, r = float(letter.options.get('left', l)), float(letter.options.get('right', r))
    if 'width' in letter.options:
        letter.advance = letter.width or float(letter.options['width'])
        letter.left = (letter.advance - (x1 - x0) + (l - r if 'left' in letter.options or 'right' in letter.options else 0)) / 2 - x0
    else:
        more = letter.width - (l + x1 - x0 + r) if letter.width else 0
        letter.left, letter.advance = l + more / 2 - x0, l + x1 - x0 + r + more
    letter.rooms = letter.left + x0, letter.advance - letter.left - x1


def script(letter):
    c = letter.name
    return 'mark' if len(c) > 1 or not c.isalpha() else unicodedata.name(c).split()[0]


def kern(first, second):
    """How much nearer two letters stand than their rooms say, so that the white between them is that of two stems."""
    rooms = first.rooms[1] + second.rooms[0]
    # Ink above or below that of the neighbour keeps its distance too.
    nearest = rooms + min((np.roll(first.sides[1], away) + second.sides[0]).min() for away in (0, 1, -1, 2, -2))
    if nearest < face.closest:
        return max(face.crowded - nearest, 0) if face.has_widths else min(face.closest - nearest, 50)
    white = np.mean(np.minimum((first.body[1] + second.body[0] + rooms)[band(first) | band(second)], 2 * face.room + DEEP))
    tuck = min(float(letter.options.get('tuck', 110)) for letter in (first, second))
    return max(min(2 * face.room + 12 - white, 0), face.closest - nearest, -tuck)


def kern_all(letters):
    shown = [l for l in letters if len(l.name) == 1 and not l.shape.is_empty and 'width' not in l.options]
    pairs = {}
    for a in shown:
        for b in shown:
            kinds = {script(a), script(b)}
            if len(kinds - {'mark'}) != 1 or (a.name.islower() and b.name.isupper()):
                continue
            if 'mark' in kinds and not {a.name, b.name} & set('.,…’“”„«»-–—?!:'):
                continue
            marks = (a.base is not a) + (b.base is not b)
            if abs(move := round(kern(a, b))) >= WORTH_IT * (1 + marks):   # letters with marks meet less often
                pairs[a, b] = move
    return pairs


# ---- the file ---------------------------------------------------------------------------------------------------

def make():
    letters = read_letters(HERE / 'letters.txt')
    for letter in letters.values():
        space(letter)
    names = {l: '.notdef' if l.name == 'missing' else 'space' if l.name == 'space' else f'uni{ord(l.name):04X}'
             for l in letters.values() if len(l.name) == 1 or l.name in ('missing', 'space')}
    order = sorted(names, key=lambda l: (l.name != 'missing', l.name != 'space', l.name))
    file = FontBuilder(1000 * SCALE, isTTF=True)
    file.setupGlyphOrder([names[l] for l in order])
    codes = {ord(l.name): names[l] for l in order if len(l.name) == 1}
    space_name = names[letters['space']]
    file.setupCharacterMap({**codes, 0x20: space_name, 0xA0: space_name, 0x202F: space_name})
    glyphs = {names[l]: draw(l) for l in order}
    file.setupGlyf(glyphs)
    file.setupHorizontalMetrics({names[l]: (round(l.advance * SCALE), getattr(glyphs[names[l]], 'xMin', 0)) for l in order})
    # Those of the face that the windows were made with, so that nothing moves.
    up, down = round(1069 * SCALE), round(293 * SCALE)
    file.setupHorizontalHeader(ascent=up, descent=-down)
    file.setupOS2(version=4, sTypoAscender=up, sTypoDescender=-down, sTypoLineGap=0, usWinAscent=round(1124 * SCALE), usWinDescent=round(318 * SCALE),
                  sxHeight=HEIGHTS['x'] * SCALE, sCapHeight=HEIGHTS['c'] * SCALE, usWeightClass=face.weight, fsType=0)
    file.setupNameTable(dict(familyName=f'Tavomi {face.name}', styleName='Regular', uniqueFontIdentifier=f'Tavomi {face.name} 1', fullName=f'Tavomi {face.name}',
                             psName=f'Tavomi{face.name}-Regular', version='Version 1.000'))
    file.setupPost()
    pairs = kern_all(order)
    table = KernTable_format_0()
    table.kernTable = {(names[a], names[b]): value * SCALE for (a, b), value in pairs.items()}
    table.coverage, table.tupleIndex = 1, None
    file.font['kern'] = newTable('kern')
    file.font['kern'].version, file.font['kern'].kernTables = 0, [table]
    file.font['head'].created = file.font['head'].modified = 3_800_000_000   # the same letters make the same file
    file.font.recalcTimestamp = False
    target = HERE / f'{face.name}.ttf'
    file.save(target)
    print(f'{target.name}: {len(order)} letters, {len(pairs)} pairs, {target.stat().st_size // 1024} KB')


if __name__ == '__main__':
    for face in FACES:
        make()

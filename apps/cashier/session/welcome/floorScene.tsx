/*
 * Builds the welcome picture as an SVG string and shows it at the size the caller asks for. Shapes
 * are placed in floor units, x and y along the ground and z upwards, and `at` turns them into flat
 * drawing coordinates. `polygon`, `box` and `cylinder` return markup, `table` and `shelf` join
 * such pieces, and `draw` puts the whole scene together in one palette. Nothing sorts by depth:
 * later shapes cover earlier ones, so what stands further back has to come first.
 */
import { View } from 'react-native';
import { SvgXml } from 'react-native-svg';
import { FLOOR_VIEWBOX } from './doorLayout';

const UNIT = 40;
const [ORIGIN_X, ORIGIN_Y] = [862, 262];

type Point = readonly [x: number, y: number, z: number];
type Tones = readonly [top: string, left: string, right: string];

/**
 * x runs to the lower right, y to the lower left, and z is subtracted because y grows downwards in
 * SVG. [0, 0, 0] lands on [862, 262]; [8, 0, 0] gives 862 + 8 * 40 * 0.866 = 1139.12 and 262 + 8 *
 * 40 * 0.5 = 422.
 */
const at = ([x, y, z]: Point): [number, number] => [
  ORIGIN_X + (x - y) * UNIT * 0.866,
  ORIGIN_Y + (x + y) * UNIT * 0.5 - z * UNIT,
];
const round = (value: number) => Math.round(value * 10) / 10;

/**
 * Each point becomes "x,y" with one decimal, so [8, 0, 0] is written as "1139.1,422".
 */
const polygon = (points: readonly Point[], fill: string) =>
  `<polygon fill="${fill}" points="${points.map((point) => at(point).map(round).join()).join(' ')}"/>`;

/** The faces that are seen from the front, then the top. */
function box([x, y, z]: Point, [dx, dy, dz]: Point, [top, left, right]: Tones): string {
  // The faces at y2, x2 and z2 are the ones turned to the viewer. That holds for positive sizes
  // only: with a negative one, the far side would be drawn instead.
  const [x2, y2, z2] = [x + dx, y + dy, z + dz];
  return [
    polygon(
      [
        [x, y2, z],
        [x2, y2, z],
        [x2, y2, z2],
        [x, y2, z2],
      ],
      left,
    ),
    polygon(
      [
        [x2, y, z],
        [x2, y2, z],
        [x2, y2, z2],
        [x2, y, z2],
      ],
      right,
    ),
    polygon(
      [
        [x, y, z2],
        [x2, y, z2],
        [x2, y2, z2],
        [x, y2, z2],
      ],
      top,
    ),
  ].join('');
}

/**
 * A circle on the ground looks like an ellipse here. x - y and x + y both reach radius * √2 at
 * most, so 1.2247 is 0.866 * √2 and SQRT1_2 is 0.5 * √2. A radius of 0.44 gives rx 21.6 and ry
 * 12.4.
 */
function cylinder([x, y, z]: Point, radius: number, height: number, [top, side]: readonly [string, string]) {
  const [rx, ry] = [round(UNIT * 1.2247 * radius), round(UNIT * Math.SQRT1_2 * radius)];
  const [cx, base] = at([x, y, z]).map(round) as [number, number];
  const lid = round(base - height * UNIT);
  const ellipse = (cy: number, fill: string) =>
    `<ellipse cx="${cx}" cy="${cy}" rx="${rx}" ry="${ry}" fill="${fill}"/>`;
  const body = `<rect x="${round(cx - rx)}" y="${lid}" width="${2 * rx}" height="${round(base - lid)}" fill="${side}"/>`;
  // The body hides the back half of the base, and the lid then covers the straight top edge of the
  // body.
  return ellipse(base, side) + body + ellipse(lid, top);
}

const LIGHT = {
  floor: ['#E6ECF6', '#C3CEE0', '#D3DCEA'],
  rug: ['#DBE7FE', '#DBE7FE', '#DBE7FE'],
  wall: ['#FFFFFF', '#F1F5FB', '#DFE7F3'],
  wood: ['#F2D9B8', '#D9B386', '#E5C69E'],
  white: ['#FFFFFF', '#DCE4F0', '#ECF1F8'],
  brand: ['#60A5FA', '#1D4ED8', '#2563EB'],
  dark: ['#334155', '#0F172A', '#1E293B'],
  green: ['#34D399', '#047857', '#059669'],
  gold: ['#FCD34D', '#B45309', '#F59E0B'],
} as const satisfies Record<string, Tones>;
/**
 * The keys come from LIGHT, so a colour added there doesn't compile until DARK has it too.
 */
type Palette = Record<keyof typeof LIGHT, Tones>;

const DARK: Palette = {
  floor: ['#1E2A40', '#0F1726', '#162035'],
  rug: ['#23375C', '#23375C', '#23375C'],
  wall: ['#3B4A66', '#2A3750', '#223047'],
  wood: ['#B98D5C', '#7C5A35', '#9A7245'],
  white: ['#CBD5E1', '#7C8BA1', '#9FB0C6'],
  brand: ['#60A5FA', '#1D4ED8', '#2563EB'],
  dark: ['#475569', '#1E293B', '#334155'],
  green: ['#10B981', '#065F46', '#047857'],
  gold: ['#FBBF24', '#92400E', '#D97706'],
};

/**
 * The two seats with the smaller x or y are behind the table and come before it; the other two are
 * in front and come last. Heights stack up: the foot ends at 0.7, where the top begins, and 0.7 +
 * 0.07 = 0.77 carries the cup.
 */
const table = (x: number, y: number, tones: Palette) =>
  [
    cylinder([x - 0.72, y, 0], 0.19, 0.42, [tones.brand[0], tones.brand[1]]),
    cylinder([x, y - 0.72, 0], 0.19, 0.42, [tones.brand[0], tones.brand[1]]),
    cylinder([x, y, 0], 0.07, 0.7, [tones.dark[0], tones.dark[2]]),
    cylinder([x, y, 0.7], 0.44, 0.07, [tones.white[0], tones.white[1]]),
    cylinder([x + 0.06, y, 0.77], 0.08, 0.14, [tones.gold[0], tones.gold[2]]),
    cylinder([x + 0.72, y, 0], 0.19, 0.42, [tones.brand[0], tones.brand[1]]),
    cylinder([x, y + 0.72, 0], 0.19, 0.42, [tones.brand[0], tones.brand[1]]),
  ].join('');

/** Shelves against the wall, with goods on them. */
const shelf = (y: number, tones: Palette) =>
  [0.25, 0.95, 1.65]
    .map((z, row) => {
      const goods = [tones.gold, tones.brand, tones.green, tones.white];
      // Each row starts one colour further on: row 0 begins with gold, row 1 with brand and ends
      // with (3 + 1) % 4 = 0, gold again. The remainder stays within the four goods, which is what
      // the `!` relies on.
      const boxes = [0, 1, 2, 3].map((place) =>
        box([0.2, y + 0.12 + place * 0.44, z + 0.08], [0.3, 0.3, 0.36], goods[(place + row) % 4]!),
      );
      return box([0.15, y, z], [0.5, 1.9, 0.08], tones.wood) + boxes.join('');
    })
    .join('');

function draw(tones: Palette): string {
  // Lies at y 0.12, the front of the back wall, just like the panel that is drawn right before it.
  const bolt: Point[] = [
    [4.55, 0.12, 2.25],
    [4.1, 0.12, 1.55],
    [4.4, 0.12, 1.55],
    [4.25, 0.12, 1.0],
    [4.75, 0.12, 1.75],
    [4.45, 0.12, 1.75],
  ];
  // The order is what gives depth: floor and walls, then what hangs or lies flat on them, then the
  // furniture. A new piece goes after whatever it should cover. Things on top start where their
  // support ends, such as z 1.03 on the counter, which is 0.95 + 0.08.
  const parts = [
    box([0, 0, -0.35], [8, 8, 0.35], tones.floor),
    box([0, 0, 0], [8, 0.12, 2.6], tones.wall),
    box([0, 0.12, 0], [0.12, 7.88, 2.6], tones.wall),
    polygon(
      [
        [3.7, 0.12, 0.85],
        [5.1, 0.12, 0.85],
        [5.1, 0.12, 2.4],
        [3.7, 0.12, 2.4],
      ],
      tones.brand[2],
    ),
    polygon(bolt, '#FFFFFF'),
    polygon(
      [
        [4.3, 4.3, 0],
        [7.6, 4.3, 0],
        [7.6, 7.6, 0],
        [4.3, 7.6, 0],
      ],
      tones.rug[0],
    ),
    shelf(1.2, tones),
    shelf(3.5, tones),
    // The counter with its till.
    box([2.4, 1.3, 0], [3.6, 0.8, 0.95], tones.wood),
    box([2.35, 1.25, 0.95], [3.7, 0.9, 0.08], tones.white),
    box([2.7, 1.45, 1.03], [0.7, 0.5, 0.55], tones.dark),
    cylinder([3.75, 1.75, 1.03], 0.11, 0.2, [tones.white[0], tones.white[1]]),
    cylinder([4.1, 1.75, 1.03], 0.11, 0.2, [tones.white[0], tones.white[1]]),
    box([4.75, 1.5, 1.03], [0.12, 0.6, 0.5], tones.brand),
    box([5.25, 1.55, 1.03], [0.4, 0.4, 0.22], tones.dark),
    // A table to play at.
    box([6.55, 1.5, 0], [0.95, 1.9, 0.55], tones.wood),
    box([6.62, 1.57, 0.55], [0.81, 1.76, 0.05], tones.green),
    cylinder([7.0, 2.1, 0.6], 0.07, 0.08, [tones.gold[0], tones.gold[2]]),
    cylinder([7.2, 2.7, 0.6], 0.07, 0.08, [tones.white[0], tones.white[1]]),
    // Where a haircut is done.
    box([1.7, 5.1, 0], [0.16, 1.1, 1.75], tones.white),
    cylinder([2.75, 5.65, 0], 0.26, 0.12, [tones.dark[0], tones.dark[1]]),
    box([2.4, 5.3, 0.35], [0.7, 0.7, 0.2], tones.brand),
    box([2.98, 5.3, 0.55], [0.14, 0.7, 0.6], tones.brand),
    table(5.1, 5.2, tones),
    table(6.7, 6.6, tones),
    // Plants.
    cylinder([0.7, 7.2, 0], 0.22, 0.4, [tones.white[0], tones.white[1]]),
    cylinder([0.7, 7.2, 0.4], 0.34, 0.62, [tones.green[0], tones.green[2]]),
    cylinder([3.9, 7.3, 0], 0.18, 0.32, [tones.white[0], tones.white[1]]),
    cylinder([3.9, 7.3, 0.32], 0.27, 0.45, [tones.green[0], tones.green[2]]),
  ];
  const { x, y, width, height } = FLOOR_VIEWBOX;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}">${parts.join('')}</svg>`;
}

/**
 * Holds two strings at most. The size isn't part of the key, because the viewBox lets one drawing
 * fit any width and height.
 */
const drawn = new Map<'light' | 'dark', string>();

/** Drawn once for each theme. */
export function floorSvgXml(dark: boolean): string {
  const theme = dark ? 'dark' : 'light';
  const markup = drawn.get(theme) ?? draw(dark ? DARK : LIGHT);
  drawn.set(theme, markup);
  return markup;
}

/** A shop floor with a bit of everything that the till is for. */
export function WelcomeFloorScene({ width, height, dark }: { width: number; height: number; dark: boolean }) {
  // Decoration only: screen readers skip it, and touches go through to what is beneath.
  return (
    <View
      testID="welcome-door-scene"
      aria-hidden
      style={{ width, height, flexShrink: 0, pointerEvents: 'none' }}
    >
      <SvgXml xml={floorSvgXml(dark)} width={width} height={height} />
    </View>
  );
}

/*
 * Checks recognition from end to end and the choice of a person by itself. Sample photos that come
 * with the face library are cut into stills, sent through the thread of ThreadedFaces, and the
 * numbers that come back go to personOf. One thread serves the whole run: it starts with the first
 * look and ends after the last test. The last test needs no thread, as it hands personOf short
 * made-up numbers.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname } from 'node:path';
import jpeg from 'jpeg-js';
import { afterAll, expect, test } from 'vitest';
import type { FaceNumbers } from '../../core/faceFinder.ts';
import { personOf } from './personOf.ts';
import { ThreadedFaces } from './threadedFaces.ts';

/**
 * A fault of the thread is thrown on, so that it breaks the run and doesn't pass for a picture
 * without a face.
 */
const faces = new ThreadedFaces((error) => {
  throw error;
});
// close forgets the thread before ending it, so its exit isn't reported as a fault.
afterAll(() => faces.close());

const library = createRequire(import.meta.url).resolve('@vladmandic/face-api/package.json');
const folder = `${dirname(library)}/demo`;
/** Where people stand on the pictures that the library comes with: the middle of their faces, and how high these are. */
const PEOPLE: Record<string, [x: number, y: number, height: number][]> = {
  'sample1.jpg': [
    [503, 475, 238],
    [932, 535, 227],
    [1577, 320, 241],
  ],
  'sample3.jpg': [
    [685, 465, 271],
    [1599, 432, 279],
  ],
  'sample5.jpg': [
    [865, 215, 212],
    [1192, 316, 237],
    [1489, 525, 270],
  ],
  'sample6.jpg': [
    [760, 475, 306],
    [1275, 445, 280],
  ],
};

const [WIDTH, HEIGHT] = [360, 480];

/** As a till's camera would show one of them. */
function still(photo: jpeg.BufferRet, [x, y, face]: [number, number, number], light: number, turn: number) {
  // Filled with 255 so that the fourth byte of each point stays opaque: the loop writes the three
  // colours alone.
  const data = Buffer.alloc(WIDTH * HEIGHT * 4, 255);
  // The still is 2.4 faces high, so a face takes about 200 of the 480 rows. For a height of 238
  // one step in the still is 1.19 points in the photo.
  const scale = (2.4 * face) / HEIGHT;
  for (let row = 0; row < HEIGHT; row++) {
    for (let column = 0; column < WIDTH; column++) {
      const [right, down] = [(column - WIDTH / 2) * scale, (row - HEIGHT / 2) * scale];
      // Goes backwards, from each point of the still to its place in the photo, so that turning
      // leaves no holes.
      const left = Math.round(x + right * Math.cos(turn) - down * Math.sin(turn));
      const top = Math.round(y + right * Math.sin(turn) + down * Math.cos(turn));
      for (let colour = 0; colour < 3; colour++) {
        const isThere = left >= 0 && top >= 0 && left < photo.width && top < photo.height;
        const value = isThere ? photo.data[4 * (top * photo.width + left) + colour]! : 90;
        // Held at 255 because a Buffer keeps the low eight bits of larger values, which would turn
        // bright points dark.
        data[4 * (row * WIDTH + column) + colour] = Math.min(255, value * light);
      }
    }
  }
  return new Uint8Array(jpeg.encode({ data, width: WIDTH, height: HEIGHT }, 70).data);
}

test('ten people are told apart, also in other light and with their heads on one side', async () => {
  const known: { id: string; numbers: FaceNumbers[] }[] = [];
  const later: { id: string; numbers: FaceNumbers }[] = [];
  const numbersOf = async (picture: Uint8Array) => {
    const look = await faces.look(picture);
    if ('trouble' in look) throw new Error(look.trouble);
    return look.numbers;
  };
  for (const [name, places] of Object.entries(PEOPLE)) {
    const photo = jpeg.decode(readFileSync(`${folder}/${name}`));
    for (const [at, place] of places.entries()) {
      const id = `${name} ${at + 1}`;
      known.push({ id, numbers: [await numbersOf(still(photo, place, 1, 0))] });
      // A light of 0.7 takes away 30 percent, and 0.15 radians are about 9 degrees.
      later.push({ id, numbers: await numbersOf(still(photo, place, 0.7, 0.15)) });
    }
  }
  // personOf gives null for two people at nearly the same distance, so this also asks for a clear
  // gap between them.
  expect(later.map(({ numbers }) => personOf(numbers, known))).toEqual(later.map(({ id }) => id));
});

// One colour has a spread near 0, below the 6 findFace asks for. The mean then decides: 200 is
// blank, 5 lies under 45 and is too dark.
test.each([
  ['an empty wall', 200, 'blank'],
  ['a dark room', 5, 'too_dark'],
])('%s shows nobody', async (_case, value, trouble) => {
  const data = Buffer.alloc(64 * 64 * 4, value);
  const { data: picture } = jpeg.encode({ data, width: 64, height: 64 }, 80);
  expect(await faces.look(new Uint8Array(picture))).toEqual({ trouble });
});

test('whoever looks like two people is nobody yet', () => {
  const known = [
    { id: 'ani', numbers: [[0.1, 0]] },
    { id: 'ina', numbers: [[0.12, 0]] },
    { id: 'budi', numbers: [[0.9, 0]] },
  ];
  // 0.11 lies 0.01 from both ani and ina, 0.9 meets budi exactly, and 2 is 1.1 away from the
  // nearest, beyond the 0.46 allowed.
  expect([0.11, 0.9, 2].map((value) => personOf([value, 0], known))).toEqual([null, 'budi', null]);
});

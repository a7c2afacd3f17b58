import jpeg from 'jpeg-js';
import type { FaceFinder } from '../core/faceFinder.ts';
import { lightOf, readPicture } from '../hr/faces/readPicture.ts';

/** For tests: people are told apart by the colour of the whole picture, and nobody is seen in the dark. */
export const facesByColour: FaceFinder = {
  async look(bytes) {
    const picture = readPicture(bytes);
    if (!picture) return { trouble: 'invalid_image' };
    if (lightOf(picture).mean < 30) return { trouble: 'too_dark' };
    return { numbers: Array.from(picture.data.subarray(0, 3), (value) => (2 * value) / 255) };
  },
  async close() {},
};

const FACES = { rani: [230, 40, 40], eko: [40, 230, 40], maya: [60, 60, 230], nobody: [0, 0, 0] } as const;
export type Face = keyof typeof FACES;

/** What the camera sees of somebody. */
export function pictureOf(face: Face): Uint8Array<ArrayBuffer> {
  const [width, height] = [16, 16];
  const point = [...FACES[face], 255];
  const data = Buffer.from(Array.from({ length: width * height }, () => point).flat());
  return new Uint8Array(jpeg.encode({ data, width, height }, 90).data);
}

import { inflate } from 'node:zlib';
import { refuse } from '../../core/refusal.ts';

/** How many values a pixel has, by the colour type of the file. */
const CHANNELS: Record<number, number> = { 0: 1, 2: 3, 4: 2, 6: 4 };
const LARGEST_SIDE = 4_000;
const SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

export interface Picture {
  width: number;
  height: number;
  /** How dark each pixel is on white paper, from 0 to 255, row by row. */
  ink: Uint8Array;
}

const unreadable = () => refuse(422, 'image_format_unsupported');

/** Reads what browsers and phones write: eight bits a colour, not interlaced. Refuses everything else. */
export async function readPng(bytes: Uint8Array): Promise<Picture> {
  const file = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (file.length < 33 || !file.subarray(0, 8).equals(SIGNATURE)) return unreadable();
  const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
  const [depth, colour = -1, , , interlaced] = file.subarray(24, 29);
  const channels = CHANNELS[colour];
  if (depth !== 8 || interlaced !== 0 || !channels || width === 0 || height === 0) return unreadable();
  if (Math.max(width, height) > LARGEST_SIDE) return refuse(422, 'image_too_wide');
  const size = height * (width * channels + 1);
  const rows = await inflated(Buffer.concat(dataOf(file)), size);
  if (rows.length !== size) return unreadable();
  return { width, height, ink: inkOf(rows, width, height, channels) };
}

function dataOf(file: Buffer): Buffer[] {
  const parts: Buffer[] = [];
  for (let at = 8; at + 12 <= file.length; ) {
    const length = file.readUInt32BE(at);
    if (file.toString('latin1', at + 4, at + 8) === 'IDAT')
      parts.push(file.subarray(at + 8, at + 8 + length));
    at += length + 12;
  }
  return parts;
}

/** Never more than `size` bytes, however small the file is that unpacks into them. */
const inflated = (packed: Buffer, size: number) =>
  new Promise<Buffer>((resolve) => {
    inflate(packed, { maxOutputLength: size }, (error, rows) => resolve(error ? Buffer.alloc(0) : rows));
  }).then((rows) => (rows.length === 0 ? unreadable() : rows));

function inkOf(rows: Buffer, width: number, height: number, channels: number): Uint8Array {
  const ink = new Uint8Array(width * height);
  const stride = width * channels;
  let above: Buffer = Buffer.alloc(stride);
  for (let y = 0; y < height; y++) {
    const start = y * (stride + 1);
    const row = rows.subarray(start + 1, start + 1 + stride);
    unfilter(rows[start]!, row, above, channels);
    for (let x = 0; x < width; x++) {
      const at = x * channels;
      const grey = channels < 3 ? row[at]! : 0.299 * row[at]! + 0.587 * row[at + 1]! + 0.114 * row[at + 2]!;
      const alpha = channels % 2 === 0 ? row[at + channels - 1]! / 255 : 1;
      ink[y * width + x] = Math.round((255 - grey) * alpha);
    }
    above = row;
  }
  return ink;
}

/** Each row is written as its difference from what lies left of it and above. */
function unfilter(filter: number, row: Buffer, above: Buffer, channels: number): void {
  if (filter > 4) unreadable();
  if (filter === 0) return;
  for (let at = 0; at < row.length; at++) {
    const left = at < channels ? 0 : row[at - channels]!;
    const up = above[at]!;
    const corner = at < channels ? 0 : above[at - channels]!;
    const guess = [0, left, up, (left + up) >> 1, filter === 4 ? nearest(left, up, corner) : 0][filter]!;
    row[at] = row[at]! + guess;
  }
}

function nearest(left: number, up: number, corner: number): number {
  const [toLeft, toUp, toCorner] = [
    Math.abs(up - corner),
    Math.abs(left - corner),
    Math.abs(left + up - 2 * corner),
  ];
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}

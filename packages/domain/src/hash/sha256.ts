import { toHex, utf8 } from './bytes.ts';

/* Written out, since the phone's script engine has no web crypto, and neither has a page that came over plain http. */

/** The first 32 bits behind the point of a root, as the standard makes its constants. */
const fraction = (root: number) => ((root % 1) * 2 ** 32) | 0;
const PRIMES = [
  2, 3, 5, 7, 11, 13, 17, 19, 23, 29, 31, 37, 41, 43, 47, 53, 59, 61, 67, 71, 73, 79, 83, 89, 97, 101, 103,
  107, 109, 113, 127, 131, 137, 139, 149, 151, 157, 163, 167, 173, 179, 181, 191, 193, 197, 199, 211, 223,
  227, 229, 233, 239, 241, 251, 257, 263, 269, 271, 277, 281, 283, 293, 307, 311,
];
const ROUND_KEYS = Int32Array.from(PRIMES, (prime) => fraction(Math.cbrt(prime)));
const START = Int32Array.from(PRIMES.slice(0, 8), (prime) => fraction(Math.sqrt(prime)));

const BLOCK_BYTES = 64;

/** Mixes one block into the state. `words` has room for 64; the first 16 are the block and stay as they are. */
export function compress(state: Int32Array, words: Int32Array): void {
  for (let i = 16; i < 64; i++) {
    const x = words[i - 15]!;
    const y = words[i - 2]!;
    const s0 = ((x >>> 7) | (x << 25)) ^ ((x >>> 18) | (x << 14)) ^ (x >>> 3);
    const s1 = ((y >>> 17) | (y << 15)) ^ ((y >>> 19) | (y << 13)) ^ (y >>> 10);
    words[i] = (words[i - 16]! + s0 + words[i - 7]! + s1) | 0;
  }
  // Single numbers: an array in here would cost most of the time.
  let a = state[0]!;
  let b = state[1]!;
  let c = state[2]!;
  let d = state[3]!;
  let e = state[4]!;
  let f = state[5]!;
  let g = state[6]!;
  let h = state[7]!;
  for (let i = 0; i < 64; i++) {
    const s1 = ((e >>> 6) | (e << 26)) ^ ((e >>> 11) | (e << 21)) ^ ((e >>> 25) | (e << 7));
    const t1 = (h + s1 + ((e & f) ^ (~e & g)) + ROUND_KEYS[i]! + words[i]!) | 0;
    const s0 = ((a >>> 2) | (a << 30)) ^ ((a >>> 13) | (a << 19)) ^ ((a >>> 22) | (a << 10));
    const t2 = (s0 + ((a & b) ^ (a & c) ^ (b & c))) | 0;
    h = g;
    g = f;
    f = e;
    e = (d + t1) | 0;
    d = c;
    c = b;
    b = a;
    a = (t1 + t2) | 0;
  }
  state[0]! += a;
  state[1]! += b;
  state[2]! += c;
  state[3]! += d;
  state[4]! += e;
  state[5]! += f;
  state[6]! += g;
  state[7]! += h;
}

function takeBlocks(state: Int32Array, blocks: Uint8Array): Int32Array {
  const view = new DataView(blocks.buffer);
  const words = new Int32Array(64);
  for (let at = 0; at < blocks.length; at += BLOCK_BYTES) {
    for (let i = 0; i < 16; i++) words[i] = view.getInt32(at + i * 4);
    compress(state, words);
  }
  return state;
}

/** Takes the rest of a message of which `taken` bytes are in the state already. */
export function finish(start: Int32Array, rest: Uint8Array, taken = 0): Int32Array {
  const blocks = new Uint8Array(Math.ceil((rest.length + 9) / BLOCK_BYTES) * BLOCK_BYTES);
  blocks.set(rest);
  blocks[rest.length] = 0x80;
  const bits = (taken + rest.length) * 8;
  const view = new DataView(blocks.buffer);
  view.setUint32(blocks.length - 8, Math.floor(bits / 2 ** 32));
  view.setUint32(blocks.length - 4, bits);
  return takeBlocks(start.slice(), blocks);
}

export function toBytes(words: Int32Array): Uint8Array {
  const view = new DataView(new ArrayBuffer(words.length * 4));
  for (const [i, word] of words.entries()) view.setInt32(i * 4, word);
  return new Uint8Array(view.buffer);
}

/** The states after the two padded keys, so that a key in use again and again is prepared once. */
export function hmacStates(key: Uint8Array): { inner: Int32Array; outer: Int32Array } {
  const short = key.length > BLOCK_BYTES ? sha256(key) : key;
  const after = (pad: number) => {
    const block = new Uint8Array(BLOCK_BYTES);
    block.set(short);
    return takeBlocks(
      START.slice(),
      block.map((byte) => byte ^ pad),
    );
  };
  return { inner: after(0x36), outer: after(0x5c) };
}

export const sha256 = (message: Uint8Array): Uint8Array => toBytes(finish(START, message));

export function hmacSha256(key: Uint8Array, message: Uint8Array): Uint8Array {
  const { inner, outer } = hmacStates(key);
  return toBytes(finish(outer, toBytes(finish(inner, message, BLOCK_BYTES)), BLOCK_BYTES));
}

export const sha256Hex = (text: string): string => toHex(sha256(utf8(text)));
export const hmacSha256Hex = (key: string, message: string): string =>
  toHex(hmacSha256(utf8(key), utf8(message)));

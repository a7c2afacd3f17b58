import { toHex, utf8 } from './bytes.ts';
import { compress, finish, hmacStates, toBytes } from './sha256.ts';

const REST_EVERY = 64;

/**
 * Makes guessing expensive, and so takes a while: it rests now and then, when the caller may let the screen draw
 * before it goes on. Returns the key, which has `length` bytes.
 */
export function* pbkdf2Steps(
  password: Uint8Array,
  salt: Uint8Array,
  iterations: number,
  length: number,
): Generator<void, Uint8Array, void> {
  const { inner, outer } = hmacStates(password);
  const key = new Uint8Array(length);
  const state = new Int32Array(8);
  // One digest and the padding that always follows it: 96 bytes with the key's block before it.
  const words = new Int32Array(64);
  words[8] = 0x80000000;
  words[15] = 768;
  const hashDigest = (start: Int32Array, digest: Int32Array) => {
    words.set(digest);
    state.set(start);
    compress(state, words);
  };

  for (let at = 0, block = 1; at < length; at += 32, block++) {
    hashDigest(outer, finish(inner, withNumber(salt, block), 64));
    const sum = state.slice();
    for (let i = 1; i < iterations; i++) {
      hashDigest(inner, state);
      hashDigest(outer, state);
      for (let j = 0; j < 8; j++) sum[j]! ^= state[j]!;
      if (i % REST_EVERY === 0) yield;
    }
    key.set(toBytes(sum).subarray(0, length - at), at);
  }
  return key;
}

/** The same in one go. */
export function pbkdf2Sha256(...of: Parameters<typeof pbkdf2Steps>): Uint8Array {
  const work = pbkdf2Steps(...of);
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}

export const pbkdf2Sha256Hex = (password: string, salt: string, iterations: number, length: number): string =>
  toHex(pbkdf2Sha256(utf8(password), utf8(salt), iterations, length));

function withNumber(salt: Uint8Array, block: number): Uint8Array {
  const numbered = new Uint8Array(salt.length + 4);
  numbered.set(salt);
  new DataView(numbered.buffer).setUint32(salt.length, block);
  return numbered;
}

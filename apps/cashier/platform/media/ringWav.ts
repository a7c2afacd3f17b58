import { RING_CYCLE_MS, RING_TONES, type RingSound, type RingTone } from './ringTones';

const RATE = 8000;
const HEADER = 44;

/** One cycle of a sound as a file that players take: a wave of 8-bit samples. */
export function ringWav(sound: RingSound): string {
  const tones: readonly RingTone[] = RING_TONES[sound];
  const count = (RATE * RING_CYCLE_MS) / 1000;
  const bytes = new Uint8Array(HEADER + count);
  const view = new DataView(bytes.buffer);
  const text = (at: number, word: string) => {
    for (let index = 0; index < word.length; index++) bytes[at + index] = word.charCodeAt(index);
  };
  text(0, 'RIFF');
  view.setUint32(4, HEADER - 8 + count, true);
  text(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, RATE, true);
  view.setUint32(28, RATE, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  text(36, 'data');
  view.setUint32(40, count, true);
  for (let sample = 0; sample < count; sample++) {
    const ms = (sample * 1000) / RATE;
    const tone = tones.find(({ atMs, forMs }) => ms >= atMs && ms < atMs + forMs);
    const swing = tone ? Math.sin((2 * Math.PI * tone.hertz * sample) / RATE) : 0;
    const level = tone?.wave === 'square' ? Math.sign(swing) : swing;
    bytes[HEADER + sample] = 128 + Math.round(level * 100);
  }
  let binary = '';
  for (const byte of bytes) binary += String.fromCharCode(byte);
  return `data:audio/wav;base64,${btoa(binary)}`;
}

import { RING_CYCLE_MS, RING_TONES, type RingSound } from './ringTones';

let audio: AudioContext | null = null;

/**
 * Rings for some time, or until the function that it answers is called. Null where the browser keeps the page silent:
 * nobody has touched it yet.
 */
export async function ring(sound: RingSound, forMs: number): Promise<(() => void) | null> {
  if (typeof AudioContext === 'undefined') return null;
  audio ??= new AudioContext();
  const context = audio;
  // It never settles while the page has to be silent.
  await Promise.race([context.resume(), new Promise((resolve) => setTimeout(resolve, 300))]);
  if (context.state !== 'running') return null;
  const volume = new GainNode(context, { gain: 0.35 });
  volume.connect(context.destination);
  const begin = context.currentTime;
  for (let cycle = 0; cycle < forMs; cycle += RING_CYCLE_MS) {
    for (const { atMs, forMs: length, hertz, wave } of RING_TONES[sound]) {
      const tone = new OscillatorNode(context, { type: wave, frequency: hertz });
      tone.connect(volume);
      tone.start(begin + (cycle + atMs) / 1000);
      tone.stop(begin + (cycle + atMs + length) / 1000);
    }
  }
  return () => volume.disconnect();
}

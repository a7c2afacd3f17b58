export interface RingTone {
  atMs: number;
  forMs: number;
  hertz: number;
  wave: 'square' | 'sine';
}

/** After this long a sound begins anew. */
export const RING_CYCLE_MS = 1000;

/** What time that is up sounds like. */
export const RING_TONES = {
  alarm: [{ atMs: 0, forMs: 400, hertz: 880, wave: 'square' }],
  bell: [
    { atMs: 0, forMs: 250, hertz: 1320, wave: 'sine' },
    { atMs: 300, forMs: 450, hertz: 990, wave: 'sine' },
  ],
  beep: [
    { atMs: 0, forMs: 120, hertz: 1000, wave: 'square' },
    { atMs: 250, forMs: 120, hertz: 1000, wave: 'square' },
  ],
} as const satisfies Record<string, readonly RingTone[]>;

export type RingSound = keyof typeof RING_TONES;

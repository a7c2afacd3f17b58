import type { GuestDraft } from './messages';

/** What the page of a table is built with. */
export interface OrderBoot {
  table: { id: string; code: string };
  online: boolean;
  handOver: true;
  reduceMotion: boolean;
  sound: boolean;
  /** How long the page "order placed" stands; 0 until it is touched. */
  successMs: number;
  confetti: boolean;
  noteLabel?: string;
  /** False: the page doesn't show how far the kitchen is. */
  kitchenSteps?: false;
  noteStations?: Record<string, string>;
  draft?: GuestDraft;
  guessKeyboard: true;
}

export interface OrderBootInput {
  table: { id: string; code: string };
  online: boolean;
  prefs: { reduceMotion: boolean; sound: boolean; successMs: number };
  confetti?: boolean;
  noteLabel?: string;
  kitchenSteps?: boolean;
  /** By item: a round's note reaches each part of the kitchen that cooks something of it. */
  noteStations?: Record<string, string>;
  draft?: GuestDraft;
}

export const orderBoot = (input: OrderBootInput): OrderBoot => ({
  table: { id: input.table.id, code: input.table.code },
  online: input.online,
  handOver: true,
  reduceMotion: input.prefs.reduceMotion,
  sound: input.prefs.sound,
  successMs: input.prefs.successMs,
  confetti: input.confetti === true,
  ...(input.noteLabel && { noteLabel: input.noteLabel }),
  ...(input.kitchenSteps === false && { kitchenSteps: false as const }),
  ...(input.noteStations && { noteStations: input.noteStations }),
  ...(input.draft && { draft: input.draft }),
  guessKeyboard: true,
});

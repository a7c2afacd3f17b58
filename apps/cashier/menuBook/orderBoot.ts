import type { GuestDraft } from './messages';

/** What the page of a table is built with. */
export interface OrderBoot {
  table: { id: string; code: string };
  online: boolean;
  reduceMotion: boolean;
  sound: boolean;
  /** How long the page "order placed" stands; 0 until it is touched. */
  successMs: number;
  draft?: GuestDraft;
}

export interface OrderBootInput {
  table: { id: string; code: string };
  online: boolean;
  prefs: { reduceMotion: boolean; sound: boolean; successMs: number };
  draft?: GuestDraft;
}

export const orderBoot = (input: OrderBootInput): OrderBoot => ({
  table: { id: input.table.id, code: input.table.code },
  online: input.online,
  reduceMotion: input.prefs.reduceMotion,
  sound: input.prefs.sound,
  successMs: input.prefs.successMs,
  ...(input.draft && { draft: input.draft }),
});

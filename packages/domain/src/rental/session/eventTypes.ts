/** How the record of a session calls what the tills write. A start that is taken back leaves no event. */
export const RENTAL_RECORD_TYPES = {
  pause: 'paused',
  resume: 'resumed',
  extend: 'extended',
  extend_undo: 'extend_undone',
  /** Less time is a new alarm. */
  shorten: 'alarm_set',
  alarm_set: 'alarm_set',
  alarm_clear: 'alarm_cleared',
  ask: 'asked',
  ack: 'alarm_acked',
  member: 'member_changed',
  move: 'moved',
  discount_hold: 'discount_held',
  discount_clear: 'discount_cleared',
  still_playing: 'still_playing_confirmed',
} as const;

export type RentalWireType = keyof typeof RENTAL_RECORD_TYPES;

/** The events that change a price or an alarm. */
export const ENGINE_EVENTS: ReadonlySet<string> = new Set([
  'paused',
  'resumed',
  'extended',
  'extend_undone',
  'alarm_set',
  'alarm_cleared',
  'asked',
  'alarm_acked',
  'member_changed',
  'moved',
]);

import type {
  RentalKuotaLot,
  RentalMode,
  RentalSessionEvent,
  RentalSnapshot,
  RentalTerms,
} from '../types.ts';

/** An event as the session's record keeps it. */
export interface RentalRecordEvent {
  type: string;
  at: number;
  deviceId?: string | null;
  clientEventId?: string | null;
  payload?: RentalEventPayload;
}

/** What an event's type doesn't need is absent. */
export interface RentalEventPayload {
  alarm_at?: number | null;
  minutes?: number;
  /** How an extension was sold: as a "block", as a "package", or not at all. */
  add?: string | null;
  trims?: RentalSessionEvent['trims'];
  customer_id?: string | null;
  /** The terms of the unit moved to. */
  snapshot?: RentalSnapshot | null;
  /** The client event id of the event that this one takes back. */
  undo_of?: string | null;
  [other: string]: unknown;
}

/** What a session is priced from: its frozen terms and everything that happened since. */
export interface RentalSessionRecord {
  startedAt: number;
  mode: RentalMode;
  terms: RentalTerms;
  /** The terms of the unit it started on. */
  snapshot: RentalSnapshot;
  memberAtStart?: boolean;
  events?: readonly RentalRecordEvent[];
  /** The prepaid time that may pay for it, as much of it as nobody else has played. */
  kuota?: RentalKuotaLot[];
}

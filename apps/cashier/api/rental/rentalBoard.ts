import type { RentalStatus } from '@meradin/domain/rental/session/autoChanges';
import type { RentalRecordEvent, RentalSessionRecord } from '@meradin/domain/rental/session/sessionRecord';
import type {
  RentalPlayer,
  RentalBoard as SentBoard,
  RentalSession as SentSession,
} from '@meradin/wire/rental/rentalSessions';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

export interface OpenTablePlayer extends Omit<RentalPlayer, 'tickets' | 'status'> {
  status: string;
  tickets?: { sold_at: number; price: number; duration_min: number; package_id?: string }[];
  /** The player or a ticket still waits in this till. */
  pending?: boolean;
}

/** Who plays on a unit. The last three fields only this till knows. */
export interface RentalSession extends Omit<SentSession, 'record' | 'players' | 'order_number'> {
  order_number?: string;
  status: RentalStatus;
  players: OpenTablePlayer[];
  record: RentalSessionRecord & { status: string; events: RentalRecordEvent[] };
  /** Something that was done here hasn't reached the server yet. */
  pending?: boolean;
  /** The start itself waits here, so the bill has no number yet. */
  localOnly?: boolean;
  memberQueued?: boolean;
}

export interface RentalBoard extends Omit<SentBoard, 'sessions'> {
  sessions: RentalSession[];
}

const cache = createScopedFileCache<RentalBoard>({
  name: 'rental-board',
  scopeKey: 'outletId',
  field: 'data',
  clearsUnseen: true,
  isPayload: (value): value is RentalBoard => Array.isArray((value as RentalBoard | null)?.sessions),
});

export const loadCachedRentalBoard = cache.load;
export const saveCachedRentalBoard = cache.save;
export const peekCachedRentalBoard = cache.peek;

/** Always asked anew: payments and arrivals of guests change it as well, which are other resources. */
export const fetchRentalBoard = (outletId: string): Promise<RentalBoard> =>
  apiFetch<RentalBoard>(`/v1/rental/board?outlet_id=${encodeURIComponent(outletId)}`, {
    revalidateBootReuse: true,
  });

import type { RentalSession } from '../../api/rental/rentalBoard';
import type { RentalTileModel } from '../board/tileModel';
import type { LeftBill } from '../session/mergeBoard';
import { isOpenTable } from '../session/openTable';
import { isLive } from '../session/reading';
import type { UnitPage } from './unitPage';

/** What else can be open is a pane of its own, or belongs to one that is there without it. */
const NO_PAGES = ['missed', 'next', 'bill', 'decide'] as const;
export type SessionPage = Exclude<UnitPage, (typeof NO_PAGES)[number]>;
export const isSessionPage = (page: UnitPage): page is SessionPage =>
  !NO_PAGES.some((other) => other === page);

interface OpenPage {
  page: UnitPage;
  draft: { sessionId?: string };
}

/** Nothing of it can happen to a game that has ended meanwhile, at closing time or at another till. */
const WHILE_PLAYING = new Set<UnitPage | undefined>(['time', 'pause', 'move', 'guest', 'movePlayer']);
const hasLeft = (session: RentalSession | null) => session !== null && !isLive(session);
export const isTooLate = ({ session }: Pick<RentalTileModel, 'session'>, page: OpenPage | null): boolean =>
  hasLeft(session) && WHILE_PLAYING.has(page?.page);

export type UnitPane = { hasMore?: boolean } & (
  | { kind: 'broken' | 'missed' }
  | { kind: 'lateFine'; sessionId: string }
  | { kind: 'leftBill'; bill: LeftBill }
  /** `isNext`: before the last guests have paid. */
  | { kind: 'start'; isNext: boolean }
  | { kind: 'page'; page: SessionPage; session: RentalSession }
  /** Others play there already. */
  | { kind: 'unbilledBefore'; session: RentalSession; minor: number | null }
  | { kind: 'double' | 'unbilled' | 'players' | 'playing'; session: RentalSession }
);

/** What is shown of a unit: who plays there, what was opened of them, or the start of the next guests. */
export function paneOf(
  { session, state, leftBill, alsoUnbilled }: RentalTileModel,
  page: OpenPage | null,
  { isStarting, lastPlayed }: { isStarting: boolean; lastPlayed: string | undefined },
): UnitPane {
  // Others may play while the last guests are still on their way to pay.
  const isNext = page?.page === 'next' && (hasLeft(session) || leftBill !== undefined);
  const isUnpaid = state === 'belum_bayar' || state === 'belum_ditagih';
  // A second tap on "start" must not stop and bill what the first one has begun.
  const isFree = !session || isStarting || isNext || (hasLeft(session) && !isUnpaid);

  if (state === 'rusak') return { kind: 'broken' };
  if (page?.page === 'missed') return { kind: 'missed', hasMore: !isFree && state !== 'dobel_mulai' };
  if (isFree) {
    if (page?.page === 'fine' && lastPlayed) return { kind: 'lateFine', sessionId: lastPlayed };
    return leftBill && !isNext ? { kind: 'leftBill', bill: leftBill } : { kind: 'start', isNext };
  }
  const before = alsoUnbilled?.find(({ session: { id } }) => id === page?.draft.sessionId);
  if (page && isSessionPage(page.page)) {
    return { kind: 'page', page: page.page, session: before?.session ?? session };
  }
  if (before) return { kind: 'unbilledBefore', ...before };
  if (state === 'dobel_mulai') return { kind: 'double', session };
  const kind = state === 'belum_ditagih' ? 'unbilled' : isOpenTable(session) ? 'players' : 'playing';
  return { kind, session, hasMore: true };
}

import type { RentalConfig } from '@meradin/domain/rental/config';
import { lessHeld } from '@meradin/domain/rental/prepaid/hoursHeld';
import { lotsOfStart } from '@meradin/domain/rental/prepaid/lotsOfStart';
import type { RentalVariantPrice } from '@meradin/domain/rental/session/terms';
import type { RentalKuotaLot, RentalMode } from '@meradin/domain/rental/types';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { hoursInUse } from '../prepaid/hoursInUse';
import { lotForPrice } from '../prepaid/kuotaOffers';
import { isDue, whoseUnit } from '../session/bookingAhead';
import type { UnitBooking } from '../session/mergeBoard';
import { minutesBefore } from './closing';
import type { StartDraft } from './startDraft';
import { startEstimate, ticketEstimate } from './startEstimate';
import { startOffers } from './startOffers';

const NO_HOURS: RentalKuotaLot[] = [];

/** Whoever has just arrived, also early or behind others who didn't come; otherwise the next guests once they are due. */
export function guestsDue(
  bookings: readonly UnitBooking[] = [],
  nowSec: number,
  arrivedId?: string,
): UnitBooking | null {
  const arrived = bookings.find(({ id }) => id === arrivedId);
  if (arrived) return arrived;
  const next = whoseUnit(bookings, nowSec);
  return next && isDue(next, nowSec) ? next : null;
}

/** What was prepared, as it can begin now. Of guests who are expected it is known who they are. */
export function draftFor(
  draft: StartDraft,
  expected: UnitBooking | null,
  modes: readonly RentalMode[],
): StartDraft {
  const member = expected?.customer_id ? { id: expected.customer_id, name: expected.name } : null;
  return {
    ...draft,
    ...(expected && { member }),
    // The last package may have been taken off since it was chosen.
    ...(!modes.includes(draft.mode) && { mode: 'open', packageId: null }),
  };
}

interface AroundStart {
  config: RentalConfig;
  tableId: string;
  kelasId: string;
  nowSec: number;
  prices: Record<string, RentalVariantPrice>;
  /** The guests had booked the unit. */
  expected: UnitBooking | null;
  /** What the member has bought ahead; undefined until the server has said it. */
  lots: PrepaidLot[] | undefined;
  /** On some of these the same hours may be in use. */
  sessions: readonly RentalSession[];
  closing: number | null;
}

/** What is sold for a start, what of it they take, and what pays for it. */
export function startOf(draft: StartDraft, around: AroundStart) {
  const { config, tableId, kelasId, nowSec, prices, expected, lots } = around;
  const isOpen = draft.mode === 'open';
  const inUse = hoursInUse(around.sessions, lots ?? [], nowSec);
  const left = lessHeld(lotsOfStart(lots ?? [], kelasId, nowSec).map(lotForPrice), inUse.held);
  const prepaid = isOpen ? left.filter(({ minutesRemaining }) => minutesRemaining > 0) : NO_HOURS;

  const inMoney = { config, tableId, nowSec, isMember: draft.member !== null, prices };
  const minutes = minutesBefore(around.closing, nowSec, draft.minutes);
  const time = isOpen && draft.minutes > 0 ? { packageId: null, minutes } : null;
  const full = time && expected?.dp ? startEstimate({ ...inMoney, ...time }) : null;
  // Whoever has paid for all of this time already keeps their prepaid hours.
  const paysMoney = draft.paysMoney ?? (full !== null && expected!.dp >= full.total);
  const kuota = paysMoney ? NO_HOURS : prepaid;

  const about = { ...inMoney, kuota };
  const { offered, sold } = startOffers(about, kelasId, draft, expected?.package?.id);
  const packageTime =
    draft.mode === 'package' && sold ? { packageId: sold.id, minutes: sold.duration_min } : null;
  const timed = time ?? packageTime;
  const tickets =
    draft.mode === 'open_table' && sold ? ticketEstimate(config, tableId, sold, nowSec, draft.players) : null;
  return {
    about,
    offered,
    sold,
    estimate: timed ? startEstimate({ ...about, ...timed }) : tickets,
    prepaid,
    usedAt: inUse.tableIds,
    paysMoney,
    /** Undefined where the hours of who had booked aren't known yet. */
    kuota: expected && isOpen && !lots && !paysMoney ? undefined : kuota,
  };
}

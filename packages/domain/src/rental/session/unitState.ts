/*
 * Turns what is known about one rental unit into the one state, clock and price that the board
 * shows for it. rentalUnitState checks the conditions by rank and returns at the first that holds,
 * so the order of its ifs decides what hides what. The helpers below it settle a unit without a
 * running session, the state of its time and its money, and viewOf joins the result with the icon
 * and group from UNIT_STATES. Times are in seconds; settings in minutes are multiplied by 60
 * before they are compared.
 */
import { rentalTimeLines } from '../bill/timeLines.ts';
import { rentalPrice } from '../price/rentalPrice.ts';
import { type RentalAlarmState, rentalAlarmState } from './alarmState.ts';
import { rentalSessionInput } from './sessionInput.ts';
import type { RentalSessionRecord } from './sessionRecord.ts';

export type RentalUnitGroup = 'now' | 'waiting' | 'soon' | null;

/** Every state a unit can show, with its icon and how soon it needs the staff. */
const UNIT_STATES = {
  tersedia: ['○', null],
  main: ['●', null],
  hampir_habis: ['▲', 'soon'],
  waktu_habis: ['■', 'now'],
  ditanyakan: ['?', 'waiting'],
  dijeda: ['❚❚', null],
  belum_bayar: ['●', 'now'],
  rusak: ['✕', null],
  dobel_mulai: ['!', 'waiting'],
  kuota_habis: ['◐', 'soon'],
  booking: ['◆', 'soon'],
  terlambat: ['◆', 'now'],
  perlu_dicek: ['⚠', 'now'],
  belum_ditagih: ['●', 'now'],
  menunggu: ['◆', 'waiting'],
} as const satisfies Record<string, readonly [icon: string, group: RentalUnitGroup]>;

export type RentalUnitStatus = keyof typeof UNIT_STATES;

export interface RentalUnitSession {
  status: string;
  /**
   * Read only when status is 'stopped'; if it is null there, now stands in for it.
   */
  stoppedAt: number | null;
  conflicted: boolean;
  /** Stopped without a bill yet. */
  unbilled: boolean;
  /**
   * Matters only once a stopped session is billed; without one the unit counts as free.
   */
  orderStatus?: string | null;
  checkReason?: string | null;
  /**
   * Takes effect once now reaches it, so a time still ahead changes nothing.
   */
  kuotaExhaustedAt?: number | null;
  record: RentalSessionRecord;
}

export interface RentalUnitInput {
  now: number;
  maintenance: boolean;
  nextBooking: { at: number; seated: boolean } | null;
  bookingLeadMinutes?: number;
  warningMinutes: number;
  session: RentalUnitSession | null;
}

export interface RentalUnitView {
  state: RentalUnitStatus;
  icon: string;
  /**
   * Counting down, seconds turns negative after the alarm time: ringAt 1000 at now 1060 gives -60.
   */
  clock: { mode: 'up' | 'down'; seconds: number } | null;
  amount: number | null;
  amountTaxIncl: number | null;
  group: RentalUnitGroup;
}

/** What the board shows for a unit, by what matters most to the staff. */
export function rentalUnitState(input: RentalUnitInput): RentalUnitView {
  const { now, session } = input;
  const free = () => viewOf(freeState(input), null, NO_MONEY);
  if (!session) return free();
  const { status, stoppedAt, record } = session;
  const stopped = status === 'stopped';
  // A stopped session keeps its price and clock from the moment it stopped, while a running one
  // grows with now.
  const pricedAt = stopped ? (stoppedAt ?? now) : now;
  const money = moneyOf(record, pricedAt, !stopped);
  const up = { mode: 'up', seconds: pricedAt - record.startedAt } as const;

  // Comes before the check for stopped, so a double start stays visible even after the session has
  // ended.
  if (session.conflicted || status === 'conflicted') return viewOf('dobel_mulai', up, money);
  if (stopped) {
    if (session.unbilled) return viewOf('belum_ditagih', null, money);
    // With an order status outside UNPAID the session is over for the board, and the unit shows
    // its booking or maintenance state again.
    return UNPAID.has(session.orderStatus ?? '') ? viewOf('belum_bayar', null, money) : free();
  }
  const { events } = rentalSessionInput(record, now, true);
  const alarm = rentalAlarmState({ startedAt: record.startedAt, now, events });
  // Time that has just run out outranks a check reason, but a snoozed or paused alarm doesn't.
  const ringsNow = status !== 'paused' && alarm.ringing && !alarm.snoozed;
  if (session.checkReason && !ringsNow) return viewOf('perlu_dicek', up, money);
  if (status === 'paused') return viewOf('dijeda', up, money);

  const clock = alarm.ringAt === null ? up : ({ mode: 'down', seconds: alarm.ringAt - now } as const);
  const timeState = timeStateOf(alarm, input);
  if (timeState) return viewOf(timeState, clock, money);
  const { kuotaExhaustedAt = null } = session;
  // Ranks below the time states, and counts up even where an alarm time is set.
  if (kuotaExhaustedAt !== null && kuotaExhaustedAt <= now) return viewOf('kuota_habis', up, money);
  return viewOf('main', clock, money);
}

const DEFAULT_BOOKING_LEAD_MINUTES = 30;
const UNPAID = new Set(['open', 'sent', 'partial_paid']);

type Money = Pick<RentalUnitView, 'amount' | 'amountTaxIncl'>;
const NO_MONEY: Money = { amount: null, amountTaxIncl: null };

function viewOf(state: RentalUnitStatus, clock: RentalUnitView['clock'], money: Money): RentalUnitView {
  const [icon, group] = UNIT_STATES[state];
  return { state, icon, clock, ...money, group };
}

function freeState(input: RentalUnitInput): RentalUnitStatus {
  const { now, maintenance, nextBooking, bookingLeadMinutes = DEFAULT_BOOKING_LEAD_MINUTES } = input;
  if (maintenance) return 'rusak';
  if (!nextBooking) return 'tersedia';
  if (nextBooking.seated) return 'menunggu';
  if (now >= nextBooking.at) return 'terlambat';
  // With a booking at 10000 and the usual 30 minutes, the unit shows 'booking' from 10000 - 1800 =
  // 8200 on.
  return nextBooking.at - bookingLeadMinutes * 60 <= now ? 'booking' : 'tersedia';
}

function timeStateOf(
  { ringAt, ringing, snoozed }: RentalAlarmState,
  { now, warningMinutes }: RentalUnitInput,
): RentalUnitStatus | null {
  if (ringAt === null) return null;
  // Asked before ringing, so an alarm that is both shows as 'ditanyakan'.
  if (snoozed) return 'ditanyakan';
  if (ringing) return 'waktu_habis';
  // With ringAt 7200 and a warning of 10 minutes, this holds from 6600 on.
  return ringAt - warningMinutes * 60 <= now ? 'hampir_habis' : null;
}

/** A session that can't be priced keeps its state on the board, only without an amount. */
function moneyOf(record: RentalSessionRecord, until: number, live: boolean): Money {
  try {
    const price = rentalPrice(rentalSessionInput(record, until, live));
    const lines = rentalTimeLines(price, {
      isPackage: record.terms.mode === 'package',
      bp0: record.snapshot.pajakHiburanBp,
      inclusive: record.snapshot.pricesIncludeTax,
    });
    const amountTaxIncl = lines.reduce(
      (sum, { subtotal, service = 0, tax }) => sum + subtotal + service + tax,
      0,
    );
    return { amount: price.timeTotal, amountTaxIncl };
  } catch {
    return NO_MONEY;
  }
}

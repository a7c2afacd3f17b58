import { clockMinutes } from '../text/clockMinutes.ts';

export const TITIPAN_DEFAULT_OPENS_AT = '08:00';
export const TITIPAN_DEFAULT_CLOSES_AT = '21:00';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

/** Minutes of the day. Closing before opening means after midnight; equal means always open. */
interface ShopHours {
  opens: number;
  closes: number;
}

function shopHours(opensAt: string | null, closesAt: string | null): ShopHours {
  const opens = readClock(opensAt);
  const closes = readClock(closesAt);
  if (opens !== null && closes !== null) return { opens, closes };
  return shopHours(TITIPAN_DEFAULT_OPENS_AT, TITIPAN_DEFAULT_CLOSES_AT);
}

const readClock = (text: string | null) => clockMinutes(text?.trim());

/** Half a pair of hours says nothing, so one unreadable time puts both defaults in place. */
export function titipanHoursAreDefault(opensAt: string | null, closesAt: string | null): boolean {
  return readClock(opensAt) === null || readClock(closesAt) === null;
}

/** When to promise an order: on a full hour while the shop is open, or at the next opening. */
export function titipanReadyAt(
  receivedAt: string,
  turnaroundMin: number,
  opensAt: string | null,
  closesAt: string | null,
  utcOffsetMin: number,
): string {
  const offset = utcOffsetMin * MINUTE_MS;
  const due = Date.parse(receivedAt) + Math.max(0, turnaroundMin) * MINUTE_MS + offset;
  return new Date(readyWithinHours(due, shopHours(opensAt, closesAt)) - offset).toISOString();
}

/** `due` and the result are local: their midnight is the outlet's. */
function readyWithinHours(due: number, { opens, closes }: ShopHours): number {
  const fullHour = Math.ceil(due / HOUR_MS) * HOUR_MS;
  if (opens === closes) return fullHour;

  const midnight = startOfDay(due);
  const opening = midnight + opens * MINUTE_MS;
  const closing = midnight + closes * MINUTE_MS;
  const overnight = opens > closes;
  const isOpen = overnight ? due >= opening || due < closing : due >= opening && due < closing;
  if (!isOpen) return due < opening ? opening : opening + DAY_MS;
  return Math.min(fullHour, overnight && due >= closing ? closing + DAY_MS : closing);
}

/** The same time tomorrow, or tomorrow's closing when that would slip into the day after. */
export function titipanReadyTomorrow(
  receivedAt: string,
  opensAt: string | null,
  closesAt: string | null,
  utcOffsetMin: number,
): string {
  const ready = titipanReadyAt(receivedAt, DAY_MS / MINUTE_MS, opensAt, closesAt, utcOffsetMin);
  const { opens, closes } = shopHours(opensAt, closesAt);
  if (opens >= closes) return ready;
  const offset = utcOffsetMin * MINUTE_MS;
  const tomorrow = startOfDay(Date.parse(receivedAt) + offset) + DAY_MS;
  if (Date.parse(ready) + offset < tomorrow + DAY_MS) return ready;
  return new Date(tomorrow + closes * MINUTE_MS - offset).toISOString();
}

function startOfDay(localMs: number): number {
  return Math.floor(localMs / DAY_MS) * DAY_MS;
}

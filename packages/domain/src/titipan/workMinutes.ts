import { addAmounts } from '../money/amounts.ts';
import { lineTurnaroundMinutes, type TurnaroundOption } from '../money/lineTurnaround.ts';
import type { BusinessTypeSlug } from '../outlet/businessType.ts';
import type { Work } from './readyTime.ts';

const MINUTE_MS = 60_000;

/** Where somebody waits for the work, and it is done at once. */
const WAITED_FOR: readonly (string | null | undefined)[] = [
  'cuci_kendaraan',
  'pet_grooming',
  'penitipan_hewan',
] satisfies BusinessTypeSlug[];

type Minutes = number | null | undefined;

interface Timed {
  /** The item's, as far as the catalog knows it. */
  item?: { turnaround_minutes?: Minutes; duration_minutes?: Minutes } | undefined;
  size?: { duration_minutes?: Minutes } | undefined;
  quantity: number;
}

interface TimedLine extends Timed {
  name: string;
  options?: readonly TurnaroundOption[];
}

/**
 * How long somebody works on a line; 0 where its owner has said when it is ready, or nobody waits for it. A dress isn't
 * sewn in the half hour of its fitting.
 */
export function workMinutes(
  { item, size, quantity }: Timed,
  businessType: string | null | undefined,
): number {
  if (item?.turnaround_minutes || !WAITED_FOR.includes(businessType)) return 0;
  return (size?.duration_minutes || item?.duration_minutes || 0) * quantity;
}

/** How much is left of so many minutes of work on an order. */
export function minutesLeft(
  minutes: number,
  { status, status_changed_at }: { status: string; status_changed_at: string },
  now: number,
): number {
  if (status === 'received') return minutes;
  const done = Math.max(0, now - Date.parse(status_changed_at)) / MINUTE_MS;
  return status === 'started' ? Math.max(0, minutes - done) : 0;
}

/**
 * How long it takes until something can be fetched. What is done by hand is done one after the other, behind what is
 * still to do; all else lies side by side, such as the seats that dry meanwhile.
 */
export function workTimes(
  lines: readonly TimedLine[],
  businessType: string | null | undefined,
  stillToDo = 0,
): Work[] {
  const byHand = lines.filter(
    (line) =>
      workMinutes(line, businessType) > 0 && !lineTurnaroundMinutes(null, line.options ?? []).byOption,
  );
  const others = lines
    .filter((line) => !byHand.includes(line))
    .map((line) => ({
      name: line.name,
      minutes: line.item?.turnaround_minutes || workMinutes(line, businessType) || null,
      options: line.options ?? [],
    }));
  if (byHand.length === 0) return others;
  const minutes = stillToDo + addAmounts(byHand.map((line) => workMinutes(line, businessType)));
  return [
    { name: [...new Set(byHand.map(({ name }) => name))].join(' + '), minutes, options: [] },
    ...others,
  ];
}

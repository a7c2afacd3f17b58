import { utcOffsetOf } from '../schedule/outletOffset.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;

interface OutletDay {
  utc_offset_min?: number;
  /** When its business day ends, such as "04:00". */
  day_end_cutoff_time?: string;
}

interface TempOut {
  temp_out_until?: string;
  temp_out_reason?: string | undefined;
}

/** What is sold out in an outlet, there alone or everywhere: the mark that lasts longer. */
export function tempOutAt(
  item: TempOut & { outlet_temp_outs?: (TempOut & { outlet_id: string })[] },
  outletId: string | undefined,
): TempOut {
  const { temp_out_until = '', temp_out_reason } = item;
  const here = item.outlet_temp_outs?.find(({ outlet_id }) => outlet_id === outletId);
  if (here && (here.temp_out_until ?? '') > temp_out_until) {
    return { temp_out_until: here.temp_out_until!, temp_out_reason: here.temp_out_reason };
  }
  return temp_out_until ? { temp_out_until, temp_out_reason } : {};
}

/** When the outlet's next business day begins: until then, what is sold out stays so. */
export function tempOutDefaultUntil(now: Date, outlet: OutletDay = {}): string {
  const { day_end_cutoff_time = '' } = outlet;
  const [hours = 0, minutes = 0] = day_end_cutoff_time.split(':').map((part) => Number(part) || 0);
  const shift = (utcOffsetOf(outlet) - hours * 60 - minutes) * MINUTE_MS;
  const days = Math.floor((now.getTime() + shift) / DAY_MS) + 1;
  return new Date(days * DAY_MS - shift).toISOString();
}

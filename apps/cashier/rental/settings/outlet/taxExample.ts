/*
 * Prices a trial two-hour rental with the given tax rate put into a copy of the config, then adds
 * up the taxes that the pricing gives back. The config handed in stays as it was.
 */
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalBaseKelasOf } from '@meradin/domain/rental/setup/kelasPrices';
import { rentalTryPrice } from '@meradin/domain/rental/setup/tryPrice';

const DAY_S = 86_400;
const EVENING_S = 19 * 3600;
const MINUTES = 120;

/** What two hours from seven in the evening on would cost with a tax rate; null where that can't be told. */
export function pajakExample(
  config: RentalConfig,
  outlet: RentalOutlet,
  categoryId: string,
  bp: number,
  nowMs: number,
): { tax: number; total: number } | null {
  const kelas = rentalBaseKelasOf(config, categoryId);
  if (!kelas || bp <= 0) return null;
  // The trial rate takes the place of the category's own; other categories keep theirs.
  const tax = [
    ...outlet.tax.filter(({ category_id }) => category_id !== categoryId),
    { category_id: categoryId, pajak_hiburan_bp: bp, bapenda_confirmed_at: new Date(nowMs).toISOString() },
  ];
  // Switched on for the trial, whatever the outlet has set.
  const settings = { ...outlet.settings, pajak_hiburan_collect: true };
  const outlets = config.outlets.map((each) => (each.id === outlet.id ? { ...each, settings, tax } : each));
  const local = Math.floor(nowMs / 1000) + outlet.utc_offset_min * 60;
  // Seven in the evening of the outlet's local day. At 20:00 local, 68400 s is not later than
  // 72000 s, so the start moves on to tomorrow.
  const today = local - (local % DAY_S) + EVENING_S;
  const startSec = (today > local ? today : today + DAY_S) - outlet.utc_offset_min * 60;
  const trial = { outletId: outlet.id, kelasId: kelas.id, startSec, minutes: MINUTES, member: false };
  const priced = rentalTryPrice({ ...config, outlets }, trial);
  if (!priced.ok) return null;
  const { taxes, timeTotal } = priced.result;
  return { tax: taxes.reduce((sum, { amount }) => sum + amount, 0), total: timeTotal };
}

/*
 * Puts the state of the rental into short texts for the start page: prices, units, rules of play
 * and tax. The functions are given the configuration and, where words are needed, the translator,
 * and they keep no state. `chargesUnchecked` is shared with the list of open tasks, so both judge
 * the tax in the same way.
 */
import { isPriced } from '@meradin/domain/rental/clock/priceWindow';
import type { RentalCategory, RentalConfig } from '@meradin/domain/rental/config';
import { type RentalPajakStatus, rentalPajakStatus } from '@meradin/domain/rental/setup/pajakStatus';
import type { Translate } from '../../../i18n/translate';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { percentDigits } from '../../../kit/format/percent';
import { timeSpan } from '../../../kit/format/timeSpan';

/**
 * Compares the formatted texts, so two numbers that look alike once formatted are shown as one.
 */
const range = (least: string, most: string) => (least === most ? least : `${least}–${most}`);

/**
 * The currency stands just before the lower amount; the upper one is a bare number.
 */
export const priceRange = ([least, most]: readonly [number, number]) =>
  least === most ? fmtIDR(least) : `${fmtIDR(least)}–${fmtNum(most)}`;

/** "8 unit · 35.000–70.000 per jam". */
export function unitsText(config: RentalConfig, categoryId: string, outletId: string, t: Translate): string {
  const kelas = config.kelas.filter((each) => each.category_id === categoryId);
  // A unit counts when it stands in this outlet and its class belongs to the category.
  const units = config.units.filter(
    (unit) => unit.outlet_id === outletId && kelas.some(({ id }) => id === unit.kelas_id),
  );
  if (units.length === 0) return t('rental.home.noUnits');
  // Classes without a unit in this outlet are left out, so their prices do not widen the span.
  // Holiday eves and unpriced windows do not count either.
  const prices = kelas
    .filter(({ id }) => units.some((unit) => unit.kelas_id === id))
    .flatMap(({ windows }) => windows.filter((window) => isPriced(window) && !window.is_holiday_eve))
    .map((window) => window.price_per_hour);
  const count = t('rental.home.units', { n: units.length });
  // Has to come before the span: `Math.min` of no numbers is Infinity.
  if (prices.length === 0) return count;
  const span = range(fmtNum(Math.min(...prices)), fmtNum(Math.max(...prices)));
  const perHour = t('rental.home.prices', { prices: span });
  return `${count} · ${perHour}`;
}

/** "Dibulatkan per 15 menit, minimal 1 jam". */
export function rulesText(
  { rounding_minutes, minimum_minutes }: Pick<RentalCategory, 'rounding_minutes' | 'minimum_minutes'>,
  t: Translate,
): string {
  // Steps of 0 and 1 both read as charging per minute; 15 names the step.
  const rounding =
    rounding_minutes <= 1
      ? t('rental.home.aturan.perMinute')
      : t('rental.home.aturan.rounding', { v: timeSpan(rounding_minutes, t) });
  const minimum =
    minimum_minutes === 0
      ? t('rental.home.aturan.noMinimum')
      : t('rental.home.aturan.minimum', { v: timeSpan(minimum_minutes, t) });
  return `${rounding}, ${minimum}`;
}

/** Guests pay by rates of which nobody has asked the region of this outlet yet. */
export const chargesUnchecked = (config: RentalConfig, outletId: string): boolean =>
  rentalPajakStatus(config, outletId).kind === 'unsettled' &&
  config.outlets.find(({ id }) => id === outletId)?.settings['pajak_hiburan_collect'] === true;

export function taxText(config: RentalConfig, outletId: string, t: Translate): string {
  // Collecting is settled first and shows its rates; charging at unchecked rates comes before the
  // plain "unset" text, which would otherwise hide it.
  const status: RentalPajakStatus = rentalPajakStatus(config, outletId);
  if (status.kind === 'collecting')
    return `${range(percentDigits(status.minBp), percentDigits(status.maxBp))}%`;
  if (chargesUnchecked(config, outletId)) return t('rental.home.outlet.pajakUnchecked');
  return t(
    status.kind === 'notCollecting' ? 'rental.home.outlet.pajakNone' : 'rental.home.outlet.pajakUnset',
  );
}

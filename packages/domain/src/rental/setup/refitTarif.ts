/*
 * Rebuilds the windows of a setup draft's classes when its opening hours change, writing the
 * result into the draft itself. For each class it picks an untrimmed shape, copies the current
 * prices onto it by tariff name and holiday flags, and then cuts it to the opening hours.
 */
import type { RentalPriceWindow } from '../types.ts';
import { rentalCourtWindows } from './courtSports.ts';
import { rentalFitWindows } from './fitWindows.ts';
import { openingHoursOf, type RentalSetupDraft, type RentalSetupKelas } from './setupDraft.ts';
import { rentalTemplate } from './templates.ts';
import { flatWindow, RENTAL_FLAT_WINDOW_NAME, RENTAL_LEGACY_FLAT_WINDOW_NAME } from './templateWindow.ts';

/**
 * Fits every price list to the draft's new opening hours. Each starts from its template again, as windows
 * once cut short can't tell how far they reached, and keeps the prices set so far.
 */
export function refitTarif(draft: RentalSetupDraft): void {
  for (const kelas of draft.kelas) {
    // A class that follows another is left as it is.
    if (draft.follows[kelas.key]) continue;
    const current = draft.windows[kelas.key] ?? [];
    const shape = shapeOf(draft, kelas, current);
    // Without a template there is nothing to rebuild from, so the current windows stay instead of
    // being emptied.
    if (shape.length === 0) continue;
    const priced = shape.map((window) => withPricesOf(window, current));
    draft.windows[kelas.key] = rentalFitWindows(priced, openingHoursOf(draft), draft.dayCutoffMin);
  }
}

function shapeOf(
  draft: RentalSetupDraft,
  { key, kind }: RentalSetupKelas,
  current: readonly RentalPriceWindow[],
): RentalPriceWindow[] {
  // A flat list stays flat whatever the sport or template says. The 0 gives way to the current
  // price in withPricesOf.
  if (current.some((window) => tariffOf(window) === RENTAL_FLAT_WINDOW_NAME)) return [flatWindow(0)];
  const sport = draft.kinds.find((each) => each.kind === kind)?.label?.sport;
  if (sport) return rentalCourtWindows(sport);
  return rentalTemplate(kind).kelas.find((each) => key === `${kind}:${each.key}`)?.windows ?? [];
}

function withPricesOf(window: RentalPriceWindow, current: readonly RentalPriceWindow[]): RentalPriceWindow {
  const same = current.filter(
    (each) =>
      tariffOf(each) === window.name &&
      each.is_holiday === window.is_holiday &&
      each.is_holiday_eve === window.is_holiday_eve,
  );
  // One tariff name can have several prices, so a window that shares a day goes first: for days
  // 96, a window with days 31 is passed over because 96 & 31 is 0. Failing that, the first of the
  // name serves.
  const match = same.find((each) => (each.days & window.days) !== 0) ?? same[0];
  if (!match) return window;
  const { price_per_hour, member_price_per_hour, price_manual, member_manual } = match;
  return { ...window, price_per_hour, member_price_per_hour, price_manual, member_manual };
}

function tariffOf({ name }: RentalPriceWindow): string {
  return name === RENTAL_LEGACY_FLAT_WINDOW_NAME ? RENTAL_FLAT_WINDOW_NAME : name;
}

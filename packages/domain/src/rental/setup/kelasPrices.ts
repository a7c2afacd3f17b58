import { isPriced } from '../clock/priceWindow.ts';
import type { RentalConfig, RentalKelas } from '../config.ts';
import { RentalPriceError, type RentalPriceWindow, type RentalTermsWindow } from '../types.ts';

export interface RentalKelasRules {
  id: string;
  /** Rupiah an hour that members pay less; null when member prices are typed. */
  memberOffset?: number | null;
  followsKelasId?: string | null;
  followsOffset?: number | null;
  windows: RentalKelasRulesWindow[];
}

export interface RentalKelasRulesWindow extends RentalTermsWindow {
  /** Typed by hand, so it doesn't follow. */
  priceManual?: boolean;
  memberManual?: boolean;
}

/** The classes with the prices that come from another class or from a member offset worked out. */
export function rentalResolveKelasPrices(given: readonly RentalKelasRules[]): RentalKelasRules[] {
  const all = given.map((kelas) => ({ ...kelas, windows: kelas.windows.map((window) => ({ ...window })) }));
  const byId = new Map(all.map((kelas) => [kelas.id, kelas]));
  const progress = new Map<RentalKelasRules, 'started' | 'done'>();
  for (const kelas of all) resolve(kelas);
  return all;

  function resolve(kelas: RentalKelasRules): void {
    if (progress.get(kelas) === 'done') return;
    check(!progress.has(kelas));
    progress.set(kelas, 'started');
    if (kelas.followsKelasId) {
      const leader = byId.get(kelas.followsKelasId);
      check(leader !== undefined);
      resolve(leader);
      follow(kelas, leader);
    }
    deriveMemberPrices(kelas);
    progress.set(kelas, 'done');
  }
}

function follow(kelas: RentalKelasRules, leader: RentalKelasRules): void {
  for (const window of kelas.windows) {
    if (window.kind !== 'price' || window.priceManual) continue;
    const led = leader.windows.find((each) => isSameSlot(each, window));
    if (led) window.pricePerHour = led.pricePerHour + (kelas.followsOffset ?? 0);
  }
}

function isSameSlot(a: RentalKelasRulesWindow, b: RentalKelasRulesWindow): boolean {
  return (
    a.kind === b.kind &&
    a.days === b.days &&
    a.startMin === b.startMin &&
    a.endMin === b.endMin &&
    a.isHoliday === b.isHoliday &&
    a.isHolidayEve === b.isHolidayEve
  );
}

function deriveMemberPrices({ memberOffset, windows }: RentalKelasRules): void {
  check((memberOffset ?? 0) >= 0);
  for (const window of windows) {
    if (typeof memberOffset === 'number' && window.kind === 'price' && !window.memberManual) {
      window.memberPricePerHour = window.pricePerHour - memberOffset;
    }
    check(window.pricePerHour >= 0 && (window.memberPricePerHour ?? 0) >= 0);
  }
}

function check(holds: boolean): asserts holds {
  if (!holds) throw new RentalPriceError('rental_config_invalid');
}

/** The class of a category that the others follow. */
export function rentalBaseKelasOf(
  { kelas }: Pick<RentalConfig, 'kelas'>,
  categoryId: string,
): RentalKelas | null {
  const ofCategory = kelas.filter((each) => each.category_id === categoryId);
  return ofCategory.find((each) => !each.follows_kelas_id) ?? ofCategory[0] ?? null;
}

/** A class's windows, or, when none of them has a price, those of the class it follows at its own level. */
export function pricedWindowsOf(
  { kelas: all }: Pick<RentalConfig, 'kelas'>,
  kelas: RentalKelas,
): RentalPriceWindow[] {
  if (kelas.windows.some(isPriced)) return kelas.windows;
  const leader = all.find((each) => each.id === kelas.follows_kelas_id);
  return (leader?.windows ?? []).map((window) => ({
    ...window,
    price_per_hour: window.price_per_hour + (kelas.follows_offset ?? 0),
  }));
}

/*
 * Turns a rental configuration into the price table of one category, and an amount typed into that
 * table back into a changed class. The table puts the base class first, matches the windows of the
 * classes by name and sets each amount beside the saved one. Nothing is changed in place: a typed
 * price yields a new class, which the caller has to store.
 */
import { isPriced } from '@meradin/domain/rental/clock/priceWindow';
import type { RentalConfig, RentalKelas } from '@meradin/domain/rental/config';
import { rentalBaseKelasOf } from '@meradin/domain/rental/setup/kelasPrices';
import type { RentalPriceWindow } from '@meradin/domain/rental/types';
import type { Translate } from '../../i18n/translate';
import { type PriceCell, type PriceColumn, type PriceRow, tariffsOf } from '../tariff/priceRows';
import { piecesText } from '../tariff/tariffText';

export const MEMBER = 'member';

/** The classes of a category, the one that others follow first. */
export function kelasOf(config: RentalConfig, categoryId: string): RentalKelas[] {
  const base = rentalBaseKelasOf(config, categoryId);
  // The base is left out by identity, so it is not listed twice as long as `rentalBaseKelasOf`
  // hands back the very object that stands in `config.kelas`.
  const others = config.kelas.filter((each) => each.category_id === categoryId && each !== base);
  return base ? [base, ...others] : others;
}

/** The window that a class has for a row: the same hours if it follows, else the same name. */
const windowOf = (kelas: RentalKelas | undefined, name: string): RentalPriceWindow | undefined =>
  kelas?.windows.find((window) => window.name === name && !window.is_holiday_eve && isPriced(window));

/** The price list of a category as it will be, and what is saved of it. */
export function configPrices(
  config: RentalConfig,
  saved: RentalConfig,
  categoryId: string,
  t: Translate,
  locale: string,
): { columns: PriceColumn[]; rows: PriceRow[] } {
  const classes = kelasOf(config, categoryId);
  const [base] = classes;
  if (!base) return { columns: [], rows: [] };
  // The sign of the member offset is turned round: a `member_offset` of 5_000 becomes -5_000 in
  // the column, while 0 becomes null, as for a class that follows none.
  const columns = [
    ...classes.map((kelas) => ({
      key: kelas.id,
      label: kelas.name,
      offset: kelas.follows_kelas_id ? kelas.follows_offset : null,
    })),
    { key: MEMBER, label: t('rental.price.member'), offset: base.member_offset ? -base.member_offset : null },
  ];
  const savedKelas = (id: string) => saved.kelas.find((each) => each.id === id);
  const priceCell = (kelas: RentalKelas, name: string): PriceCell => {
    const window = windowOf(kelas, name);
    return {
      amount: window?.price_per_hour ?? null,
      was: windowOf(savedKelas(kelas.id), name)?.price_per_hour,
      isOwn: !kelas.follows_kelas_id || window?.price_manual === true,
    };
  };
  const memberCell = (name: string): PriceCell => {
    const window = windowOf(base, name);
    const was = windowOf(savedKelas(base.id), name);
    // Without a member price of its own the cell shows the ordinary price, and `was` falls back in
    // the same way, so both sides stay comparable.
    return {
      amount: window?.member_price_per_hour ?? window?.price_per_hour ?? null,
      was: was?.member_price_per_hour ?? was?.price_per_hour,
      isOwn: window?.member_manual === true,
    };
  };
  // The windows of the base decide which rows exist; a name that occurs just in a following class
  // gets none.
  const rows = tariffsOf(base.windows).map(([name, windows]) => ({
    name,
    when: piecesText(windows, t, locale),
    cells: windows.some(isPriced)
      ? [...classes.map((kelas) => priceCell(kelas, name)), memberCell(name)]
      : null,
  }));
  return { columns, rows };
}

/** Types a price, or with null gives it back to what it follows from. */
export function withPrice(
  kelas: RentalKelas,
  name: string,
  field: 'price' | 'member',
  amount: number | null,
): RentalKelas {
  const [price, manual] =
    field === 'price'
      ? (['price_per_hour', 'price_manual'] as const)
      : (['member_price_per_hour', 'member_manual'] as const);
  // Null clears the manual flag but leaves the old number in the window; working out the followed
  // price is left to whoever takes the class.
  return {
    ...kelas,
    windows: kelas.windows.map((window) =>
      window.name === name
        ? { ...window, [manual]: amount !== null, ...(amount !== null && { [price]: amount }) }
        : window,
    ),
  };
}

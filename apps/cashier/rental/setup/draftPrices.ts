/*
 * Turns the draft into the price table of one kind and writes edited figures back. The kelas form
 * the columns in draft order with the member column last, and the cells of a row keep that order,
 * so a cell belongs to the column at its index. setTariffPrice and setOffset change the draft they
 * are given, so call them inside editSetup, which supplies a copy.
 */
import { isPriced } from '@meradin/domain/rental/clock/priceWindow';
import { effectiveWindows } from '@meradin/domain/rental/setup/draftKinds';
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { rentalTemplate } from '@meradin/domain/rental/setup/templates';
import type { Translate } from '../../i18n/translate';
import { type PriceColumn, type PriceRow, tariffsOf } from '../tariff/priceRows';
import { piecesText } from '../tariff/tariffText';

export const MEMBER = 'member';

/** The price list of one kind, as the setup would make it. */
export function draftPrices(
  draft: RentalSetupDraft,
  kind: string,
  t: Translate,
  locale: string,
): { columns: PriceColumn[]; rows: PriceRow[] } {
  const kelas = draft.kelas.filter((each) => each.kind === kind);
  // The first kelas decides which rows exist: a tariff name found only in another kelas gets no
  // row.
  const [base] = kelas;
  if (!base) return { columns: [], rows: [] };
  const priceOf = (key: string, name: string) =>
    effectiveWindows(draft, key).find((window) => window.name === name && isPriced(window))?.price_per_hour;
  // A kelas with prices of its own has an undefined offset. The member discount is stored as a
  // positive number and shown negated: 5000 becomes -5000.
  const columns = [
    ...kelas.map(({ key, name }) => ({ key, label: name, offset: draft.follows[key]?.offset })),
    { key: MEMBER, label: t('rental.price.member'), offset: -draft.memberOffset },
  ];
  const rows = tariffsOf(draft.windows[base.key] ?? []).map(([name, windows]) => {
    // Without a priced window in the base kelas the whole row has null cells. Otherwise the member
    // price starts from this one: with a memberOffset of 5000, 20000 becomes 15000, but 5000 stays
    // 5000.
    const price = priceOf(base.key, name);
    return {
      name,
      when: piecesText(windows, t, locale),
      cells:
        price === undefined
          ? null
          : [
              ...kelas.map(({ key }) => ({ amount: priceOf(key, name) ?? null, isOwn: !draft.follows[key] })),
              { amount: memberPrice(draft, price), isOwn: false },
            ],
    };
  });
  return { columns, rows };
}

/** A discount meant for dear tables must not make a cheap one free. */
const memberPrice = ({ memberOffset }: RentalSetupDraft, price: number) =>
  memberOffset < price ? price - memberOffset : price;

/**
 * One tariff name can span several windows, and all of them get the price. Through price_manual a
 * price of 0 also counts as given, so lacksPrice stops asking for it.
 */
export function setTariffPrice(draft: RentalSetupDraft, kelasKey: string, name: string, price: number): void {
  for (const window of draft.windows[kelasKey] ?? []) {
    if (window.name === name) Object.assign(window, { price_per_hour: price, price_manual: true });
  }
}

/**
 * A column that is neither the member column nor a follower has no offset, and the call leaves the
 * draft as it is.
 */
export function setOffset(draft: RentalSetupDraft, column: string, offset: number): void {
  const leader = draft.follows[column];
  if (column === MEMBER) draft.memberOffset = offset;
  else if (leader) leader.offset = offset;
}

/** What others of this kind usually take; nobody knows it of what has no list of its own. */
export function usualPrice(kind: string, name: string): number | undefined {
  if (kind === 'other') return undefined;
  return rentalTemplate(kind).kelas[0].windows.find((window) => window.name === name)?.price_per_hour;
}

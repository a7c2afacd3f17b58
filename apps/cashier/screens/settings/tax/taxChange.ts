/*
 * Turns one pending edit of an outlet's taxes into the patch to save, a sample bill before and
 * after it, and the words that ask for confirmation. A TaxChange goes through taxChangePatch into
 * applyTaxChange, which lays the patch over a copy of the outlet. compareBill then prices the same
 * sample on both outlets, and taxConfirmContent and padLiveLine put the outcome into words.
 * Nothing here saves anything or keeps state between calls.
 */
import { percentOf, sparingPpn } from '@meradin/domain/bill/outletCharges';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { isSalesPlatform, type SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { Outlet, OutletChange } from '@meradin/wire/outlet/outlets';
import { shopKey } from '../../../i18n/shopKey';
import type { Translate } from '../../../i18n/translate';
import { percentOfBp } from '../../../kit/format/percent';
import { outletForOrderType } from '../../../order/outletCharges';
import { PLATFORM_NAME } from '../../../order/salesPlatform';
import { SAMPLE_PRICE, sampleTotals } from './sampleTotals';

/**
 * The keys double as field names of the outlet: a rate is read from outlet[field] and patched
 * under the same key. An entry added here widens RateField, and with it what a TaxChange may edit.
 */
export const RATE_NAME_KEYS = {
  ppn_rate: 'settings.tax.ppn',
  pb1_rate: 'settings.tax.pb1',
  default_service_charge_pct: 'settings.tax.service',
  ppn_bm_rate: 'settings.tax.ppnbm.short',
} as const;
export type RateField = keyof typeof RATE_NAME_KEYS;

export const ORDER_TYPE_KEYS = {
  dine_in: 'settings.tax.byType.dineIn',
  takeaway: 'settings.tax.byType.takeaway',
  delivery: 'settings.tax.byType.delivery',
} as const;
/** Orders of a delivery platform have charges of their own. */
export type TaxedOrderType = keyof typeof ORDER_TYPE_KEYS | SalesPlatform;

/**
 * Platforms are sorted out first, since ORDER_TYPE_KEYS has no entry for them; their names aren't
 * translated.
 */
export const orderTypeName = (t: Translate, type: TaxedOrderType): string =>
  isSalesPlatform(type) ? PLATFORM_NAME[type] : t(ORDER_TYPE_KEYS[type]);

/** What may be charged on some types of orders and not on others. */
export const CHARGES = {
  pb1: { rate: 'pb1_rate', off: 'pb1_off_order_types', platforms: 'pb1_off_platforms' },
  service: {
    rate: 'default_service_charge_pct',
    off: 'service_off_order_types',
    platforms: 'service_on_platforms',
  },
} as const satisfies Record<string, { rate: RateField; off: keyof Outlet; platforms: keyof Outlet }>;
export type Charge = keyof typeof CHARGES;

/** Where an outlet says whether an order bears a charge, and whether such a list names those that do. */
const listOf = (charge: Charge, type: TaxedOrderType) =>
  isSalesPlatform(type)
    ? { field: CHARGES[charge].platforms, namesCharged: charge === 'service' }
    : { field: CHARGES[charge].off, namesCharged: false };

/**
 * Works for both sorts of list, since being named must equal what a name means there. With
 * pb1_off_order_types ['takeaway'], takeaway gives true === false and isn't charged, while dine_in
 * gives false === false and is. A list that is absent counts as empty: the charge then applies,
 * except for service on a platform, which has to be named.
 */
export function isChargedOn(outlet: Outlet, charge: Charge, type: TaxedOrderType): boolean {
  const { field, namesCharged } = listOf(charge, type);
  return (outlet[field] ?? []).includes(type) === namesCharged;
}

/** One change of an outlet's taxes, before it is saved. */
export type TaxChange =
  | { kind: 'rate'; field: RateField; to: number }
  | { kind: 'ppnService'; on: boolean }
  | { kind: 'type'; charge: Charge; orderType: TaxedOrderType; on: boolean };

/**
 * Rates are kept to hundredths of a percent: 7.126 becomes 712.6, then 713, then 7.13.
 */
const twoDecimals = (percent: number) => Math.round(percent * 100) / 100;
export const pctLabel = (percent: number) => percentOfBp(Math.round(percent * 100));

/**
 * Holds just the field that the change touches, so that other settings aren't sent along with it.
 */
export function taxChangePatch(outlet: Outlet, change: TaxChange): OutletChange & Partial<Outlet> {
  // Rates go out as text, so 10 is sent as "10".
  if (change.kind === 'rate') return { [change.field]: String(twoDecimals(change.to)) };
  if (change.kind === 'ppnService') return { ppn_on_service_charge: change.on };
  const { charge, orderType, on } = change;
  const { field, namesCharged } = listOf(charge, orderType);
  // The type is taken out first in either case, so switching on what is already on can't list it
  // twice.
  const others = (outlet[field] ?? []).filter((type) => type !== orderType);
  // Switching service on for a platform adds it to the list (true === true); switching pb1 on for
  // takeaway takes it off the list (true === false). The sort works on the fresh array, not on the
  // outlet's own.
  return { [field]: on === namesCharged ? [...others, orderType].sort() : others };
}

export function applyTaxChange(outlet: Outlet, change: TaxChange): Outlet {
  const next = { ...outlet, ...taxChangePatch(outlet, change) };
  // Needs the outlet from before as well as after, and is laid on last so that its fields win over
  // the patch. taxConfirmContent reads pb1_spares_ppn from this result.
  return { ...next, ...sparingPpn(outlet, next) };
}

export interface BillRow {
  label: string;
  now: number;
  next: number;
}

/** The sample bill before and after: its rows, then its totals. */
export function compareBill(t: Translate, outlet: Outlet, change: TaxChange) {
  // Only a change of kind 'type' names a type of order; the others are shown on a dine-in bill.
  const type: TaxedOrderType = change.kind === 'type' ? change.orderType : 'dine_in';
  const now = sampleTotals(outletForOrderType(outlet, type));
  // The change is applied before the outlet is narrowed to the type of order; the other way round,
  // a charge switched on or off for that type would be missed.
  const next = sampleTotals(outletForOrderType(applyTaxChange(outlet, change), type));
  const tax = (label: string, code: string): BillRow => ({
    label,
    now: now.taxByCode.get(code) ?? 0,
    next: next.taxByCode.get(code) ?? 0,
  });
  const charges: BillRow[] = [
    tax(t('settings.tax.ppn'), 'PPN'),
    tax(t('settings.tax.pb1'), 'PB1'),
    tax(t('settings.tax.ppnbm.short'), 'PPN_BM'),
    { label: t('settings.tax.service'), now: now.serviceCharge, next: next.serviceCharge },
    { label: t('totals.rounding'), now: now.totalRounded - now.total, next: next.totalRounded - next.total },
  ];
  // A row is dropped only if it is zero on both sides, so a tax that goes from 1,000 to 0 still
  // shows what disappears. Rounding can be negative: a total of 10,340 rounded to 10,300 gives
  // -40.
  return {
    type,
    rows: [
      { label: t('totals.subtotal'), now: now.subtotal, next: next.subtotal },
      ...charges.filter((row) => row.now !== 0 || row.next !== 0),
    ],
    totalNow: now.totalRounded,
    totalNext: next.totalRounded,
  };
}

/** What people should know before they save the change: the question, the button's words, the remarks. */
export function taxConfirmContent(t: Translate, outlet: Outlet, change: TaxChange) {
  const { title, cta } = words(t, outlet, change);
  const { totalNow, totalNext } = compareBill(t, outlet, change);
  const price = formatIDR(SAMPLE_PRICE);
  const [now, next] = [formatIDR(totalNow), formatIDR(totalNext)];
  // A service charge is no tax to report, so these changes go without the remark on reporting.
  const isService =
    (change.kind === 'rate' && change.field === 'default_service_charge_pct') ||
    (change.kind === 'type' && change.charge === 'service');
  const isPb1 =
    (change.kind === 'rate' && change.field === 'pb1_rate') ||
    (change.kind === 'type' && change.charge === 'pb1');
  // True only when this very change brings the flag about; an outlet that had it before gets the
  // usual comparison of totals.
  const isEither = !outlet.pb1_spares_ppn && applyTaxChange(outlet, change).pb1_spares_ppn;
  return {
    title,
    cta,
    remarks: [
      isEither
        ? t('taxEdit.confirm.eitherTax')
        : totalNow === totalNext
          ? t(shopKey(outlet.vertical, 'taxEdit.confirm.sameTotal'), { price, total: now })
          : t(shopKey(outlet.vertical, 'taxEdit.confirm.newTotal'), { price, now, next }),
      ...(isService ? [] : [t(isPb1 ? 'taxEdit.confirm.reportPb1' : 'taxEdit.confirm.reportTax')]),
      t('taxEdit.confirm.paidUnchanged'),
      // Shops have none.
      ...(outlet.vertical === 'retail' ? [] : [t('taxEdit.confirm.openBills')]),
      t('taxEdit.confirm.offline'),
    ],
  };
}

/**
 * The keys are put together from `which`, so each variant needs both a Title and a Cta among the
 * translations.
 */
function words(t: Translate, outlet: Outlet, change: TaxChange): { title: string; cta: string } {
  if (change.kind === 'ppnService') {
    const which = change.on ? 'ppnSvcOn' : 'ppnSvcOff';
    return { title: t(`taxEdit.confirm.${which}Title`), cta: t(`taxEdit.confirm.${which}Cta`) };
  }
  if (change.kind === 'type') {
    // A charge goes by the name of its rate: pb1 leads to pb1_rate, and that to
    // 'settings.tax.pb1'.
    const name = t(RATE_NAME_KEYS[CHARGES[change.charge].rate]);
    const about = { name, type: orderTypeName(t, change.orderType) };
    const which = change.on ? 'typeOn' : 'typeOff';
    return { title: t(`taxEdit.confirm.${which}Title`, about), cta: t(`taxEdit.confirm.${which}Cta`, about) };
  }
  const name = t(RATE_NAME_KEYS[change.field]);
  const about = { name, from: pctLabel(percentOf(outlet[change.field])), to: pctLabel(change.to) };
  // Judged after rounding, as the patch is: 0.004 would be saved as "0", so the question is about
  // switching the rate off.
  const which = twoDecimals(change.to) === 0 ? 'rateOff' : 'rate';
  return { title: t(`taxEdit.confirm.${which}Title`, about), cta: t(`taxEdit.confirm.${which}Cta`, about) };
}

/** Follows what is typed on the pad: the sample bill now and with the new rate. */
export function padLiveLine(t: Translate, outlet: Outlet, field: RateField, typed: number | null) {
  // Nothing typed is not the same as a typed 0, which is compared like any other rate.
  if (typed === null) return null;
  // The saved rate would only compare a bill with itself, so the line asks for a new one instead.
  if (typed === percentOf(outlet[field])) return t('taxEdit.pad.typeNew', { pct: pctLabel(typed) });
  const { totalNow, totalNext } = compareBill(t, outlet, { kind: 'rate', field, to: typed });
  const price = formatIDR(SAMPLE_PRICE);
  const now = formatIDR(totalNow);
  return totalNow === totalNext
    ? t(shopKey(outlet.vertical, 'taxEdit.confirm.sameTotal'), { price, total: now })
    : t(shopKey(outlet.vertical, 'taxEdit.pad.live'), { price, now, next: formatIDR(totalNext) });
}

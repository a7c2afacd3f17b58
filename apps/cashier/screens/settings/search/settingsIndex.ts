import { percentOf } from '@meradin/domain/bill/outletCharges';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { ZONE_NAMES } from '@meradin/domain/outlet/timeZone';
import { readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import type { Outlet, Vertical } from '@meradin/wire/outlet/outlets';
import { outletPayMode } from '../../../cart/payMode';
import { clockHm } from '../../../kit/format/clock';
import { zoneOf } from '../../../kit/settings/ZoneRow';
import { offeredPlatforms, PLATFORM_NAME } from '../../../order/salesPlatform';
import { APP_VERSION } from '../../../shell/update/appVersion';
import { pctLabel, type RateField } from '../tax/taxChange';
import type { SettingFacts } from './useSettingFacts';

export interface IndexedSetting {
  /** Of the panel that holds it. */
  panel: string;
  /** Of its row. */
  labelKey: string;
  /** Where it stands now, if not in a row of its own. */
  rowKey?: (outlet: Outlet) => string;
  verticals?: readonly Vertical[];
  /** Only the owner has this row. */
  isOfOwner?: true;
  /** How it is set; "" for a text that is empty, undefined where nobody could say it in a few words. */
  value?: (facts: SettingFacts) => string | undefined;
}

const onOff =
  (isOn: (facts: SettingFacts) => boolean | undefined) =>
  (facts: SettingFacts): string =>
    facts.t(isOn(facts) ? 'settings.value.on' : 'settings.value.off');

const rate = (labelKey: string, field: RateField, ...verticals: Vertical[]): IndexedSetting => ({
  panel: 'tax',
  labelKey,
  rowKey: (outlet) => (percentOf(outlet[field]) > 0 ? labelKey : 'settings.tax.others'),
  verticals,
  value: ({ t, outlet }) =>
    percentOf(outlet[field]) > 0 ? pctLabel(percentOf(outlet[field])) : t('settings.value.off'),
});

export const hoursOf = ({ t, outlet, locale }: SettingFacts): string => {
  const { opens_at: from, closes_at: to } = outlet;
  if (!from || !to || from === to) return t('outletSettings.allDay');
  const clock = (time: string) => clockHm(Number(time.slice(0, 2)), Number(time.slice(3, 5)), locale);
  return `${clock(from)}–${clock(to)}`;
};

export const roundingOf = ({ t, outlet }: SettingFacts): string =>
  t(`settings.tax.rounding.${outlet.rounding_strategy ?? 'none'}`);

const cafe: readonly Vertical[] = ['fnb'];

/** The single settings that can be found by name, panel by panel. Each shows how it is set now. */
export const settingsIndex: readonly IndexedSetting[] = [
  rate('settings.tax.pb1', 'pb1_rate', 'fnb'),
  rate('settings.tax.service', 'default_service_charge_pct', 'fnb', 'service'),
  rate('settings.tax.ppn', 'ppn_rate', 'fnb', 'retail', 'service'),
  rate('settings.tax.ppnbm.short', 'ppn_bm_rate', 'fnb', 'retail', 'service'),
  { panel: 'tax', labelKey: 'settings.tax.rounding', value: roundingOf },

  { panel: 'rental', labelKey: 'hiburan.panel', verticals: cafe },

  { panel: 'outlet', labelKey: 'outletSettings.business', value: ({ tenant }) => tenant?.display_name },
  { panel: 'outlet', labelKey: 'outletSettings.name', value: ({ outlet }) => outlet.name },
  { panel: 'outlet', labelKey: 'outletSettings.phone', value: ({ outlet }) => outlet.phone ?? '' },
  { panel: 'outlet', labelKey: 'outletSettings.address', value: ({ outlet }) => outlet.address_line1 ?? '' },
  {
    panel: 'outlet',
    labelKey: 'outletSettings.legalName',
    isOfOwner: true,
    value: ({ official }) => official.legal_name,
  },
  {
    panel: 'outlet',
    labelKey: 'outletSettings.npwp',
    isOfOwner: true,
    value: ({ official }) => official.npwp,
  },
  { panel: 'outlet', labelKey: 'outletSettings.hours', value: hoursOf },
  { panel: 'outlet', labelKey: 'outletSettings.zone', value: ({ outlet }) => ZONE_NAMES[zoneOf(outlet)] },
  {
    panel: 'outlet',
    labelKey: 'countBlind.label',
    value: onOff(({ outlet }) => outlet.stock_count_blind),
  },

  { panel: 'receipt', labelKey: 'receiptSettings.title', value: ({ receipt }) => receipt.titleLine },
  { panel: 'receipt', labelKey: 'receiptSettings.footer', value: ({ receipt }) => receipt.footerThankYou },
  {
    panel: 'receipt',
    labelKey: 'receiptSettings.cashier',
    value: onOff(({ receipt }) => receipt.showCashierName),
  },
  {
    panel: 'receipt',
    labelKey: 'receiptSettings.table',
    verticals: cafe,
    value: onOff(({ receipt }) => receipt.showTableNumber),
  },
  {
    panel: 'receipt',
    labelKey: 'receiptPaper.halal',
    verticals: cafe,
    value: onOff(({ receipt }) => receipt.showHalalBadge),
  },
  { panel: 'receipt', labelKey: 'receiptSettings.langs', verticals: cafe },

  {
    panel: 'payments',
    labelKey: 'settings.payments.cashless',
    value: onOff(({ outlet }) => outlet.cash_drawer_mode === 'none'),
  },
  { panel: 'payments', labelKey: 'settings.payments.custom.title' },
  { panel: 'memberMoney', labelKey: 'saldo.title' },
  { panel: 'memberMoney', labelKey: 'points.title' },
  { panel: 'memberMoney', labelKey: 'pointLevels.title' },
  { panel: 'memberMoney', labelKey: 'memberMoney.debt' },

  {
    panel: 'ordering',
    labelKey: 'ordering.payMode',
    value: ({ t, outlet }) =>
      t(outletPayMode(outlet) === 'pay_first' ? 'ordering.payFirst' : 'ordering.orderFirst'),
  },
  { panel: 'ordering', labelKey: 'ordering.tableFirst', value: onOff(({ outlet }) => outlet.table_first) },
  {
    panel: 'ordering',
    labelKey: 'fitur.mod.jual_melebihi_stok.title',
    value: onOff(({ outlet }) => oversellAllowed(outlet)),
  },
  {
    panel: 'ordering',
    labelKey: 'ordering.platforms',
    value: ({ t, outlet }) =>
      offeredPlatforms(outlet.sales_platforms)
        .map((platform) => PLATFORM_NAME[platform])
        .join(', ') || t('settings.value.off'),
  },
  { panel: 'ordering', labelKey: 'ordering.ticket' },
  { panel: 'ordering', labelKey: 'ordering.types' },
  { panel: 'kds', labelKey: 'kdsSettings.uses', value: onOff(({ outlet }) => outlet.uses_kds) },
  { panel: 'guest', labelKey: 'menuPop.book.title' },

  {
    panel: 'discount',
    labelKey: 'discountLimit.title',
    value({ t, tenant }) {
      const limit = readDiscountLimit(tenant);
      return typeof limit === 'number' ? `${limit}%` : t(`discountLimit.${limit ?? 'none'}`);
    },
  },
  {
    panel: 'shift',
    labelKey: 'shiftSettings.blind',
    value: onOff(({ outlet }) => outlet.cash_count_blind !== false),
  },
  {
    panel: 'shift',
    labelKey: 'shiftSettings.manager',
    value: ({ t, outlet: { variance_threshold_minor: limit } }) =>
      limit === undefined ? t('settings.value.off') : formatIDR(limit),
  },
  {
    panel: 'shift',
    labelKey: 'shiftSettings.petty',
    value: ({ t, outlet: { pay_out_pin_threshold_minor: limit } }) =>
      limit ? formatIDR(limit) : t('settings.value.off'),
  },
  { panel: 'booking', labelKey: 'booking.set.hours' },
  { panel: 'booking', labelKey: 'booking.set.dp_mode' },
  { panel: 'booking', labelKey: 'booking.set.free_cancel_hours' },
  { panel: 'booking', labelKey: 'booking.set.reminder_hours_before' },
  { panel: 'titipan', labelKey: 'dropoff.set.nota_prefix' },
  { panel: 'titipan', labelKey: 'dropoff.set.dp_default_kind' },
  { panel: 'titipan', labelKey: 'dropoff.set.min_deposit_bp' },
  { panel: 'titipan', labelKey: 'dropoff.set.cancel_fee_kind' },
  { panel: 'titipan', labelKey: 'dropoff.set.reminder_days' },
  { panel: 'titipan', labelKey: 'dropoff.set.unclaimed_note' },
  { panel: 'preorder', labelKey: 'preorderTerms.nota_prefix' },
  { panel: 'preorder', labelKey: 'preorderTerms.dp_default_kind' },
  { panel: 'preorder', labelKey: 'preorderTerms.min_deposit_bp' },
  { panel: 'preorder', labelKey: 'preorderTerms.cancel_fee_kind' },
  { panel: 'account', labelKey: 'account.pin' },
  { panel: 'printer', labelKey: 'printerSettings.paper.drawer' },
  { panel: 'printer', labelKey: 'receiptPaper.compact' },
  { panel: 'printer', labelKey: 'printerSettings.paper.lang' },
  { panel: 'tiles', labelKey: 'device.colours' },
  { panel: 'tiles', labelKey: 'device.language' },
  { panel: 'tiles', labelKey: 'device.lit' },
  { panel: 'tiles', labelKey: 'device.notices' },
  { panel: 'help', labelKey: 'help.version', value: () => APP_VERSION },
  { panel: 'help', labelKey: 'help.approvals' },
  { panel: 'help', labelKey: 'feedback.title' },
  { panel: 'tiles', labelKey: 'tiles.columns' },
  { panel: 'tiles', labelKey: 'tiles.photos' },
  { panel: 'tiles', labelKey: 'tiles.sort' },
  { panel: 'tiles', labelKey: 'tiles.hideSoldOut' },
];

/** How a whole panel stands now, where a few words can say it. */
export const panelStates: Partial<Record<string, (facts: SettingFacts) => string>> = {
  outlet: (facts) => `${facts.outlet.name} · ${hoursOf(facts)}`,
  payments: ({ methods }) => methods.slice(0, 4).join(', '),
  tax({ t, outlet }) {
    const charged = (
      [
        ['settings.tax.pb1', 'pb1_rate'],
        ['settings.tax.ppn', 'ppn_rate'],
        ['settings.tax.service', 'default_service_charge_pct'],
      ] as const
    ).filter(([, field]) => percentOf(outlet[field]) > 0);
    return charged.map(([key, field]) => `${t(key)} ${pctLabel(percentOf(outlet[field]))}`).join(' · ');
  },
};

/*
 * Turns sold items into ranked rows, each with its quantity left after refunds and the money it
 * brought in. The order of the input is kept, so ranking is up to the caller. An item without an
 * id gets a key made from its position.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { ItemSales } from '@meradin/wire/reports/salesReports';
import type { Translate } from '../../i18n/translate';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import type { RankedRow } from '../cards/RankedRows';

/**
 * The sign is put in front of the formatted amount: -5000 becomes a minus followed by the text for
 * 5000.
 */
export const money = (amount: number) => (amount < 0 ? `−${fmtIDR(-amount)}` : fmtIDR(amount));

/** How many of each, and what they brought in. */
export const bestSellers = (items: readonly ItemSales[], t: Translate, locale: string): RankedRow[] =>
  items.map((item, index) => ({
    key: item.item_id || `x${index}`,
    name: pickLocalized(item.name_localized, locale, item.name_id) || t('ops.reports.items.unnamed'),
    more:
      item.refunded_qty > 0
        ? t('ops.reports.topItems.refundedTpl', {
            amount: money(item.net_minor),
            back: fmtCount(item.refunded_qty),
          })
        : money(item.net_minor),
    text: fmtCount(item.qty_sold - item.refunded_qty),
    value: item.qty_sold - item.refunded_qty,
  }));

/*
 * Puts the figures of a pick view into words, so that slip and page can't differ in what they say.
 * Texts about the whole list are ready strings, while those about a line or an order are functions
 * the papers call as they go. Whatever doesn't apply comes back as an empty string, which both
 * papers leave out.
 */
import type { HeldPickOrder, PickEntry, PickList } from '@meradin/wire/marketplace/marketplaceOrders';
import type { Translate } from '../../i18n/translate';
import { dataTime } from '../../kit/format/days';
import { shipByText, shortNo } from '../deadlines';
import type { PickView, ShelfLine } from './pickView';

export interface PickPaper {
  view: PickView;
  outletName: PickList['outlet_name'];
  /** When it is printed, by the server's clock. */
  now: number;
  t: Translate;
  /**
   * Used for dates and times; the words come from t.
   */
  locale: string;
}

/** What both papers say: the till's slip and the page of a browser. */
export function pickTexts({ view, outletName, now, t, locale }: PickPaper) {
  // One unlinked order is enough to change the heading over all held ones.
  const isUnlinked = view.held.some(({ pack_badge }) => pack_badge === 'belum_terhubung');
  return {
    title: t('mkord.pick.sheetTitle', { outlet: outletName }),
    printedAt: t('mkord.pick.printedAt', { at: dataTime(now, locale) }),
    totals: t('mkord.pick.totals', { orders: view.orders, kinds: view.kinds, pcs: view.pieces }),
    warnings: [
      view.cancelled > 0 && t('mkord.pick.dontTake', { n: view.cancelled }),
      view.late > 0 && t('mkord.pick.lateCount', { n: view.late }),
    ].filter((text) => text !== false),
    empty: view.shelves.length + view.held.length === 0 ? t('mkord.pick.empty') : '',
    heldTitle: t(isUnlinked ? 'mkord.pick.heldTitleUnlinked' : 'mkord.pick.heldTitle'),
    // The shelf without a place carries an empty string, hence || and not ??.
    shelf: (location: string) => location || t('mkord.pick.noLocation'),
    about: ({ sku, pick_serial }: ShelfLine) =>
      sku ? [sku, pick_serial && t('mkord.pick.serial')].filter(Boolean).join(' · ') : '',
    // Null means there is no recorded figure to compare, which differs from a recorded 0. With 4
    // needed, 3 gives the text and 4 gives none.
    short: ({ recorded, units }: ShelfLine) =>
      recorded !== null && recorded < units ? t('mkord.pick.short', { need: units, recorded }) : '',
    cancel: ({ external_order_no, units }: PickEntry) =>
      t('mkord.pick.cancelUnder', { no: shortNo(external_order_no), n: units }),
    // Missing parts drop out together with their dots, so an order without a deadline doesn't
    // leave a gap between two separators.
    order: (entry: PickEntry | HeldPickOrder) =>
      [
        `${entry.late ? `${t('mkord.pick.late')} ` : ''}#${shortNo(entry.external_order_no)} x${entry.units}`,
        entry.shop_name,
        entry.ship_by_at && t('mkord.pick.before', { at: shipByText(entry.ship_by_at, now, t, locale) }),
        entry.old && t('mkord.pick.old'),
      ]
        .filter(Boolean)
        .join(' · '),
    note: ({ buyer_note }: PickEntry) => (buyer_note ? `${t('mkord.note.label')} "${buyer_note}"` : ''),
  };
}

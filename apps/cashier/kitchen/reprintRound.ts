import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { Names } from '@meradin/wire/catalog/items';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { type AppLang, langToLocale } from '../i18n/lang';
import { variantFromSnapshot } from '../i18n/localizedNames';
import { countedOption } from '../order/countedOption';
import { type RouteOptions, routeKitchenTickets } from './routeKitchenTickets';
import type { KitchenCategory, KitchenRound, KitchenTicketLine, KitchenTicketOrder } from './ticket';

/** A line as the server gives it to the kitchen. */
export interface DisplayLine {
  name: string;
  /** As on the menu. */
  name_localized?: Names;
  /** Decimal text. */
  quantity: string;
  weight_unit_label?: string;
  variant_name_localized?: string;
  modifiers?: string[];
  modifier_lines?: KitchenTicketRow['modifier_lines'];
  note?: string;
  allergy?: boolean;
  kitchen_station?: string;
  parent_bundle_name?: string;
  parent_bundle_localized?: Names;
  parent_order_item_id?: string | null;
  /** "" for none; missing from servers that don't tell. */
  category_id?: string;
  category_name_localized?: Names;
  category_order?: number;
  /** Of a cancelled dish: how many still have to be made. */
  remaining?: number;
}

export interface DisplayRound {
  orderId: string;
  orderNumber: string;
  openedAt: string;
  fulfillmentType?: FulfillmentType;
  customerName?: string;
  wantedAt?: string;
  lines: readonly DisplayLine[];
}

type TicketTerms = Pick<KitchenRound, 'tableLabel' | 'copyLabel' | 'ticketOrder' | 'lang'>;
interface ReprintOptions extends RouteOptions, TicketTerms {}

/** A round of the server as the kitchen's tickets have it. */
export const ticketRoundOf = ({ lines, ...round }: DisplayRound, terms: TicketTerms): KitchenRound => ({
  ...round,
  ...terms,
  cashier: '',
  lines: lines.map((line) => displayTicketLine(inWordsOf(line, terms.lang), terms.lang)),
});

/** Prints what a kitchen's display shows once more, for a ticket that got lost or wet. */
export function reprintRound(round: DisplayRound, options: ReprintOptions) {
  const { tableLabel, copyLabel, ticketOrder, lang, ...route } = options;
  return routeKitchenTickets(ticketRoundOf(round, { tableLabel, copyLabel, ticketOrder, lang }), route);
}

/**
 * The dish, its package and its options as the menu has them in this language: on the line they stand in those of the
 * server and of whoever took the order.
 */
export function inWordsOf<Line extends DisplayLine>(line: Line, lang: AppLang): Line {
  const locale = langToLocale(lang);
  const said = (names: Names | undefined) => names?.[locale]?.trim();
  const options = line.modifier_lines?.map(({ group, name, ...option }) => {
    const own = said(option.name_localized);
    return {
      ...option,
      group: said(option.group_localized) || group,
      name: own ? countedOption(own, option.times) : name,
    };
  });
  return {
    ...line,
    name: said(line.name_localized) || line.name,
    ...(line.parent_bundle_name && {
      parent_bundle_name: said(line.parent_bundle_localized) || line.parent_bundle_name,
    }),
    ...(options && { modifier_lines: options, modifiers: options.map(({ name }) => name) }),
  };
}

const displayTicketLine = (line: DisplayLine, lang: AppLang): KitchenTicketLine => ({
  name: line.name,
  variant: variantFromSnapshot(line.variant_name_localized, lang) ?? undefined,
  qty: ticketQty(line.quantity),
  qtyUnitLabel: line.weight_unit_label,
  modifiers: line.modifiers ?? [],
  note: line.note ?? '',
  allergy: line.allergy || undefined,
  station: line.kitchen_station,
  category: serverLineCategory(line, langToLocale(lang)),
  bundleParentName: line.parent_bundle_name,
  bundleKey: (line.parent_bundle_name && line.parent_order_item_id) || undefined,
  remainingQty: line.remaining,
});

/** What can't be read is still a dish that somebody ordered. */
export function ticketQty(quantity: string): number {
  const read = Number(quantity);
  return Number.isFinite(read) && read > 0 ? read : 1;
}

export const parseKitchenTicketOrder = (order: string | null | undefined): KitchenTicketOrder =>
  order === 'category' ? order : 'entry';

export function serverLineCategory(line: DisplayLine, locale: string): KitchenCategory | null | undefined {
  const { category_id: id, category_name_localized: names, category_order: order = 0 } = line;
  if (id === undefined) return undefined;
  return id ? { id, name: pickLocalized(names, locale, ''), order, sortName: names?.['id-ID'] } : null;
}

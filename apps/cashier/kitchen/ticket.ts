import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { Names } from '@meradin/wire/catalog/items';
import type { AppLang } from '../i18n/lang';

export interface KitchenCategory {
  id: string;
  name: string;
  order: number;
  /** In Indonesian, so that tickets in every language have one order. */
  sortName?: string;
}

export interface KitchenTicketLine {
  name: string;
  variant?: string;
  qty: number;
  /** Of an item sold by weight. */
  qtyUnitLabel?: string;
  modifiers: readonly string[];
  note: string;
  allergy?: boolean;
  nameLocalized?: Names;
  /** Missing for the main kitchen. */
  station?: string;
  /** Null for none; missing when no catalog was at hand. */
  category?: KitchenCategory | null;
  bundleParentName?: string;
  /** Tells two packages of the same name apart. */
  bundleKey?: string;
  /** On a cancel slip: what the kitchen still has to make. */
  remainingQty?: number;
}

export type KitchenTicketOrder = 'entry' | 'category';

/** What a kitchen has to make, or not to make any more. */
export interface KitchenRound {
  orderId: string;
  orderNumber: string;
  /** "MEJA 4", how the guest is served, or "—". */
  tableLabel: string;
  openedAt: string;
  cashier: string;
  lines: readonly KitchenTicketLine[];
  lang: AppLang;
  ticketOrder?: KitchenTicketOrder;
  fulfillmentType?: FulfillmentType;
  customerName?: string;
  /** The hour at which it is fetched, where somebody has chosen one. */
  wantedAt?: string;
  /** Marks the tickets of a round that was printed before. */
  copyLabel?: string;
  /** Locales in which dishes are named as well. */
  secondaryNameLangs?: readonly string[];
  cancel?: { reason?: string; by?: string; at: string };
  /** Its guests sit elsewhere now: the codes of both tables. Its dishes stay what they are. */
  moved?: { from: string; to: string };
}

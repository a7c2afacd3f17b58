import type { BillLine } from '@meradin/wire/bills';
import type { CloseOrder } from '@meradin/wire/orderPayments';
import type { ActiveOrder, NewOrder } from '@meradin/wire/orders';

/** An open bill, as this till sees it: with what it has done and the server doesn't know yet. */
export type ActiveTab = ActiveOrder;

export interface RoundOptions {
  /** False for a bill or lines that print nothing in the kitchen. */
  kitchenRound?: boolean;
  kitchenPrintMode?: 'cashier' | 'kitchen_device';
  tableCode?: string;
  /** Prints the round here when the server has answered and says that this till does it. */
  printKitchenTicketOnline?: boolean;
  authoredOffline?: boolean;
}

export interface OpenedTab {
  /** Local ("tab-local-…") while it waits in the queue. */
  order_id: string;
  order_number: string;
  /** Missing while it waits. */
  line_ids?: string[];
}

export type AppendedLines = { queued: true; outboxKey: string } | { queued?: undefined; lineIds?: string[] };

export interface ClosedTab {
  order_id: string;
  order_number: string;
  grand_total: number;
  /** Still in the queue. */
  pending?: boolean;
  hand_back_method?: string;
}

const unbuilt = () => Promise.reject(new Error('tabs: open bills are not built yet'));

/** Rejects only when the server refuses it. */
export const openTab = (_body: NewOrder, _options?: RoundOptions): Promise<OpenedTab> => unbuilt();

export const appendOrderLines = (
  _orderId: string,
  _lines: BillLine[],
  _options?: RoundOptions & { orderNumber?: string; customerName?: string; fulfillmentType?: string },
): Promise<AppendedLines> => unbuilt();

export const closeAndPayTab = (
  _orderId: string,
  _body: CloseOrder,
  _options?: { authoredOffline?: boolean; paidTableId?: string },
): Promise<ClosedTab> => unbuilt();

/** Null until the outlet's list was read once. */
export const useActiveTabs = (_outletId: string | undefined): readonly ActiveTab[] | null => null;

/*
 * Describes the writes a till can make on bills, and how each is turned into a request to the
 * server. The interface says what an entry of each kind carries; the table with the same keys
 * builds path and body from it. Fields under "late" are kept apart from the body, among them the
 * mark that a write was queued. Two helpers add what concerns the kitchen: who prints the round,
 * and the number on the paper. The client event id goes along in most bodies, so that a write can
 * be recognised again.
 */
import type { BillLine, Delivery, ShownByPlatform } from '@meradin/wire/bills/bills';
import type { ClearedCart } from '@meradin/wire/bills/clearedCarts';
import type {
  AbsorbOrder,
  ActiveOrder,
  AttachCustomer,
  MoveTable,
  NewOrder,
  SetGuestCount,
} from '@meradin/wire/bills/orders';
import type { Reductions, SetReductions } from '@meradin/wire/bills/reductions';
import type { NewSale } from '@meradin/wire/bills/sales';
import type { AheadOnBill } from '../booking/writes';
import { hasSaldoLeg } from '../customers/saldoLeg';
import { byWhom, type WriteKinds } from '../outbox/queue/kind';
import { type KitchenTicket, slots } from '../outbox/slots';
import { numberOnReceipt, numberOnTicket, papersWaiting } from './ownNumber';

type KitchenPrintClientMode = 'cashier' | 'kitchen_device';

/** How this till shows what was taken off a bill, until the server's own list does. */
export type ShownReductions = Pick<ActiveOrder, 'declared_promotions' | 'discount_approval'>;

/**
 * Shared by opening a tab and adding lines; printedBy turns it into the fields the server gets.
 */
interface KitchenRound {
  /** False for what prints nothing in the kitchen. */
  kitchenRound?: false;
  /**
   * Sent when true and left out otherwise, never sent as false.
   */
  byGuests?: boolean;
  ticket?: KitchenTicket;
  /**
   * Counts as 'cashier' when missing.
   */
  kitchenPrintClientMode?: KitchenPrintClientMode;
}

/**
 * The fields particular to each kind. What entries have in common, such as clientEventId and
 * enqueuedAt, isn't listed here though the requests below read it.
 */
export interface BillWrites {
  sale: {
    body: NewSale;
    customerPromise?: 'member' | 'paket';
    /** Where the kitchen brings it. */
    tableCode?: string;
  };
  openTab: KitchenRound & {
    body: NewOrder;
    localOrderId: string;
    localOrderNumber: string;
    /** Of the reductions in the body. */
    shown?: ShownReductions;
    ahead?: AheadOnBill[];
    tableCode?: string;
  };
  addLines: KitchenRound & { localOrderId: string; lines: BillLine[] };
  setTabGuestCount: { orderId: string; guestCount: number };
  setTabReductions: { orderId: string; body: Reductions; shown: ShownReductions };
  attachTabCustomer: {
    orderId: string;
    customerId: string | null;
    customerName?: string | null;
    delivery?: Delivery;
    shownByPlatform?: ShownByPlatform;
  };
  /**
   * The table's code and the former table stay on the till; the request carries the new table's id
   * alone. The code lets the open bill show the new table before the server's list does.
   */
  moveTable: { localOrderId: string; newTableId: string; newTableCode?: string; fromTableId?: string };
  orderAbsorb: {
    sourceOrderId: string;
    targetOrderId: string;
    actorUserId: string;
    fromTableId?: string;
    toTableId?: string;
  };
  cartCleared: {
    outletId: string;
    deviceId?: string;
    lineCount: number;
    amountMinor: number;
    serverFailures?: number;
  };
}

/**
 * The id is encoded, so that a slash or question mark in it can't change the path.
 */
const pathOf = (orderId: string, action: string) => `/v1/orders/${encodeURIComponent(orderId)}/${action}`;
/**
 * Names the bill that a write depends on. Kinds that call it localOrderId spell out the same key
 * themselves, and the key must match.
 */
const needsBill = ({ orderId }: { orderId: string }) => ({ 'parent tab': orderId });

export const billWrites: WriteKinds<BillWrites> = {
  sale: {
    money: true,
    kept: true,
    body: true,
    // Print fields are added if the sale names a print mode. Both the single payment and the list
    // of payments are checked for stored value, since either can hold it; without any, the sale
    // may wait for a shift to open.
    request: (entry) => {
      const { body, clientEventId, clientCreatedAt } = entry;
      const { kitchen_print_client_mode: mode } = body;
      return {
        path: '/v1/sales',
        body: {
          ...body,
          ...(mode && slots.roundPrinting(clientEventId)),
          ...byWhom(entry),
          // Stored value is taken at once or not at all.
          ...(!hasSaldoLeg(body.payment?.method, body.payments) && { wait_for_open_shift: true }),
        },
        late: {
          client_created_at: body.client_created_at ?? clientCreatedAt,
          ...calledBy(clientEventId, numberOnReceipt(entry)),
          queued: true,
        },
      };
    },
  },
  openTab: {
    body: true,
    // Later spreads win: who did it and how it prints replace fields of the same name in the
    // stored body.
    request: (entry) => ({
      path: '/v1/orders',
      body: { ...entry.body, ...byWhom(entry), ...printedBy(entry) },
      late: {
        ...calledBy(entry.clientEventId, numberOnTicket(entry)),
        queued: true,
      },
    }),
  },
  addLines: {
    needs: ({ localOrderId }) => ({ 'parent tab': localOrderId }),
    request: (entry) => ({
      path: pathOf(entry.localOrderId, 'lines'),
      body: {
        client_event_id: entry.clientEventId,
        lines: entry.lines,
        client_created_at: entry.clientCreatedAt,
        ...byWhom(entry),
        ...printedBy(entry),
      },
      late: { queued: true },
    }),
  },
  setTabGuestCount: {
    needs: needsBill,
    request: ({ orderId, clientEventId, guestCount }) => ({
      method: 'PATCH',
      path: pathOf(orderId, 'guest-count'),
      body: { client_event_id: clientEventId, guest_count: guestCount } satisfies SetGuestCount,
    }),
  },
  setTabReductions: {
    body: true,
    needs: needsBill,
    request: ({ orderId, clientEventId, body }) => ({
      method: 'PATCH',
      path: pathOf(orderId, 'reductions'),
      body: { client_event_id: clientEventId, ...body } satisfies SetReductions,
    }),
  },
  attachTabCustomer: {
    needs: needsBill,
    // Written as JSON, a null customer_id is still sent while undefined fields drop out, so "no
    // customer" and "delivery not mentioned" stay distinct.
    request: (entry) => ({
      method: 'PATCH',
      path: pathOf(entry.orderId, 'customer'),
      body: {
        customer_id: entry.customerId,
        customer_name: entry.customerName,
        delivery: entry.delivery,
        shown_by_platform: entry.shownByPlatform,
      } satisfies AttachCustomer,
    }),
  },
  moveTable: {
    needs: ({ localOrderId }) => ({ 'parent tab': localOrderId }),
    request: (entry) => ({
      method: 'PATCH',
      path: pathOf(entry.localOrderId, 'table'),
      body: {
        client_event_id: entry.clientEventId,
        table_id: entry.newTableId,
        ...byWhom(entry),
        kitchen_needs_printer: entry.needsPrinter,
      } satisfies MoveTable,
    }),
  },
  orderAbsorb: {
    // The path names the bill that remains, the body the one that goes into it. Mixing them up
    // would merge the wrong way round.
    request: (entry) => ({
      path: pathOf(entry.targetOrderId, 'absorb'),
      body: {
        client_event_id: entry.clientEventId,
        source_order_id: entry.sourceOrderId,
        kitchen_needs_printer: entry.needsPrinter,
      } satisfies AbsorbOrder,
      late: { actor_user_id: entry.actorUserId, ...byWhom(entry) } satisfies Partial<AbsorbOrder>,
    }),
  },
  cartCleared: {
    silent: true,
    knownIsDone: true,
    // An empty device id is sent as missing, not as an empty string. Without a time of its own,
    // the entry's time in the queue counts.
    request: (entry) => ({
      path: '/v1/till/cart-cleared',
      body: {
        client_event_id: entry.clientEventId,
        outlet_id: entry.outletId,
        device_id: entry.deviceId || undefined,
        line_count: entry.lineCount,
        amount_minor: entry.amountMinor,
        client_created_at: entry.clientCreatedAt ?? entry.enqueuedAt,
      } satisfies ClearedCart,
    }),
  },
};

/** Lets the server decide who prints the round. */
const printedBy = ({
  kitchenRound,
  clientEventId,
  kitchenPrintClientMode = 'cashier',
  byGuests,
}: KitchenRound & { clientEventId: string }) =>
  kitchenRound === false
    ? {}
    : {
        kitchen_print_client_mode: kitchenPrintClientMode,
        ...slots.roundPrinting(clientEventId),
        ...(byGuests && { by_guests: true }),
      };

/** Not while the paper may still get the server's number. */
const calledBy = (clientEventId: string, number: string | undefined) =>
  number && !papersWaiting.has(clientEventId) ? { kitchen_number: number } : {};

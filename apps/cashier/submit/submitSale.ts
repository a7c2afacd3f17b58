import type { CartTotals } from '@meradin/domain';
import type { KitchenPrintOwner, Tender } from '@meradin/wire/bills';
import type { Outlet } from '@meradin/wire/outlets';
import type { Cart } from '../till/cart';

export interface SaleInput {
  cart: Cart;
  totals: CartTotals;
  /** In the order of tendering; together what is due. */
  tenders: readonly Tender[];
  outlet: Outlet;
}

export interface BookedSale {
  orderId: string;
  orderNumber: string;
}

export type SaleResult =
  | ({ kind: 'answered'; kitchenPrintOwner?: KitchenPrintOwner } & BookedSale)
  | {
      kind: 'queued';
      /** Local, until the server has given it one. */
      orderId: string;
      localReceiptNumber: string;
      /** The server's answer, if it still comes by itself. */
      late: Promise<BookedSale | null>;
    };

/** Takes the payment of a cart, once. Rejects when the server refuses it: then nothing was taken. */
export const submitSale = (_sale: SaleInput): Promise<SaleResult> =>
  Promise.reject(new Error('submit: sales are not built yet'));

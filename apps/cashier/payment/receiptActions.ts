import type { AppLang } from '../i18n/lang';
import { createStore } from '../platform/createStore';
import type { PaidSale } from './paidSale';

/** What the printing side does for a payment. The sheet offers only what is there. */
export interface ReceiptActions {
  /** Resolves when the receipt is queued, or tells that the last one still prints, or that nothing here can. */
  printReceipt: (
    sale: PaidSale,
    why: 'payment' | 'reprint',
    /** Of the paper; the one that this device prints in when missing. */
    lang?: AppLang,
  ) => Promise<'queued' | 'still_printing' | 'unsupported'>;
  kickDrawer: (orderId: string) => void;
  /** False while no printer is connected. */
  hasPrinter: boolean;
}

export const receiptActions = createStore<Partial<ReceiptActions>>({}, 'device');

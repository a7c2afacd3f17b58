import type { PrinterDevice } from './printerDevice';

export type PrintJobKind =
  | 'receipt'
  | 'zreport'
  | 'test'
  | 'summary'
  | 'qr_signage'
  | 'kitchen_ticket'
  | 'bill_check'
  | 'item_label'
  | 'member_card'
  | 'titipan_nota'
  | 'bag_label'
  | 'preorder_visit'
  | 'preorder_nota'
  | 'preorder_handover'
  | 'preorder_cancel';

export interface PrintRequest {
  kind: PrintJobKind;
  /** For people: "Struk 0147". */
  label: string;
  payload: Uint8Array;
  /** The cashier's when left out. */
  station?: string;
  /** Prints on exactly this printer, and not after a restart. */
  device?: PrinterDevice;
  /** The receipt or paper that this is a copy of. */
  orderKey?: string;
  tenantId?: string;
  /** Of a kitchen ticket. */
  slip?: { orderNumber: string; station: string };
  /** The server's kitchen print job. */
  kitchenJobId?: string;
  /** Why a person has to say whether it is printed at all, as a key of the texts. */
  asks?: string;
  /**
   * Not kept over a restart. Unless it is a kitchen ticket, it is also dropped when it hasn't printed within 15 s:
   * a drawer that opens minutes later is worse than one that stays shut.
   */
  volatile?: boolean;
  /** May be called and still be followed by `onFailed`, when the link breaks just after. */
  onDone?: () => void;
  onFailed?: (error: string) => void;
}

export interface PrintJob extends PrintRequest {
  id: string;
  /** Where it was asked for. */
  outletId?: string | undefined;
  station: string;
  attempts: number;
  status: 'pending' | 'sending' | 'done' | 'failed';
  createdAt: number;
  doneAt?: number;
  lastError?: string;
  /** No station that it could go to has a printer. */
  noPrinter?: boolean;
  /** The station whose printer served the last attempt. */
  resolvedStation?: string;
}

export const isUnfinished = ({ status }: PrintJob): boolean => status === 'pending' || status === 'sending';

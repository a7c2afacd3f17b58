import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { ActiveOrder, NewLines } from '@meradin/wire/bills/orders';
import type { Shift } from '@meradin/wire/shift/shifts';
import type { BillName, EntryCommon } from './queue/kind';

/** The lines of a kitchen round as the till printed them, or would have. */
export interface KitchenTicket {
  lines: unknown[];
  tableCode?: string;
  orderNumber?: string;
  customerName?: string;
  fulfillmentType?: FulfillmentType;
  /** The kitchen's own device may have printed it, too. */
  maybePrinted?: boolean;
}

/** What the kitchen knows about a round that this till sent, by the event that carried it. */
export interface KitchenPrintState {
  /** "pending": this till owes it to the kitchen. "none": the kitchen's own display prints it. */
  state: 'none' | 'pending' | 'printing' | 'printed';
  /** ISO time since when it is in this state. */
  since: string;
  /** The request that was to bring it live has failed. */
  liveAttemptEnded: boolean;
  /** What is left to print. */
  ticket?: OwedTicket;
}

export interface OwedTicket extends KitchenTicket {
  orderId: string;
  tableLabel: string;
  clientCreatedAt: string;
  offline: boolean;
}

/** A round that goes to the kitchen's printers now. */
export interface RoundToPrint {
  localOrderId: string;
  localOrderNumber: string;
  tableLabel: string;
  lines: readonly unknown[];
  clientCreatedAt: string;
  customerName?: string;
  fulfillmentType?: FulfillmentType;
  maybePrinted?: boolean;
}

export interface AcknowledgedRound {
  localOrderId: string;
  orderNumber?: string;
  lines: readonly unknown[];
  ticket?: KitchenTicket;
}

export interface CloseShiftNotice {
  shiftId: string;
  /** Closed before, with another count; or refused until a manager agrees to the difference. */
  kind: 'auto_closed' | 'needs_manager_pin';
  countedCash: number;
  at: number;
}

/** For what the ticket itself doesn't say. */
export interface RoundFallback {
  orderId: string;
  fallbackOrderNumber?: string;
  fallbackTableLabel?: string;
  fallbackLines?: readonly unknown[];
  clientCreatedAt?: string;
}

/**
 * What higher floors do for the outbox. They put their functions here at start-up; until then nothing happens.
 */
export const slots = {
  // Kitchen rounds
  /** Resolves when the printers have the round in their queue; failures are theirs to report. */
  printRound: async (_round: RoundToPrint, _options: { offline: boolean }): Promise<void> => {},
  setPrintState: async (
    _clientEventId: string,
    _change: Partial<Omit<KitchenPrintState, 'since'>>,
  ): Promise<void> => {},
  getPrintState: async (_clientEventId: string): Promise<KitchenPrintState | null> => null,
  listPrintStates: async (): Promise<Record<string, KitchenPrintState>> => ({}),
  /** The kitchen forgets these rounds: their entries are gone. */
  deletePrintStates: async (_clientEventIds: readonly string[]): Promise<void> => {},
  /** The server has the round; `owner` "kitchen" says that the kitchen's display prints it. */
  onKitchenRoundAck: async (
    _clientEventId: string,
    _owner: string | undefined,
    _round: AcknowledgedRound,
  ): Promise<void> => {},
  /** Answers the order number that it printed. */
  printOwedRound: async (
    _clientEventId: string,
    _ticket: KitchenTicket | undefined,
    _fallback: RoundFallback,
    _options: { offline: boolean; maybePrinted?: boolean },
  ): Promise<string | null> => null,
  canPrintRounds: async (): Promise<boolean> => false,
  /** What the server has to know of the round's tickets, as things stand now. */
  roundPrinting: (
    _clientEventId: string,
  ): Pick<NewLines, 'kitchen_printed' | 'kitchen_till_prints' | 'kitchen_needs_printer'> => ({}),
  tableLabelFromBody: (_body: Record<string, unknown>): string => '—',
  /** Hands a cancel slip to the kitchen's printer. */
  printKitchenCancel: (_slip: unknown): void => {},
  /** Tells the kitchen by paper that guests sit at another table now. */
  printKitchenMove: (_bill: ActiveOrder, _to: string | undefined): void => {},
  /** What is cooked once it is paid, of a payment that waits for the server. */
  printPaidRound: (_clientEventId: string, _bill: ActiveOrder): void => {},
  /** For a write that the kitchen has to read of on paper. */
  needsPrinter: (): Pick<EntryCommon, 'needsPrinter'> => ({}),

  // Bills
  /** What people call a bill, open or paid. */
  billName: (_orderId: string): BillName | undefined => undefined,

  // Shifts
  /** The server has opened the shift that had the local id. By now the device may be on another one. */
  openedAtServer: async (_localShiftId: string, _shift: Shift): Promise<void> => {},
  /** What the cashier has to learn about a shift that was closed without a connection. */
  saveCloseShiftNotice: async (_notice: CloseShiftNotice): Promise<void> => {},

  // People
  /** The server has a person's new PIN, here as it was sealed: the old one must open nothing any more. */
  pinChanged: async (_userId: string, _sealedPin?: string): Promise<void> => {},
};

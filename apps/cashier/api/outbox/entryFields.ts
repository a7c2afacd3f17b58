/** The fields that the three ways to cancel a line share. */
export interface LineCancelFields {
  reason?: string;
  /** The manager who approved. */
  approverUserId?: string;
  /** Decided without a connection. */
  madeOffline?: boolean;
  /** Sealed at rest, like every credential of the outbox. */
  overrideToken?: string;
  overrideExpiresAt?: string;
  /** What the till needs to put the line back when the server refuses. */
  local?: LineCancelLocal;
  /** A cancel slip that this device still owes the kitchen. */
  kitchenCancelPrint?: unknown;
}

export interface LineCancelLocal {
  orderId?: string;
  lineId?: string;
  line?: unknown;
  index?: number;
}

/** A player of an open table: known by id, or made with the ticket. */
export type RentalPlayerRef =
  | { id: string }
  | {
      new: {
        label: string;
        memberCustomerId: string | null;
        bonMode: 'existing' | 'new';
        bonClientEventId?: string;
      };
    };

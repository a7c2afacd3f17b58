/** The fields that the three ways to cancel a line share. */
export interface LineCancelFields {
  reason?: string;
  /** The manager who approved. */
  approverUserId?: string;
  /** Sealed at rest, like every credential of the outbox. */
  overrideToken?: string;
  overrideExpiresAt?: string;
  /** The bill: it can't be paid before the cancel has got through. */
  orderId?: string;
  /** By which the cashier knows the line, should the server refuse. */
  lineName?: string;
  /** A cancel slip that this device still owes the kitchen. */
  kitchenCancelPrint?: unknown;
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

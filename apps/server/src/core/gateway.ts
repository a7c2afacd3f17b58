import type { AggregatorStatus } from '@meradin/wire/payment/qris';

export interface GatewayCharge {
  charge_id: string;
  qr_string: string;
  qr_image_url?: string;
  expires_at: string;
  /** No money moves by it. */
  is_trial?: boolean;
}

/** The house that takes QRIS payments for a business. Its promises reject when it can't be reached. */
export interface Gateway {
  /** `payee` is the name that the guest sees before paying. Rejects with a `NoCode` where that isn't only an outage. */
  create(wanted: { amount: number; payee: string }): Promise<GatewayCharge>;
  /** With `isNews` somebody says that it has changed: then it is asked, however lately it was. */
  status(chargeId: string, isNews?: boolean): Promise<AggregatorStatus>;
  /** Ends a charge that nobody has paid, and answers what has become of it: the guest may have been faster. */
  cancel(chargeId: string): Promise<AggregatorStatus>;
}

/** The gateway takes no money for this business, or not so much. */
export class NoCode extends Error {
  constructor(readonly code: 'midtrans_disabled' | 'qris_refused') {
    super(code);
  }
}

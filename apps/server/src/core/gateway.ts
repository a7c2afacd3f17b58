import type { AggregatorStatus, QrisNotice } from '@meradin/wire/payment/qris';

export interface GatewayCharge {
  charge_id: string;
  qr_string: string;
  qr_image_url?: string;
  expires_at: string;
  /** No money moves by it. */
  is_trial?: boolean;
}

/** The house that takes QRIS payments for the businesses. Its promises reject when it can't be reached. */
export interface Gateway {
  /** `payee` is the name that the guest sees before paying. */
  create(wanted: { amount: number; payee: string }): Promise<GatewayCharge>;
  status(chargeId: string): Promise<AggregatorStatus>;
  /** Ends a charge that nobody has paid, and answers what has become of it: the guest may have been faster. */
  cancel(chargeId: string): Promise<AggregatorStatus>;
  /** Whether a notice really comes from there. */
  isGenuine(notice: QrisNotice): boolean;
}

import { randomBytes } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import { Amount, Id, Time } from '@meradin/wire/fields';
import { AggregatorStatus, type QrisNotice } from '@meradin/wire/payment/qris';
import Type from 'typebox';
import type { Gateway, GatewayCharge } from '../core/gateway.ts';
import type { Settings } from '../core/settings.ts';
import type { Store } from '../core/store/store.ts';
import { type RowOf, serverTable } from '../core/store/table.ts';

const MINUTES = 15;

/** What the gateway knows. The businesses' own tables learn of it only through its answers and notices. */
const gatewayPayments = serverTable(
  'gateway_payments',
  Type.Object({
    id: Id,
    /** Opens the page on which a guest pays. */
    key: Type.String(),
    payee: Type.String(),
    amount: Amount,
    status: AggregatorStatus,
    expires_at: Time,
    created_at: Time,
  }),
  { indexes: [['key']] },
);
export type GatewayPayment = RowOf<typeof gatewayPayments>;

export interface GatewayMood {
  /** Before each answer. */
  delaySeconds: number;
  isDown: boolean;
}

interface Surroundings {
  store: Store;
  settings: Settings;
  /** Sends a notice to the server, as the gateway would over the internet. */
  deliver(notice: QrisNotice): Promise<unknown>;
}

/** Stands in for a payment gateway: a guest "pays" on the page that the code leads to. No money moves. */
export class SimulatedGateway implements Gateway {
  mood: GatewayMood = { delaySeconds: 0, isDown: false };

  constructor(private readonly around: Surroundings) {}

  async create({ amount, payee }: { amount: number; payee: string }): Promise<GatewayCharge> {
    await this.answers();
    const { id, key, expires_at } = this.rows.insert(gatewayPayments, {
      key: randomBytes(16).toString('base64url'),
      payee,
      amount,
      status: 'pending',
      expires_at: new Date(Date.now() + MINUTES * 60_000).toISOString(),
    });
    const url = `${this.around.settings.url}/v1/pay/${key}`;
    return { charge_id: id, qr_string: url, qr_image_url: `${url}/code`, expires_at, is_trial: true };
  }

  async status(id: string): Promise<AggregatorStatus> {
    await this.answers();
    const payment = this.rows.get(gatewayPayments, id);
    const isLate = payment.status === 'pending' && payment.expires_at <= new Date().toISOString();
    return isLate ? 'failed' : payment.status;
  }

  async cancel(id: string): Promise<AggregatorStatus> {
    const status = await this.status(id);
    return status === 'pending'
      ? this.rows.update(gatewayPayments, id, { status: 'cancelled' }).status
      : status;
  }

  /** The latest first. */
  list = (): GatewayPayment[] => this.rows.list(gatewayPayments, {}, { order: '-created_at', limit: 20 });

  find = (key: string): GatewayPayment | undefined => this.rows.first(gatewayPayments, { key });

  /** What happens at the bank, whatever the till has done meanwhile. */
  decide(id: string, status: AggregatorStatus): GatewayPayment {
    const payment = this.rows.update(gatewayPayments, id, { status });
    if (!this.mood.isDown) void this.around.deliver({ order_id: id });
    return payment;
  }

  private get rows() {
    return this.around.store.server;
  }

  private async answers(): Promise<void> {
    await wait(this.mood.delaySeconds * 1000);
    if (this.mood.isDown) throw new Error('The payment gateway does not answer');
  }
}

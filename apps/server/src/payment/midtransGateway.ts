import { randomUUID } from 'node:crypto';
import { whoOpens } from '@meradin/domain/device/whoOpens';
import type { AggregatorStatus } from '@meradin/wire/payment/qris';
import { type Gateway, type GatewayCharge, NoCode } from '../core/gateway.ts';
import type { Services } from '../core/services.ts';
import type { Store } from '../core/store/store.ts';

const REAL = 'https://api.midtrans.com';
const TRIAL = 'https://api.sandbox.midtrans.com';
/** Of a code's life. What Midtrans says of it goes by its own clock, and a shop's may be wrong. */
const MINUTES = 15;
/** A till gives up after 10 seconds, and may have asked about an older code before. */
const NEW_CODE_MS = 6000;
const LOOK_MS = 3000;
/** Midtrans asks for so long between two looks at one payment. */
const BETWEEN_LOOKS_MS = 10_000;

/** A part that went back leaves the rest where it is. */
const BECAME = new Map<unknown, AggregatorStatus>([
  ['pending', 'pending'],
  ['settlement', 'settled'],
  ['partial_refund', 'settled'],
  ['refund', 'refunded'],
  ['cancel', 'cancelled'],
  ['expire', 'failed'],
  ['deny', 'failed'],
  ['failure', 'failed'],
]);

const WHY: Record<string, string> = {
  401: "401, it doesn't know the key",
  402: "402, QRIS isn't activated for this account",
};

export interface Outside {
  store: Pick<Store, 'onDisk'>;
  /** Where this server hears what has become of codes. */
  noticesAt(): string;
  reportFault: Services['reportFault'];
  /** Only tests speak with another one. */
  address?: string | undefined;
}

interface Answer {
  /** Of the body: HTTP may say 200 of a refusal, too. */
  code: string;
  body: { transaction_status?: unknown; qr_string?: unknown };
}

/** Takes real money by QRIS, through the Core API of Midtrans. */
export class MidtransGateway implements Gateway {
  readonly isTrial: boolean;
  /** Whatever prints this object leaves it out. */
  readonly #key: string;
  private readonly looks = new Map<string, { at: number; status: Promise<AggregatorStatus> }>();

  constructor(
    key: string,
    private readonly around: Outside,
  ) {
    this.#key = key;
    this.isTrial = key.startsWith('SB-');
  }

  async create({ amount }: { amount: number }): Promise<GatewayCharge> {
    // Made here: when the answer gets lost, nobody has the text of that code, and no guest can pay it.
    const charge_id = randomUUID();
    const expires_at = new Date(Date.now() + MINUTES * 60_000).toISOString();
    const wanted = {
      payment_type: 'qris',
      transaction_details: { order_id: charge_id, gross_amount: amount },
    };
    const noticesAt = this.around.noticesAt();
    const isReached = /^https:/i.test(noticesAt) && whoOpens(noticesAt) === 'everybody';
    const headers = isReached && { 'x-override-notification': noticesAt };
    const asked = this.ask('charge', AbortSignal.timeout(NEW_CODE_MS), { ...headers }, wanted);
    const { code, body } = await asked.catch((error) => {
      this.reportNoCode(error.cause?.code ?? error.name);
      throw error;
    });
    const { qr_string } = body;
    if (code.startsWith('2') && typeof qr_string === 'string' && qr_string)
      return { charge_id, qr_string, expires_at, ...(this.isTrial && { is_trial: true }) };
    this.reportNoCode(WHY[code] ?? code);
    if (code === '401' || code === '402') throw new NoCode('midtrans_disabled');
    if (code.startsWith('4') && code !== '429') throw new NoCode('qris_refused');
    throw new Error('Midtrans gives no code now');
  }

  status(id: string, isNews = false): Promise<AggregatorStatus> {
    const now = Date.now();
    const isLately = ({ at }: { at: number }) => Math.abs(now - at) < BETWEEN_LOOKS_MS;
    for (const [old, look] of this.looks) if (!isLately(look)) this.looks.delete(old);
    const last = this.looks.get(id);
    if (last && !isNews) return last.status;
    const status = this.look(id, AbortSignal.timeout(LOOK_MS));
    this.looks.set(id, { at: now, status });
    return status;
  }

  async cancel(id: string): Promise<AggregatorStatus> {
    // It may be paid in another way, and a power cut must not take that away and leave no code either.
    await this.around.store.onDisk();
    const signal = AbortSignal.timeout(LOOK_MS);
    const answer = await this.ask(`${id}/cancel`, signal, {}, {});
    // Paid, or over.
    const status = answer.code === '412' ? await this.look(id, signal) : statusIn(answer);
    if (status === 'pending') throw new Error('Midtrans has not ended the code');
    return status;
  }

  /** Undefined when it doesn't answer. */
  async knowsKey(): Promise<boolean | undefined> {
    const answer = this.ask(`${randomUUID()}/status`, AbortSignal.timeout(LOOK_MS));
    const code = await answer.then((known) => known.code).catch(() => '');
    return code === '401' ? false : code === '404' || undefined;
  }

  private async look(id: string, signal: AbortSignal): Promise<AggregatorStatus> {
    return statusIn(await this.ask(`${id}/status`, signal));
  }

  /** A reason in a word or a number: whatever else comes with an error may hold the request, and with it the key. */
  private reportNoCode(why: string): void {
    this.around.reportFault(why, 'No QRIS code from Midtrans:');
  }

  private async ask(path: string, signal: AbortSignal, headers = {}, wanted?: object): Promise<Answer> {
    const { address = this.isTrial ? TRIAL : REAL } = this.around;
    const response = await fetch(`${address}/v2/${path}`, {
      method: wanted ? 'POST' : 'GET',
      signal,
      redirect: 'error',
      headers: {
        authorization: `Basic ${Buffer.from(`${this.#key}:`).toString('base64')}`,
        accept: 'application/json',
        'content-type': 'application/json',
        ...headers,
      },
      ...(wanted && { body: JSON.stringify(wanted) }),
    });
    const text = await response.text();
    const body = text.startsWith('{') ? JSON.parse(text) : {};
    const code = String(body.status_code);
    if (/^\d{3}$/.test(code)) return { code, body };
    throw new Error('Midtrans gives no answer now', { cause: { code: `HTTP ${response.status}` } });
  }
}

/** Of a payment that this account doesn't know nobody will ever hear more. */
function statusIn({ code, body }: Answer): AggregatorStatus {
  const status = code === '404' ? 'failed' : BECAME.get(body.transaction_status);
  if (!status) throw new Error('Midtrans gives no answer now');
  return status;
}

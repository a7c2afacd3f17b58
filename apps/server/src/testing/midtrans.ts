import { createHash, randomUUID } from 'node:crypto';
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';

/** "lost": it does what it is asked, and its answer never arrives. A number is the code of a refusal. */
type Mood = 'ok' | 'silent' | 'lost' | '400' | '401' | '402' | '429' | '500';

interface Code {
  order_id: string;
  transaction_id: string;
  gross_amount: string;
  transaction_status: string;
  qr_string: string;
  /** Where it would send its notices. */
  notices?: string | undefined;
}

export const MIDTRANS_KEY = 'Mid-server-uji';

/** Speaks like Midtrans: what a shop's account there would answer. Give its address to a server as `midtransAt`. */
export async function startMidtrans(key = MIDTRANS_KEY) {
  const codes: Code[] = [];
  const find = (id: string) =>
    codes.find(({ order_id, transaction_id }) => [order_id, transaction_id].includes(id));
  const signed = (code: Code) => {
    const status_code = code.transaction_status === 'pending' ? '201' : '200';
    const said = code.order_id + status_code + code.gross_amount + key;
    const signature_key = createHash('sha512').update(said).digest('hex');
    return { ...code, payment_type: 'qris', fraud_status: 'accept', status_code, signature_key };
  };
  const refusal = (status_code: string, status_message: string) => ({ status_code, status_message });

  const answer = async (request: IncomingMessage): Promise<object> => {
    const { authorization = '' } = request.headers;
    // A careless service may repeat what it was sent.
    if (authorization !== `Basic ${Buffer.from(`${key}:`).toString('base64')}`)
      return refusal('401', `Unknown server key ${Buffer.from(authorization.slice(6), 'base64')}`);
    if (/^\d/.test(midtrans.mood)) return refusal(midtrans.mood, `Refused ${key}`);
    const [, , id = '', act] = request.url!.split('/');
    if (id === 'charge') {
      const { transaction_details } = JSON.parse(await textOf(request));
      const { order_id, gross_amount } = transaction_details;
      if (find(order_id)) return refusal('406', 'Duplicate order ID');
      const code = {
        order_id,
        transaction_id: randomUUID(),
        gross_amount: `${gross_amount}.00`,
        transaction_status: 'pending',
        qr_string: `00020101021226620014COM.GO-JEK.WWW${order_id}6304A623`,
        notices: request.headers['x-override-notification']?.toString(),
      };
      codes.push(code);
      return signed(code);
    }
    const code = find(id);
    if (!code) return refusal('404', 'Transaction doesn’t exist.');
    if (act === 'cancel') {
      if (code.transaction_status !== 'pending') return refusal('412', 'Cannot modify');
      code.transaction_status = 'cancel';
    }
    return signed(code);
  };

  const server = createServer(async (request, response) => {
    midtrans.asked.push(`${request.method} ${request.url!.replace(/[\da-f-]{36}/, 'ID')}`);
    if (midtrans.mood === 'silent') return;
    const said = await answer(request);
    if (midtrans.mood === 'lost') request.socket.destroy();
    else response.setHeader('content-type', 'application/json').end(JSON.stringify(said));
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));

  const midtrans = {
    key,
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    mood: 'ok' as Mood,
    codes,
    /** What the server has wanted, such as "GET /v2/ID/status". */
    asked: [] as string[],
    /** What happens there to a code, by `charge_id`; without one to the latest. Answers the notice that Midtrans would send. */
    become(transaction_status: 'settlement' | 'expire' | 'refund' | 'partial_refund', id?: string) {
      const code = id ? find(id)! : codes.at(-1)!;
      code.transaction_status = transaction_status;
      return signed(code);
    },
    close(): void {
      server.close();
      server.closeAllConnections();
    },
  };
  return midtrans;
}

async function textOf(request: IncomingMessage): Promise<string> {
  let text = '';
  for await (const part of request) text += part;
  return text;
}

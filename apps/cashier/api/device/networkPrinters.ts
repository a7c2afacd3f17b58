import type {
  NetworkPrinterWay,
  NetworkSlipFields,
  NetworkSlipOutcome,
} from '@meradin/wire/device/networkPrinters';
import { apiFetch, apiSend } from '../http/client';
import { errorStatus } from '../http/errors';
import { DEFAULT_API_TIMEOUT_MS } from '../http/timeLimits';

const PATH = '/v1/network-printers';
/** Tickets come out while the till is locked, too, and as soon as the connection is back. */
const always = { sessionScoped: true, sendWhileOffline: true } as const;
/** Less than a printer gets to answer: who is away is the server then. */
const WAY_MS = 4000;

/** Whether the server passes slips on to that printer, or without an address to any. Null where it never does. */
export async function askPrinterWay(address?: string): Promise<NetworkPrinterWay | null> {
  const query = address ? `?${new URLSearchParams({ address })}` : '';
  try {
    const way = await apiFetch<NetworkPrinterWay>(PATH + query, { ...always, timeoutMs: WAY_MS });
    return way.is_open ? way : null;
  } catch (error) {
    // An older server doesn't know the question.
    if (errorStatus(error) === 404) return null;
    throw error;
  }
}

/** By the same id, a slip is printed once, and asked about after that. */
export function sendNetworkSlip(fields: NetworkSlipFields, bytes: Uint8Array): Promise<NetworkSlipOutcome> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  form.append('slip', new Blob([Uint8Array.from(bytes)], { type: 'application/octet-stream' }), 'slip');
  // A form gets the time of a picture, and the next ticket would wait behind it.
  return apiSend('POST', `${PATH}/slips`, form, { ...always, timeoutMs: DEFAULT_API_TIMEOUT_MS });
}

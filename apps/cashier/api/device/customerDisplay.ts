import type { DisplayCart, DisplayPush } from '@meradin/wire/device/customerDisplay';
import type { PairingCode } from '@meradin/wire/device/devices';
import type { BrowserTab } from '../../platform/browserTab';
import { apiSend } from '../http/client';
import { errorStatus } from '../http/errors';
import { getPairedDeviceId } from '../http/pairedDevice';
import { markQuietRequest } from '../http/quietRequests';
import { apiUrl } from '../http/serverAddress';
import { isLocalOrderId } from '../write/clientEventId';
import { listOutletDevices } from './outletDevices';

export const DISPLAY_PRESENCE_TTL_MS = 600_000;
export const DISPLAY_PRESENCE_RETRY_MS = 60_000;
const QUIET_TIMEOUT_MS = 10_000;
/** The server forgets what no till repeats. */
export const DISPLAY_REFRESH_MS = 20_000;

/** Short limits of their own: the till doesn't go offline because a display is slow. */
function quietly(): AbortSignal {
  const signal = AbortSignal.timeout(QUIET_TIMEOUT_MS);
  markQuietRequest(signal);
  return signal;
}

const presence = new Map<string, { until: number; has: Promise<boolean> }>();

/** Whether anybody would see what is sent; asked again after ten minutes, and soon after a failure. */
export function hasCustomerDisplay(outletId: string, now = Date.now()): Promise<boolean> {
  const known = presence.get(outletId);
  if (known && now < known.until) return known.has;
  const asked = { until: now + DISPLAY_PRESENCE_TTL_MS, has: Promise.resolve(false) };
  asked.has = listOutletDevices(outletId, { signal: quietly() }).then(
    (devices) => devices.some(({ device_kind }) => device_kind === 'cfd'),
    () => {
      asked.until = now + DISPLAY_PRESENCE_RETRY_MS;
      return false;
    },
  );
  presence.set(outletId, asked);
  return asked.has;
}
export const forgetDisplayPresence = () => presence.clear();

async function send(body: DisplayPush): Promise<void> {
  if (!(await hasCustomerDisplay(body.outlet_id))) return;
  const own = { ...body, device_id: getPairedDeviceId() ?? undefined } satisfies DisplayPush;
  await apiSend('POST', '/v1/cfd/cart', own, { signal: quietly() });
}

let last = Promise.resolve();
/** One after the other, so that an old order never covers the new one. A failure is made good by the next message. */
function push(body: DisplayPush): void {
  last = last.then(() => send(body)).catch(() => undefined);
}

/** Null when there is no order any more. */
export const showCartToGuest = (outlet_id: string, cart: DisplayCart | null, is_paying = false): void =>
  push(cart ? { outlet_id, ...cart, ...(is_paying && { is_paying }) } : { outlet_id, clear: true });

/** For a moment after a payment, in the place of what was bought. */
export const thankGuest = (outlet_id: string, change: number): void =>
  push({ outlet_id, thanks: { change } });

let lastSeq = 0;
const nextSeq = () => {
  lastSeq = Math.max(Date.now(), lastSeq + 1);
  return lastSeq;
};

/** The guest sees the code of this bill until the returned function is called. */
export function showBillToGuest(outlet_id: string, order_id: string): () => void {
  if (isLocalOrderId(order_id)) return () => {};
  const tell = (clear?: true) => push({ outlet_id, order_id, seq: nextSeq(), clear });
  tell();
  const refresh = setInterval(tell, DISPLAY_REFRESH_MS);
  return () => {
    clearInterval(refresh);
    tell(true);
  };
}

/** Whoever types it at /display within minutes makes that screen the customer display beside this till. */
export async function issueCfdPairingCode(outlet_id: string): Promise<PairingCode> {
  const code = await apiSend<PairingCode>('POST', '/v1/devices/pairing-codes', {
    outlet_id,
    device_kind: 'cfd',
    device_id: getPairedDeviceId() ?? undefined,
  });
  forgetDisplayPresence();
  return code;
}

/** Where this device opens the display, which pairs by itself. */
export const cfdPairUrl = (code: string): string => `${apiUrl()}/display?code=${encodeURIComponent(code)}`;

export type MintFailure = 'forbidden' | 'offline' | 'mint_failed';

export function mintFailureOf(error: unknown): MintFailure {
  const status = errorStatus(error);
  if (status === 403) return 'forbidden';
  return status === null ? 'offline' : 'mint_failed';
}

/** Opens the display on this device, say on a second screen. `openTab` is missing outside of browsers. */
export async function openCfdHere(
  outletId: string,
  openTab: (() => BrowserTab | null) | undefined,
  openUrl: (url: string) => Promise<unknown>,
): Promise<'opened' | 'blocked' | MintFailure> {
  const tab = openTab?.();
  if (tab === null) return 'blocked';
  try {
    const url = cfdPairUrl((await issueCfdPairingCode(outletId)).code);
    if (tab) tab.location.href = url;
    else await openUrl(url);
    return 'opened';
  } catch (error) {
    tab?.close();
    return mintFailureOf(error);
  }
}

/*
 * Trades a typed code for a kitchen pairing, saves that and switches the device to its token. Each
 * way to fail comes back as a refusal instead of an exception, and the refusal also tells whether
 * the typed code is worth keeping.
 */
import { fetchDeviceMe } from '../api/device/fetchDeviceMe';
import { redeemPairingCode } from '../api/device/pairingCode';
import { setKitchenModeToken } from '../api/http/tokens';
import { loadLists } from '../api/outbox/queue/lists';
import { type KitchenPairing, saveKitchenPairing } from './kitchenPairing';

export const KITCHEN_CODE_LEN = 6;

export type KitchenRefusal =
  'kitchen_mode_outbox_pending' | 'not_found' | 'rate_limited' | 'network' | 'not_kds' | 'kds_disabled';

/** After these the same code may still work. */
const KEPT: readonly KitchenRefusal[] = ['network', 'rate_limited', 'kitchen_mode_outbox_pending'];
export const keepCodeAfterRefusal = (refusal: KitchenRefusal) => KEPT.includes(refusal);

/**
 * Capitals come first, since the filter drops small letters; the cut comes last, so separators use
 * up no place: "ab-12 cd9" becomes "AB12CD".
 */
export const sanitizeKitchenCode = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, KITCHEN_CODE_LEN);

/** Makes a kitchen display of this device; answers why not. */
export async function redeemKitchenCode(code: string): Promise<KitchenRefusal | null> {
  try {
    // A display can't deliver what a till has sold: those sales would never arrive.
    if (loadLists().queue.length > 0) return 'kitchen_mode_outbox_pending';
    const redeemed = await redeemPairingCode(code, { printCapable: true });
    if (!redeemed.ok) return redeemed.reason;
    const { res } = redeemed;
    if (res.device_kind !== 'kds') return 'not_kds';
    // Only a plain false refuses: an answer without the field, or no answer object, lets the
    // pairing go on.
    if ((await fetchDeviceMe(res.token))?.uses_kds === false) return 'kds_disabled';
    const pairing: KitchenPairing = {
      deviceId: res.device_id,
      outletId: res.outlet_id,
      tenantId: res.tenant_id,
      token: res.token,
      expiresAt: res.expires_at,
    };
    // Saved before the token is set, so a failed save leaves the token as it was.
    await saveKitchenPairing(pairing);
    setKitchenModeToken(pairing.token, pairing.tenantId);
    return null;
  } catch {
    return 'network';
  }
}

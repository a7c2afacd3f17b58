import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { exchangeManagerPin } from './exchangeManagerPin';

export const PIN_REFUSED_KEY = 'qrTables.pin.errors.pinRejected';

/** Who approved. Without a token only the device has seen the PIN. */
export interface PinResult {
  userId: string;
  token: string;
  offlineAuthored: boolean;
}

/** Fails with a text for the person at the till as its message. */
export type PinExchange = (userId: string, pin: string) => Promise<PinResult>;

export interface PinExchangeOptions {
  outletId: string;
  requireOnline?: boolean;
  /** What is to be approved; without it, anything that a manager may. */
  capability?: CapabilityKey;
  /** The text for a refusal that has none of its own. */
  fallbackKey?: string;
}

export function useManagerPinExchange(options: PinExchangeOptions): { submit: PinExchange } {
  const t = useT();
  const { outletId, capability, requireOnline = false, fallbackKey = PIN_REFUSED_KEY } = options;
  return {
    submit: async (userId, pin) => {
      try {
        const approval = await exchangeManagerPin({ userId, outletId, pin, capability, requireOnline });
        return {
          userId: approval.userId,
          token: approval.token,
          offlineAuthored: approval.offlineAuthored === true,
        };
      } catch (failure) {
        const { code } = failure as { code?: unknown };
        const error = new Error(translateApiError(failure, t, fallbackKey), { cause: failure });
        throw Object.assign(error, { code: typeof code === 'string' ? code : null });
      }
    },
  };
}

/*
 * Puts the manager PIN sheet into a shop's words. The typed PIN goes through `submit` of
 * `useManagerPinExchange`; a refusal comes back as an error whose message is already translated,
 * and an approval is cut down to three fields before the caller gets it.
 */
import { useT } from '../../i18n/I18nProvider';
import { ManagerPinSheet } from './ManagerPinSheet';
import { type PinExchange, type PinResult, useManagerPinExchange } from './useManagerPinExchange';
import type { ManagerChoice } from './useManagers';

/** Which text a refusal gets; any other one gets `errGeneric`. */
const TEXT_KEYS = new Map([
  ['manager_pin_rejected', 'retail.pinGate.errPinRejected'],
  ['manager_requires_online', 'retail.pinGate.errRequiresOnline'],
  ['manager_offline_expired', 'retail.pinGate.errOfflineExpired'],
  ['manager_offline_unavailable', 'retail.pinGate.errOfflineUnavailable'],
  ['manager_pin_locked', 'retail.pinGate.errLocked'],
  ['pin_locked_daily', 'error.code.pinLockedDaily'],
  ['manager_pin_locked_offline', 'error.code.managerPinLockedOffline'],
]);

/**
 * There is no `open` here: the sheet is open for as long as the caller renders the gate.
 */
interface RetailPinGateProps {
  managers: readonly ManagerChoice[];
  outletId: string;
  title: string;
  subtitle?: string;
  onCancel: () => void;
  /**
   * What this returns is awaited by the sheet, so a rejected promise keeps it open with an error.
   */
  onAccepted: (approval: PinResult) => unknown;
}

/** The manager's PIN in the words of a shop. */
export function RetailPinGate({ onAccepted, ...sheet }: RetailPinGateProps) {
  const t = useT();
  const { submit } = useManagerPinExchange(sheet);
  const exchange: PinExchange = async (userId, pin) => {
    try {
      return await submit(userId, pin);
    } catch (failure) {
      // A missing code and an unlisted one end alike: 'manager_pin_locked' finds `errLocked`, null
      // finds `errGeneric`.
      const { code } = failure as { code: string | null };
      throw new Error(t(TEXT_KEYS.get(code ?? '') ?? 'retail.pinGate.errGeneric'), { cause: failure });
    }
  };
  return (
    <ManagerPinSheet
      {...sheet}
      open
      exchange={exchange}
      messages={{
        pickManager: t('retail.pinGate.errPickManager'),
        pinLength: t('retail.pinGate.errPinLength'),
      }}
      onAccepted={({ userId, token, offlineAuthored }) => onAccepted({ userId, token, offlineAuthored })}
    />
  );
}

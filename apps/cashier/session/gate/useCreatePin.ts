import { useReducer, useState } from 'react';
import { getPairing } from '../../api/device/pairing';
import { markCashierPinSetConfirmed } from '../../api/session/me';
import { setFirstCashierPin } from '../../api/session/ownPin';
import { useT } from '../../i18n/I18nProvider';
import { getSession } from '../merchantSession';
import { isPinLocked, pinLockMessage } from '../pinLock';
import { signInWith } from '../signInWith';
import { applyCreatePinKey, emptyPinEntry, isConfirmed } from './createPinEntry';
import { handleSignedIn } from './handleSignedIn';

const FORMAT_ERRORS = ['pin_invalid_length', 'pin_must_be_digits'];

/** The account's first PIN: typed twice, stored, and used at once. */
export function useCreatePin() {
  const t = useT();
  const [entry, press] = useReducer(applyCreatePinKey, emptyPinEntry);
  const [problem, setProblem] = useState<string>();
  const [busy, setBusy] = useState(false);
  /** From then on another PIN would be refused, and only the sign-in is repeated. */
  const [stored, setStored] = useState(false);
  const pin = entry.typed;
  const isReady = isConfirmed(entry);

  async function create(): Promise<string | undefined> {
    try {
      if (!stored) await setFirstCashierPin(pin);
      setStored(true);
      const [account, pairing] = [await getSession(), getPairing()];
      if (!account || !pairing) return t('createPin.error.signInAfter');
      const { userID: id, displayName: name } = account.user;
      await markCashierPinSetConfirmed(id, pairing.tenantId);
      const answer = await signInWith({ id, userId: id, name, outletId: pairing.outletId }, pin);
      if (answer === 'unreachable') return t('pin.serverUnreachable');
      if (isPinLocked(answer)) return pinLockMessage(answer, t);
      if (!answer) return t('createPin.error.signInAfter');
      handleSignedIn(answer);
    } catch (error) {
      const isFormat = FORMAT_ERRORS.includes((error as Error).message);
      return t(isFormat ? 'createPin.error.pinFormat' : 'createPin.error.network');
    }
  }

  return {
    pin,
    busy,
    isReady,
    /** The digits can't change any more. */
    fixed: busy || stored,
    step: entry.first ? 'confirm' : 'enter',
    message: entry.mismatch ? t('createPin.mismatch') : problem,
    press(key: string) {
      if (busy || stored) return;
      setProblem(undefined);
      press(key);
    },
    async submit() {
      if (!isReady || busy) return;
      setBusy(true);
      setProblem(undefined);
      setProblem(await create());
      setBusy(false);
    },
  } as const;
}

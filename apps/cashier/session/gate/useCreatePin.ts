/*
 * Runs the creation of an account's first PIN, from the keys to the signed-in till. Keys go
 * through the applyCreatePinKey reducer until both entries agree; submit then stores the PIN on
 * the server and signs in with it. The two can fail separately, so a stored PIN is remembered and
 * a second submit goes straight to the sign-in. Failures are thrown, and whyNot gives useAttempt
 * their text.
 */
import { useReducer, useState } from 'react';
import { getPairing } from '../../api/device/pairing';
import { DisplayError } from '../../api/http/apiError';
import { markCashierPinSetConfirmed } from '../../api/session/me';
import { setFirstCashierPin } from '../../api/session/ownPin';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { useAttempt } from '../../kit/load/useAttempt';
import { ownIdHere } from '../account/ownIdHere';
import { getSession } from '../merchantSession';
import { isPinLocked, pinLockMessage } from '../pinLock';
import { signInWith } from '../signInWith';
import { applyCreatePinKey, emptyPinEntry, isConfirmed } from './createPinEntry';
import { handleSignedIn } from './handleSignedIn';

/**
 * Compared with the message of the failure; what isn't listed here is reported as a network
 * problem.
 */
const FORMAT_ERRORS = ['pin_invalid_length', 'pin_must_be_digits'];

function whyNot(failure: unknown, t: Translate): string {
  // A DisplayError already carries text for the person, so it is shown as it is.
  if (failure instanceof DisplayError) return failure.message;
  const isFormat = FORMAT_ERRORS.includes((failure as Error).message);
  return t(isFormat ? 'createPin.error.pinFormat' : 'createPin.error.network');
}

/** The account's first PIN: typed twice, stored, and used at once. */
export function useCreatePin() {
  const t = useT();
  const [entry, press] = useReducer(applyCreatePinKey, emptyPinEntry);
  const { busy, problem, setError, attempt } = useAttempt({ textOf: whyNot });
  /** From then on another PIN would be refused, and only the sign-in is repeated. */
  const [stored, setStored] = useState(false);
  const pin = entry.typed;
  const isReady = isConfirmed(entry);

  async function create(): Promise<void> {
    if (!stored) await setFirstCashierPin(pin);
    // Set before the steps that may still throw, so that a retry doesn't send the first PIN again.
    setStored(true);
    const [account, pairing] = [await getSession(), getPairing()];
    if (!account || !pairing) throw new DisplayError(t('createPin.error.signInAfter'));
    const id = ownIdHere(account.user);
    // Noted before the sign-in, because the PIN exists on the server even if that fails.
    await markCashierPinSetConfirmed(id, pairing.tenantId);
    const answer = await signInWith(
      { id, userId: id, name: account.user.displayName, outletId: pairing.outletId },
      pin,
    );
    if (answer === 'unreachable') throw new DisplayError(t('pin.serverUnreachable'));
    if (isPinLocked(answer)) throw new DisplayError(pinLockMessage(answer, t));
    // An empty answer means that the PIN wasn't accepted, as in signInAtGate.
    if (!answer) throw new DisplayError(t('createPin.error.signInAfter'));
    // Reached only with a real session, so the lock and the pending PIN request aren't cleared by
    // a failed try.
    handleSignedIn(answer);
  }

  return {
    pin,
    busy,
    isReady,
    /** The digits can't change any more. */
    fixed: busy || stored,
    step: entry.first ? 'confirm' : 'enter',
    message: entry.mismatch ? t('createPin.mismatch') : (problem ?? undefined),
    // Once stored, the digits have to stay those the server knows, since the retry signs in with
    // them.
    press(key: string) {
      if (busy || stored) return;
      setError(null);
      press(key);
    },
    // Does nothing until the second entry has confirmed the first.
    async submit() {
      if (isReady) await attempt(create);
    },
  } as const;
}

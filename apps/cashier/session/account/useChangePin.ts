/*
 * Holds what is typed while changing one's own PIN, and sends it. Key presses go through the
 * transitions of pinEntry, while the password is kept beside them as text. On submit the mode
 * picks the way: changeOwnPin with the current PIN, or byPassword. The outcome lands in done.
 */
import { useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { resetOwnCashierPinWithPassword } from '../../api/session/ownPin';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../../kit/load/useAttempt';
import { replaceCachedPin } from '../pinCache';
import { useSession } from '../SessionContext';
import { changeOwnPin, type PinChange, wasRefused } from './changeOwnPin';
import {
  type PinEntryMode,
  pinEntryBack,
  pinEntryKey,
  pinEntryPasswordDone,
  pinEntryReady,
  startPinEntry,
} from './pinEntry';

/** One's own PIN, proven by the current one, or by the account's password when that is forgotten. */
export function useChangePin() {
  const t = useT();
  const { session } = useSession();
  const [mode, setMode] = useState<PinEntryMode>('own');
  const [entry, setEntry] = useState(() => startPinEntry('own'));
  const [password, setPassword] = useState('');
  const [done, setDone] = useState<PinChange | null>(null);
  const { busy, error, setError, attempt } = useAttempt();

  function begin(next: PinEntryMode) {
    setMode(next);
    setEntry(startPinEntry(next));
    setPassword('');
    setError(null);
  }

  async function byPassword(): Promise<PinChange> {
    if (isOfflineConfirmed()) throw new Error('network');
    await resetOwnCashierPinWithPassword(password, entry.next);
    // Comes after the reset, because a rejected reset ends the function and the cache then keeps
    // the PIN that still holds.
    await replaceCachedPin(session.staffId, entry.next);
    return 'saved';
  }

  const isReady = pinEntryReady(entry, mode);
  const submit = () =>
    attempt(async () => {
      if (!isReady) return;
      try {
        const change = mode === 'own' ? changeOwnPin(session, entry.current, entry.next) : byPassword();
        setDone(await change);
      } catch (failure) {
        // Otherwise what was typed may still be right.
        if (wasRefused(failure)) {
          // A refusal starts the entry over in the same mode; after other failures the person can
          // submit again without retyping.
          setEntry(startPinEntry(mode));
          setPassword('');
        }
        // Swallowed here, the failure would look like a success to attempt.
        throw failure;
      }
    });

  // With a password, an error that isn't a refusal is shown as a missing connection.
  const onlineOnly = mode === 'password' && !wasRefused(error);
  return {
    mode,
    entry,
    password,
    done,
    busy,
    isReady,
    error: error
      ? onlineOnly
        ? t('changePin.forgot.onlineOnly')
        : translateApiError(error, t, 'changePin.error.network')
      : null,
    submit,
    begin,
    typePassword: setPassword,
    passwordDone() {
      setError(null);
      setEntry(pinEntryPasswordDone);
    },
    press(key: string) {
      setError(null);
      // The updater gets the latest entry, so two quick presses before a render both count.
      setEntry((now) => pinEntryKey(now, key, mode));
    },
    /** Null at the first step. */
    back:
      pinEntryBack(entry, mode) &&
      (() => {
        setError(null);
        setEntry((now) => pinEntryBack(now, mode) ?? now);
      }),
  };
}

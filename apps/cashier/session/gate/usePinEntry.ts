/*
 * Collects the PIN digits for the selected person and signs in as soon as the last one is typed.
 * Each key goes through the refs, which are current at once, while the state beside them only
 * draws. A refusal empties the digits and stays on show until the next digit or a reset.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { useEffect, useRef, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useShake } from '../../kit/motion/useShake';
import { handleSignedIn } from './handleSignedIn';
import type { RosterStaff } from './rosterStaff';
import { signInAtGate } from './signInAtGate';

/** The digits that are being typed for the chosen person; the fourth signs in. */
export function usePinEntry(staff: RosterStaff | undefined, onSignedIn = handleSignedIn) {
  const t = useT();
  const { style, shake } = useShake();
  const [pin, setPin] = useState('');
  const [busy, setBusy] = useState(false);
  const [refusal, setRefusal] = useState<{ wrong: boolean; message?: string } | null>(null);
  // Two digits may come within one frame, before React has drawn the first.
  const typed = useRef('');
  const isRunning = useRef(false);
  const isGone = useRef(false);
  useEffect(() => {
    // React may run cleanup and effect again on the same component, so the flag has to be taken
    // back here.
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  const type = (next: string) => {
    typed.current = next;
    setPin(next);
  };

  async function submit(person: RosterStaff, digits: string) {
    // Blocks further keys at once; the busy state would do so only after a redraw.
    isRunning.current = true;
    setBusy(true);
    const result = await signInAtGate(person, digits, { isGone: () => isGone.current, t }).catch(
      (error): { kind: 'refused'; wrong: boolean; message: string } => {
        console.warn('gate: the sign-in failed', error);
        return { kind: 'refused', wrong: false, message: t('pin.failed') };
      },
    );
    isRunning.current = false;
    if (result.kind === 'signedIn') {
      // Comes before the isGone check, so a finished sign-in is handed on even if the component
      // has gone meanwhile.
      onSignedIn(result.session);
      return;
    }
    if (isGone.current) return;
    setBusy(false);
    type('');
    if (result.kind === 'gone') return;
    setRefusal(result);
    if (result.wrong) shake();
  }

  return {
    pin,
    busy,
    refusal,
    shakeStyle: style,
    onDigit(digit: string) {
      if (!staff || isRunning.current || typed.current.length >= PIN_LENGTH) return;
      setRefusal(null);
      type(typed.current + digit);
      // With '123' typed, a '4' submits '1234' in the same call, and a fifth digit is dropped.
      if (typed.current.length === PIN_LENGTH) void submit(staff, typed.current);
    },
    onBackspace: () => !isRunning.current && type(typed.current.slice(0, -1)),
    onClear: () => !isRunning.current && type(''),
    /** For another person. */
    reset() {
      type('');
      setRefusal(null);
    },
  };
}

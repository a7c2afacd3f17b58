import { useEffect, useEffectEvent } from 'react';
import { useAppModalEntry } from '../modal/appModalStack';
import { listenToKeyboard } from './hardwareKeys';
import type { HardwareKey } from './listeningPad';

export interface HardwareKeyOptions {
  comma?: boolean;
  sign?: boolean;
  plus?: boolean;
  enter?: boolean;
  /** Nothing else: what is typed goes where it would without this listener. */
  enterOnly?: boolean;
  /** For PINs. */
  secret?: boolean;
  /** Brings back what stands in the pad now, should the next digits be a scanner's. */
  restore?: (() => void) | undefined;
  /** Hears a code that a scanner has typed. */
  onScan?: (code: string) => void;
}

/** Keys of a connected keyboard for as long as there is a handler. A pad below an open sheet hears none. */
export function usePadHardwareKeys(
  handler: ((key: HardwareKey) => void) | null,
  options: HardwareKeyOptions = {},
): void {
  const entry = useAppModalEntry();
  const { secret } = options;
  const hearsScans = options.onScan !== undefined;
  const listening = handler !== null;
  const press = useEffectEvent((key: HardwareKey) => handler?.(key));
  const keep = useEffectEvent(() => options.restore);
  const scanned = useEffectEvent((code: string) => options.onScan?.(code));
  const wants = useEffectEvent((key: HardwareKey) => {
    if (options.enterOnly) return key === 'enter';
    if (key === ',' || key === '.') return options.comma === true;
    if (key === '+') return options.plus === true;
    if (key === 'sign' || key === 'enter') return options[key] === true;
    return true;
  });
  useEffect(() => {
    if (!listening) return;
    return listenToKeyboard({
      entry,
      secret,
      press: (key) => press(key),
      keep: () => keep(),
      wants: (key) => wants(key),
      ...(hearsScans && { scanned: (code) => scanned(code) }),
    });
  }, [listening, entry, secret, hearsScans]);
}

import type { AppModalEntry } from '../modal/appModalStack';
import type { Digit } from './padKeys';

export type HardwareKey = Digit | 'back' | 'clear' | ',' | '.' | 'sign' | '+' | 'enter';

export interface ListeningPad {
  /** The modal in which it stands. */
  entry: AppModalEntry | null;
  /** Takes a PIN, and so nothing that comes from a scanner. */
  secret?: boolean;
  wants: (key: HardwareKey) => boolean;
  press: (key: HardwareKey) => void;
  /** What brings back all that stands there now. */
  keep: () => (() => void) | undefined;
  /** The last keys were a scanner's: this code, ended with Enter. */
  scanned?: (code: string) => void;
}

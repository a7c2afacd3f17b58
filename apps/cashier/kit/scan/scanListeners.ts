import { createStore, useStore } from '../../platform/createStore';
import { hold } from '../modal/hold';

export interface KeyScan {
  code: string;
  /** It went into a text field on its way. */
  wasTyped: boolean;
}

type Listener = (scan: KeyScan) => void;

/** Less is an amount that somebody types. */
export const SHORTEST_SCAN = 4;

const listeners = createStore<readonly Listener[]>([], 'device');
const scanners = createStore(0, 'device');

/** Hears each code that a scanner types, for as long as nobody else does who came later. */
export function listenForScans(listener: Listener): () => void {
  listeners.set((now) => [...now, listener]);
  return () => listeners.set((now) => now.filter((each) => each !== listener));
}

export const isListenedTo = () => listeners.get().length > 0;
export const hearScan = (scan: KeyScan) => listeners.get().at(-1)?.(scan);

/** Where goods are scanned, a code may come on any page: pads leave it out, also where nobody listens for it. */
export const expectScans = () => hold(scanners);

/** Whether what is typed may come from a scanner. */
export const awaitsScans = () => scanners.get() > 0 || isListenedTo();

export function useAwaitsScans(): boolean {
  const isExpected = useStore(scanners, (count) => count > 0);
  const isHeard = useStore(listeners, (all) => all.length > 0);
  return isExpected || isHeard;
}

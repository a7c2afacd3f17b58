import { useEffect } from 'react';
import { lifecycle } from './lifecycle';

/** The same in a browser, which forgets it whenever its page is hidden. Where it can't, the device's settings decide. */
export function useKeepAwake(): void {
  useEffect(() => {
    let isGone = false;
    let held: WakeLockSentinel | undefined;
    async function hold() {
      const lock = await globalThis.navigator.wakeLock?.request('screen').catch(() => undefined);
      if (isGone) void lock?.release();
      else held = lock ?? held;
    }
    void hold();
    const end = lifecycle.onForeground(() => void hold());
    return () => {
      isGone = true;
      end();
      void held?.release();
    };
  }, []);
}

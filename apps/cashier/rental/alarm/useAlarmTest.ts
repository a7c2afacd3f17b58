import { useEffect, useRef, useState } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { deviceAlarms } from '../../platform/deviceAlarms';
import { ring } from '../../platform/media/ringSound';
import { ringSoundOf } from './alarmSound';
import { markAlarmTested, readAlarmTested } from './alarmTested';

const RING_MS = 10_000;

/** "quiet": nobody heard it. "failed": this device can't ring at all. */
type AlarmTest = 'idle' | 'ringing' | 'quiet' | 'failed';

/** Rings as for time that is up, and remembers when somebody last heard it on this device. */
export function useAlarmTest() {
  const deviceId = useTillPairing()?.deviceId;
  const [state, setState] = useState<AlarmTest>('idle');
  const [heardAt, setHeardAt] = useState<string | null>(null);
  const end = useRef<(() => void) | null>(null);
  useEffect(() => () => end.current?.(), []);
  const [isAllowed, setAllowed] = useState(true);
  // Whoever was sent to the device's settings comes back to test again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each test asks again
  useEffect(() => void deviceAlarms.isAllowed().then(setAllowed, () => undefined), [state]);
  const silence = () => {
    end.current?.();
    end.current = null;
  };
  return {
    state,
    /** The device may notify, so that it also rings while the till is closed. */
    isAllowed,
    testedAt: heardAt ?? (deviceId ? readAlarmTested(deviceId) : null),
    /** Rings even where the outlet has chosen silence: the question is whether the device can. */
    async start(setting: unknown) {
      silence();
      setState('ringing');
      end.current = await ring(ringSoundOf(setting) ?? 'alarm', RING_MS);
      if (!end.current) setState('failed');
    },
    stop(heard: boolean) {
      silence();
      setState(heard ? 'idle' : 'quiet');
      if (!heard) return;
      const now = new Date().toISOString();
      setHeardAt(now);
      if (deviceId) markAlarmTested(deviceId, now);
    },
  };
}

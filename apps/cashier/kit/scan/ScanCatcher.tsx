import { useEffect, useEffectEvent } from 'react';
import { type KeyScan, listenForScans } from './scanListeners';

/** Hears a connected scanner for as long as it is drawn. */
export function ScanCatcher(props: { onScan: (scan: KeyScan) => void }) {
  const onScan = useEffectEvent(props.onScan);
  useEffect(() => listenForScans((scan) => onScan(scan)), []);
  return null;
}

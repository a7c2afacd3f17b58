import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { CameraView } from '../../platform/media/barcodeCamera';
import { type BarcodeCameraProps, DarkView } from './BarcodeCamera';
import type { CameraState } from './cameraState';
import { makeSightings } from './makeSightings';
import { useCameraPermission } from './useCameraPermission';

/** What stands on goods. QR codes are for payments and menus. */
const BARCODE_TYPES = ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'itf14'] as const;

export { prepareReader } from '../../platform/media/barcodeCamera';

export function LiveCamera(props: BarcodeCameraProps) {
  const { permission, asking } = useCameraPermission(props.askSignal ?? 0);
  const [start, setStart] = useState<'starting' | 'ready' | 'failed'>('starting');
  const [isNew] = useState(() => makeSightings(props.heldCode, { releaseHeld: props.releaseHeld }));

  const state = stateOf();
  function stateOf(): CameraState {
    if (asking) return 'asking';
    if (!permission) return 'starting';
    if (permission.granted) return start;
    return permission.canAskAgain ? 'denied' : 'blocked';
  }
  const tell = useEffectEvent((next: CameraState) => props.onState?.(next));
  useEffect(() => tell(state), [state]);

  // In a browser the camera goes on calling the function that it got first.
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const [read] = useState(() => ({ data }: { data: string }) => {
    const code = data.trim();
    const { paused = false, onCode } = latest.current;
    if (code && isNew(code, Date.now(), paused)) onCode(code);
  });

  if (!permission?.granted) return <DarkView style={props.style} />;
  return (
    <CameraView
      facing="back"
      enableTorch={props.torch}
      barcodeScannerSettings={{ barcodeTypes: [...BARCODE_TYPES] }}
      onBarcodeScanned={read}
      onCameraReady={() => setStart((now) => (now === 'failed' ? now : 'ready'))}
      onMountError={() => setStart('failed')}
      style={props.style}
    />
  );
}

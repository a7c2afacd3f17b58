import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { CameraView } from '../../platform/media/barcodeCamera';
import type { CameraState } from './cameraState';
import { DarkView } from './DarkView';
import { makeSightings } from './makeSightings';
import { useCameraPermission } from './useCameraPermission';

/** What stands on goods. QR codes are for payments and menus. */
const BARCODE_TYPES = ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'itf14'] as const;

export { prepareReader } from '../../platform/media/barcodeCamera';

export interface BarcodeCameraProps {
  /** Once for each code held before the camera. */
  onCode: (code: string) => void;
  onState?: (state: CameraState) => void;
  torch?: boolean;
  /** Codes shown meanwhile count when the pause ends. */
  paused?: boolean;
  /** Each new value above 0 asks for permission again. */
  askSignal?: number;
  /** A code that was already handled; read when the view mounts, as is `releaseHeld`. */
  heldCode?: string | null;
  /** Lets the held code count when it comes into view only after a while. */
  releaseHeld?: boolean;
  style?: StyleProp<ViewStyle>;
}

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

/*
 * Shows the front camera and tells the rest of the clock about it in two ways: its state goes into
 * cameraState, and a takeStill function is handed over through setCamera while this is mounted.
 */
import { useEffect, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { CameraState } from '../../kit/scan/cameraState';
import { DarkView } from '../../kit/scan/DarkView';
import { useCameraPermission } from '../../kit/scan/useCameraPermission';
import { CameraView } from '../../platform/media/barcodeCamera';
import { cameraState, setCamera } from './camera';
import { stillOf } from './still';

export interface FaceCameraProps {
  askSignal: number;
  style?: StyleProp<ViewStyle>;
}

export function LiveFace({ askSignal, style }: FaceCameraProps) {
  const { permission, asking } = useCameraPermission(askSignal);
  const [start, setStart] = useState<'starting' | 'ready' | 'failed'>('starting');
  const view = useRef<CameraView>(null);

  const state = stateOf();
  // The order matters: a running question comes before an old answer, and `start` counts only once
  // permission is granted.
  function stateOf(): CameraState {
    if (asking) return 'asking';
    if (!permission) return 'starting';
    if (permission.granted) return start;
    return permission.canAskAgain ? 'denied' : 'blocked';
  }
  useEffect(() => cameraState.set(state), [state]);
  useEffect(() => {
    setCamera({
      async takeStill() {
        // The handle is registered before permission has brought up a CameraView, so the ref may
        // still be empty. takeStill then resolves to null instead of throwing.
        const taken = await view.current?.takePictureAsync({
          quality: 0.8,
          shutterSound: false,
          imageType: 'jpg',
        });
        return taken ? stillOf(taken) : null;
      },
    });
    return () => setCamera(null);
  }, []);

  if (!permission?.granted) return <DarkView style={style} />;
  // A mount error stays: a ready event that comes after it doesn't turn 'failed' back into
  // 'ready'.
  return (
    <CameraView
      ref={view}
      facing="front"
      mirror
      animateShutter={false}
      onCameraReady={() => setStart((now) => (now === 'failed' ? now : 'ready'))}
      onMountError={() => setStart('failed')}
      style={style}
    />
  );
}

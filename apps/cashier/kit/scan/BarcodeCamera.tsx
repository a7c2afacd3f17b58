import { Component, type ComponentType, type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import type { CameraState } from './cameraState';
import { DarkView } from './DarkView';
import type { BarcodeCameraProps } from './LiveCamera';

let loaded: ComponentType<BarcodeCameraProps> | null = null;

async function loadCamera() {
  const { LiveCamera, prepareReader } = await import('./LiveCamera');
  await prepareReader();
  loaded = LiveCamera;
  return LiveCamera;
}

/** A live view that reads the barcodes on goods. Its program comes when the first one is shown. */
export function BarcodeCamera(props: BarcodeCameraProps) {
  const [Live, setLive] = useState(() => loaded);
  const [broken, setBroken] = useState(false);
  const tell = useEffectEvent((state: CameraState) => props.onState?.(state));
  useEffect(() => {
    if (loaded) return;
    loadCamera().then(
      (LiveCamera) => setLive(() => LiveCamera),
      () => setBroken(true),
    );
  }, []);
  useEffect(() => {
    if (broken) tell('unsupported');
  }, [broken]);

  if (broken) return null;
  if (!Live) return <DarkView style={props.style} />;
  return (
    <Guard onBreak={() => setBroken(true)}>
      <Live {...props} />
    </Guard>
  );
}

/** Some devices promise a camera and then fail to draw it. */
class Guard extends Component<{ onBreak: () => void; children: ReactNode }, { broken: boolean }> {
  override state = { broken: false };
  static getDerivedStateFromError = () => ({ broken: true });
  override componentDidCatch() {
    this.props.onBreak();
  }
  override render() {
    return this.state.broken ? null : this.props.children;
  }
}

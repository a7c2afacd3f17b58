import { Component, type ComponentType, type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { CameraState } from './cameraState';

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

export const DarkView = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.dark, style]} />
);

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

const styles = StyleSheet.create({ dark: { backgroundColor: '#0B1220' } });

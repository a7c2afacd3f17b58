import { type ComponentType, useEffect, useState } from 'react';
import { DarkView } from '../../kit/scan/DarkView';
import { cameraState } from './camera';
import type { FaceCameraProps } from './LiveFace';

let loaded: ComponentType<FaceCameraProps> | null = null;

/** Looks at whoever stands before the till. Its program comes when it is first switched on. */
export function FaceCamera(props: FaceCameraProps) {
  const [Live, setLive] = useState(() => loaded);
  useEffect(() => {
    if (loaded) return;
    import('./LiveFace').then(
      ({ LiveFace }) => {
        loaded = LiveFace;
        setLive(() => LiveFace);
      },
      // A browser gives its camera only to pages from a safe address.
      () => cameraState.set('unsupported'),
    );
  }, []);
  return Live ? <Live {...props} /> : <DarkView style={props.style} />;
}

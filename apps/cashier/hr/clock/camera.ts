import type { UploadPart } from '../../api/http/appendUpload';
import type { CameraState } from '../../kit/scan/cameraState';
import { createStore } from '../../platform/createStore';

/** The camera that looks at people, while one is shown. */
export interface FaceCameraHandle {
  takeStill(): Promise<UploadPart | null>;
}

let shown: FaceCameraHandle | null = null;

/** On from the first tap, and a while after the last one: the second in line waits for no camera. */
export const isCameraOn = createStore(false, 'device');
export const cameraState = createStore<CameraState>('starting', 'device');

export function setCamera(camera: FaceCameraHandle | null): void {
  shown = camera;
  if (!camera) cameraState.set('starting');
}

const STILL_MS = 3_000;

/** Null when none came in time. */
export async function takeStill(): Promise<UploadPart | null> {
  if (!shown || cameraState.get() !== 'ready') return null;
  const late = new Promise<null>((resolve) => setTimeout(resolve, STILL_MS, null));
  return Promise.race([shown.takeStill().catch(() => null), late]);
}

const QUESTION_MS = 60_000;

/** Once the person has answered the system's question. */
export const cameraAnswered = (): Promise<void> =>
  new Promise((resolve) => {
    const look = () => {
      if (cameraState.get() === 'asking') return;
      stop();
      clearTimeout(timer);
      resolve();
    };
    const stop = cameraState.subscribe(look);
    const timer = setTimeout(() => {
      stop();
      resolve();
    }, QUESTION_MS);
    look();
  });

/** Why there will be no picture, whatever somebody waits for. */
export const hasNoCamera = (): boolean =>
  ['denied', 'blocked', 'unsupported', 'failed'].includes(cameraState.get());

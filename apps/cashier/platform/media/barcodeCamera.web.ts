import { Asset } from 'expo-asset';
import { Camera, type PermissionResponse } from 'expo-camera';
import reader from 'zxing-wasm/reader/zxing_reader.wasm';

export { CameraView } from 'expo-camera';

// A page from an insecure address has no camera, and asking for one would fail without a question.
if (!navigator.mediaDevices) throw new Error('The browser gives this page no camera');

/** Where the browser can't read barcodes itself, the reader comes from our own server and not from a public one. */
export async function prepareReader(): Promise<void> {
  if ('BarcodeDetector' in globalThis) return;
  const { prepareZXingModule } = await import('barcode-detector');
  prepareZXingModule({ overrides: { locateFile: () => Asset.fromModule(reader).uri } });
}

/** A browser doesn't ask again after a no. */
const answer = ({ granted, status }: PermissionResponse) => ({ granted, canAskAgain: status !== 'denied' });

export const cameraPermission = {
  // Some browsers can only ask, not tell.
  get: () => Camera.getCameraPermissionsAsync().then(answer, () => ({ granted: false, canAskAgain: true })),
  ask: () => Camera.requestCameraPermissionsAsync().then(answer),
};

import { Camera } from 'expo-camera';

export { CameraView } from 'expo-camera';

export interface CameraPermission {
  granted: boolean;
  /** Whether the system will show its question again. */
  canAskAgain: boolean;
}

/** The system reads barcodes itself. */
export const prepareReader = async () => {};

export const cameraPermission = {
  get: (): Promise<CameraPermission> => Camera.getCameraPermissionsAsync(),
  ask: (): Promise<CameraPermission> => Camera.requestCameraPermissionsAsync(),
};

import { Alert, Linking } from 'react-native';
import type { Translate } from '../../i18n/translate';

export const CAMERA_PERMISSION_DENIED = 'camera_permission_denied';

export class PermissionDenied extends Error {
  readonly code = CAMERA_PERMISSION_DENIED;
  constructor(
    /** Whether the system will still show its question. */
    readonly canAskAgain: boolean,
    readonly permission: 'camera' | 'storage' = 'camera',
  ) {
    super(`${CAMERA_PERMISSION_DENIED}: ${permission} permission not granted`);
  }
}

export const cameraPermissionDenied = (canAskAgain: boolean, permission?: 'camera' | 'storage') =>
  new PermissionDenied(canAskAgain, permission);

export const isCameraPermissionDenied = (error: unknown): error is PermissionDenied =>
  error instanceof PermissionDenied;

export const isStoragePermissionDenied = (error: unknown): boolean =>
  isCameraPermissionDenied(error) && error.permission === 'storage';

/** Shows the way to the system's settings. False when the failure is another one, which the caller tells. */
export function offerCameraSettings(error: unknown, t: Translate): boolean {
  if (!isCameraPermissionDenied(error)) return false;
  const [title, message] =
    error.permission === 'storage'
      ? [t('picker.storageDenied.title'), t('error.code.storagePermissionDenied')]
      : [t('picker.cameraDenied.title'), t('error.code.cameraPermissionDenied')];
  Alert.alert(title, message, [
    { text: t('common.close'), style: 'cancel' },
    { text: t('picker.openSettings'), onPress: () => void Linking.openSettings().catch(() => undefined) },
  ]);
  return true;
}

import * as picker from 'expo-image-picker';
import { Alert } from 'react-native';
import { expect, test, vi } from 'vitest';
import { offerCameraSettings } from './cameraPermission';
import { pickFromCamera, pickFromGallery } from './pickImage';

vi.mock('expo-image-picker', () => ({
  requestCameraPermissionsAsync: vi.fn(),
  getMediaLibraryPermissionsAsync: vi.fn(),
  launchCameraAsync: vi.fn(),
  launchImageLibraryAsync: vi.fn(),
}));

const permission = (granted: boolean, canAskAgain = true) =>
  ({ granted, canAskAgain }) as picker.CameraPermissionResponse & picker.MediaLibraryPermissionResponse;
const failure = (pick: Promise<unknown>) =>
  pick.then(
    () => null,
    (error: unknown) => error,
  );

test('a refused camera leads to the settings, other failures do not', async () => {
  const alert = vi.spyOn(Alert, 'alert').mockReturnValue();
  vi.mocked(picker.requestCameraPermissionsAsync).mockResolvedValue(permission(false, false));
  const refused = await failure(pickFromCamera());
  expect(refused).toMatchObject({
    code: 'camera_permission_denied',
    permission: 'camera',
    canAskAgain: false,
  });
  expect(offerCameraSettings(refused, (key) => key)).toBe(true);
  expect(alert.mock.lastCall?.slice(0, 2)).toEqual([
    'picker.cameraDenied.title',
    'error.code.cameraPermissionDenied',
  ]);

  vi.mocked(picker.requestCameraPermissionsAsync).mockResolvedValue(permission(true));
  vi.mocked(picker.getMediaLibraryPermissionsAsync).mockResolvedValue(permission(false));
  vi.mocked(picker.launchCameraAsync).mockRejectedValueOnce({ code: 'ERR_USER_REJECTED_PERMISSIONS' });
  expect(await failure(pickFromCamera())).toMatchObject({ permission: 'storage', canAskAgain: true });

  const broken = new Error('no camera');
  vi.mocked(picker.launchCameraAsync).mockRejectedValueOnce(broken);
  expect(await failure(pickFromCamera())).toBe(broken);
  expect(offerCameraSettings(broken, (key) => key)).toBe(false);
});

test('changing one’s mind gives nothing', async () => {
  vi.mocked(picker.launchImageLibraryAsync).mockResolvedValue({ canceled: true, assets: null });
  expect(await pickFromGallery()).toBeNull();
});

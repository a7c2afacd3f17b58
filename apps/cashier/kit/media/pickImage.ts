import type { ImagePickerOptions, ImagePickerResult } from 'expo-image-picker';
import { cameraPermissionDenied } from './cameraPermission';
import { finishPicked, type PickOptions } from './finishPicked';
import { normaliseAsset, type PickedImage } from './pickedImage';

type Picker = typeof import('expo-image-picker');
let picker: Picker | undefined;

async function loadPicker(): Promise<Picker> {
  try {
    picker ??= await import('expo-image-picker');
    return picker;
  } catch (error) {
    throw new Error(`Image picker tidak tersedia: ${error}`, { cause: error });
  }
}

const optionsFor = ({ crop = true }: PickOptions): ImagePickerOptions => ({
  mediaTypes: ['images'],
  quality: 0.8,
  ...(crop && { allowsEditing: true, aspect: [1, 1] }),
});

const finish = async ({ canceled, assets }: ImagePickerResult, options: PickOptions) =>
  canceled || !assets[0] ? null : finishPicked(normaliseAsset(assets[0]), options);

/** Null when the person changed their mind. */
export async function pickFromCamera(options: PickOptions = {}): Promise<PickedImage | null> {
  const { requestCameraPermissionsAsync, launchCameraAsync, getMediaLibraryPermissionsAsync } =
    await loadPicker();
  const permission = await requestCameraPermissionsAsync();
  if (!permission.granted) throw cameraPermissionDenied(permission.canAskAgain !== false);
  const taken = await launchCameraAsync(optionsFor(options)).catch(async (error) => {
    // The camera is allowed by now: on old phones the picture also needs the library.
    if (error?.code !== 'ERR_USER_REJECTED_PERMISSIONS') throw error;
    const library = await getMediaLibraryPermissionsAsync().catch(() => null);
    throw cameraPermissionDenied(library?.canAskAgain !== false, 'storage');
  });
  return finish(taken, options);
}

export async function pickFromGallery(options: PickOptions = {}): Promise<PickedImage | null> {
  const { launchImageLibraryAsync } = await loadPicker();
  return finish(await launchImageLibraryAsync(optionsFor(options)), options);
}

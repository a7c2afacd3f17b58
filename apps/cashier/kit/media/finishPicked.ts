import { decodeImage } from '../../platform/media/images';
import { type PickedImage, withExtension } from './pickedImage';
import { shrinkForUpload, shrinkLogo, shrinkReceipt } from './shrinkInBrowser';
import { shrinkPhotoOnDevice, shrinkReceiptOnDevice } from './shrinkOnDevice';

export interface PickOptions {
  kind?: 'photo' | 'receipt';
  /** False keeps the whole picture; else it becomes a square. */
  crop?: boolean;
}

/** Makes a picture small enough to be sent. One that can't be shrunk stays as it was. */
export async function finishPicked(image: PickedImage, options: PickOptions = {}): Promise<PickedImage> {
  if (image.file) return shrinkPickedFile(image, image.file, options);
  return options.kind === 'receipt' ? shrinkReceiptOnDevice(image) : shrinkPhotoOnDevice(image);
}

async function shrinkPickedFile(image: PickedImage, file: File, { kind, crop = true }: PickOptions) {
  if (!decodeImage) return image;
  const shrink = kind === 'receipt' ? shrinkReceipt : crop ? shrinkForUpload : shrinkLogo;
  try {
    const { file: shrunk, width, height } = await shrink(file, decodeImage);
    if (shrunk === file) return image;
    const fileName = withExtension(image.fileName, shrunk.type);
    URL.revokeObjectURL(image.uri);
    return {
      uri: URL.createObjectURL(shrunk),
      mimeType: shrunk.type,
      fileName,
      sizeBytes: shrunk.size,
      file: new File([shrunk], fileName, { type: shrunk.type }),
      width,
      height,
    };
  } catch (error) {
    console.warn('media: a picture stays as it was', error);
    return image;
  }
}

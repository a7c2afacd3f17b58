import { fitWithin } from '../../platform/media/fitWithin';
import { decodeImage, resizePickedUri } from '../../platform/media/images';
import type { PickedImage } from './pickedImage';

const MAX_SIDE = 640;
const QUALITY = 0.7;

/** The photo as tiles and the guests' menu show it. Drawings have none: JPEG has no transparency. */
export async function thumbOf({ file, ...photo }: PickedImage): Promise<PickedImage | undefined> {
  const { width = 0, height = 0, mimeType } = photo;
  const size = fitWithin(width, height, MAX_SIDE);
  if (!size || mimeType !== 'image/jpeg') return undefined;
  try {
    if (!file) return { ...photo, uri: await resizePickedUri(photo.uri, size, 'jpeg', QUALITY) };
    const image = await decodeImage!(file);
    try {
      const small = await image.encode({ size, type: mimeType, quality: QUALITY });
      return { ...photo, file: new File([small], photo.fileName, { type: mimeType }) };
    } finally {
      image.release();
    }
  } catch (error) {
    console.warn('media: a photo goes without its small one', error);
    return undefined;
  }
}

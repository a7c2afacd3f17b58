import { fitWithin, type ImageSize } from '../../platform/media/fitWithin';
import { type ImageFormat, pickedFileSize, resizePickedUri } from '../../platform/media/images';
import { type PickedImage, UPLOAD_MAX_BYTES, withExtension } from './pickedImage';

const RECEIPT_MAX_SIDE = 1280;
const LOWER_QUALITY = 0.6;

/** GIF and BMP are drawings as a rule, which JPEG would smear. */
const FORMATS: Record<string, ImageFormat> = {
  'image/jpeg': 'jpeg',
  'image/png': 'png',
  'image/webp': 'png',
  'image/gif': 'png',
  'image/bmp': 'png',
};
const UPLOAD_TYPES = ['image/jpeg', 'image/png', 'image/webp'];

const sizeOf = ({ width, height }: PickedImage): ImageSize | null =>
  width && height ? { width, height } : null;

/** Null when the picture could not be written anew. */
async function encode(
  image: PickedImage,
  format: ImageFormat,
  size: ImageSize | null,
  quality?: number,
): Promise<PickedImage | null> {
  try {
    const uri = await resizePickedUri(image.uri, size, format, quality);
    const mimeType = `image/${format}`;
    return {
      ...image,
      ...size,
      uri,
      mimeType,
      fileName: withExtension(image.fileName, mimeType),
      sizeBytes: 0,
    };
  } catch (error) {
    console.warn('media: a picture stays as it was', error);
    return null;
  }
}

const reencode = async (image: PickedImage, format: ImageFormat, size: ImageSize | null) =>
  (await encode(image, format, size)) ?? { ...image, mimeType: image.mimeType || 'image/jpeg' };

export async function shrinkReceiptOnDevice(image: PickedImage): Promise<PickedImage> {
  const own = sizeOf(image);
  const target = own && fitWithin(own.width, own.height, RECEIPT_MAX_SIDE);
  if (!target && image.mimeType === 'image/jpeg') return image;
  return reencode(image, 'jpeg', target ?? own);
}

export async function shrinkPhotoOnDevice(image: PickedImage): Promise<PickedImage> {
  const own = sizeOf(image);
  const target = own && fitWithin(own.width, own.height);
  const isReady = !target && UPLOAD_TYPES.includes(image.mimeType);
  const photo = isReady ? image : await reencode(image, FORMATS[image.mimeType] ?? 'jpeg', target ?? own);
  return fitUnderCap(photo);
}

/** Tries smaller and smaller files, each from the same picture, until the server takes one. */
async function fitUnderCap(photo: PickedImage): Promise<PickedImage> {
  const measured = { ...photo, sizeBytes: photo.sizeBytes || ((await pickedFileSize(photo.uri)) ?? 0) };
  const own = sizeOf(measured);
  const format = FORMATS[measured.mimeType];
  if (measured.sizeBytes <= UPLOAD_MAX_BYTES || !own || !format) return measured;

  const longest = Math.max(own.width, own.height);
  const sides = (format === 'png' ? [768, 512, 256] : [768, 512]).filter((side) => side < longest);
  const quality = format === 'png' ? undefined : LOWER_QUALITY;
  let smallest = measured;
  for (const side of format === 'png' ? sides : [longest, ...sides]) {
    const smaller = await encode(measured, format, fitWithin(own.width, own.height, side) ?? own, quality);
    if (!smaller) break;
    smaller.sizeBytes = (await pickedFileSize(smaller.uri)) ?? 0;
    if (smaller.sizeBytes <= UPLOAD_MAX_BYTES) return smaller;
    if (smaller.sizeBytes < smallest.sizeBytes) smallest = smaller;
  }
  return smallest;
}

import type { DecodeImage } from './decodedImage';
import { fitWithin, type ImageSize } from './fitWithin';

export type ImageFormat = 'png' | 'jpeg';

/** A camera's full picture takes 200 MB in memory, more than a cheap tablet gives a page. */
const PREDECODE_MAX_SIDE = 2048;

/** The size at which to decode a picture that is larger than any use of it. */
export const predecodeSize = (width: number, height: number): ImageSize | null =>
  fitWithin(width, height, PREDECODE_MAX_SIDE);

export const decodeImage: DecodeImage | null = async (file) => {
  const { width, height } = await measure(file);
  const size = predecodeSize(width, height);
  const bitmap = await createImageBitmap(
    file,
    size ? { resizeWidth: size.width, resizeHeight: size.height, resizeQuality: 'high' } : {},
  );
  return {
    width: bitmap.width,
    height: bitmap.height,
    release: () => bitmap.close(),
    async encode({ size, crop = { x: 0, y: 0, width: bitmap.width, height: bitmap.height }, type, quality }) {
      const canvas = Object.assign(document.createElement('canvas'), size);
      const context = canvas.getContext('2d')!;
      context.imageSmoothingQuality = 'high';
      if (type === 'image/jpeg') {
        // What is transparent would turn black.
        context.fillStyle = '#ffffff';
        context.fillRect(0, 0, size.width, size.height);
      }
      context.drawImage(bitmap, crop.x, crop.y, crop.width, crop.height, 0, 0, size.width, size.height);
      const written = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality));
      if (!written) throw new Error('The picture could not be written');
      return written;
    },
  };
};

/** Reads only the head of the file. */
async function measure(file: Blob): Promise<ImageSize> {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve;
      image.onerror = () => reject(new Error('The picture could not be read'));
    });
    return { width: image.naturalWidth, height: image.naturalHeight };
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

const onDeviceOnly = (): never => {
  throw new Error('A browser resizes files, not addresses');
};
export const resizePickedUri = async (
  _uri: string,
  _size: ImageSize | null,
  _format: ImageFormat,
  _quality?: number,
): Promise<string> => onDeviceOnly();

export const pickedFileSize = async (_uri: string): Promise<number | null> => null;

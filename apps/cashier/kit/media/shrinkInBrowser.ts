import type { DecodedImage, DecodeImage } from '../../platform/media/decodedImage';
import { fitWithin, type ImageSize } from '../../platform/media/fitWithin';
import { UPLOAD_MAX_BYTES } from './pickedImage';

export interface ShrunkFile extends ImageSize {
  file: Blob;
}

type Attempt = Parameters<DecodedImage['encode']>[0];

/** The first file that the server takes, else the smallest. */
async function firstThatFits(image: DecodedImage, attempts: Attempt[]): Promise<ShrunkFile> {
  let smallest: ShrunkFile | undefined;
  for (const attempt of attempts) {
    const file = await image.encode(attempt);
    if (!smallest || file.size < smallest.file.size) smallest = { file, ...attempt.size };
    if (file.size <= UPLOAD_MAX_BYTES) break;
  }
  return smallest!;
}

async function withDecoded<T>(file: Blob, decode: DecodeImage, use: (image: DecodedImage) => Promise<T>) {
  const image = await decode(file);
  try {
    return await use(image);
  } finally {
    image.release();
  }
}

const scaledTo = ({ width, height }: ImageSize, side: number) =>
  fitWithin(width, height, side) ?? { width, height };

/** The square in the middle, for tiles and lists. */
export const shrinkForUpload = (file: Blob, decode: DecodeImage): Promise<ShrunkFile> =>
  withDecoded(file, decode, (image) => {
    const side = Math.min(image.width, image.height);
    const crop = {
      x: Math.round((image.width - side) / 2),
      y: Math.round((image.height - side) / 2),
      width: side,
      height: side,
    };
    const attempt = (longest: number, quality: number): Attempt => {
      const drawn = Math.min(side, longest);
      return { crop, size: { width: drawn, height: drawn }, type: 'image/jpeg', quality };
    };
    return firstThatFits(image, [
      attempt(1024, 0.8),
      attempt(1024, 0.6),
      attempt(768, 0.6),
      attempt(512, 0.6),
    ]);
  });

/** The whole picture, transparent where it was. */
export const shrinkLogo = (file: Blob, decode: DecodeImage): Promise<ShrunkFile> =>
  withDecoded(file, decode, async (image) => {
    const { width, height } = image;
    const isReady = /^image\/(jpeg|png|webp)$/.test(file.type) && file.size <= UPLOAD_MAX_BYTES;
    if (isReady && !fitWithin(width, height)) return { file, width, height };
    const type = file.type === 'image/jpeg' ? 'image/jpeg' : 'image/png';
    const sides = [1024, 768, 512, 256];
    return firstThatFits(
      image,
      sides.map((side) => ({ size: scaledTo(image, side), type, quality: 0.8 })),
    );
  });

/** The whole receipt, large enough to be read. */
export const shrinkReceipt = (file: Blob, decode: DecodeImage): Promise<ShrunkFile> =>
  withDecoded(file, decode, (image) => {
    const sides = [1280, 1024, 768];
    return firstThatFits(
      image,
      sides.map((side) => ({ size: scaledTo(image, side), type: 'image/jpeg', quality: 0.8 })),
    );
  });

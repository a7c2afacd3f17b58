import type { DecodeImage } from '../../platform/media/decodedImage';
import { fitWithin, type ImageSize } from '../../platform/media/fitWithin';
import { decodeImage, resizePickedUri } from '../../platform/media/images';
import { type PickedImage, withExtension } from './pickedImage';

/** More than any receipt printer draws. */
const LONGEST_SIDE = 800;
const PNG = 'image/png';

/** The same picture in the one format that the server draws from. Rejects when it is none. */
export async function toPng(image: PickedImage): Promise<PickedImage> {
  const fileName = withExtension(image.fileName, PNG);
  if (image.file && decodeImage) {
    const { written, size } = await redraw(image.file, decodeImage);
    const file = new File([written], fileName, { type: PNG });
    return { ...image, ...size, mimeType: PNG, fileName, file, sizeBytes: file.size };
  }
  const { width = 0, height = 0 } = image;
  const uri = await resizePickedUri(image.uri, fitWithin(width, height, LONGEST_SIDE), 'png');
  return { ...image, uri, mimeType: PNG, fileName, sizeBytes: 0 };
}

async function redraw(file: Blob, decode: DecodeImage): Promise<{ written: Blob; size: ImageSize }> {
  const image = await decode(file);
  try {
    const { width, height } = image;
    const size = fitWithin(width, height, LONGEST_SIDE) ?? { width, height };
    return { written: await image.encode({ size, type: PNG, quality: 1 }), size };
  } finally {
    image.release();
  }
}

import { getInfoAsync } from 'expo-file-system/legacy';
import type { ImageManipulatorContext } from 'expo-image-manipulator';
import type { DecodeImage } from './decodedImage';
import { fitWithin, type ImageSize } from './fitWithin';

export type ImageFormat = 'png' | 'jpeg';

/** Writes a new file and gives its uri. Without a size, the longest side is held to 1024. */
export async function resizePickedUri(
  uri: string,
  size: ImageSize | null,
  format: ImageFormat,
  quality = 0.8,
): Promise<string> {
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  // The package's types for browsers, which the editor sees, too, lack this.
  const manipulator = ImageManipulator as unknown as { manipulate: (uri: string) => ImageManipulatorContext };
  const context = manipulator.manipulate(uri);
  // Each holds a whole picture in memory, which the collector frees too late on a small tablet.
  const held: { release: () => void }[] = [context];
  const render = async () => {
    const image = await context.renderAsync();
    held.push(image);
    return image;
  };
  try {
    if (size) context.resize(size);
    let image = await render();
    const smaller = size ? null : fitWithin(image.width, image.height);
    if (smaller) {
      context.resize(smaller);
      image = await render();
    }
    const saved = await image.saveAsync({
      format: format === 'png' ? SaveFormat.PNG : SaveFormat.JPEG,
      compress: quality,
    });
    return saved.uri;
  } finally {
    for (const each of held) each.release();
  }
}

/** In bytes; null when it can't be told. */
export async function pickedFileSize(uri: string): Promise<number | null> {
  const info = await getInfoAsync(uri).catch(() => null);
  return info?.exists && info.size > 0 ? info.size : null;
}

/** Only a browser works on the file itself. */
export const decodeImage: DecodeImage | null = null;

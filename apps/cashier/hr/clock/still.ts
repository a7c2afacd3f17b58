import type { UploadPart } from '../../api/http/appendUpload';
import { fitWithin } from '../../platform/media/fitWithin';
import { decodeImage, resizePickedUri } from '../../platform/media/images';
import { files } from '../../platform/storage/files';

/** Enough to tell people apart, and little to send over a weak connection. */
const LONGEST_SIDE = 640;
const QUALITY = 0.7;

const named = (uri: string, file?: Blob): UploadPart => ({
  uri,
  mimeType: 'image/jpeg',
  fileName: 'wajah.jpg',
  ...(file && { file }),
});

/** What a camera took, in the size that the server wants. */
export async function stillOf(taken: { uri: string; width: number; height: number }): Promise<UploadPart> {
  if (decodeImage) return stillOfFile(await (await fetch(taken.uri)).blob());
  const size = fitWithin(taken.width, taken.height, LONGEST_SIDE);
  const uri = await resizePickedUri(taken.uri, size ?? taken, 'jpeg', QUALITY);
  if (uri !== taken.uri) void files.remove(taken.uri).catch(() => undefined);
  return named(uri);
}

/** Only in a browser. */
export async function stillOfFile(file: Blob): Promise<UploadPart> {
  const image = await decodeImage!(file);
  try {
    const size = fitWithin(image.width, image.height, LONGEST_SIDE) ?? image;
    const { width, height } = size;
    const small = await image.encode({ size: { width, height }, type: 'image/jpeg', quality: QUALITY });
    return named(URL.createObjectURL(small), small);
  } finally {
    image.release();
  }
}

/** Nobody's face stays on a till that everybody uses. */
export function discardStill({ uri }: Pick<UploadPart, 'uri'>): void {
  if (uri.startsWith('blob:')) URL.revokeObjectURL(uri);
  else if (uri.startsWith('file:')) void files.remove(uri).catch(() => undefined);
}

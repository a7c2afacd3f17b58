import type { ItemPhoto } from '@meradin/wire/catalog/itemWrites';
import { appendUpload, type UploadPart } from '../http/appendUpload';
import { apiSend } from '../http/client';

const MAX_BYTES = 2 * 1024 * 1024;
const TYPES = ['image/jpeg', 'image/png', 'image/webp'];

/** Shown like a refusal of the server, though nothing was sent. */
const refusal = (error: string) => Object.assign(new Error(error), { code: error, body: { error } });

/**
 * Answers with the address under which the item keeps its photo. `sizeBytes` is 0 when nobody measured it; `thumb` is the
 * same photo for where it's shown small.
 */
export async function uploadItemImage(
  itemId: string,
  photo: UploadPart & { sizeBytes: number },
  thumb?: UploadPart,
): Promise<string> {
  if (photo.sizeBytes > MAX_BYTES) throw refusal('image_file_too_large');
  if (!TYPES.includes(photo.mimeType)) throw refusal('image_format_unsupported');
  const body = new FormData();
  appendUpload(body, 'image', photo);
  if (thumb) appendUpload(body, 'thumb', thumb);
  const path = `/v1/items/${encodeURIComponent(itemId)}/image`;
  return (await apiSend<ItemPhoto>('POST', path, body)).image_url;
}

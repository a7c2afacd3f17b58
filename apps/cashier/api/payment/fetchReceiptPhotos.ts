import type { ReceiptPhotoList } from '@meradin/wire/payment/receiptPhotos';
import { apiFetch } from '../http/client';

/** The addresses of a record's photos, good for some minutes. */
export async function fetchReceiptPhotos(record: {
  kind: 'expense' | 'till_movement';
  id: string;
}): Promise<string[]> {
  const path = `/v1/pengeluaran/attachments?${record.kind}_id=${encodeURIComponent(record.id)}`;
  const { attachments = [] } = await apiFetch<Partial<ReceiptPhotoList>>(path);
  return attachments.map(({ url }) => url).filter(Boolean);
}

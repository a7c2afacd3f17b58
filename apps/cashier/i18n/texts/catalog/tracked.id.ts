/**
 * Indonesian wording for tracking by serial number or batch; batchesHint promises earliest expiry
 * first.
 */
export const texts = {
  'tracked.serials': 'Tiap barang punya nomor seri',
  'tracked.serialsHint': 'Dicatat waktu barang datang, dipilih waktu dijual.',
  'tracked.batches': 'Ada batch dan kedaluwarsa',
  'tracked.batchesHint': 'Yang paling cepat kedaluwarsa dijual lebih dulu.',
};

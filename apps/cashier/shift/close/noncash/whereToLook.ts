/** Where a person finds what came in by a method. */
export function whereToLook(method: string): string {
  if (method === 'edc_card' || method === 'manual_edc') return 'closeShift.noncash.where.edc';
  if (method === 'manual_transfer') return 'closeShift.noncash.where.transfer';
  return method.startsWith('qris') ? 'closeShift.noncash.where.qris' : 'closeShift.noncash.where.other';
}

import type { HiburanOnReceipt } from '@meradin/domain/money/hiburanOnReceipt';
import type { ReceiptTax } from '@meradin/wire/payment/receiptSums';
import type { ReceiptSnapshot } from './receiptSnapshot';

/** The region's tax as the outlet calls it, with the number under which it is paid. */
export function hiburanOnPaper(
  taxLines: readonly ReceiptTax[],
  { label, npwpd }: HiburanOnReceipt = {},
): Pick<ReceiptSnapshot, 'taxLines' | 'npwpd'> {
  const isHiburan = (tax: ReceiptTax) => tax.label === 'PAJAK_HIBURAN' && tax.amount > 0;
  return {
    taxLines: label ? taxLines.map((tax) => (isHiburan(tax) ? { ...tax, label } : tax)) : taxLines,
    ...(npwpd && taxLines.some(isHiburan) && { npwpd }),
  };
}

/*
 * English labels for the receipt paper options: a compact layout, a QR code and a halal badge.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './receiptPaper.id';

/**
 * The badge description sets a condition: one item that is not halal keeps it off the receipt.
 */
export const texts: SameKeys<typeof indonesian> = {
  'receiptPaper.compact': 'Compact receipts',
  'receiptPaper.compactDesc': 'Shorter, to save 80 mm paper',
  'receiptPaper.code': 'QR code on receipts',
  'receiptPaper.codeDesc': 'Customers open their receipt on a phone',
  'receiptPaper.halal': 'Halal badge',
  'receiptPaper.halalDesc': 'Only when everything in the order is halal',
  'receiptPaper.halalBody': 'Certified by',
};

import type { Translate } from '../i18n/translate';
import type { ReceiptSnapshot } from './receiptSnapshot';

/** The number by which the kitchen calls whoever takes it away, where it isn't the receipt's. Who sits at a table isn't called. */
export const calledAs = (
  receipt: Pick<ReceiptSnapshot, 'kitchenNumber' | 'tableCode'> | undefined,
  receiptNumber: string,
  t: Translate,
): string => {
  const { kitchenNumber: number, tableCode } = receipt ?? {};
  return number && !tableCode && number !== receiptNumber ? t('paysheet.paper.calledTpl', { number }) : '';
};

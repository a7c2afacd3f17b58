import type { Translate } from '../../i18n/translate';
import type { ReceiptSnapshot } from '../receiptSnapshot';

/** "Tip untuk Andi" */
export const tipName = ({ tipFor }: Pick<ReceiptSnapshot, 'tipFor'>, t: Translate): string =>
  tipFor ? t('slip.tipForTpl', { name: tipFor }) : t('totals.tip');

import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { requestSalesOf } from '../../shell/serviceRequests';
import type { Goods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import type { MenuEntry } from './GoodsMenu';

/** Leads to where each payment can be put right, also while the goods are still here. */
export const paymentsEntry = (goods: Goods, t: Translate): MenuEntry => ({
  key: 'payments',
  icon: I.Wallet,
  label: t('titipanBoard.payments'),
  sub: t('titipanBoard.paymentsSub', { amount: fmtIDR(goods.paid_minor) }),
  onPress: () => requestSalesOf(saidNumber(goods), false),
});

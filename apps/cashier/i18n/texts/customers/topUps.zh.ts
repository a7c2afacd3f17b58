import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './topUps.id';

/**
 * Chinese wording for unsettled top-ups. Only topUpNeedsConnection says that nothing was recorded;
 * the others warn against or rule out a second payment.
 */
export const texts: SameKeys<typeof indonesian> = {
  'saldo.onItsWayTpl': '{amount} 可能已记录。不要再次收款：收银机会自动继续发送',
  'saldo.stillSentTpl': '{amount} 的充值仍在发送，不要再次收款',
  'saldo.codeCameTpl': '之前的 QRIS 码已为余额充入 {amount}',
  'saldo.topUpNeedsConnection': '充值需要网络。没有记录任何内容',
};

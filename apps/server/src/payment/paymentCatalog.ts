import { knownWay, type WayToPay } from '@meradin/domain/money/waysToPay';
import type { PaymentCatalogEntry } from '@meradin/wire/payment/paymentMethods';

const NAMES: Record<WayToPay, [id: string, en?: string, zh?: string]> = {
  cash: ['Tunai', 'Cash', '现金'],
  qris: ['QRIS'],
  qris_static: ['Stiker QRIS lain', 'Other QRIS sticker', '另一张 QRIS 贴纸'],
  qris_dynamic: ['QRIS dinamis', 'Dynamic QRIS', '动态 QRIS'],
  edc_card: ['Kartu', 'Card', '银行卡'],
  manual_edc: ['Kartu, catat manual', 'Card, noted by hand', '银行卡（手动记录）'],
  gopay: ['GoPay'],
  ovo: ['OVO'],
  dana: ['DANA'],
  shopeepay: ['ShopeePay'],
  linkaja: ['LinkAja'],
  alipay: ['Alipay', 'Alipay', '支付宝'],
  va: ['Virtual account', 'Virtual account', '虚拟账户'],
  manual_transfer: ['Transfer bank', 'Bank transfer', '银行转账'],
  voucher: ['Voucher', 'Voucher', '代金券'],
  loyalty_points: ['Poin', 'Points', '积分'],
  stamp_card_reward: ['Hadiah kartu stempel', 'Stamp card reward', '集点卡奖励'],
  stored_value: ['Saldo', 'Member balance', '会员余额'],
  tab: ['Utang', 'On account', '赊账'],
};

export const paymentCatalog: PaymentCatalogEntry[] = Object.entries(NAMES).map(([method, names]) => {
  const { group, order, gated } = knownWay(method)!;
  const [id, en = id, zh = en] = names;
  return {
    method,
    name_localized: { 'id-ID': id, 'en-US': en, 'zh-CN': zh },
    group_key: group,
    default_sort_order: order,
    is_provider_available: !gated,
    archived_at: null,
  };
});

export const nameOfMethod = (method: string, locale: 'id-ID' | 'en-US' | 'zh-CN' = 'id-ID'): string =>
  paymentCatalog.find((entry) => entry.method === method)?.name_localized[locale] ?? method;

import type { PaymentCatalogEntry } from '@meradin/wire/payment/paymentMethods';

type Row = [method: string, group: string, order: number, id: string, en?: string, zh?: string];

const ROWS: Row[] = [
  ['cash', 'cash', 100, 'Tunai', 'Cash', '现金'],
  ['qris', 'qris', 200, 'QRIS'],
  ['qris_static', 'qris', 210, 'Stiker QRIS lain', 'Other QRIS sticker', '另一张 QRIS 贴纸'],
  ['qris_dynamic', 'qris', 220, 'QRIS dinamis', 'Dynamic QRIS', '动态 QRIS'],
  ['edc_card', 'edc_card', 300, 'Kartu', 'Card', '银行卡'],
  ['manual_edc', 'edc_card', 310, 'Kartu, catat manual', 'Card, noted by hand', '银行卡（手动记录）'],
  ['gopay', 'ewallet', 400, 'GoPay'],
  ['ovo', 'ewallet', 410, 'OVO'],
  ['dana', 'ewallet', 420, 'DANA'],
  ['shopeepay', 'ewallet', 430, 'ShopeePay'],
  ['linkaja', 'ewallet', 440, 'LinkAja'],
  ['alipay', 'ewallet', 450, 'Alipay', 'Alipay', '支付宝'],
  ['va', 'transfer', 500, 'Virtual account', 'Virtual account', '虚拟账户'],
  ['manual_transfer', 'transfer', 510, 'Transfer bank', 'Bank transfer', '银行转账'],
  ['voucher', 'voucher', 600, 'Voucher', 'Voucher', '代金券'],
  ['loyalty_points', 'voucher', 610, 'Poin', 'Points', '积分'],
  ['stamp_card_reward', 'voucher', 620, 'Hadiah kartu stempel', 'Stamp card reward', '集点卡奖励'],
  ['stored_value', 'saldo', 700, 'Saldo', 'Member balance', '会员余额'],
  ['tab', 'bon', 800, 'Utang', 'On account', '赊账'],
];

/** Nobody processes these for this server yet. */
const UNAVAILABLE = ['alipay', 'stored_value'];

export const paymentCatalog: PaymentCatalogEntry[] = ROWS.map(
  ([method, group_key, order, id, en = id, zh = en]) => ({
    method,
    name_localized: { 'id-ID': id, 'en-US': en, 'zh-CN': zh },
    group_key,
    default_sort_order: order,
    is_provider_available: !UNAVAILABLE.includes(method),
    archived_at: null,
  }),
);

export const nameOfMethod = (method: string, locale: 'id-ID' | 'en-US' | 'zh-CN' = 'id-ID'): string =>
  paymentCatalog.find((entry) => entry.method === method)?.name_localized[locale] ?? method;

import type { AccountType, BooksAccount } from '@meradin/wire/books/books';

type Row = [code: string, type: AccountType, id: string, en: string, zh: string];

/** By their role in the posting rules. The same for every business, so that an accountant finds their way at once. */
const ACCOUNTS = {
  drawer: ['11001', 'asset', 'Kas di laci', 'Cash in the drawer', '钱箱现金'],
  bank: ['11002', 'asset', 'Bank, QRIS, dan brankas', 'Bank, QRIS and safe', '银行、QRIS 和保险柜'],
  moving: ['11004', 'asset', 'Uang pindah tempat', 'Cash on its way to another outlet', '转往其他门店的现金'],
  debts: ['12001', 'asset', 'Utang pelanggan', 'Customers’ debts', '顾客欠款'],
  advances: ['12002', 'asset', 'Kasbon karyawan', 'Staff advances', '员工预支'],
  // Until the buyer is content with the parcel.
  online: ['12003', 'asset', 'Uang di marketplace', 'Owed by marketplaces', '平台待付款'],
  stock: ['13001', 'asset', 'Stok barang', 'Stock', '库存'],
  // Between goods and the money for them. For the whole business nothing stays here.
  purchases: ['13002', 'asset', 'Barang dan pembayarannya', 'Goods and what was paid for them', '进货与付款'],
  carried: ['13003', 'asset', 'Barang pindah tempat', 'Goods sent between outlets', '门店之间调拨的货品'],
  suppliers: ['21001', 'liability', 'Utang ke pemasok', 'Owed to suppliers', '欠供应商的款'],
  deposits: ['22001', 'liability', 'DP pelanggan', 'Deposits', '顾客订金'],
  balances: ['22002', 'liability', 'Saldo pelanggan', 'Customer balances', '顾客余额'],
  packages: [
    '22003',
    'liability',
    'Paket sesi yang belum dipakai',
    'Session packages not used yet',
    '未使用的课次套餐',
  ],
  toReturn: [
    '22004',
    'liability',
    'Uang QRIS yang harus kembali',
    'QRIS money to give back',
    '需退还的 QRIS 款项',
  ],
  PPN: ['23001', 'liability', 'PPN', 'VAT', '增值税'],
  PB1: ['23002', 'liability', 'PB1', 'PB1', 'PB1'],
  PAJAK_HIBURAN: ['23003', 'liability', 'Pajak hiburan', 'Entertainment tax', '娱乐税'],
  // Until it is known which of them was paid.
  taxesPaid: ['23009', 'liability', 'Pajak disetor', 'Taxes paid', '已缴税款'],
  tips: ['24001', 'liability', 'Tip untuk karyawan', 'Tips for staff', '员工小费'],
  // Until it is known how much of it was wages.
  tipsPaid: ['24009', 'liability', 'Tip dibagikan', 'Tips shared out', '已分发小费'],
  capital: ['31001', 'equity', 'Modal pemilik', 'Owner’s capital', '老板资金'],
  elsewhere: [
    '31002',
    'equity',
    'Barang yang dibayar di luar catatan',
    'Goods paid for outside these records',
    '未在此记录付款的货品',
  ],
  sales: ['41001', 'revenue', 'Penjualan bersih', 'Net sales', '净销售额'],
  onlineSales: ['41005', 'revenue', 'Penjualan di marketplace', 'Marketplace sales', '电商平台销售额'],
  gifts: [
    '41003',
    'revenue',
    'Voucher, poin, dan bonus',
    'Vouchers, points and bonuses',
    '优惠券、积分和赠送',
  ],
  sessions: ['41004', 'revenue', 'Sesi paket yang dipakai', 'Package sessions used', '已使用的套餐课次'],
  service: ['41002', 'revenue', 'Layanan dan ongkir', 'Service and delivery', '服务费和配送费'],
  rounding: ['42001', 'revenue', 'Pembulatan', 'Rounding', '取整'],
  goods: ['51001', 'expense', 'Modal barang terjual', 'Cost of goods sold', '已售商品成本'],
  lost: ['52001', 'expense', 'Barang terbuang atau hilang', 'Wasted or lost goods', '浪费或丢失的商品'],
  differences: ['53001', 'expense', 'Selisih kas', 'Cash differences', '现金差额'],
  gaji: ['61001', 'expense', 'Gaji', 'Wages', '工资'],
  sewa: ['62001', 'expense', 'Sewa tempat', 'Rent', '租金'],
  listrik: ['63001', 'expense', 'Listrik', 'Electricity', '电费'],
  gas_air: ['63002', 'expense', 'Gas dan air', 'Gas and water', '燃气和水'],
  bahan: ['64001', 'expense', 'Belanja bahan', 'Ingredients bought', '购买原料'],
  kebersihan: ['64002', 'expense', 'Kebersihan', 'Cleaning', '清洁'],
  transport: ['64003', 'expense', 'Transportasi', 'Transport', '交通'],
  retribusi: ['64004', 'expense', 'Retribusi', 'Local fees', '地方规费'],
  pajak: ['65001', 'expense', 'Pajak usaha', 'Business taxes', '营业税费'],
  lainnya: ['69001', 'expense', 'Biaya lain', 'Other expenses', '其他费用'],
} satisfies Record<string, Row>;

export type Purpose = keyof typeof ACCOUNTS;

/** The accounts that are asked for; all when missing. */
export type Wanted = ReadonlySet<Purpose> | undefined;

export interface Account extends BooksAccount {
  systemPurpose: Purpose;
}

export const accounts: readonly Account[] = (Object.keys(ACCOUNTS) as Purpose[]).map((systemPurpose) => {
  const [code, type, id, en, zh] = ACCOUNTS[systemPurpose];
  return { systemPurpose, id: code, code, type, name_localized: { 'id-ID': id, 'en-US': en, 'zh-CN': zh } };
});

export const accountById = new Map(accounts.map((account) => [account.id, account]));

/** Where money lies that can be spent. */
export const MONEY: readonly Purpose[] = ['drawer', 'bank', 'moving'];

/** Goods and what became of them; the other expenses are what it costs to be open. */
export const isCostOfGoods = ({ systemPurpose }: Account): boolean =>
  systemPurpose === 'goods' || systemPurpose === 'lost';

/*
 * Holds the fixed words of a bill check in each print language. The record is keyed by the
 * language type and each entry must fill the whole interface, so a new language or label doesn't
 * compile until its words are there. Amounts, rates and names are not part of the words; they are
 * joined on when the slip is laid out.
 */
import type { PrintLang } from '../printLang';

interface BillCheckLabels {
  title: string;
  headerTime: string;
  headerCashier: string;
  headerTable: string;
  headerCustomer: string;
  headerOrder: string;
  subtotal: string;
  discount: string;
  /**
   * The rate goes behind it, as in "Biaya layanan 5%"; without a usable rate it stands alone.
   */
  service: string;
  rounding: string;
  total: string;
  /**
   * Names what was paid before this bill; the amount prints as a negative.
   */
  dpPaid: string;
  remaining: string;
  notReceipt: string;
  footer: string;
  /**
   * Printed in front of the line's note with a colon, so the label itself has none.
   */
  allergy: string;
  /**
   * A colon and the list of payment ways follow it.
   */
  acceptedMethods: string;
  inclusiveTax: string;
}

export const BILL_CHECK_LABELS: Record<PrintLang, BillCheckLabels> = {
  ID: {
    title: 'BON SEMENTARA',
    headerTime: 'Waktu',
    headerCashier: 'Kasir',
    headerTable: 'Meja',
    headerCustomer: 'Pelanggan',
    headerOrder: 'Tab',
    subtotal: 'Subtotal',
    discount: 'Diskon',
    service: 'Biaya layanan',
    rounding: 'Pembulatan',
    total: 'TOTAL',
    dpPaid: 'DP dibayar',
    remaining: 'SISA TAGIHAN',
    notReceipt: 'BUKAN BUKTI PEMBAYARAN',
    footer: 'Mohon periksa pesanan sebelum bayar',
    allergy: 'ALERGI',
    acceptedMethods: 'Kami menerima',
    inclusiveTax: 'Harga sudah termasuk pajak',
  },
  EN: {
    title: 'BILL CHECK',
    headerTime: 'Time',
    headerCashier: 'Cashier',
    headerTable: 'Table',
    headerCustomer: 'Customer',
    headerOrder: 'Tab',
    subtotal: 'Subtotal',
    discount: 'Discount',
    service: 'Service',
    rounding: 'Rounding',
    total: 'TOTAL',
    dpPaid: 'Deposit paid',
    remaining: 'BALANCE DUE',
    notReceipt: 'NOT A PAYMENT RECEIPT',
    footer: 'Please verify your order before paying',
    allergy: 'ALLERGY',
    acceptedMethods: 'We accept',
    inclusiveTax: 'Prices include tax',
  },
  中: {
    title: '预结单',
    headerTime: '时间',
    headerCashier: '收银员',
    headerTable: '桌号',
    headerCustomer: '顾客',
    headerOrder: '订单',
    subtotal: '小计',
    discount: '折扣',
    service: '服务费',
    rounding: '尾数调整',
    total: '总计',
    dpPaid: '已付定金',
    remaining: '应付余额',
    notReceipt: '非付款凭证',
    footer: '请核对订单后付款',
    allergy: '过敏',
    acceptedMethods: '我们接受',
    inclusiveTax: '价格已含税',
  },
};

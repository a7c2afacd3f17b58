import type { TitipanIssueKind } from '@meradin/wire/titipan/titipanRow';
import type { AppLang } from '../../i18n/lang';

interface SlipTexts {
  bags: (n: number) => string;
  pieces: (n: number) => string;
  received: string;
  ready: string;
  total: string;
  paid: string;
  rest: string;
  over: string;
  paidFull: string;
  notes: string;
  show: string;
  readyShort: string;
  least: (kg: string) => string;
  comp: (kind: string) => string;
  kinds: Record<TitipanIssueKind, string>;
  paidAhead: string;
  discount: string;
  service: string;
  tax: string;
  rounding: string;
  plate: string;
  serial: string;
  oldNota: string;
}

/** Paper speaks the customers' language, whatever the screens of the till do. */
export const SLIP_TEXTS: Record<AppLang, SlipTexts> = {
  ID: {
    bags: (n) => `${n} kantong`,
    pieces: (n) => `${n} barang`,
    received: 'Terima',
    ready: 'SIAP',
    total: 'Total',
    paid: 'Dibayar',
    rest: 'SISA BAYAR',
    over: 'LEBIH BAYAR',
    paidFull: 'LUNAS',
    notes: 'Catatan',
    readyShort: 'Siap',
    show: 'Tunjukkan nota ini saat mengambil',
    least: (kg) => `min ${kg}`,
    comp: (kind) => `Kompensasi (${kind})`,
    kinds: { rusak: 'rusak', luntur: 'luntur', hilang: 'hilang', susut: 'susut', lainnya: 'lainnya' },
    paidAhead: 'Sudah dibayar di muka',
    discount: 'Diskon',
    service: 'Biaya layanan',
    tax: 'Pajak',
    rounding: 'Pembulatan',
    plate: 'Plat',
    serial: 'No. seri',
    oldNota: 'Nota lama',
  },
  EN: {
    bags: (n) => (n === 1 ? '1 bag' : `${n} bags`),
    pieces: (n) => `${n} items`,
    received: 'Received',
    ready: 'READY',
    total: 'Total',
    paid: 'Paid',
    rest: 'LEFT TO PAY',
    over: 'OVERPAID',
    paidFull: 'PAID IN FULL',
    notes: 'Notes',
    readyShort: 'Ready',
    show: 'Show this slip at pickup',
    least: (kg) => `min ${kg}`,
    comp: (kind) => `Compensation (${kind})`,
    kinds: { rusak: 'damaged', luntur: 'faded', hilang: 'lost', susut: 'shrunk', lainnya: 'other' },
    paidAhead: 'Paid ahead',
    discount: 'Discount',
    service: 'Service charge',
    tax: 'Tax',
    rounding: 'Rounding',
    plate: 'Plate',
    serial: 'Serial no.',
    oldNota: 'Old slip',
  },
  中: {
    bags: (n) => `${n} 袋`,
    pieces: (n) => `${n} 件`,
    received: '收件',
    ready: '取件',
    total: '合计',
    paid: '已付',
    rest: '待付',
    over: '多付',
    paidFull: '已付清',
    notes: '备注',
    readyShort: '取件',
    show: '取件时请出示此单',
    least: (kg) => `最低 ${kg}`,
    comp: (kind) => `补偿（${kind}）`,
    kinds: { rusak: '损坏', luntur: '褪色', hilang: '丢失', susut: '缩水', lainnya: '其他' },
    paidAhead: '已预付',
    discount: '折扣',
    service: '服务费',
    tax: '税',
    rounding: '抹零',
    plate: '车牌',
    serial: '序列号',
    oldNota: '旧单',
  },
};

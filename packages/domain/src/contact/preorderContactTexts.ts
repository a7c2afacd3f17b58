import { formatIDR } from '../money/formatIDR.ts';
import type { ContactLocale } from './contactLocale.ts';
import { customerGreeting } from './customerGreeting.ts';
import { shorten, wellFormedText } from './shorten.ts';
import type { ContactText } from './titipanContactTexts.ts';

export type PreorderContactKind = 'ready' | 'reminder' | 'date_changed' | 'unavailable';

export interface PreorderContactInput {
  locale: ContactLocale;
  customerName: string | null;
  nota: string;
  outletName: string;
  /** "Kaos Polos M ×2" */
  goods: string;
  balanceMinor: number;
  /** The promised day as people say it; null once it has passed. */
  readyDate: string | null;
  daysReady: number;
}

interface Parts {
  greeting: string;
  goods: string;
  nota: string;
  outlet: string;
  balance: string;
  day: string | null;
  days: number;
}
type Wording = Record<PreorderContactKind, [label: string, text: (parts: Parts) => string]> & {
  balance: (amount: string) => string;
};

const id: Wording = {
  balance: (amount) => ` Sisa bayar ${amount}.`,
  ready: [
    'Barang sudah datang',
    ({ greeting, goods, nota, outlet, balance }) =>
      `Halo ${greeting}, ${goods} dengan nota ${nota} sudah datang dan bisa diambil di ${outlet}.${balance} Terima kasih.`,
  ],
  reminder: [
    'Ingatkan ambil barang',
    ({ greeting, goods, nota, outlet, balance, days }) =>
      `Halo ${greeting}, ${goods} dengan nota ${nota} ${days > 0 ? `sudah ${days} hari` : 'masih'} menunggu diambil di ${outlet}.${balance} Terima kasih.`,
  ],
  date_changed: [
    'Tanggal siap berubah',
    ({ greeting, goods, nota, outlet, day }) =>
      `Halo ${greeting}, maaf, ${goods} dengan nota ${nota} di ${outlet} ${day ? `baru siap ${day}` : 'datang lebih lambat dari janji kami. Kami kabari lagi begitu ada'}. Terima kasih sudah menunggu.`,
  ],
  unavailable: [
    'Barang tidak bisa didapat',
    ({ greeting, goods, nota, outlet }) =>
      `Halo ${greeting}, maaf, ${goods} dengan nota ${nota} tidak bisa kami dapatkan. Uang yang sudah dibayar bisa diambil kembali di ${outlet}.`,
  ],
};

const en: Wording = {
  balance: (amount) => ` Left to pay: ${amount}.`,
  ready: [
    'The goods are here',
    ({ greeting, goods, nota, outlet, balance }) =>
      `Hello ${greeting}, ${goods} with nota ${nota} is here and can be picked up at ${outlet}.${balance} Thank you.`,
  ],
  reminder: [
    'Remind to pick up',
    ({ greeting, goods, nota, outlet, balance, days }) =>
      `Hello ${greeting}, ${goods} with nota ${nota} ${days > 0 ? `has been waiting for ${days} ${days === 1 ? 'day' : 'days'}` : 'is waiting'} at ${outlet}.${balance} Thank you.`,
  ],
  date_changed: [
    'Another day',
    ({ greeting, goods, nota, outlet, day }) =>
      `Hello ${greeting}, sorry, ${goods} with nota ${nota} at ${outlet} ${day ? `will be ready on ${day}` : 'comes later than we promised. We will write again once it is here'}. Thank you for waiting.`,
  ],
  unavailable: [
    'We can’t get it',
    ({ greeting, goods, nota, outlet }) =>
      `Hello ${greeting}, sorry, we can’t get ${goods} with nota ${nota}. What you have paid is waiting for you at ${outlet}.`,
  ],
};

const zh: Wording = {
  balance: (amount) => `待付金额：${amount}。`,
  ready: [
    '商品已到',
    ({ greeting, goods, nota, outlet, balance }) =>
      `您好 ${greeting}，单号 ${nota} 的 ${goods} 已到货，可在 ${outlet} 取货。${balance}谢谢。`,
  ],
  reminder: [
    '提醒取货',
    ({ greeting, goods, nota, outlet, balance, days }) =>
      `您好 ${greeting}，单号 ${nota} 的 ${goods} ${days > 0 ? `已等待 ${days} 天` : '仍在等待取货'}，请到 ${outlet} 取货。${balance}谢谢。`,
  ],
  date_changed: [
    '日期有变',
    ({ greeting, goods, nota, outlet, day }) =>
      `您好 ${greeting}，抱歉，您在 ${outlet} 单号 ${nota} 的 ${goods} ${day ? `要到 ${day} 才能取` : '比约定的晚到，到货后会再通知您'}。感谢您的等待。`,
  ],
  unavailable: [
    '无法到货',
    ({ greeting, goods, nota, outlet }) =>
      `您好 ${greeting}，抱歉，单号 ${nota} 的 ${goods} 无法到货。您付的钱可在 ${outlet} 取回。`,
  ],
};

const WORDING: Record<ContactLocale, Wording> = { id, en, zh };
const KINDS: readonly PreorderContactKind[] = ['ready', 'reminder', 'date_changed', 'unavailable'];

/** What a shop may want to tell somebody whose goods it has ordered. */
export function preorderContactTexts(input: PreorderContactInput): ContactText<PreorderContactKind>[] {
  const wording = WORDING[input.locale];
  const parts: Parts = {
    greeting: customerGreeting(input.locale, input.customerName),
    goods: shorten(input.goods.trim(), 80),
    nota: wellFormedText(input.nota.trim()),
    outlet: shorten(input.outletName.trim(), 60),
    balance: input.balanceMinor > 0 ? wording.balance(formatIDR(input.balanceMinor)) : '',
    day: input.readyDate,
    days: Math.max(0, Math.floor(input.daysReady)),
  };
  return KINDS.map((kind) => {
    const [label, text] = wording[kind];
    return { kind, label, text: text(parts) };
  });
}

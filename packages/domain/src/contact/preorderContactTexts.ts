/*
 * Writes the messages a shop can send about ordered goods, in the customer's language, as a list
 * to pick from. The input is first turned into parts: trimmed, shortened and formatted strings,
 * where an empty one means there is nothing to say. The wording of the locale then puts the same
 * parts into one text for each kind, and a partial arrival adds one more kind at the end. Nothing
 * here decides which message fits the moment, so "ready" and "unavailable" stand side by side for
 * the same order.
 */
import { formatIDR } from '../money/formatIDR.ts';
import type { ContactLocale } from './contactLocale.ts';
import { customerGreeting } from './customerGreeting.ts';
import { shorten, wellFormedText } from './shorten.ts';
import type { ContactText } from './titipanContactTexts.ts';

/**
 * A new kind needs a label and a text in each wording, and a place in KINDS unless, like
 * partial_ready, it depends on the input.
 */
export type PreorderContactKind = 'ready' | 'reminder' | 'date_changed' | 'unavailable' | 'partial_ready';

export interface PreorderContactInput {
  locale: ContactLocale;
  customerName: string | null;
  nota: string;
  outletName: string;
  /** "Kaos Polos M ×2" */
  goods: string;
  /**
   * At 0 or below, the messages don't mention a balance.
   */
  balanceMinor: number;
  /** The promised day as people say it; null once it has passed. */
  readyDate: string | null;
  /**
   * May be a fraction or negative: 2.9 counts as 2 days, and -1 as 0.
   */
  daysReady: number;
  /** Only some of it has come, and the rest is still waited for. */
  partial?:
    | {
        arrived: string;
        total: string;
        /** What has come stands under a number of its own by now: so much is waited for, and so much is paid of it. */
        rest?: { waiting: string; paidMinor: number } | undefined;
      }
    | undefined;
}

interface Parts {
  greeting: string;
  goods: string;
  name: string;
  nota: string;
  outlet: string;
  balance: string;
  /**
   * Null makes date_changed say that the goods come later, without naming a day.
   */
  day: string | null;
  days: number;
  arrived: string;
  total: string;
  waiting: string;
  /** What is paid ahead for the rest. */
  held: string;
}
/**
 * The sentences for balance and held are written first and handed to the texts as parts, so a text
 * can place them without asking whether there is an amount.
 */
type Wording = Record<PreorderContactKind, [label: string, text: (parts: Parts) => string]> & {
  balance: (amount: string) => string;
  held: (amount: string) => string;
};

const id: Wording = {
  // Brings its own leading blank, so that the text still reads well when this sentence is left
  // out: "di Toko. Terima kasih."
  balance: (amount) => ` Sisa bayar ${amount}.`,
  held: (amount) => ` DP ${amount} tetap tersimpan untuk sisanya.`,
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
  partial_ready: [
    'Sebagian sudah datang',
    ({ greeting, name, nota, outlet, arrived, total, waiting, held }) =>
      `Halo ${greeting}, ${arrived} dari ${total} pesanan ${name} dengan nota ${nota} sudah datang. Yang ada bisa diambil dulu di ${outlet}, ${waiting ? `${waiting} lagi` : 'sisanya'} kami kabari begitu datang.${held}`,
  ],
};

/**
 * Verbs and plurals follow the number: "1 day" but "2 days", "the other 3 have" but "the other 1
 * has". What is waited for is text, so it is compared with '1', and without it "the rest" takes
 * "has".
 */
const en: Wording = {
  balance: (amount) => ` Left to pay: ${amount}.`,
  held: (amount) => ` Your deposit of ${amount} stays for the rest.`,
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
  partial_ready: [
    'Some of it is here',
    ({ greeting, name, nota, outlet, arrived, total, waiting, held }) =>
      `Hello ${greeting}, ${arrived} of the ${total} you ordered with nota ${nota} (${name}) are here. You can pick them up at ${outlet}, and we will write again once ${waiting ? `the other ${waiting}` : 'the rest'} ${waiting && waiting !== '1' ? 'have' : 'has'} come.${held}`,
  ],
};

/**
 * The parts have names, so each language can put them in its own order: here the total comes
 * before what has arrived.
 */
const zh: Wording = {
  // Needs no blank in front, as the full-width stop before it already sets it apart.
  balance: (amount) => `待付金额：${amount}。`,
  held: (amount) => `订金 ${amount} 保留给其余商品。`,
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
  partial_ready: [
    '部分已到',
    ({ greeting, name, nota, outlet, arrived, total, waiting, held }) =>
      `您好 ${greeting}，单号 ${nota} 的 ${name} 共订 ${total} 件，已到 ${arrived} 件，可先到 ${outlet} 取货，其余${waiting ? ` ${waiting} 件` : ''}到货后会再通知您。${held}`,
  ],
};

/**
 * Typed by locale, so a new ContactLocale doesn't compile until it has a wording.
 */
const WORDING: Record<ContactLocale, Wording> = { id, en, zh };
/**
 * Also the order of the list. partial_ready is missing because it makes sense only with the counts
 * of a partial arrival.
 */
const KINDS: readonly PreorderContactKind[] = ['ready', 'reminder', 'date_changed', 'unavailable'];

/** What a shop may want to tell somebody whose goods it has ordered. */
export function preorderContactTexts(input: PreorderContactInput): ContactText<PreorderContactKind>[] {
  const wording = WORDING[input.locale];
  // Undefined without a partial arrival, and also for one whose rest has no number yet; the text
  // then speaks of "the rest" without a count.
  const rest = input.partial?.rest;
  // Long values are cut here, before the texts are put together, so a long name of the goods can't
  // push the nota or the balance out. For the name the count goes first and the cut to 80 comes
  // after, since the count is matched at the very end: "Kaos Polos M ×2" gives "Kaos Polos M",
  // which then stands beside "1 dari 2". The nota is never shortened.
  const parts: Parts = {
    greeting: customerGreeting(input.locale, input.customerName),
    goods: shorten(input.goods.trim(), 80),
    // Where it stands beside how many have come.
    name: shorten(input.goods.trim().replace(/ ×[\d.,]+$/, ''), 80),
    nota: wellFormedText(input.nota.trim()),
    outlet: shorten(input.outletName.trim(), 60),
    balance: input.balanceMinor > 0 ? wording.balance(formatIDR(input.balanceMinor)) : '',
    day: input.readyDate,
    days: Math.max(0, Math.floor(input.daysReady)),
    arrived: input.partial?.arrived ?? '',
    total: input.partial?.total ?? '',
    waiting: rest?.waiting ?? '',
    held: rest && rest.paidMinor > 0 ? wording.held(formatIDR(rest.paidMinor)) : '',
  };
  // The spread makes a new array, so the shared KINDS keeps its four entries.
  const kinds = input.partial ? [...KINDS, 'partial_ready' as const] : KINDS;
  return kinds.map((kind) => {
    const [label, text] = wording[kind];
    return { kind, label, text: text(parts) };
  });
}

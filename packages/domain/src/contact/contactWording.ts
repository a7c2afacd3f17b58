/*
 * Holds the texts for customers about goods that are ready, in three languages of one shape. A
 * caller picks a language, builds the goods and balance texts with its helpers, and passes them as
 * parts to `ready` or `reminder`, which put them into one message. The templates do no formatting
 * of amounts and no translating of parts, so all parts must come from the same language.
 */
import type { ContactLocale } from './contactLocale.ts';
import type { TitipanGoods } from './titipanGoodsWord.ts';

/** What the texts are made of, already written in their language; `balance` is a whole sentence or empty. */
export interface ContactParts {
  greeting: string;
  goods: string;
  nota: string;
  outlet: string;
  /**
   * Goes in directly after a full stop with no space between, so the text has to bring its own
   * where the language needs one. An empty one leaves no gap.
   */
  balance: string;
  /**
   * Used by `reminder` only; at 0 or less the message leaves the number out.
   */
  days: number;
}

/**
 * `word` is the noun for use inside a sentence. The other two are complete short phrases, which
 * the message templates don't use.
 */
interface GoodsWording {
  word: string;
  ready: string;
  reminder: string;
}

export interface ContactWording {
  /**
   * Each language must cover every kind of goods, or it fails to compile.
   */
  goods: Record<TitipanGoods, GoodsWording>;
  described: (goods: string, description: string) => string;
  balance: (amount: string) => string;
  ready: (parts: ContactParts) => string;
  reminder: (parts: ContactParts) => string;
}

const id: ContactWording = {
  goods: {
    cucian: {
      word: 'cucian',
      ready: 'Cucian sudah selesai, bisa diambil',
      reminder: 'Ingatkan ambil cucian',
    },
    servis: {
      word: 'titipan',
      ready: 'Servis sudah selesai, bisa diambil',
      reminder: 'Ingatkan ambil barang',
    },
    pesanan: {
      word: 'pesanan',
      ready: 'Pesanan sudah selesai, bisa diambil',
      reminder: 'Ingatkan ambil pesanan',
    },
    titipan: {
      word: 'titipan',
      ready: 'Titipan sudah selesai, bisa diambil',
      reminder: 'Ingatkan ambil barang',
    },
  },
  described: (goods, description) => `${goods} ${description}`,
  // The leading space parts it from the sentence before, and the template adds the one after it.
  balance: (amount) => ` Sisa bayar ${amount}.`,
  ready: ({ greeting, goods, nota, outlet, balance }) =>
    `Halo ${greeting}, ${goods} dengan nota ${nota} sudah siap diambil di ${outlet}.${balance} Terima kasih.`,
  reminder: ({ greeting, goods, nota, outlet, balance, days }) => {
    // With 3 days this reads "sudah siap 3 hari"; on the day itself only "sudah siap", never "0
    // hari".
    const state = days > 0 ? `sudah siap ${days} hari` : 'sudah siap';
    return `Halo ${greeting}, ${goods} dengan nota ${nota} di ${outlet} ${state} dan masih menunggu diambil.${balance} Terima kasih.`;
  },
};

const en: ContactWording = {
  goods: {
    cucian: {
      word: 'laundry',
      ready: 'Laundry is done, ready for pickup',
      reminder: 'Remind to collect the laundry',
    },
    servis: {
      word: 'order',
      ready: 'Service is done, ready for pickup',
      reminder: 'Remind to collect',
    },
    pesanan: {
      word: 'order',
      ready: 'Order is done, ready for pickup',
      reminder: 'Remind to collect the order',
    },
    titipan: {
      word: 'order',
      ready: 'Order is done, ready for pickup',
      reminder: 'Remind to collect',
    },
  },
  described: (goods, description) => `${goods} ${description}`,
  balance: (amount) => ` Left to pay: ${amount}.`,
  ready: ({ greeting, goods, nota, outlet, balance }) =>
    `Hello ${greeting}, your ${goods} with nota ${nota} is ready for pickup at ${outlet}.${balance} Thank you.`,
  reminder: ({ greeting, goods, nota, outlet, balance, days }) => {
    // English alone needs a singular: "1 day", but "2 days".
    const state = days > 0 ? `has been ready for ${days} ${days === 1 ? 'day' : 'days'}` : 'is ready';
    return `Hello ${greeting}, your ${goods} with nota ${nota} at ${outlet} ${state} and is still waiting to be collected.${balance} Thank you.`;
  },
};

const zh: ContactWording = {
  goods: {
    cucian: { word: '衣物', ready: '衣物已洗好，可取件', reminder: '提醒取衣物' },
    servis: { word: '物品', ready: '维修已完成，可取件', reminder: '提醒取件' },
    pesanan: { word: '订单', ready: '订单已完成，可取件', reminder: '提醒取订单' },
    titipan: { word: '物品', ready: '物品已完成，可取件', reminder: '提醒取件' },
  },
  // Full-width brackets set off the description, where the other languages simply put it after the
  // noun.
  described: (goods, description) => `${goods}（${description}）`,
  // No leading space, unlike the other two: Chinese sentences follow each other directly.
  balance: (amount) => `待付金额：${amount}。`,
  ready: ({ greeting, goods, nota, outlet, balance }) =>
    `您好 ${greeting}，单号 ${nota} 的${goods}已可在 ${outlet} 取件。${balance}谢谢。`,
  reminder: ({ greeting, goods, nota, outlet, balance, days }) => {
    // The words for still waiting belong to both variants here, while the other languages keep
    // them in the sentence below.
    const state = days > 0 ? `已完成 ${days} 天，仍在等待取件` : '已完成，仍在等待取件';
    return `您好 ${greeting}，您在 ${outlet} 的单号 ${nota} 的${goods}${state}。${balance}谢谢。`;
  },
};

/**
 * Typed by ContactLocale, so a language added there without its wording here is a compile error.
 */
export const CONTACT_WORDING: Record<ContactLocale, ContactWording> = { id, en, zh };

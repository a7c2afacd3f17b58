/*
 * Holds the sentences for the customer's page and messages in three languages, and chooses the one
 * about the deposit. Callers pick a language by its key and then use the same names in each, so a
 * text or parameter that is added to one language is needed in the others too. depositText takes a
 * booking row and gives one sentence or nothing, depending on what is paid, what was agreed and
 * whether the visit is still to end.
 */
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { BookingRow } from './rows.ts';

/** What customers read on their own page, and in messages. */
export const CUSTOMER_TEXTS = {
  id: {
    confirm: 'Ya, saya datang',
    confirmed: 'Terima kasih, kami tunggu.',
    move: 'Pindah jam',
    choose: 'Pilih jam baru',
    otherDay: 'Hari lain',
    show: 'Lihat',
    none: 'Tidak ada jam kosong hari itu.',
    moved: 'Jamnya sudah dipindah.',
    otherHour: 'Jam kunjungan ini sudah berubah. Cek dulu, lalu jawab lagi.',
    taken: 'Jam itu baru saja diambil. Pilih yang lain.',
    cancel: 'Batalkan',
    sure: 'Batalkan kunjungan ini?',
    yes: 'Ya, batalkan',
    back: 'Kembali',
    cancelled: 'Kunjungan ini dibatalkan.',
    over: 'Kunjungan ini sudah lewat.',
    gone: 'Link ini tidak berlaku lagi',
    ask: 'Hubungi kami untuk mengubah kunjungan ini.',
    // The amount arrives as finished text: depositText has already put it through formatIDR.
    paid: (amount: string) => `DP ${amount} sudah dibayar.`,
    unpaid: (amount: string) => `DP ${amount} belum dibayar.`,
    // A booking without a link passes null for url, and the sentence then ends with a request to
    // reply. The reminder below does the same.
    confirmMessage: (name: string, at: string, shop: string, url: string | null) =>
      `Halo ${name}, booking Anda di ${shop}: ${at}. Ubah atau batalkan: ${url ?? 'balas pesan ini.'}`,
    reminderMessage: (name: string, at: string, shop: string, url: string | null) =>
      `Halo ${name}, kami tunggu di ${shop}: ${at}. Konfirmasi atau ubah: ${url ?? 'balas pesan ini.'}`,
    // Takes no link: the visit is past, so a new booking starts with a reply.
    missedMessage: (name: string, shop: string) =>
      `Halo ${name}, kami menunggu Anda di ${shop} hari ini. Mau booking lagi? Balas pesan ini.`,
  },
  en: {
    confirm: 'Yes, I’ll be there',
    confirmed: 'Thank you, see you then.',
    move: 'Change the time',
    choose: 'Choose a new time',
    otherDay: 'Another day',
    show: 'Show',
    none: 'No free time on that day.',
    moved: 'The time has been changed.',
    otherHour: 'The time of this visit has changed. Check it, then answer again.',
    taken: 'That time was just taken. Choose another.',
    cancel: 'Cancel',
    sure: 'Cancel this visit?',
    yes: 'Yes, cancel',
    back: 'Back',
    cancelled: 'This visit is cancelled.',
    over: 'This visit is over.',
    gone: 'This link no longer works',
    ask: 'Contact us to change this visit.',
    // Takes the same arguments as its namesakes in the other languages, since depositText calls it
    // without knowing which language it has.
    paid: (amount: string) => `Deposit ${amount} is paid.`,
    unpaid: (amount: string) => `Deposit ${amount} isn’t paid yet.`,
    confirmMessage: (name: string, at: string, shop: string, url: string | null) =>
      `Hello ${name}, your booking at ${shop}: ${at}. Change or cancel it: ${url ?? 'just reply.'}`,
    reminderMessage: (name: string, at: string, shop: string, url: string | null) =>
      `Hello ${name}, we look forward to seeing you at ${shop}: ${at}. Confirm or change: ${url ?? 'just reply.'}`,
    missedMessage: (name: string, shop: string) =>
      `Hello ${name}, we missed you at ${shop} today. Would you like another time? Just reply.`,
  },
  zh: {
    confirm: '是的，我会到',
    confirmed: '谢谢，期待您的光临。',
    move: '更改时间',
    choose: '选择新的时间',
    otherDay: '其他日期',
    show: '查看',
    none: '当天没有空闲时段。',
    moved: '时间已更改。',
    otherHour: '这次预约的时间已更改。请先确认新时间，再重新选择。',
    taken: '该时段刚被预约，请选择其他时间。',
    cancel: '取消',
    sure: '取消这次预约？',
    yes: '确认取消',
    back: '返回',
    cancelled: '此预约已取消。',
    over: '此预约已结束。',
    gone: '此链接已失效',
    ask: '如需更改，请联系我们。',
    paid: (amount: string) => `已付订金 ${amount}。`,
    unpaid: (amount: string) => `订金 ${amount} 尚未支付。`,
    // The order of the words differs from the other languages, but the order of the parameters
    // must not: four strings in a row would be mixed up without a type error.
    confirmMessage: (name: string, at: string, shop: string, url: string | null) =>
      `${name}，您好！您在${shop}的预约：${at}。更改或取消：${url ?? '请直接回复。'}`,
    reminderMessage: (name: string, at: string, shop: string, url: string | null) =>
      `${name}，您好！${shop}恭候您的光临：${at}。确认或更改：${url ?? '请直接回复。'}`,
    missedMessage: (name: string, shop: string) =>
      `${name}，您好！今天在${shop}没等到您。需要重新预约吗？请直接回复。`,
  },
};

/** What was paid ahead, or is still asked for. Whose deposit went onto another bill has paid it once. */
export function depositText(
  { dp_paid, dp_amount, dp_intent, status, ends_at }: BookingRow,
  lang: ContactLocale,
  now: string,
): string | undefined {
  const { paid, unpaid } = CUSTOMER_TEXTS[lang];
  // Money received goes before money asked for. With 30,000 paid of 80,000 asked, the customer
  // reads that 30,000 is paid and nothing about the rest.
  if (dp_paid > 0) return paid(formatIDR(dp_paid));
  // An unpaid deposit is mentioned just where paying later was agreed and the booked visit isn't
  // over. A cancelled or past visit asks for nothing, and neither does an amount of zero or null.
  const isAsked = dp_intent === 'later' && status === 'booked' && ends_at > now;
  return isAsked && dp_amount ? unpaid(formatIDR(dp_amount)) : undefined;
}

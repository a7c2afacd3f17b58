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
    taken: 'Jam itu baru saja diambil. Pilih yang lain.',
    cancel: 'Batalkan',
    sure: 'Batalkan kunjungan ini?',
    yes: 'Ya, batalkan',
    cancelled: 'Kunjungan ini dibatalkan.',
    over: 'Kunjungan ini sudah lewat.',
    gone: 'Tautan ini tidak berlaku lagi',
    ask: 'Hubungi kami untuk mengubah kunjungan ini.',
    paid: (amount: string) => `DP ${amount} sudah dibayar.`,
    confirmMessage: (name: string, at: string, shop: string, url: string) =>
      `Halo ${name}, booking Anda di ${shop}: ${at}. Ubah atau batalkan: ${url}`,
    reminderMessage: (name: string, at: string, shop: string, url: string) =>
      `Halo ${name}, kami tunggu di ${shop}: ${at}. Konfirmasi atau ubah: ${url}`,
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
    taken: 'That time was just taken. Choose another.',
    cancel: 'Cancel',
    sure: 'Cancel this visit?',
    yes: 'Yes, cancel',
    cancelled: 'This visit is cancelled.',
    over: 'This visit is over.',
    gone: 'This link no longer works',
    ask: 'Contact us to change this visit.',
    paid: (amount: string) => `Deposit ${amount} is paid.`,
    confirmMessage: (name: string, at: string, shop: string, url: string) =>
      `Hello ${name}, your booking at ${shop}: ${at}. Change or cancel it: ${url}`,
    reminderMessage: (name: string, at: string, shop: string, url: string) =>
      `Hello ${name}, we look forward to seeing you at ${shop}: ${at}. Confirm or change: ${url}`,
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
    taken: '该时段刚被预约，请选择其他时间。',
    cancel: '取消',
    sure: '取消这次预约？',
    yes: '确认取消',
    cancelled: '此预约已取消。',
    over: '此预约已结束。',
    gone: '此链接已失效',
    ask: '如需更改，请联系我们。',
    paid: (amount: string) => `已付订金 ${amount}。`,
    confirmMessage: (name: string, at: string, shop: string, url: string) =>
      `${name}，您好！您在${shop}的预约：${at}。更改或取消：${url}`,
    reminderMessage: (name: string, at: string, shop: string, url: string) =>
      `${name}，您好！${shop}恭候您的光临：${at}。确认或更改：${url}`,
    missedMessage: (name: string, shop: string) =>
      `${name}，您好！今天在${shop}没等到您。需要重新预约吗？请直接回复。`,
  },
};

/**
 * Holds the wording for a price that a customer is asked to agree to, in Indonesian, English and
 * Chinese: the message that is sent, and the page behind its link. The page picks one language and
 * then looks up labels by the kind of a charge and the state of an estimate. A new kind or state
 * therefore needs its text in all three languages. Amounts and times come in as finished strings
 * and are placed as they are.
 */
interface Told {
  name: string;
  shop: string;
  nota: string;
  total: string;
  /** Without one they answer the message itself. */
  url: string | null;
}

/** What a customer reads who is asked to agree to a price. */
export const ESTIMATE_TEXTS = {
  id: {
    message: ({ name, shop, nota, total, url }: Told) =>
      `Halo ${name}, biaya untuk nota ${nota} di ${shop} adalah ${total}. Setuju? ${url ?? 'Balas pesan ini.'}`,
    title: 'Biaya pengerjaan',
    nota: (nota: string) => `Nota ${nota}`,
    wait: 'Barang dikerjakan setelah Anda setuju.',
    // The page passes `time` in with bold markup around it, so the result must go into the page
    // unescaped, and whoever calls this escapes the time itself.
    until: (time: string) => `Harga berlaku sampai ${time}.`,
    charges: { off: 'Potongan', service: 'Biaya layanan', tax: 'Pajak', rounding: 'Pembulatan' },
    yes: (total: string) => `Setuju ${total}`,
    no: 'Tidak',
    sure: 'Yakin tidak setuju?',
    refuse: 'Tolak',
    states: {
      sent: '',
      approved: 'Terima kasih, Anda sudah setuju. Barang segera dikerjakan.',
      rejected: 'Anda tidak setuju. Toko akan menghubungi Anda.',
      expired: 'Harga sudah tidak berlaku, hubungi tokonya.',
    },
    gone: 'Link ini tidak berlaku',
    ask: 'Hubungi tokonya untuk link yang baru.',
  },
  en: {
    message: ({ name, shop, nota, total, url }: Told) =>
      `Hello ${name}, the work for ticket ${nota} at ${shop} costs ${total}. Do you agree? ${url ?? 'Just reply.'}`,
    title: 'What the work costs',
    nota: (nota: string) => `Ticket ${nota}`,
    wait: 'The work begins once you agree.',
    until: (time: string) => `This price is good until ${time}.`,
    charges: { off: 'Money off', service: 'Service charge', tax: 'Tax', rounding: 'Rounding' },
    yes: (total: string) => `Agree to ${total}`,
    no: 'No',
    sure: 'Are you sure you don’t agree?',
    refuse: 'Decline',
    states: {
      sent: '',
      approved: 'Thank you, you have agreed. The work begins soon.',
      rejected: 'You didn’t agree. The shop will get in touch.',
      expired: 'This price is no longer good. Please ask the shop.',
    },
    gone: 'This link doesn’t work',
    ask: 'Ask the shop for a new one.',
  },
  zh: {
    message: ({ name, shop, nota, total, url }: Told) =>
      `${name}您好，${shop} 的取件单 ${nota} 费用为 ${total}。您同意吗？${url ?? '请直接回复。'}`,
    title: '费用',
    nota: (nota: string) => `取件单 ${nota}`,
    wait: '您同意后才会开始处理。',
    until: (time: string) => `价格有效期至 ${time}。`,
    charges: { off: '减免', service: '服务费', tax: '税', rounding: '取整' },
    // Here `no` and `refuse` read the same, so it is the question in `sure` that tells the
    // customer that the second press is final.
    yes: (total: string) => `同意 ${total}`,
    no: '不同意',
    sure: '确定不同意吗？',
    refuse: '不同意',
    states: {
      sent: '',
      approved: '谢谢，您已同意，很快开始处理。',
      rejected: '您未同意，门店会与您联系。',
      expired: '价格已失效，请联系门店。',
    },
    gone: '此链接无效',
    ask: '请向门店索取新链接。',
  },
};

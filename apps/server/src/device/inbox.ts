/*
 * Stands in for WhatsApp and email on the computer that runs the server: messages are kept in
 * memory and shown on a page instead of going out. A second page plays the customer's phone, where
 * one chooses how numbers are proven and hands in a message as if it had been received. Both pages
 * work on the one `MessageInbox` that `inboxRoutes` is given, so a mode chosen there holds at once
 * for whatever reads `whatsApp` from it. All routes ask for the page key, and the links and forms
 * pass it on.
 */
import Type from 'typebox';
import { escaped, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import { type Resource, resource } from '../core/resource.ts';
import type { Message, Sender, WhatsAppMode } from '../core/sender.ts';
import { PageKey } from '../core/thisMachine.ts';
import { receiveMessage } from '../session/codes.ts';
import { feedbackLink } from './feedbackPage.ts';

export interface KeptMessage extends Message {
  sentAt: string;
}

/**
 * Message 201 pushes out the first, which keeps the memory of a long-running server bounded.
 */
const KEPT = 200;
/**
 * Also the order in which the page offers them. Each needs a label under `modes` in all three
 * languages.
 */
const MODES: WhatsAppMode[] = ['send', 'reverse', 'down'];

/**
 * Keeps messages for whoever runs the server instead of sending them. In memory only: they hold codes and links
 * that open accounts, and those must not lie in the data file.
 */
export class MessageInbox implements Sender {
  readonly ways = ['whatsapp', 'email'] as const;
  /**
   * Lives only in this object, so a restart brings back `send`.
   */
  whatsApp: WhatsAppMode = 'send';
  readonly opensLinks = true;
  readonly number = '+6280000000000';
  private kept: KeptMessage[] = [];

  /** In tests it stands for what is connected, and keeps nothing from anybody. */
  constructor(readonly keeps = true) {}

  async send(message: Message): Promise<void> {
    // Puts the newest in front and cuts at the end, so it is the oldest that drops out. The order
    // of `list` rests on this alone, as nothing sorts later.
    this.kept = [{ ...message, sentAt: new Date().toISOString() }, ...this.kept].slice(0, KEPT);
  }

  /** The newest first. */
  list(to?: string): KeptMessage[] {
    // Without `to` it gives all messages; with it, only those whose address is exactly the same,
    // so a number written differently finds nothing.
    return this.kept.filter((message) => to === undefined || message.to === to);
  }
}

const TEXTS = {
  id: {
    title: 'Pesan keluar',
    empty: 'Belum ada pesan.',
    hint: 'Kode dan link yang dikirim Meradin muncul di sini.',
    hintOfSamples: 'Meradin mengirim pesannya lewat email. Di sini hanya ada pesan dari usaha contoh.',
    phone: 'Telepon pelanggan',
    payments: 'Pembayaran QRIS percobaan',
    mode: 'Cara membuktikan nomor WhatsApp',
    modes: {
      send: 'Meradin mengirim kode',
      reverse: 'Orang mengirim pesan ke Meradin',
      down: 'WhatsApp sedang gangguan',
    },
    save: 'Simpan',
    receive: 'Pesan masuk',
    from: 'Dari nomor',
    text: 'Isi pesan',
    take: 'Terima pesan',
    verified: 'Nomor terbukti. Lanjutkan di aplikasi.',
    wrong_sender: 'Kode ini milik nomor lain.',
    unknown: 'Tidak ada yang menunggu pesan ini.',
  },
  en: {
    title: 'Outgoing messages',
    empty: 'No messages yet.',
    hint: 'Codes and links that Meradin sends show up here.',
    hintOfSamples: 'Meradin sends its messages by email. Only those of the sample businesses are here.',
    phone: 'Customer’s phone',
    payments: 'QRIS trial payments',
    mode: 'How WhatsApp numbers are proven',
    modes: {
      send: 'Meradin sends a code',
      reverse: 'People send Meradin a message',
      down: 'WhatsApp is down',
    },
    save: 'Save',
    receive: 'Incoming message',
    from: 'From number',
    text: 'Message',
    take: 'Receive message',
    verified: 'Number proven. Go on in the application.',
    wrong_sender: 'This code belongs to another number.',
    unknown: 'Nobody is waiting for this message.',
  },
  zh: {
    title: '已发送的消息',
    empty: '还没有消息。',
    hint: 'Meradin 发送的验证码和链接会显示在这里。',
    hintOfSamples: 'Meradin 通过邮箱发送消息，这里只有示例商家的消息。',
    phone: '客户的手机',
    payments: 'QRIS 试用付款',
    mode: '如何验证 WhatsApp 号码',
    modes: { send: 'Meradin 发送验证码', reverse: '用户向 Meradin 发送消息', down: 'WhatsApp 暂时不可用' },
    save: '保存',
    receive: '收到的消息',
    from: '来自号码',
    text: '内容',
    take: '接收消息',
    verified: '号码已验证，请回到应用继续。',
    wrong_sender: '此验证码属于另一个号码。',
    unknown: '没有人在等待这条消息。',
  },
};

const Received = Type.Object({ from: Type.String(), text: Type.String() });
/**
 * Shared by all routes below, the ones that change something included. A route added without it
 * would lack both the limit to this machine and the key.
 */
const FOR_ITS_OWNER = {
  who: { anyone: 'Only at the computer that runs the server.' },
  thisMachineOnly: true,
  query: PageKey,
} as const;
/**
 * Repeats the values of `MODES`; a mode missing here would be offered on the page but refused when
 * saved.
 */
const Mode = Type.Object({ mode: Type.Enum(['send', 'reverse', 'down']) });

/**
 * The pages of the message inbox. They show codes, and stand in for the phones that would send messages, so only
 * whoever runs the server may open them, by the link that its start prints.
 */
export const inboxRoutes = (inbox: MessageInbox): Resource =>
  resource('inbox', (route) => {
    route.open.get('/v1/inbox', FOR_ITS_OWNER, (call) => {
      const lang = readerLanguage(call);
      const { title, empty, hint, hintOfSamples, phone, payments } = TEXTS[lang];
      const { key } = call.query;
      const messages = inbox
        .list()
        .map(
          ({ to, text, sentAt }) =>
            `<article><h2>${escaped(to)}</h2><time>${sentAt.slice(0, 16).replace('T', ' ')} UTC</time><p>${linked(text)}</p></article>`,
        );
      // Loads anew every five seconds, so a code shows up without anybody reloading. The hint
      // depends on whether this inbox is the sender of the call: if another sender does the work,
      // the page says that only messages of sample businesses land here.
      return pageAnswer({
        lang,
        title,
        refresh: 5,
        body: `<p>${call.sender === inbox ? hint : hintOfSamples}</p><p><a href="/v1/inbox/phone?key=${key}">${phone}</a></p><p><a href="/v1/gateway?key=${key}">${payments}</a></p>${feedbackLink(lang, key)}${messages.join('') || `<p>${empty}</p>`}`,
      });
    });

    // Draws the phone page for all three routes below: plain on opening, after a change of mode,
    // and with the outcome of a received message. The outcome is itself the key of its text, so
    // `verified` shows the line stored under `verified`.
    const phonePage = (call: OpenCall & { query: PageKey }, outcome?: Outcome) => {
      const lang = readerLanguage(call);
      const text = TEXTS[lang];
      const modes = MODES.map(
        (mode) =>
          `<option value="${mode}"${mode === inbox.whatsApp ? ' selected' : ''}>${text.modes[mode]}</option>`,
      );
      const { key } = call.query;
      return pageAnswer({
        lang,
        title: text.phone,
        body: `<p><a href="/v1/inbox?key=${key}">${text.title}</a></p>${outcome ? `<p role="status">${text[outcome]}</p>` : ''}
<form method="post" enctype="multipart/form-data" action="/v1/inbox/mode?key=${key}">
<label>${text.mode}<select name="mode">${modes.join('')}</select></label><button>${text.save}</button></form>
<h2>${text.receive}</h2><form method="post" enctype="multipart/form-data" action="/v1/inbox/received?key=${key}">
<label>${text.from}<input name="from" type="tel" required></label>
<label>${text.text}<input name="text" required></label><button>${text.take}</button></form>`,
      });
    };

    route.open.get('/v1/inbox/phone', FOR_ITS_OWNER, (call) => phonePage(call));

    // The mode is set before the page is drawn, so the answer already shows the new choice as
    // selected.
    route.open.post('/v1/inbox/mode', { ...FOR_ITS_OWNER, body: Mode }, (call) => {
      inbox.whatsApp = call.body.mode;
      return phonePage(call);
    });

    // The message is handled first, as an argument, and its outcome then goes into the page.
    route.open.post('/v1/inbox/received', { ...FOR_ITS_OWNER, body: Received }, (call) =>
      phonePage(call, receiveMessage(call, call.body)),
    );
  });

/**
 * Follows what `receiveMessage` can return, so an outcome without a text in `TEXTS` shows up when
 * types are checked.
 */
type Outcome = ReturnType<typeof receiveMessage>;

const linked = (text: string) =>
  escaped(text).replace(/https?:\/\/[^\s<]+/g, (url) => `<a href="${url}">${url}</a>`);

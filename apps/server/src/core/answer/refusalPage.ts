import { pageAnswer, readerLanguage } from './page.ts';

const TEXTS = {
  id: {
    gone: ['Link ini tidak berlaku lagi', 'Mintalah yang baru dari yang mengirimnya.'],
    tooMany: ['Terlalu banyak percobaan', 'Tunggu sebentar, lalu muat ulang halaman ini.'],
    failed: ['Belum berhasil', 'Kembali ke halaman sebelumnya, lalu coba lagi.'],
  },
  en: {
    gone: ['This link no longer works', 'Ask whoever sent it for a new one.'],
    tooMany: ['Too many tries', 'Wait a moment, then load this page again.'],
    failed: ['That didn’t work', 'Go back to the page before, and try again.'],
  },
  zh: {
    gone: ['此链接已失效', '请向发送者索取新链接。'],
    tooMany: ['尝试次数过多', '请稍等片刻，然后刷新此页面。'],
    failed: ['没有成功', '请返回上一页，然后重试。'],
  },
};

/** Only browsers that open an address ask for a page; programs ask for anything. */
export const wantsPage = (accept: string | undefined): boolean => accept?.includes('text/html') ?? false;

/** What a refusal says to somebody who has opened a link. */
export function refusalPage(status: number, language: string | undefined) {
  const lang = readerLanguage({ header: () => language });
  const [title, about] = TEXTS[lang][status === 404 ? 'gone' : status === 429 ? 'tooMany' : 'failed'];
  return pageAnswer({ lang, title: title!, body: `<p>${about}</p>` });
}

/*
 * Shows the feedback of all businesses on one page, newest first, to whoever opens it on the
 * computer that runs the server. Each business has its own store, so the page goes through them
 * one by one, joins their rows and only then sorts and cuts. Pictures aren't part of the page:
 * each entry links to a second route, which finds the business by the id of the picture. The key
 * from the query is handed on in each link, because the next page asks for it again.
 */
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { IdOf } from '@meradin/wire/fields';
import Type from 'typebox';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import { tenants, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { PageKey } from '../core/thisMachine.ts';
import { feedback, feedbackPictures } from './feedback.ts';

const FEEDBACK_PAGE = '/v1/inbox/feedback';
/**
 * Holds for all businesses together, so a busy one can push older entries of the others off the
 * page.
 */
const SHOWN = 200;

const TEXTS = {
  id: {
    title: 'Masukan dari kasir',
    inbox: 'Pesan keluar',
    empty: 'Belum ada masukan.',
    blocking: 'Tidak bisa bekerja karena ini',
    picture: 'Lihat gambar',
  },
  en: {
    title: 'Feedback from tills',
    inbox: 'Outgoing messages',
    empty: 'No feedback yet.',
    blocking: 'Can’t work because of this',
    picture: 'See the picture',
  },
  zh: {
    title: '收银端反馈',
    inbox: '已发送的消息',
    empty: '还没有反馈。',
    blocking: '因此无法继续工作',
    picture: '查看图片',
  },
};

/**
 * Both routes take these rules from here, so the picture is no easier to open than the page that
 * links to it.
 */
const FOR_ITS_READER = {
  who: { anyone: 'Only at the computer that runs the server.' },
  thisMachineOnly: true,
} as const;
const Picture = Type.Object({ ...PageKey.properties, picture: IdOf('feedback_pictures') });

/** Stands in the message inbox, whose pages load anew every few seconds: pictures don't belong there. */
export const feedbackLink = (lang: ContactLocale, key: string): string =>
  `<p><a href="${FEEDBACK_PAGE}?key=${key}">${TEXTS[lang].title}</a></p>`;

/** What people wrote with “Kirim masukan”, in all businesses: whoever runs the server is who reads it. */
export const feedbackPageRoutes = resource('feedback_page', (route) => {
  route.open.get(FEEDBACK_PAGE, { ...FOR_ITS_READER, query: PageKey }, (call) => {
    const lang = readerLanguage(call);
    const text = TEXTS[lang];
    const { key } = call.query;
    // An empty filter finds each business. The heading joins business and person, as in "Kopi ·
    // Sari"; if the person has no name or isn't found, the business stands alone without the dot.
    const written = call.store.locate(tenants, {}).flatMap((tenantId) => {
      const db = call.store.business(tenantId);
      const business = db.get(tenants, tenantId).display_name;
      return db.list(feedback).map((row) => ({
        ...row,
        from: [business, db.find(users, row.user_id)?.display_name].filter(Boolean).join(' · '),
      }));
    });
    // The times are ISO text, so comparing them as text puts them in order of time. Names and
    // messages come from people and must go through `escaped`; the fixed texts above go in as they
    // are.
    const articles = written
      .sort((a, b) => (a.created_at < b.created_at ? 1 : -1))
      .slice(0, SHOWN)
      .map(
        ({ from, created_at, severity, message, screenshot_path: picture }) =>
          `<article><h2>${escaped(from)}</h2><time>${created_at.slice(0, 16).replace('T', ' ')} UTC</time>${
            severity === 'blocking' ? `<p role="alert">${text.blocking}</p>` : ''
          }<p>${escaped(message)}</p>${
            picture
              ? `<p><a href="${FEEDBACK_PAGE}/picture?key=${key}&amp;picture=${encodeURIComponent(picture)}">${text.picture}</a></p>`
              : ''
          }</article>`,
      );
    return pageAnswer({
      lang,
      title: text.title,
      body: `<p><a href="/v1/inbox?key=${key}">${text.inbox}</a></p>${articles.join('') || `<p>${text.empty}</p>`}`,
    });
  });

  // On a page of their own: a screen of a tablet can't be read in a narrow column.
  route.open.get(`${FEEDBACK_PAGE}/picture`, { ...FOR_ITS_READER, query: Picture }, ({ store, query }) => {
    // The default is worked out only when no business has the picture, so the refusal happens just
    // then.
    const [tenantId = refuse(404, 'not_found')] = store.locate(feedbackPictures, { id: query.picture });
    const { type, content } = store.business(tenantId).get(feedbackPictures, query.picture);
    // `no-store` keeps the browser from leaving a copy of somebody's screen behind.
    return new FileAnswer(type, Buffer.from(content), { 'Cache-Control': 'private, no-store' });
  });
});

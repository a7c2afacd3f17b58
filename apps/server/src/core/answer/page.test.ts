import { Window } from 'happy-dom';
import { expect, test } from 'vitest';
import { pageAnswer, readerLanguage } from './page.ts';

test('a form goes off once while its answer is on its way, and again for whoever comes back', async () => {
  const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };
  const page = new Window({ settings });
  const { content } = pageAnswer({ lang: 'id', title: 'Kunjungan', body: '<form></form>' });
  page.document.write(content as string);
  const send = () =>
    page.document
      .querySelector('form')!
      .dispatchEvent(new page.Event('submit', { bubbles: true, cancelable: true }));
  expect([send(), send()]).toEqual([true, false]);
  page.dispatchEvent(new page.Event('pageshow'));
  expect(send()).toBe(true);
  await page.happyDOM.close();
});

test.each([
  ['de-DE,de;q=0.9', 'en'],
  ['ja', 'en'],
  ['fr-FR,fr;q=0.9,*;q=0.5', 'en'],
  ['fr-FR,fr;q=0.9,id;q=0.8', 'id'],
  ['zh-TW,zh;q=0.9', 'zh'],
  ['jv-ID,jv;q=0.9', 'id'],
  ['in-ID', 'id'],
  ['*', 'id'],
  [undefined, 'id'],
])('a browser that asks for %s reads %s', (asked, lang) => {
  expect(readerLanguage({ header: () => asked })).toBe(lang);
});

/*
 * Builds the page on which a waiter picks the table an order is for. The outlet's open orders and
 * its tables are each read once and matched in memory, giving one link per table. A link keeps the
 * waiter's token and adds the table's id, which leads on to the menu for that table.
 */
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import type { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, pageAnswer } from '../core/answer/page.ts';
import type { Db } from '../core/store/store.ts';
import { tablesOf } from '../tables/tables.ts';
import { MENU_TEXTS } from './menuTexts.ts';

const LOOK = `<style>
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(88px, 1fr)); gap: 8px; margin: 24px 0 0; padding: 0; list-style: none }
  li a { display: grid; place-content: center; height: 72px; border-radius: 16px; background: var(--tray); color: var(--ink);
    text-align: center; text-decoration: none; font-size: 18px; line-height: 22px; font-weight: 700 }
  li small { color: var(--sub); font-weight: 600; font-size: 12px }
</style>`;

/**
 * Numeric, so that A2 comes before A10; plain string order would put A10 first.
 */
const byCode = new Intl.Collator('id-ID', { numeric: true });

/** For a waiter who has scanned a code of their own: whose order is it? */
export function tablesPage(
  db: Db,
  { outlet, waiter, token, lang }: { outlet: Outlet; waiter?: string; token: string; lang: ContactLocale },
): FileAnswer {
  const text = MENU_TEXTS[lang];
  // A set, so several open orders at one table still mark it once.
  const taken = new Set(
    db.list(orders, { outlet_id: outlet.id, status: OPEN }).map(({ table_id }) => table_id),
  );
  const tables = tablesOf(db, outlet.id).sort((one, other) => byCode.compare(one.code, other.code));
  // The address is relative and so repeats the token: from /m/qr/abc, "abc/at/5" leads to
  // /m/qr/abc/at/5.
  const links = tables.map(
    ({ id, code }) =>
      `<li><a href="${encodeURIComponent(token)}/at/${id}?lang=${lang}">${escaped(code)}${
        taken.has(id) ? `<small>${text.hasGuests}</small>` : ''
      }</a></li>`,
  );
  return pageAnswer({
    lang,
    title: text.whichTable,
    body: `${LOOK}<p>${escaped(waiter ?? '')}</p><ul>${links.join('')}</ul>`,
  });
}

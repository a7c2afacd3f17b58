import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Script } from 'node:vm';
import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { weighedRate } from '@meradin/domain/money/weighedRate';
import { minimumOf } from '@meradin/domain/options/selection';
import { categories } from '../catalog/categories.ts';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, PAGE_COLOURS } from '../core/answer/page.ts';
import type { Db } from '../core/store/store.ts';
import type { GuestDish } from './guestMenu.ts';
import type { MenuTexts } from './menuTexts.ts';

const LANGUAGES = { id: 'ID', en: 'EN', zh: '中文' };

// Within the page, so that a phone on a slow network asks only once. Browsers hash a page's code with the line ends of Unix,
// and a Windows computer may keep others in files that it got long ago.
const fileOf = (name: string) =>
  readFileSync(join(import.meta.dirname, 'page', name), 'utf8').replaceAll('\r\n', '\n');
const LOOK = fileOf('menu.css');

/** A file with all that it imports, each once. They share their names, so no import renames one. */
function codeIn(name: string, taken = new Set<string>()): string {
  if (taken.has(name)) return '';
  taken.add(name);
  const code = fileOf(name).replace(/^import [^;]*'\.\/(.+)';\n/gm, (_, other) => codeIn(other, taken));
  // Notes on a line of their own are for whoever reads them there.
  return code.replace(/^export |^ *(\/\/.*|\/\*\*.*\*\/)\n/gm, '');
}
const scriptOf = (name: string) => {
  const code = `'use strict';{${codeIn(name)}}`;
  // What no phone could read, such as a name that two files declare, is said at the start.
  new Script(code, { filename: name });
  return { code, hash: createHash('sha256').update(code).digest('base64') };
};
const AT_TABLE = scriptOf('table.js');
const WITH_PICKUP = scriptOf('pickup.js');

export interface GuestMenu {
  lang: ContactLocale;
  title: string;
  /** Below the title: the table, or where guests fetch what they ordered. */
  place: string;
  /** Where the place leads, for a waiter who goes from table to table. */
  back?: string;
  text: MenuTexts;
  dishes: readonly GuestDish[];
  /** Below the dishes: what their prices leave out. */
  leftOut?: string;
  isServing: boolean;
  /** From when on something can be had; empty where that is at once. */
  hourText?: (hour: Date) => string;
  /** Nothing is made for guests at a table until they have paid. */
  paysFirst?: boolean;
  /** Whether their next order comes onto the same bill. */
  goesOn?: boolean;
  /** Of a page whose guests come later. */
  pickup?: Partial<Record<'reserve' | 'rent' | 'visit', object | undefined>> & { phone: string };
}

/** The menu with everything that a guest needs to order from it. */
export function menuPage(db: Db, menu: GuestMenu): FileAnswer {
  const { lang, title, text, isServing, pickup } = menu;
  const { code, hash } = pickup ? WITH_PICKUP : AT_TABLE;
  const sections = sectionsOf(db, menu);
  const languages = Object.entries(LANGUAGES).map(([code, label]) =>
    code === lang ? `<b>${label}</b>` : `<a href="?lang=${code}">${label}</a>`,
  );
  const chips = sections.map(({ name }, at) => `<a href="#s${at}">${escaped(name)}</a>`);
  const data = {
    lang,
    isServing,
    paysFirst: menu.paysFirst,
    goesOn: menu.goesOn,
    pickup,
    text,
    dishes: menu.dishes.map((dish) => dishData(dish, menu)),
  };
  return new FileAnswer(
    'text/html; charset=utf-8',
    `<!doctype html>
<html lang="${lang}"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,"><title>${escaped(title)}</title><meta name="description" content="${escaped(menu.place)}"><style>${PAGE_COLOURS}${LOOK}</style>
<header><div><h1>${escaped(title)}</h1><p id="place">${
      menu.back ? `<a href="${menu.back}">‹ ${escaped(menu.place)}</a>` : escaped(menu.place)
    }</p></div><nav class="lang" aria-label="${text.language}">${languages.join('')}</nav></header>
${chips.length > 1 ? `<nav class="chips">${chips.join('')}</nav>` : ''}
<main>${isServing ? '' : `<p role="status">${text.closed}</p>`}${
      sections.length === 0 ? `<p>${text.empty}</p>` : ''
    }${sections
      .map(
        ({ name, dishes }, at) =>
          `<section id="s${at}"><h2>${escaped(name)}</h2><ul>${dishes
            .map((dish) => cardOf(dish, menu))
            .join('')}</ul></section>`,
      )
      .join('')}${menu.leftOut && sections.length > 0 ? `<p class="left-out">${menu.leftOut}</p>` : ''}</main>
<div id="bar" hidden></div><div id="sheet" hidden></div>
<script type="application/json" id="menu">${JSON.stringify(data).replaceAll('<', '\\u003c')}</script>
<script>${code}</script></html>`,
    {
      'Cache-Control': 'no-store',
      'Referrer-Policy': 'same-origin',
      'Content-Security-Policy': `default-src 'none'; script-src 'sha256-${hash}'; style-src 'unsafe-inline'; img-src 'self' data:; connect-src 'self'; form-action 'none'; frame-ancestors 'none'; base-uri 'none'`,
    },
  );
}

interface Section {
  name: string;
  dishes: GuestDish[];
}

/** In the order of the categories. What has none comes last. */
function sectionsOf(db: Db, { dishes, lang, text }: GuestMenu): Section[] {
  const live = db.list(categories, {}, { order: 'display_order' }).filter(({ archived_at }) => !archived_at);
  const ids = new Set(live.map(({ id }) => id));
  const named = live.map((category) => ({
    name: pickName(category, LOCALES[lang]),
    dishes: dishes.filter(({ item }) => item.category_id === category.id),
  }));
  const others = dishes.filter(({ item }) => !ids.has(item.category_id ?? ''));
  return [...named, { name: text.others, dishes: others }].filter((one) => one.dishes.length > 0);
}

const isSoldOut = ({ sizes, isOut }: GuestDish): boolean =>
  isOut || (sizes.length > 0 && sizes.every(({ left }) => left === 0));

/** "18.000", "mulai 18.000", "25.000/100 g" */
function priceText({ item, sizes, price }: GuestDish, { from }: MenuTexts): string {
  const prices = sizes.length > 1 ? sizes.map(({ priceOf }) => priceOf(1)) : [price];
  const [least, most] = [Math.min(...prices), Math.max(...prices)];
  const isLeast = least < most || item.price_is_minimum === true;
  const rate =
    item.kind === 'weight' ? weighedRate(least, item.weight_unit_label) : { price: least, per: '' };
  return `${isLeast ? `<small>${from}</small> ` : ''}${formatNumber(rate.price)}${rate.per && `/${escaped(rate.per)}`}`;
}

/** What is served only later, or not by a tap. */
function hintOf({ isByStaff, hours: [first] }: GuestDish, { text, hourText }: GuestMenu): string {
  const hour = first && hourText?.(first);
  return [hour && text.soldFrom.replace('{time}', hour), isByStaff && text.byStaff]
    .filter(Boolean)
    .join(' · ');
}

function cardOf(dish: GuestDish, menu: GuestMenu): string {
  const { item } = dish;
  const { lang, text } = menu;
  const name = pickName(item, LOCALES[lang]);
  const photo = item.image_thumb_url ?? item.image_url;
  // An order that is sent meanwhile goes before pictures that haven't begun to come.
  const picture = photo
    ? `<img src="${escaped(photo)}" alt="" loading="lazy" fetchpriority="low" width="320" height="320">`
    : `<span>${escaped([...name][0] ?? '')}</span>`;
  const out = isSoldOut(dish);
  const marks = [marksOf(item, text), !out && hintOf(dish, menu)].filter(Boolean).join(' · ');
  const subtitle = pickLocalized(item.subtitle_localized, LOCALES[lang], '');
  return `<li${out ? ' class="out"' : ''}><button class="dish" data-dish="${item.id}"${out ? ' disabled' : ''}>
<span class="pic"${groundOf(dish)}>${picture}</span><strong>${escaped(name)}</strong>${subtitle && `<i>${escaped(subtitle)}</i>`}${
    marks && `<em>${marks}</em>`
  }<span class="price">${out ? text.soldOut : priceText(dish, text)}</span></button></li>`;
}

/** What not everybody eats. */
const marksOf = (
  { contains_pork, contains_alcohol }: GuestDish['item'],
  { pork, alcohol }: MenuTexts,
): string => [contains_pork && pork, contains_alcohol && alcohol].filter(Boolean).join(' · ');

const allergensOf = ({ allergens = [] }: GuestDish['item'], text: MenuTexts): string =>
  allergens.length > 0
    ? `${text.allergens}: ${allergens.map((id) => text.allergenNames[id] ?? id).join(', ')}`
    : '';

/** Pictures without a ground of their own stand on these two colours. */
function groundOf({ item }: GuestDish): string {
  const colours = item.image_ground ?? [];
  const isReadable = colours.length === 2 && colours.every((colour) => /^#[\da-f]{3,8}$/i.test(colour));
  return isReadable ? ` style="background:linear-gradient(135deg,${colours.join(',')})"` : '';
}

/** For the page's own code. Prices are texts: it never counts. */
function dishData(dish: GuestDish, menu: GuestMenu) {
  const { item, sizes, isByStaff } = dish;
  const { lang, text } = menu;
  const name = (named: Parameters<typeof pickName>[0]) => pickName(named, LOCALES[lang]);
  const delta = (amount: number) => (amount === 0 ? '' : `${amount > 0 ? '+' : ''}${formatNumber(amount)}`);
  return {
    id: item.id,
    name: name(item),
    about: pickLocalized(item.description_localized, LOCALES[lang], ''),
    marks: marksOf(item, text),
    allergens: allergensOf(item, text),
    hint: hintOf(dish, menu),
    isByStaff,
    sizes: sizes.map(({ size, left, minimum, most, together, priceOf }) => ({
      id: size.id,
      name: name(size),
      price: formatNumber(priceOf(1)),
      isOut: left === 0,
      minimum,
      most,
      together,
    })),
    groups: (item.modifier_groups ?? [])
      .filter(({ modifiers }) => modifiers.length > 0)
      .map((group) => ({
        name: name(group),
        min: minimumOf(group),
        max: Math.min(group.selection_max, group.modifiers.length),
        options: group.modifiers.map((option) => ({
          id: option.id,
          name: name(option),
          price: delta(option.price_delta_minor),
          // The only size is none that anybody has chosen.
          bySize: Object.fromEntries(
            Object.entries(sizes.length > 1 ? (option.size_overrides ?? {}) : {}).map(([size, amount]) => [
              size,
              delta(amount),
            ]),
          ),
        })),
      })),
  };
}
